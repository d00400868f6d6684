#pragma once
#include "server/world/game_world.h"

namespace Local {

// How many whale coins a player has collected today.
struct WhaleCoins {
    static constexpr const char* NAME = "whaleCoins";
    static constexpr uint32_t MOST_A_DAY = 10;

    int64_t day = 0;
    uint32_t collected = 0;
    KEPT(day, collected)

    static uint32_t& CollectedToday(GameWorld& world, GameAccount& account);
    // Up to so many, as far as the day allows. Gives how many.
    static uint32_t Grant(GameWorld& world, GameAccount& account, uint32_t count);
};

}  // namespace Local
