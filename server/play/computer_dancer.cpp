#include "server/play/computer_dancer.h"

namespace Local {

namespace {

struct Grade {
    double from;  // the share of a perfect mission
    uint8_t grade;
};
// Wow, Cool, Normal, Bad and Miss; all Crazy, all Wow, all combo and Miss.
constexpr Grade CLASSIC_GRADES[] = {{1, 4}, {0.83, 3}, {0.67, 2}, {0.5, 1}, {0, 0}};
constexpr Grade BUBBLE_GRADES[] = {{0.9, 7}, {0.72, 6}, {0.5, 5}, {0, 0}};

constexpr int FULL_SLOT = 6, HITS_FOR_FEVER = 50, FEVER_MISSIONS = 2;
constexpr uint32_t SLOT_POINTS[] = {4000, 1000, 2200, 3600, 4000};  // of a space, and of one to four keys

uint8_t GradeOf(double share, std::span<const Grade> grades) {
    return std::ranges::find_if(grades, [&](const Grade& one) { return share >= one.from; })->grade;
}

bool Succeeds(double likelihood, std::mt19937& dice) {
    return double(dice() % 1000) < likelihood * 1000;
}

}  // namespace

ScoreReport ComputerDancer::DanceNext(const SongSheet& song, std::mt19937& dice) {
    if (m_danced < song.slots.size())
        DanceClassic(song.slots[m_danced], dice);
    else
        DanceBubble(song, dice);
    m_last.mission = song.firstMission + m_danced++;
    return m_last;
}

// By the rules that people are scored by, so that a perfect dancer always leads.
void ComputerDancer::DanceClassic(const std::vector<int>& slots, std::mt19937& dice) {
    int value = 0;
    for (int keys : slots) value += DanceSlot(keys, dice);
    m_last.grade = GradeOf(double(value) / double(FULL_SLOT * slots.size()), CLASSIC_GRADES);
    if (m_feverMissions == 0)
        m_feverMissions = m_last.fever >= HITS_FOR_FEVER ? FEVER_MISSIONS : 0;
    else if (--m_feverMissions == 0)
        m_last.fever = 0;
}

int ComputerDancer::DanceSlot(int keys, std::mt19937& dice) {
    constexpr double SLIPS_OF_THE_WORST = 0.6;
    if (keys < 0 || !Succeeds(1 - SLIPS_OF_THE_WORST * (1 - m_skill), dice)) {
        m_last.combo = 0;
        return 0;
    }
    for (int hit = 0; hit < std::max(keys, 1); ++hit) {
        uint32_t combo = ++m_last.combo;
        m_last.score += 2000 * (combo - 1) / (combo + 50);
        if (m_feverMissions == 0) ++m_last.fever;
    }
    bool isOffBeat = keys == 0 && !Succeeds(m_skill, dice);
    m_last.score += SLOT_POINTS[std::min(keys, 4)] * (m_feverMissions > 0 ? 2 : 1) / (isOffBeat ? 2 : 1);
    return isOffBeat ? FULL_SLOT - 1 : FULL_SLOT;
}

void ComputerDancer::DanceBubble(const SongSheet& song, std::mt19937& dice) {
    constexpr double LUCK = 0.25, KEEPS_COMBO = 0.5;
    constexpr uint32_t NOTES = 10;
    double share = std::clamp(m_skill + LUCK * (double(dice() % 201) / 100 - 1), 0.0, 1.0);
    // Combos make a perfect dance worth far more than a fair one.
    m_last.score += uint32_t(share * share * song.maxScore / double(song.judgeTimes.size()));
    m_last.grade = GradeOf(share, BUBBLE_GRADES);
    m_last.combo = share >= KEEPS_COMBO ? m_last.combo + NOTES : uint32_t(share * NOTES);
}

}  // namespace Local
