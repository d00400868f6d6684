/*
 * Lists the states of a jelly cat game and the verdicts on a mission that go through the event
 * hub.
 */
#pragma once
#include "platform/scene/enums.h"

#define JELLYCAT_MODESTATE_LIST(X)                                                               \
    X(NONE, 0) X(STARTLOAD, 1) X(STARTGAME, 2) X(UPDATE, 3) X(FIRE, 4) X(ENDGAME, 5) X(CLOSE, 6)
ENUM(JELLYCAT_MODESTATE, JELLYCAT_MODESTATE_LIST)

#define MISSION_TEAM_JUDGE_LIST(X) X(NONE, 0) X(SUCCESS, 1) X(FAIL, 2) X(TEAM_SUCCESS, 3)
ENUM(MISSION_TEAM_JUDGE, MISSION_TEAM_JUDGE_LIST)
