/*
 * True for a finger that was raised or whose touch was cancelled.
 */
#pragma once
#include "platform/ui/ui_input.h"

inline bool IsLifted(const UiInput::Finger& finger) {
    return finger.phase == TouchPhase::Ended || finger.phase == TouchPhase::Canceled;
}
