/*
 * Makes each shared wait once and hands out references to it.
 */
#include "core/time/yielders.h"

const Wait& Yielders::EndOfFrame() {
    static const Wait wait = ::EndOfFrame();
    return wait;
}

const Wait& Yielders::FixedUpdate() {
    static const Wait wait = NextFixedStep();
    return wait;
}

const Wait& Yielders::GetSecond(float seconds) {
    // A wait already kept for this number is returned unchanged. The reference is good until
    // ClearSecond.
    return _timeInterval.try_emplace(seconds, Seconds(seconds)).first->second;
}
