#pragma once
#include "support/dancer_hands.h"

class Bench;

// A player of whatever song is on the screen, in any mode:
//
//     Dancer dancer(world.bench, {.error = 0.07});
//     dancer.DanceUntil([] { return GameResult::Shown(); });
class Dancer : public DancerHands {
public:
    struct Manner {
        double error = 0;  // seconds late; early below 0
        // In place of that: of the song's nth note, counted from 0. One that gets none is left out.
        ErrorOf errorOf;
        int framesPerSecond = 60;
    };
    explicit Dancer(Bench& bench) : Dancer(bench, Manner()) {}
    Dancer(Bench& bench, Manner manner);

    void Step();
    void DanceFor(double seconds);
    // False, and a failed test, when it takes longer than so many seconds.
    bool DanceUntil(const std::function<bool()>& condition, double limit = 150);

private:
    Bench& m_bench;
    int m_framesPerSecond;
};
