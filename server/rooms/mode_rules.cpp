/*
 * Keeps one table of rules by mode number, filled through ModeRules::Add, and judges rooms by
 * them: whether the players make a game, who may join as a player and which team suits a member.
 * Allows compares only the sizes of teams; keeping a match of fams to two fams is left to Takes
 * and TeamFor.
 */
#include "server/rooms/mode_rules.h"

#include "server/rooms/badges.h"
#include "server/rooms/room.h"
#include "server/social/pen_pals.h"

namespace Local {

// The rooms where nobody plays stand here. All others are named beside their games.
static std::map<uint32_t, ModeRules>& Modes() {
    // Made at the first call, so static GameOf objects in other sources can add to it in whatever
    // order they are built.
    static std::map<uint32_t, ModeRules> modes = {{Mode::TALK, {.fewestPlayers = ModeRules::NEVER}},
                                                  {Mode::PUNCHING, {.fewestPlayers = ModeRules::NEVER}}};
    return modes;
}

void ModeRules::Add(uint32_t mode, ModeRules rules) {
    if (!Modes().emplace(mode, std::move(rules)).second)
        throw std::logic_error(fmt::format("mode {} stands in two GameOf lines", mode));
}

const std::map<uint32_t, ModeRules>& ModeRules::OfAllModes() {
    return Modes();
}

bool ModeRules::Allows(const Room& room) const {
    int players = room.Count(Role::Player);
    if (players < fewestPlayers || players > mostPlayers) return false;
    std::array<int, 3> sizes = room.TeamSizes();
    std::ranges::sort(sizes);
    // Sorted upwards, sizes 2, 2, 0 become 0, 2, 2 and pass; 1, 1, 2 fail.
    bool areEven = sizes[1] == sizes[2] && (sizes[0] == 0 || sizes[0] == sizes[1]);
    return teams == Teams::None || teams == Teams::One || (areEven && (teams != Teams::Pairs || sizes[2] == 2));
}

bool ModeRules::HasTeam(int team) const {
    int count = teams == Teams::None                            ? 0
                : teams == Teams::One                           ? 1
                : teams == Teams::Pairs || teams == Teams::Free ? 3
                                                                : 2;
    return team >= 1 && team <= count;
}

static uint32_t FamOf(const Room& room, GameAccount& account) {
    return room.world.Of<Badges>(account).famUid;
}

// With a third fam, or somebody without one, a match of fams could never start. Computer players make way for people.
bool ModeRules::Takes(const Room& room, GameAccount& newcomer) const {
    if (teams != Teams::Fams) return true;
    std::set<uint32_t> fams{FamOf(room, newcomer)};
    // A person of fam 8 is refused beside people of fams 7 and 9, but let in when those of 9 are
    // computer players.
    for (const Member& member : room.members)
        if (member.role == Role::Player && (!member.IsComputer() || IsComputer(newcomer)))
            fams.insert(FamOf(room, member.account));
    return FamOf(room, newcomer) != 0 && fams.size() <= 2;
}

uint8_t ModeRules::TeamFor(const Room& room, const Member& member) const {
    if (teams == Teams::None || member.role != Role::Player) return 0;
    if (teams == Teams::One) return 1;
    if (teams == Teams::ByGender && member.meetingGender != 0) return member.meetingGender;

    // The first other member with a team settles it; 3 - team swaps 1 and 2.
    if (teams == Teams::Fams)
        for (const Member& other : room.members)
            if (&other != &member && other.team != 0)
                return FamOf(room, other.account) == FamOf(room, member.account) ? other.team : 3 - other.team;

    std::array<int, 3> sizes = room.TeamSizes(&member);
    auto fullness = [&](int team) {
        int size = sizes[team - 1];
        bool lacksPartner = teams == Teams::Pairs && size == 1;
        // The lowest pair wins. Under Pairs, sizes 2, 1, 0 give 2, -1, 0, so team 2 is completed
        // first. On a tie, false sorts before true and keeps the member's own team.
        return std::pair(lacksPartner ? -1 : size, team != member.team);
    };
    // Under Free, a third team is offered only once somebody else is in it.
    bool hasThree = teams == Teams::Pairs || (teams == Teams::Free && sizes[2] > 0);
    return uint8_t(hasThree ? std::ranges::min({1, 2, 3}, {}, fullness) : std::ranges::min({1, 2}, {}, fullness));
}

}  // namespace Local
