/*
 * Turns taps into heat and heat into speed. Each Advance first cools the score, then reads the
 * pace from it, then moves the time on, so a pause slows the very same frame.
 */
#include "shop/crafting/smelting.h"

static constexpr int HOTTEST = 400;

void Smelting::Tap() {
    if (IsComplete()) return;
    m_touchScore += 20;
    m_isDecrease = true;
    m_noneTouchTime = 0;
}

void Smelting::Advance(float seconds) {
    CoolDown(seconds);
    FindPace();
    // The bonus counts per call and doesn't scale with the seconds: at the top pace a frame of
    // 0.02 s adds 0.32.
    m_elapseTime += seconds + m_elapseSpeed;
    // The check for completion comes first, as stage 3 has no entry in STAGE_ENDS.
    if (!IsComplete() && m_elapseTime >= STAGE_ENDS[m_state]) ++m_state;
}

void Smelting::CoolDown(float seconds) {
    constexpr float PATIENCE = 0.7f;
    constexpr int WARM = 150, LOSS = 50;
    m_noneTouchTime += seconds;
    if (m_noneTouchTime <= PATIENCE) return;
    // The first cold frame cuts a high score at once: 400 falls to 150 here and to 100 below.
    if (std::exchange(m_isDecrease, false)) m_touchScore = std::min(m_touchScore, WARM);
    m_touchScore = std::max(m_touchScore - LOSS, 0);
}

void Smelting::FindPace() {
    struct Pace {
        int above;  // this score
        float elapseSpeed, smeltSpeed;
    };
    static constexpr Pace PACES[] = {{HOTTEST, 0.3f, 0.02f}, {350, 0.25f, 0.03f}, {300, 0.2f, 0.04f},
                                     {250, 0.15f, 0.05f},    {200, 0.1f, 0.06f},  {150, 0.06f, 0.07f},
                                     {100, 0.03f, 0.08f},    {50, 0.01f, 0.09f},  {0, 0, 0.1f}};
    // The paces run from hot to cold, so the first match is the fastest one reached. The limit
    // itself doesn't count: 400 gets 0.25, and only another tap, making 420, gets 0.3.
    auto pace = std::ranges::find_if(PACES, [this](const Pace& pace) { return m_touchScore > pace.above; });
    if (pace == std::end(PACES)) return;  // what has gone cold keeps the last one
    m_elapseSpeed = pace->elapseSpeed;
    m_smeltSpeed = pace->smeltSpeed;
    m_touchScore = std::min(m_touchScore - 1, HOTTEST);
}
