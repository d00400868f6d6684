#pragma once
#include "server/world/game_world.h"

namespace Local {

struct BoxPrize {
    uint8_t thing = 0;  // its kind, as letters number them
    uint32_t id = 0;    // or the amount
    uint8_t period = 0;
    uint32_t count = 1;
    KEPT(thing, id, period, count)
};

// The random box that a player is drawing from. It has left the inventory, and its last prize is the player's.
struct OpenedBox {
    static constexpr const char* NAME = "opened box";

    uint32_t box = 0;     // 0: none
    uint32_t serial = 0;  // of the last draw
    uint32_t drawsLeft = 0;
    BoxPrize prize;
    KEPT(box, serial, drawsLeft, prize)
};

}  // namespace Local
