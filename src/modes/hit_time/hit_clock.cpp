/*
 * Counts down to an end in real time: Run sets it, OnFrame shows the share that has passed and
 * calls back once at zero, and Stop drops both end and callback.
 */
#include "modes/hit_time/hit_clock.h"

#include "platform/scene/time.h"
#include "platform/ui/sprite.h"

REFLECT(HitClock, Component, FIELDS(m_hand, m_gauge, m_empties))

void HitClock::Run(double seconds, Callback<void()> ended) {
    m_length = seconds;
    m_end = Time::RealSinceStart() + seconds;
    m_ended = std::move(ended);
    Show(0);
}

void HitClock::Stop() {
    m_end.reset();
    m_ended = nullptr;
}

double HitClock::SecondsLeft() const {
    return m_end ? std::max(*m_end - Time::RealSinceStart(), 0.0) : 0;
}

void HitClock::OnFrame() {
    if (!m_end) return;
    double left = SecondsLeft();
    Show(m_length > 0 ? float(1 - left / m_length) : 1);
    if (left > 0) return;
    // Both members are cleared before the call, so that the callback can start another Run without
    // losing it afterwards.
    Callback<void()> ended = std::exchange(m_ended, nullptr);
    m_end.reset();
    if (ended) ended();
}

void HitClock::Show(float part) {
    if (m_hand) m_hand->SetLocalEuler({0, 0, -360 * part});
    if (m_gauge) m_gauge->SetFillAmount(m_empties ? 1 - part : part);
}
