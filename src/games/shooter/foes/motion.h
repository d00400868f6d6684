#pragma once
#include "platform/scene/component.h"

class Spectrum_Cat;

// How things move over the field. All goes by real time, so that a slow frame changes no speed.

// The real time since it was made.
class FlightTime {
public:
    FlightTime();
    explicit FlightTime(double start) : m_start(start) {}
    float Seconds() const;
    float Part(float duration) const { return std::min(Seconds() / duration, 1.f); }
    // The next stretch begins when this one was to end, not when a frame noticed it.
    void Pass(float duration) { m_start += double(duration); }

private:
    double m_start;
};

// From side to side at an even speed, first to the left. It turns exactly at the limit.
class Sweep {
public:
    static constexpr float SPEED = 216;

    Sweep(float x, float limit) : m_from(x), m_limit(limit) {}
    float X();

private:
    float m_from, m_limit, m_way = -1;
    FlightTime m_time;
};

// Heights of things that scroll down without an end: who reaches the lower one goes on a whole length above it.
struct EndlessScroll {
    static constexpr float DISTANCE = 2560;  // in each duration

    float lowest = 0, length = 1;
    float HeightOf(float start, float scrolled) const;
    bool IsOut(float height) const { return std::abs(height) >= -lowest; }
};

// Drawn into the cat, ever faster.
Routine DrawIntoCat(Ref<SceneObject> thing, Ref<Spectrum_Cat> cat);
