#pragma once
#include <array>
#include <cstdint>

#include "play/judge_types.h"

class KeyNoteInfo;

// What the result screen shows of a song.
struct NoteResult {
    uint32_t total = 0;  // the judgements that the chart holds
    uint32_t crazy = 0, wow = 0, cool = 0, bad = 0, miss = 0;
    uint32_t maxCombo = 0;
    uint32_t bonus = 0;
    friend bool operator==(const NoteResult&, const NoteResult&) = default;
};

// The points, combo and mission grades of one player's song.
class BubbleScore {
public:
    explicit BubbleScore(const KeyNoteInfo& chart) : m_chart(chart) {}

    // A judgement of the note at `currentBeat`, after which one at `nextBeat` is due. Notes that were passed over are
    // misses.
    void Count(eInGameJudgeType grade, int currentBeat, int nextBeat, bool isDrag);
    void SetNextBeat(int beat) { m_nextBeat = beat; }
    void BreakCombo() { m_combo = 0; }
    void AddScore(uint32_t points) { m_score += points; }

    void StartMission(int fullCombo);
    MISSION_JUDGE JudgeMission();  // adds its bonus

    uint32_t Score() const { return m_score; }
    uint32_t Combo() const { return m_combo; }
    int MissionCombo() const { return m_missionCombo; }
    int MissionComboCount() const { return m_missionComboCount; }
    NoteResult Result() const;  // notes that were never reached are misses

    static uint32_t ComboBonus(uint32_t combo) { return (1500 * combo - 1500) / (combo + 50); }
    static uint32_t MissionBonus(MISSION_JUDGE judge, int missionCombo);

private:
    MISSION_JUDGE MissionGrade() const;
    uint32_t& CountOf(eInGameJudgeType grade) { return m_counts[size_t(grade)]; }

    const KeyNoteInfo& m_chart;
    std::array<uint32_t, 5> m_counts{};
    uint32_t m_score = 0, m_bonusScore = 0;
    uint32_t m_combo = 0, m_maxCombo = 0;
    int m_nextBeat = 0, m_lastPlayedBeat = 0;
    int m_missionCombo = 0, m_missionComboCount = -1;
    eInGameJudgeType m_worstInMission = eInGameJudgeType::Miss;
};
