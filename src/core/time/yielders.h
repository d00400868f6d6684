#pragma once
#include "platform/scene/routine.h"

// The waits that routines all over the game share: `co_await Yielders::GetSecond(0.1f)`. Those for a number of seconds
// are kept until the scene ends; use what is returned at once.
class Yielders {
public:
    static const Wait& EndOfFrame();
    static const Wait& FixedUpdate();
    static const Wait& GetSecond(float seconds);
    static void ClearSecond() { _timeInterval.clear(); }

private:
    static inline std::unordered_map<float, Wait> _timeInterval;
};
