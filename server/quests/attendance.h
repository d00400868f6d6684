#pragma once
#include "server/world/game_world.h"

namespace Local {

// A player's card of one week. The stamps that it has brought lie in the Belongings.
struct AttendanceCard {
    static constexpr const char* NAME = "attendance";

    uint32_t week = 0;
    std::vector<uint32_t> days;  // that are stamped; Sunday is 0
    KEPT(week, days)

    static AttendanceCard& OfThisWeek(GameWorld& world, GameAccount& account);
    bool Has(uint32_t day) const { return std::ranges::count(days, day) > 0; }
};

}  // namespace Local
