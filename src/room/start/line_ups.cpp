/*
 * Tells whether the people in a room form a line-up that a mode can start with. The checks read
 * the room and change nothing, and stricter ones build on looser ones, as ThreeEach does on
 * EvenTeams. MakeFreeTeamStart works on bare numbers instead of a room.
 */
#include "room/start/line_ups.h"

#include "avatar/model/player_info.h"
#include "room/custom_function_rooms.h"
#include "room/state/waitingroom_state.h"

namespace LineUps {

bool TwoPlayers(const Waitingroom_State& room) {
    return room.UserCount() >= 2;
}
bool FourPlayers(const Waitingroom_State& room) {
    return room.UserCount() >= 4;
}
bool SixPlayers(const Waitingroom_State& room) {
    return room.UserCount() >= 6;
}

bool EvenTeams(const Waitingroom_State& room) {
    // Two empty teams are even as well.
    return room.CountTeamA() == room.CountTeamB();
}
bool TwoOrThreeEach(const Waitingroom_State& room) {
    return EvenTeams(room) && (room.CountTeamA() == 2 || room.CountTeamA() == 3);
}
bool ThreeEach(const Waitingroom_State& room) {
    return EvenTeams(room) && room.CountTeamA() == 3;
}

bool Pairs(const Waitingroom_State& room) {
    std::array teams{room.CountTeamA(), room.CountTeamB(), room.CountTeamC()};
    auto pairs = std::ranges::count(teams, 2);
    // Teams must have two players or none: 2, 2, 0 gives 2 + 1 = 3 and passes, while 2, 2, 1 gives
    // 2.
    return pairs >= 2 && pairs + std::ranges::count(teams, 0) == 3;
}

bool FreeTeams(const Waitingroom_State& room) {
    return CustomFunction::MakeFreeTeamStart(room.UserCount(), room.CountTeamA(), room.CountTeamB(), room.CountTeamC());
}
bool SomebodyInTeamA(const Waitingroom_State& room) {
    return room.CountTeamA() >= 1;
}
bool TwoFams(const Waitingroom_State& room) {
    return room.CheckFamMatching();
}
bool TwoFullFams(const Waitingroom_State& room) {
    return TwoFams(room) && TwoOrThreeEach(room);
}

bool MasterHasTicket(const Waitingroom_State& room) {
    return CustomFunction::PlayableThisMode(room.m_SelectMode());
}
bool MasterPlays(const Waitingroom_State&) {
    return !PlayerInfo::Inst()->IsObserver();
}

}  // namespace LineUps

bool CustomFunction::MakeFreeTeamStart(int, int teamA, int teamB, int teamC) {
    std::array sizes{teamA, teamB, teamC};
    // Sorted, the two largest teams stand last and must be equal: 0, 3, 3 and 2, 2, 2 pass, 1, 2,
    // 2 and 3, 3, 3 don't.
    std::ranges::sort(sizes);
    if (sizes[1] != sizes[2] || sizes[2] < 1) return false;
    return sizes[0] == 0 ? sizes[2] <= 3 : sizes[0] == sizes[2] && sizes[2] <= 2;
}
