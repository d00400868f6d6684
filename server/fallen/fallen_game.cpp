#include "server/fallen/fallen_game.h"

namespace Local {

FallenGame::FallenGame(Room& room, Style style, double leadIn, Rank rank) : SongGame(room, style), m_rank(rank) {
    pace.leadIn = leadIn;
    song.firstMission = 1;
}

// In every second mission it does as well as those who hit half of it, so that whoever misses most is in danger.
uint8_t FallenGame::DanceAsVillain(uint32_t mission) {
    constexpr uint8_t MISS = 0, BAD = 1, NORMAL = 2, COOL = 3;
    if (auto known = villain.find(mission); known != villain.end()) return known->second;
    uint32_t luck = room.world.Dice() % 100;
    bool isClassic = song.style == Style::Classic;
    uint8_t grade = luck < 50 ? MISS : !isClassic ? COOL : luck < 88 ? BAD : NORMAL;
    Tell(2, BodyWriter().U32(mission).U8(grade));
    return villain[mission] = grade;
}

void FallenGame::TellScore(const Performance& dancer, const ScoreReport& report) {
    constexpr uint8_t DANCES = 1, HAS_FALLEN = 2;
    if (report.grade < DanceAsVillain(report.mission)) fallen.insert(dancer.uid);
    BodyWriter notice = BodyWriter().U8(uint8_t(dancer.slot)).U32(report.mission).U32(report.score).U8(report.grade);
    if (song.style == Style::Classic) notice.U8(report.fever);
    Tell(ScoreMessage(), notice.U32(report.combo).U8(fallen.contains(dancer.uid) ? HAS_FALLEN : DANCES));
    auto hasFallen = [this](const auto& one) { return fallen.contains(one.first); };
    if (std::ranges::all_of(performances, hasFallen)) FinishWithoutPeople(3);
}

// As the players' boards have it during the song.
uint64_t FallenGame::MeritOf(const Performance& dancer) const {
    constexpr uint64_t ABOVE_ALL_SCORES = uint64_t(1) << 32;
    bool isAbove = m_rank == Rank::FallenLast && !fallen.contains(dancer.uid);
    return dancer.score + (isAbove ? ABOVE_ALL_SCORES : 0);
}

// The zombies, and the queen of the frozen world.
static const ModeRules s_zombieRules{.fewestPlayers = 6, .visitors = Visitors::Always, .stage = 101};
static const GameOf<FallenGame> s_fallenGames[] = {
    {{24}, s_zombieRules, Style::Classic, 7.0, FallenGame::Rank::FallenLast},
    {{25}, s_zombieRules, Style::Bubble, 4.0, FallenGame::Rank::FallenLast},
    {{.classic = 52, .bubble = 53}, {}, 4.0, FallenGame::Rank::ByScore}};

}  // namespace Local
