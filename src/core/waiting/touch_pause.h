#pragma once
#include "platform/scene/component.h"

// Touches are off while it runs, but not for ever: a silent content server can draw a load out to minutes.
Routine PauseTouches(Component& host);
