/*
 * Counts the whale coins an account collects in a day and cuts each grant down to what the daily
 * limit still allows.
 */
#include "server/suika/whale_coins.h"

#include "platform/device/date_time.h"
#include "server/items/belongings.h"

namespace Local {

uint32_t& WhaleCoins::CollectedToday(GameWorld& world, GameAccount& account) {
    WhaleCoins& own = world.Of<WhaleCoins>(account);
    int64_t today = DateTime::FromTicks(world.Now()).Date().Ticks();
    if (std::exchange(own.day, today) != today) own.collected = 0;
    return own.collected;
}

uint32_t WhaleCoins::Grant(GameWorld& world, GameAccount& account, uint32_t count) {
    constexpr uint32_t WHALE = 13;  // among the shops' own coins
    uint32_t& collected = CollectedToday(world, account);
    // The inner min keeps the unsigned subtraction from wrapping. With 8 collected, 5 asked for
    // become 2; from 10 on it is 0.
    count = std::min(count, MOST_A_DAY - std::min(collected, MOST_A_DAY));
    collected += count;
    world.Of<Belongings>(account).coins[WHALE] += count;
    return count;
}

}  // namespace Local
