#pragma once
#include "platform/ui/sprite.h"

// How the team modes announce something in the middle of the screen.

// It bursts in, stays for a moment and fades; at another pace, it takes so many times as long.
Routine PopUp(Ref<Sprite> sprite, float pace = 1);
// It stands there for so many seconds and fades.
Routine ShowFor(Ref<Sprite> sprite, float seconds);
