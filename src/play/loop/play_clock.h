#pragma once
#include "platform/scene/routine.h"
#include "platform/scene/time.h"

// Real seconds since the song began. It runs on through pauses and is never corrected by the music, so that all players
// of a room stay together. Before the start it is negative.
class PlayClock {
public:
    void StartAt(double realTime) { m_zero = realTime; }
    bool IsSet() const { return m_zero.has_value(); }
    double Zero() const { return m_zero.value_or(0); }  // as real time
    double Now() const { return m_zero ? Time::RealSinceStart() - *m_zero : 0; }

private:
    std::optional<double> m_zero;
};
