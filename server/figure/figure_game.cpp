/*
 * Plays a song without its break missions and lets later missions count more. The constructor cuts
 * the breaks out of the song's lists and sets the limit that WeightOf goes by. Reports of people
 * and of computer players both reach Add with the mission's own score, and Add makes it the
 * dancer's new total before Count gets it. TellResult gives the fams their medals and leaves the
 * rest to SongGame.
 */
#include "server/figure/figure_game.h"

#include "server/social/fam_office.h"

namespace Local {

FigureGame::FigureGame(Room& room, Style style) : SongGame(room, style) {
    constexpr int ROUNDS = 3, MEAN_WEIGHT = 2;
    pace.leadIn = 4;
    song.firstMission = 1;
    int missions = int(song.judgeTimes.size()), round = missions / ROUNDS;
    m_third = uint32_t(std::max(missions - 2 * BREAK_MISSIONS, 0) / 3);
    bool hasBreaks = round > BREAK_MISSIONS;
    // The later break goes first, so that the indexes of the earlier one still hold. Of 30
    // missions, indexes 17 to 19 go and then 7 to 9, which leaves 24 and a third of 8.
    for (int end = 2 * round; hasBreaks && end > 0; end -= round) {
        auto drop = [&](auto& list) { list.erase(list.begin() + end - BREAK_MISSIONS, list.begin() + end); };
        drop(song.judgeTimes);
        drop(song.slots);
    }
    // Equal thirds that count once, twice and three times have a mean weight of 2. With 24 of 30
    // missions left, the highest score becomes 2 * 24 / 30 = 1.6 times the old one.
    if (missions > 0)
        song.maxScore = song.maxScore * MEAN_WEIGHT * uint32_t(song.judgeTimes.size()) / uint32_t(missions);
    for (auto& [uid, dancer] : performances) dancer.countsForRecords = false;
}

uint32_t FigureGame::WeightOf(uint32_t mission) const {
    return mission <= m_third ? 1 : mission <= 2 * m_third ? 2 : 3;
}

void FigureGame::Add(Performance& dancer, ScoreReport report) {
    report.score = dancer.score + report.score * WeightOf(report.mission);
    Count(dancer, report);
}

ScoreReport FigureGame::ReadScore(BodyReader& body) const {
    // The body has the grade before the score, unlike the fields of the report, so it must be read
    // ahead of them.
    uint32_t mission = body.U32();
    uint8_t grade = body.U8();
    return {.mission = mission, .score = body.U32(), .grade = grade};
}

void FigureGame::OnMessage(const Member& member, uint8_t subType, BodyReader& body) {
    if (subType != ScoreMessage() || !IsRunning()) return;
    ScoreReport report = ReadScore(body);
    Add(performances.at(member.Uid()), report);
    if (report.mission >= song.firstMission) LetComputersDance(report.mission);
}

void FigureGame::LetComputersDance(size_t missions) {
    for (; m_computerMissions < std::min(missions, song.judgeTimes.size()); ++m_computerMissions)
        for (auto& [uid, computer] : m_computers) {
            // DanceNext gives a running total, so the one before is taken off: 700 after 400 means
            // that this mission brought 300.
            ScoreReport report = computer.DanceNext(song, room.world.Dice);
            uint32_t total = report.score;
            report.score -= std::exchange(m_plainTotals[uid], total);
            Add(performances.at(uid), report);
        }
}

void FigureGame::TellScore(const Performance& dancer, const ScoreReport& report) {
    Tell(ScoreMessage(), BodyWriter().U8(uint8_t(dancer.slot)).U32(report.mission).U8(report.grade).U32(report.score));
}

void FigureGame::TellResult() {
    static constexpr uint32_t Fam::* MEDALS[] = {&Fam::gold, &Fam::silver, &Fam::bronze};
    for (const auto& [uid, dancer] : performances) {
        // Only higher scores count as better, so equals share a medal: 900, 900 and 800 bring
        // gold, gold and bronze.
        auto isBetter = [&](const auto& other) { return other.second.score > dancer.score; };
        auto better = size_t(std::ranges::count_if(performances, isBetter));
        Fam* fam = room.world.Get<FamOffice>().FamOf(room.Find(uid)->account);
        if (fam && dancer.score > 0 && better < std::size(MEDALS)) ++(fam->*MEDALS[better]);
    }
    SongGame::TellResult();
}

static const GameOf<FigureGame> s_figure({55}, {.fewestPlayers = 6}, Style::Classic);

}  // namespace Local
