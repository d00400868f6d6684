#pragma once

// What the frame loop writes and the clocks tell.
namespace Time {

struct State {
    float delta = 0, unscaledDelta = 0, scale = 1;
    double sinceStart = 0, fixedRest = 0, lastReal = 0;
    double heldBack = 0;  // seconds that real time and the calendar hide, while a sleep that is over is told
    uint64_t frame = 1;
};
extern State g_state;

}  // namespace Time
