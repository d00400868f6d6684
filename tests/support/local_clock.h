#pragma once
#include "platform/device/date_time.h"
#include "platform/scene/time.h"

// From now on the clock is the test's own, and shows this time here, in whatever time zone that is.
inline void UseLocalClock(DateTime here) {
    Time::UseManualClock(here.Ticks());
    Time::UseManualClock(here.Ticks() - (Time::LocalTicks() - Time::UtcTicks()));
}
