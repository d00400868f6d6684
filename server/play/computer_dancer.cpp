#include "server/play/computer_dancer.h"

namespace Local {

namespace {
struct Grade {
    double from;  // the share of a perfect mission
    uint8_t classic, bubble;
};
// Wow or all Crazy, Cool or all Wow, Normal or all combo, and the two ways to fail.
constexpr Grade GRADES[] = {{0.9, 4, 7}, {0.72, 3, 6}, {0.5, 2, 5}, {0.3, 1, 0}, {0, 0, 0}};
constexpr uint8_t CLASSIC_WOW = 4;
constexpr int WOWS_FOR_FEVER = 3;
}  // namespace

ScoreReport ComputerDancer::DanceNext(const SongSheet& song, std::mt19937& dice) {
    constexpr double LUCK = 0.25, KEEPS_COMBO = 0.5;
    double share = std::clamp(m_skill + LUCK * (double(dice() % 201) / 100 - 1), 0.0, 1.0);
    const Grade& grade = *std::ranges::find_if(GRADES, [&](const Grade& one) { return share >= one.from; });
    bool isClassic = song.style == Style::Classic;
    uint32_t notes = isClassic ? 4 : 10;

    // Combos make a perfect dance worth far more than a fair one.
    m_last.score += uint32_t(share * share * song.maxScore / double(song.judgeTimes.size()));
    m_last.mission = song.firstMission + m_danced++;
    m_last.grade = isClassic ? grade.classic : grade.bubble;
    m_last.fever = isClassic && grade.classic == CLASSIC_WOW ? m_last.fever % WOWS_FOR_FEVER + 1 : 0;
    m_last.combo = share >= KEEPS_COMBO ? m_last.combo + notes : uint32_t(share * notes);
    return m_last;
}

}  // namespace Local
