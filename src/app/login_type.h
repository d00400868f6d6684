#pragma once
#include "platform/scene/enums.h"

// How the account signed in.
#define LOGIN_TYPE_LIST(X) \
    X(NONE, 0) X(GOOGLE, 1) X(FACEBOOK, 2) X(GAMECENTER, 3) X(GUEST, 4) X(FAIL, 5) X(SIGN_IN_APPLE, 6)
ENUM(LOGIN_TYPE, LOGIN_TYPE_LIST)
