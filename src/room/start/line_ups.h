#pragma once

class Waitingroom_State;

// What a mode may ask of those in its room: for the modes' rows (play/row/mode_room.h).
namespace LineUps {

bool TwoPlayers(const Waitingroom_State& room);  // or more
bool FourPlayers(const Waitingroom_State& room);
bool SixPlayers(const Waitingroom_State& room);

bool EvenTeams(const Waitingroom_State& room);
bool TwoOrThreeEach(const Waitingroom_State& room);
bool ThreeEach(const Waitingroom_State& room);
bool Pairs(const Waitingroom_State& room);
bool FreeTeams(const Waitingroom_State& room);
bool SomebodyInTeamA(const Waitingroom_State& room);
bool TwoFams(const Waitingroom_State& room);
bool TwoFullFams(const Waitingroom_State& room);

bool MasterHasTicket(const Waitingroom_State& room);
bool MasterPlays(const Waitingroom_State& room);

}  // namespace LineUps

namespace CustomFunction {

// Two equal teams of up to three players with the third one empty, or three of up to two.
bool MakeFreeTeamStart(int count, int teamA, int teamB, int teamC);

}  // namespace CustomFunction
