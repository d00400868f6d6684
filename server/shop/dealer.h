#pragma once
#include "server/world/game_world.h"

namespace Local {

struct DealerOffer {
    uint32_t material = 0, price = 0;
    uint32_t count = 0;  // that he still takes today; he never runs out of what he sells
    KEPT(material, price, count)
};

// The dealer, the same for everybody. Every day he wants new things.
struct Dealership {
    static constexpr const char* NAME = "dealership";

    bool isOpen = true;
    uint32_t openingHour = 0, closingHour = 24;
    int64_t day = 0;
    std::vector<DealerOffer> takes, sells;
    KEPT(isOpen, openingHour, closingHour, day, takes, sells)
};

}  // namespace Local
