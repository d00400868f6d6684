#pragma once
#include "server/world/game_world.h"

namespace Local {

// How often one may still dance in a show against DJs today. Each day begins with three times.
struct DjTickets {
    static constexpr const char* NAME = "djTickets";

    int64_t day = 0;
    KEPT(day)

    static uint32_t& LeftToday(GameWorld& world, GameAccount& account);
};

}  // namespace Local
