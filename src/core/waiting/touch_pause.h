#pragma once
#include "platform/scene/component.h"

// Touches are off while it runs, but not for ever: a silent content server can draw a load out to minutes.
Routine PauseTouches(Component& host);

// For a window that opens or closes at once: a quick second tap was meant for the first button, not for the one that
// now lies under the finger.
Routine PassOverSecondTap(Component& host);
