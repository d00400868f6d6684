#include "server/bomb/fam_company.h"

#include <map>

#include "server/rooms/computer_players.h"
#include "server/social/fam_office.h"

namespace Local {

namespace {

constexpr ptrdiff_t TEAM = 2, LARGEST_TEAM = 3;

const Fam* FamOf(const Room& room, const Member& member) {
    return room.world.Get<FamOffice>().FamOf(member.account);
}

ptrdiff_t CountPlayersOf(const Fam& fam, Room& room) {
    return std::ranges::count_if(room.Players(), [&](const Member* one) { return FamOf(room, *one) == &fam; });
}

std::vector<GameAccount*> WhoMayCome(const Fam& fam, const Room& room) {
    std::vector<GameAccount*> members = room.world.Get<FamOffice>().Members(fam);
    std::erase_if(members, [&](GameAccount* account) {
        return !room.world.Get<ComputerPlayers>().MayCome(*account) || room.kicked.contains(account->uid);
    });
    return members;
}

// A spectator only where no person plays.
const Member* FindHost(const Room& room) {
    const Member* host = nullptr;
    for (const Member& one : room.members)
        if (!one.IsComputer() && one.hasArrived && (!host || one.role < host->role)) host = &one;
    return host;
}

// The fam that other people have come with, or the one that is there already or can spare most.
const Fam* FindRival(const Fam& own, Room& room) {
    const Fam* rival = nullptr;
    for (const Member* player : room.Players())
        if (const Fam* fam = FamOf(room, *player); fam != &own && !player->IsComputer()) rival = fam;
    if (rival) return rival;
    // The few of a small one may be all whom its own people can play with.
    std::pair<ptrdiff_t, ptrdiff_t> most;
    for (const Fam& fam : room.world.Shared<Fams>().all) {
        std::pair fitness(CountPlayersOf(fam, room), std::ssize(WhoMayCome(fam, room)));
        bool isTeam = &fam != &own && fitness.first + fitness.second >= TEAM;
        if (isTeam && fitness > most) rival = &fam, most = fitness;
    }
    return rival;
}

// Company from before the mode was chosen may be of neither fam, or too much of one, and would keep the game from
// beginning.
void SendSurplusAway(const Fam& own, const Fam& rival, ptrdiff_t wanted, Room& room) {
    std::map<const Fam*, ptrdiff_t> left{{&own, CountPlayersOf(own, room)}, {&rival, CountPlayersOf(rival, room)}};
    std::vector<GameAccount*> surplus;
    for (const Member* player : room.Players()) {
        auto team = left.find(FamOf(room, *player));
        bool isNeeded = team != left.end() && team->second <= wanted;
        if (!player->IsComputer() || isNeeded) continue;
        if (team != left.end()) --team->second;
        surplus.push_back(&player->account);
    }
    for (GameAccount* one : surplus) room.world.Get<Rooms>().Leave(*one);
}

}  // namespace

void BringFams(Room& room) {
    const Member* host = FindHost(room);
    const Fam* own = host ? FamOf(room, *host) : nullptr;
    if (!own || room.state != Room::State::Waiting) return;
    const Fam* rival = FindRival(*own, room);
    if (!rival) return;
    ptrdiff_t rivals = CountPlayersOf(*rival, room) + std::ssize(WhoMayCome(*rival, room));
    ptrdiff_t wanted = std::clamp(std::min(CountPlayersOf(*own, room), rivals), TEAM, LARGEST_TEAM);
    SendSurplusAway(*own, *rival, wanted, room);
    for (const Fam* fam : {own, rival}) {
        std::vector<GameAccount*> guests = WhoMayCome(*fam, room);
        bool isMissed = CountPlayersOf(*fam, room) < wanted && !guests.empty();
        if (isMissed) room.world.Get<ComputerPlayers>().Invite(*guests.back(), host->account);
    }
}

}  // namespace Local
