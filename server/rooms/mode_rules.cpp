#include "server/rooms/mode_rules.h"

#include "server/rooms/badges.h"
#include "server/rooms/room.h"

namespace Local {

struct ModeGame {
    uint32_t luckyCoins;
    ModeRules::GameMaker make;
};

static std::map<uint32_t, ModeGame>& Games() {
    static std::map<uint32_t, ModeGame> games;
    return games;
}

void ModeRules::SetGame(uint32_t mode, uint32_t luckyCoins, GameMaker makeGame) {
    if (!Games().emplace(mode, ModeGame{luckyCoins, std::move(makeGame)}).second)
        throw std::logic_error(fmt::format("mode {} has two games", mode));
}

std::map<uint32_t, ModeRules> ModeRules::OfAllModes() {
    using enum Teams;
    using enum Visitors;
    struct Alike {
        std::vector<uint32_t> modes;
        ModeRules rules;
    };
    const Alike table[] = {
        {{Mode::CLASSIC, Mode::BUBBLE, 52, 53, 56}, {}},    // also the frozen world and the moles
        {{Mode::TALK, Mode::PUNCHING}, {None, NEVER}},      //
        {{35}, {None, NEVER, 6, Never}},                    // the quiz event, which begins by itself
        {{11, 12, 40, 41}, {None, 2}},                      // titles, monsters
        {{50, 51, 55, 61, 62, 64, 65}, {None, 6}},          // the prison, skating, the pool, winter
        {{3, 9, 71, 72}, {Two, 2}},                         // teams, jelly cats
        {{16, 17, 58, 59}, {Two, 4}},                       // bombs, fighters
        {{18, 19}, {Fams, 4, 6, Never}},                    // fam against fam
        {{43, 44, 45, 46}, {Two, 6}},                       // explorers
        {{14, 15, 34}, {Pairs, 4}},                         // beats for pairs, the team quiz
        {{66, 67, 68, 69}, {One, 1, 3}},                    // against the DJs
        {{20, 21}, {ByGender, 6, 6, Always}},               // meetings
        {{24, 25, 26, 27, 42}, {None, 6, 6, Always}},       // in rotation: zombies, everybody alone, dice
        {{28, 29, 32, 33}, {Two, 6, 6, Always}},            // teams, bombs
        {{30, 31}, {Pairs, 6, 6, Always}},                  // pairs
        {{49}, {Free, 6, 6, Always}},                       // yut
        {{36, 37}, {None, 2, 6, Always}},                   // ranking rooms
        {{5, 13}, {None, 2, 2, Never}},                     // ranking duels
        {{6, 7}, {None, 1, 1, Never}},                      // challenges
        {{Mode::RUNNERS}, {None, 2, 2, Always}},            // the beat runner: a duel,
        {{74, 75, 76}, {None, 1, 1, Never}},                // and alone
        {{23, 38, 73}, {}},                                 // quizzes and fruit
        {{39, 70}, {None, 2}},                              // dice, the zoo
        {{48}, {Free, 2}},                                  // yut
        {{63}, {None, 4}},                                  // liars
    };
    std::map<uint32_t, ModeRules> all;
    for (const Alike& row : table)
        for (uint32_t mode : row.modes) all[mode] = row.rules;
    constexpr uint32_t ARCADE_COIN = 15;
    constexpr std::pair<uint32_t, uint32_t> PASSES[] = {{43, 259}, {44, 260}, {45, 275},
                                                        {46, 276}, {50, 327}, {51, 326}};
    for (auto [mode, pass] : PASSES) all.at(mode).pass = pass;
    constexpr std::pair<uint32_t, uint32_t> STAGES[] = {{24, 101}, {25, 101}, {61, 108},
                                                        {62, 108}, {64, 110}, {65, 110}};
    for (auto [mode, stage] : STAGES) all.at(mode).stage = stage;
    for (uint32_t mode : {Mode::RUNNERS, 74u, 75u, 76u}) {
        all.at(mode).coin = ARCADE_COIN;
        all.at(mode).isUnseen = true;
    }
    all.at(Mode::RUNNERS).entryPassword = "_QX_MANTLE";
    all.at(Mode::RUNNERS).startAhead = 6;  // both build their scene until then
    for (const auto& [mode, game] : Games()) {
        all.at(mode).luckyCoins = game.luckyCoins;
        all.at(mode).makeGame = game.make;
    }
    return all;
}

bool ModeRules::Allows(const Room& room) const {
    int players = room.Count(Role::Player);
    if (players < fewestPlayers || players > mostPlayers) return false;
    std::array<int, 3> sizes = room.TeamSizes();
    std::ranges::sort(sizes);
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

static bool AreOfOneFam(const Room& room, const Member& one, const Member& other) {
    return room.world.Of<Badges>(one.account).famUid == room.world.Of<Badges>(other.account).famUid;
}

uint8_t ModeRules::TeamFor(const Room& room, const Member& member) const {
    if (teams == Teams::None || member.role != Role::Player) return 0;
    if (teams == Teams::One) return 1;
    if (teams == Teams::ByGender && member.meetingGender != 0) return member.meetingGender;

    if (teams == Teams::Fams)
        for (const Member& other : room.members)
            if (&other != &member && other.team != 0)
                return AreOfOneFam(room, other, member) ? other.team : 3 - other.team;

    std::array<int, 3> sizes = room.TeamSizes(&member);
    auto fullness = [&](int team) {
        int size = sizes[team - 1];
        bool lacksPartner = teams == Teams::Pairs && size == 1;
        return std::pair(lacksPartner ? -1 : size, team != member.team);
    };
    bool hasThree = teams == Teams::Pairs || (teams == Teams::Free && sizes[2] > 0);
    return uint8_t(hasThree ? std::ranges::min({1, 2, 3}, {}, fullness) : std::ranges::min({1, 2}, {}, fullness));
}

}  // namespace Local
