#pragma once
#include "server/world/kept.h"

class GameWorld;

namespace Local {

struct Belongings;

struct Closet {
    static constexpr const char* NAME = "closet";
    uint32_t level = 0;  // of the sheet that says how much goes in
    KEPT(level)

    bool HasRoom(const GameWorld& world, const Belongings& own, uint8_t kind) const;  // for one thing more
};

}  // namespace Local
