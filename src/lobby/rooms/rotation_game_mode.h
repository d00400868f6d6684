/*
 * Numbers the kinds of rotation rooms in one list, from which the enum is made.
 */
#pragma once
#include "platform/scene/enums.h"

// The kinds of rotation rooms.
#define ROTATIONGAMEMODE_LIST(X) \
    X(NONE, 0)                   \
    X(NORMAL, 1) X(TEAM, 2) X(SMTB, 3) X(BOMB, 4) X(MEETING, 5) X(ZOMBIE, 6) X(DICE, 7) X(YUT, 8) X(ZUZULAND, 9)
ENUM(RotationGameMode, ROTATIONGAMEMODE_LIST)
