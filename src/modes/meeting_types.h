#pragma once
#include "platform/scene/enums.h"

// The six roles of a meeting game, which are also its stand positions.
#define MEETINGGENDERTYPE_LIST(X) \
    X(Male1, 0) X(Male2, 1) X(Male3, 2) X(Female1, 3) X(Female2, 4) X(Female3, 5) X(None, 99)
ENUM(MeetingGenderType, MEETINGGENDERTYPE_LIST)
