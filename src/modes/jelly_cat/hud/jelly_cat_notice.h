#pragma once
#include "platform/scene/enums.h"

enum class TEAM : int;

// WARNING: a tower has fallen below `value` percent. BULLET: a team's gauge moves to `value`, from 0 to 1. ENDPLAY: the
// game is over.
#define JELLY_PARAM_LIST(X) X(NONE, 0) X(WARNING, 1) X(BULLET, 2) X(ENDPLAY, 3)
ENUM(JELLY_PARAM, JELLY_PARAM_LIST)

// What the pieces of the screen tell each other through the hub, as text.
struct JellyCatNotice {
    JELLY_PARAM kind{};
    TEAM team{};
    float value = 0, seconds = 0;

    static JellyCatNotice Read(const std::string& param, const std::string& param1);
    void Raise() const;
};
