#pragma once
#include "play/bubble/bubble_manager.h"

// A Bubble song between teams. What differs from the plain one stands in its row.
class BubbleManager_TS : public BubbleManager {
    COMPONENT(BubbleManager_TS)
};
