#pragma once
#include "platform/scene/component.h"

// Touches are off while it runs, but not for ever: a silent content server can draw a load out to minutes.
Routine PauseTouches(Component& host);

// For a button that does something else from its first tap on, as in a row that the next one moves up into: a quick
// second tap was meant for the first. What comes up under the finger needs none (UiInput::IsMeant).
Routine PassOverSecondTap(Component& host);
