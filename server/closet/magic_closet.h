#pragma once
#include "server/world/kept.h"

namespace Local {

struct MagicCloset {
    static constexpr const char* NAME = "magic_closet";
    static constexpr uint32_t FULL = 10'000;

    uint32_t magic = 0;       // what went in since the last rare thing
    uint32_t rareThings = 0;  // so many of the two have come out
    KEPT(magic, rareThings)
};

}  // namespace Local
