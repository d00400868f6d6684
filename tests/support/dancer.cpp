#include "support/dancer.h"

#include <gtest/gtest.h>

#include "platform/scene/time.h"
#include "support/bench.h"

Dancer::Dancer(Bench& bench, Manner manner) : m_bench(bench), m_manner(std::move(manner)) {
    m_styles.push_back(MakeClassicStyle());
    m_styles.push_back(MakeBubbleStyle());
}

Dancer::~Dancer() {
    while (!m_fingers.empty()) Release(m_fingers.begin()->first);
}

void Dancer::Step() {
    for (int finger : std::exchange(m_tapping, {})) Release(finger);
    for (const auto& style : m_styles) style->Play(*this);
    constexpr int BENCH_RATE = 60;
    if (m_manner.framesPerSecond < BENCH_RATE) Time::Advance(FrameLength() - 1.0 / BENCH_RATE);
    m_bench.Step();
}

void Dancer::DanceFor(double seconds) {
    for (double end = Time::RealSinceStart() + seconds; Time::RealSinceStart() < end;) Step();
}

bool Dancer::DanceUntil(const std::function<bool()>& condition, double limit) {
    for (double end = Time::RealSinceStart() + limit; !condition(); Step()) {
        if (Time::RealSinceStart() < end) continue;
        ADD_FAILURE() << "The dancer has danced in vain for " << limit << " s";
        return false;
    }
    return true;
}

std::optional<double> Dancer::NextError() {
    return m_manner.errorOf ? m_manner.errorOf(m_notes++) : m_manner.error;
}

bool Dancer::IsDue(double time) const {
    double landing = Time::RealSinceStart() + FrameLength();
    return time < landing + FrameLength() / 2;
}

int Dancer::Press(glm::vec2 place) {
    int finger = 1;  // the bench's own touches have 0
    while (m_fingers.contains(finger)) ++finger;
    m_fingers[finger] = place;
    Window::Current()->Push(InputEvent::Touch(finger, TouchPhase::Began, place));
    return finger;
}

void Dancer::Move(int finger, glm::vec2 place) {
    m_fingers.at(finger) = place;
    Window::Current()->Push(InputEvent::Touch(finger, TouchPhase::Moved, place));
}

void Dancer::Release(int finger) {
    Window::Current()->Push(InputEvent::Touch(finger, TouchPhase::Ended, m_fingers.at(finger)));
    m_fingers.erase(finger);
}

void Dancer::Tap(glm::vec2 place) {
    m_tapping.push_back(Press(place));
}
