/*
 * Gathers the reports of one mission in m_entries and hands them to Judge as a single list. A
 * mission is closed when all people have reported, when PATIENCE runs out, or when somebody
 * reports again before that. JudgeMission then adds the computer players and those who were
 * silent, and empties m_entries for the next one.
 */
#include "server/team/team_game.h"

namespace Local {

TeamGame::TeamGame(Room& room, Style style) : SongGame(room, style), m_mission(1) {
    song.firstMission = 1;
    for (auto& [uid, dancer] : performances) dancer.countsForRecords = false;
}

void TeamGame::OnLeave(Member& member) {
    // The entry points into the dancer's performance, so it goes before SongGame handles the
    // leaving.
    m_entries.erase(member.Uid());
    SongGame::OnLeave(member);
    // The others may have been waiting for just this player.
    After(0, [this] { JudgeIfAllHaveReported(); });
}

uint8_t TeamGame::TeamOf(const Performance& dancer) const {
    const Member* member = room.Find(dancer.uid);
    return member ? member->team : uint8_t(0);
}

// ---- Telling

BodyWriter TeamGame::DescribeEntry(uint32_t mission, const Entry& entry, const std::set<uint32_t>* out) {
    constexpr uint8_t IN = 1, OUT = 2;
    BodyWriter row = BodyWriter().U32(mission).U32(entry.dancer->score).U8(entry.grade).U32(entry.combo);
    if (out) row.U8(out->contains(entry.dancer->uid) ? OUT : IN);
    return row.Bool(entry.isJudged);
}

BodyWriter TeamGame::Rows(uint32_t mission, const Entries& entries, const std::set<uint32_t>* out) const {
    BodyWriter rows;
    rows.U8(uint8_t(entries.size()));
    for (const Entry& entry : entries) rows.U8(uint8_t(entry.dancer->slot)).Raw(DescribeEntry(mission, entry, out));
    return rows;
}

// ---- Reports

ScoreReport TeamGame::ReadScore(BodyReader& body) const {
    return {.mission = body.U32(), .score = body.U32(), .grade = body.U8(), .combo = body.U32()};
}

void TeamGame::OnMessage(const Member& member, uint8_t subType, BodyReader& body) {
    if (!IsRunning()) return;
    if (subType != ScoreMessage()) return OnOtherMessage(member, subType, body);
    ScoreReport report = ReadScore(body);
    Performance& dancer = performances.at(member.Uid());
    // From here on the score is a total: 300 for the mission on top of 1200 becomes 1500.
    if (!ReportsTotals())
        report.score += dancer.score;
    else if (report.mission < song.firstMission)
        return Count(dancer, report);                    // between two missions of a Bubble song
    if (m_entries.contains(dancer.uid)) JudgeMission();  // the others have missed it
    if (m_entries.empty()) {
        m_mission = report.mission;
        // The timer remembers how many missions had been judged when it was set. If its own has
        // been closed early, the count has moved on and it leaves the next mission alone.
        After(PATIENCE, [this, judged = m_judged] {
            if (m_judged == judged) JudgeMission();
        });
    }
    Note(dancer, report);
    JudgeIfAllHaveReported();
}

void TeamGame::Note(Performance& dancer, const ScoreReport& report) {
    uint32_t before = std::exchange(m_lastTotals[dancer.uid], report.score);
    m_entries[dancer.uid] = {.dancer = &dancer,
                             .team = TeamOf(dancer),
                             .gain = report.score - std::min(report.score, before),
                             .grade = report.grade,
                             .combo = report.combo,
                             .crazyHits = report.crazyHits,
                             .isJudged = true};
    Count(dancer, report);
}

void TeamGame::JudgeIfAllHaveReported() {
    if (m_entries.empty()) return;
    for (const auto& [uid, dancer] : performances)
        if (!m_computers.contains(uid) && !m_entries.contains(uid)) return;
    JudgeMission();
}

void TeamGame::JudgeMission() {
    ++m_judged;
    // More judgements than the song has missions must not make the computers dance on past its
    // end.
    if (m_computerMissions < song.judgeTimes.size()) {
        ++m_computerMissions;
        for (auto& [uid, computer] : m_computers) Note(performances.at(uid), computer.DanceNext(song, room.world.Dice));
    }
    Entries entries;
    // Going by the room's players gives the order, and a place to those without an entry: their
    // isJudged stays false and their gain 0.
    for (const Member* player : room.Players()) {
        auto dancer = performances.find(player->Uid());
        if (dancer == performances.end()) continue;
        auto entry = m_entries.find(player->Uid());
        entries.push_back(entry == m_entries.end() ? Entry{&dancer->second, player->team} : entry->second);
    }
    m_entries.clear();
    Judge(m_mission, entries);
}

void TeamGame::LetComputersDance(size_t missions) {
    // Where people play, their reports set the pace. The number counts from 1, while IsResting
    // counts from 0.
    if (HasPeoplePlaying() || missions == 0 || missions > song.judgeTimes.size() || IsResting(missions - 1)) return;
    m_mission = song.firstMission + uint32_t(missions - 1);
    JudgeMission();
}

}  // namespace Local
