/*
 * Counts down to a moment on the shared clock, looking at it anew in each frame instead of adding
 * up frame times.
 */
#include "games/quiz/question/digit_countdown.h"

#include "core/time/time_manager.h"
#include "platform/ui/sprite.h"

REFLECT(DigitCountdown, Component, FIELDS(m_digits, m_prefix))

static constexpr int MOST = 10;

void DigitCountdown::Start(double seconds, Callback<void()> ended) {
    m_end = TimeManager::GetDateTime().AddSeconds(seconds);
    m_ended = std::move(ended);
    // Shows the first digit without waiting for a frame.
    OnFrame();
}

void DigitCountdown::Stop() {
    m_end.reset();
    m_ended = nullptr;
}

void DigitCountdown::OnFrame() {
    if (!m_end) return;
    double left = TimeManager::LeftTime(*m_end).TotalSeconds();
    // Rounds up: 9.2 shows 10, 0.3 shows 1, and 0 comes only at the end.
    int number = std::max(int(std::ceil(left)), 0);
    if (number <= MOST) Show(number);
    if (left > 0) return;
    // Both members are emptied before the call, so the callback can start a new countdown.
    m_end.reset();
    std::exchange(m_ended, nullptr)();
}

void DigitCountdown::Show(int number) {
    m_digits->SetSpriteName(m_prefix + std::to_string(number));
}

void DigitCountdown::Clear() {
    m_digits->SetSpriteName("");
}
