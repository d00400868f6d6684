/*
 * Moves game time on frame by frame: each step lets the hands queue their touches first, then runs
 * the frame that receives them.
 */
#include "support/dancer.h"

#include <gtest/gtest.h>

#include "platform/scene/time.h"
#include "support/bench.h"

Dancer::Dancer(Bench& bench, Manner manner)
    : DancerHands(manner.errorOf ? manner.errorOf : [error = manner.error](int) { return error; }),
      m_bench(bench),
      m_framesPerSecond(manner.framesPerSecond) {}

void Dancer::Step() {
    Play(1.0 / m_framesPerSecond);
    constexpr int BENCH_RATE = 60;
    // The bench's step counts as 1/60 s, so at 20 frames a second the other 0.033 s are added
    // here. Above 60 nothing is.
    if (m_framesPerSecond < BENCH_RATE) Time::Advance(1.0 / m_framesPerSecond - 1.0 / BENCH_RATE);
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
