#pragma once
#include "platform/scene/time.h"

// The limit of a wait, in real seconds. Time in which the device sleeps doesn't count: nothing can arrive in it.
class Patience {
public:
    explicit Patience(double seconds) : m_limit(seconds) {}

    // To be asked once a frame.
    bool IsOver() {
        constexpr double LONGEST_FRAME = 1;
        double now = Time::RealSinceStart();
        m_waited += std::min(now - std::exchange(m_lastAsked, now), LONGEST_FRAME);
        return m_waited >= m_limit;
    }
    void Renew() { *this = Patience(m_limit); }

private:
    double m_limit;
    double m_waited = 0;
    double m_lastAsked = Time::RealSinceStart();
};
