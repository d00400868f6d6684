/*
 * Holds touches off for LONGEST_WAIT seconds at most; the Busy in the routine lets go of them when
 * it ends.
 */
#include "core/waiting/touch_pause.h"

#include "core/waiting/busy.h"
#include "core/waiting/waits.h"

Routine PauseTouches(Component&) {
    Busy noTouch = Busy::NoTouch();
    co_await Seconds(LONGEST_WAIT);
}
