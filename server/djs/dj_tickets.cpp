/*
 * Hands out a reference to the account's remaining shows, topped up on the first call of a day;
 * callers lower the count through it.
 */
#include "server/djs/dj_tickets.h"

#include "platform/device/date_time.h"
#include "server/items/belongings.h"

namespace Local {

uint32_t& DjTickets::LeftToday(GameWorld& world, GameAccount& account) {
    constexpr uint32_t A_DAY = 3;
    uint32_t& left = world.Of<Belongings>(account).coins[PriceType::DJ_GAMES_LEFT];
    int64_t today = DateTime::FromTicks(world.Now()).Date().Ticks();
    // A leftover of 1 becomes 3, while 5 stays 5.
    if (std::exchange(world.Of<DjTickets>(account).day, today) != today) left = std::max(left, A_DAY);
    return left;
}

}  // namespace Local
