/*
 * Lists the daily challenge's states with fixed numbers, 0 to 4.
 */
#pragma once
#include "platform/scene/enums.h"

#define DAILYCHALLENGE_STATE_LIST(X) X(NONE, 0) X(PROGRESS, 1) X(SUCCESS, 2) X(FAILURE, 3) X(UNACTIVE, 4)
ENUM(DailyChallenge_State, DAILYCHALLENGE_STATE_LIST)
