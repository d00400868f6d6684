#pragma once
#include "platform/scene/enums.h"

// The kinds of dealer requests and answers.
#define E_DEAR_PACKET_TYPE_LIST(X) X(NONE, 0) X(ON_OFF, 1) X(SELL, 2) X(BUY, 3)
ENUM(e_DEAR_PACKET_TYPE, E_DEAR_PACKET_TYPE_LIST)
