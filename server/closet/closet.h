#pragma once
#include "server/world/kept.h"

namespace Local {

struct Closet {
    static constexpr const char* NAME = "closet";
    uint32_t level = 0;  // of the sheet that says how much goes in
    KEPT(level)
};

}  // namespace Local
