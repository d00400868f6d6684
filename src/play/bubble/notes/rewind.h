#pragma once
#include "platform/ui/tween.h"

// Stops a tween and shows its beginning.
inline void Rewind(Tween& tween) {
    tween.SetEnabled(false);
    tween.ResetToBeginning();
}

inline void Replay(Tween& tween) {
    Rewind(tween);
    tween.PlayForward();
}
