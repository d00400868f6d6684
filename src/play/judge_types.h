#pragma once
#include "platform/scene/enums.h"

// The grade of one mission. The last three belong to the Bubble style.
#define MISSION_JUDGE_LIST(X) \
    X(MISS, 0) X(BAD, 1) X(NORMAL, 2) X(COOL, 3) X(WOW, 4) X(ALL_COMBO, 5) X(ALL_WOW, 6) X(ALL_CRAZY, 7)
ENUM(MISSION_JUDGE, MISSION_JUDGE_LIST)

// The grade of one Bubble note.
#define EINGAMEJUDGETYPE_LIST(X) X(Miss, 0) X(Bad, 1) X(Cool, 2) X(Wow, 3) X(Crazy, 4)
ENUM(eInGameJudgeType, EINGAMEJUDGETYPE_LIST)

// The grade of one Classic slot.
#define SPACE_JUDGE_LIST(X) \
    X(BEAT_MISS, 0)         \
    X(BEAT_20, 1) X(BEAT_40, 2) X(BEAT_50, 3) X(BEAT_60, 4) X(BEAT_70, 5) X(BEAT_80, 6) X(BEAT_90, 7) X(BEAT_100, 8)
ENUM(SPACE_JUDGE, SPACE_JUDGE_LIST)

#define INGAMECTRL_CLASSIC_LIST(X) X(LEFT, 0) X(RIGHT, 1) X(SPACE, 2)
ENUM(INGAMECTRL_CLASSIC, INGAMECTRL_CLASSIC_LIST)
