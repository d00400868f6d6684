#pragma once
#include "platform/scene/enums.h"

// A user's role in a room.
#define ENTER_TYPE_LIST(X) X(PLAYER, 1) X(OBSERVER, 2) X(HIDE, 3)
ENUM(ENTER_TYPE, ENTER_TYPE_LIST)

#define TEAM_LIST(X) X(NONE, 0) X(TEAM_A, 1) X(TEAM_B, 2) X(TEAM_C, 3)
ENUM(TEAM, TEAM_LIST)
