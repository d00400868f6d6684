/*
 * Turns judgements into points, combos and counts by grade. StartMission opens a mission, Count
 * fills it, and JudgeMission grades it and adds the bonus; the song's combo and counts run on
 * across missions.
 */
#include "play/bubble/judge/bubble_score.h"

#include <algorithm>

#include "play/bubble/chart/key_note_info.h"

// By grade, from Miss to Crazy. A tick of a long note gets the half.
constexpr uint32_t NOTE_POINTS[] = {0, 200, 400, 800, 1400};

void BubbleScore::Count(eInGameJudgeType grade, int currentBeat, int nextBeat, bool isDrag) {
    // With 4 due and 7 played, the notes on beats 4 to 6 become misses, one for each note.
    if (currentBeat != m_nextBeat) {
        CountOf(eInGameJudgeType::Miss) += m_chart.GetSkipedBeat(m_nextBeat, currentBeat);
        m_combo = 0;
    }
    m_lastPlayedBeat = currentBeat;
    m_nextBeat = nextBeat;
    // Works because the grades are ordered from worst to best.
    m_worstInMission = std::min(m_worstInMission, grade);
    ++CountOf(grade);
    AddScore(NOTE_POINTS[size_t(grade)] / (isDrag ? 2 : 1));
    // The mission combo isn't reset, so it counts all good judgements, not a row of them.
    if (grade < eInGameJudgeType::Cool) return BreakCombo();

    ++m_missionCombo;
    m_maxCombo = std::max(m_maxCombo, ++m_combo);
    // The first hit adds 0, the tenth in a row 13500 / 60 = 225.
    AddScore(ComboBonus(m_combo));
}

void BubbleScore::StartMission(int fullCombo) {
    m_worstInMission = eInGameJudgeType::Crazy;
    m_missionCombo = 0;
    m_missionComboCount = fullCombo;
}

MISSION_JUDGE BubbleScore::MissionGrade() const {
    if (m_missionCombo == m_missionComboCount) {
        if (m_worstInMission == eInGameJudgeType::Crazy) return MISSION_JUDGE::ALL_CRAZY;
        return m_worstInMission == eInGameJudgeType::Wow ? MISSION_JUDGE::ALL_WOW : MISSION_JUDGE::ALL_COMBO;
    }
    if (m_missionCombo == 0) return MISSION_JUDGE::MISS;
    // The half is rounded down, so 3 of 7 are enough for COOL.
    return m_missionCombo >= m_missionComboCount / 2 ? MISSION_JUDGE::COOL : MISSION_JUDGE::BAD;
}

uint32_t BubbleScore::MissionBonus(MISSION_JUDGE judge, int missionCombo) {
    constexpr std::pair<MISSION_JUDGE, float> MOST[] = {
        {MISSION_JUDGE::ALL_CRAZY, 3000}, {MISSION_JUDGE::ALL_WOW, 1500}, {MISSION_JUDGE::ALL_COMBO, 500}};
    for (auto [grade, most] : MOST)
        if (grade == judge) return uint32_t(most - (most / (float(missionCombo + 10) / 6) + 1));
    return 0;
}

MISSION_JUDGE BubbleScore::JudgeMission() {
    MISSION_JUDGE judge = MissionGrade();
    uint32_t bonus = MissionBonus(judge, m_missionCombo);
    m_bonusScore += bonus;
    AddScore(bonus);
    return judge;
}

NoteResult BubbleScore::Result() const {
    // This is a copy, so asking again doesn't add the unreached notes twice.
    auto [miss, bad, cool, wow, crazy] = m_counts;
    miss += m_chart.GetRemainBeat(m_lastPlayedBeat);
    return {m_chart.GetTotalNotesCount(), crazy, wow, cool, bad, miss, m_maxCombo, m_bonusScore};
}
