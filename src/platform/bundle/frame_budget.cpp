#include "platform/bundle/frame_budget.h"

#include "platform/scene/time.h"

namespace FrameBudget {

static bool IsWithin(std::chrono::milliseconds share) {
    using Clock = std::chrono::steady_clock;
    static uint64_t frame = ~0ull;
    static Clock::time_point start;
    static int questions = 0;
    // The jobs of a frame run one after another, so the time since the first of them is the time that all have taken.
    if (frame != Time::FrameCount()) {
        frame = Time::FrameCount();
        start = Clock::now();
        questions = 0;
    }
    // A test's clock stands still within a frame, and the machine's would make each run another one.
    constexpr int JOBS_IN_A_TEST_FRAME = 100;
    if (Time::IsManual()) return ++questions <= JOBS_IN_A_TEST_FRAME;
    return Clock::now() - start < share;
}

bool HasTime() {
    return IsWithin(std::chrono::milliseconds(8));
}

bool HasSpareTime() {
    return IsWithin(std::chrono::milliseconds(2));
}

}  // namespace FrameBudget
