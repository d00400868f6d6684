#pragma once
#include "platform/scene/enums.h"

// What a boast shows off.
#define BOASTPOPUP_TYPE_LIST(X) X(None, 0) X(Orignal, 1) X(Dyeing, 2)
ENUM(BoastPopup_Type, BOASTPOPUP_TYPE_LIST)
