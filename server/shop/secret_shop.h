#pragma once
#include "server/world/game_world.h"

namespace Local {

struct SecretOffer {
    static constexpr uint8_t SECRET = 1, VARUVA = 2;

    int64_t start = 0, end = 0;
    uint8_t shop = SECRET;
    uint8_t kind = 0;
    uint32_t id = 0;
    bool isOnSale = true;
    KEPT(start, end, shop, kind, id, isOnSale)
};

// What is offered only for a while. In a generous world there is something every day.
struct SecretSchedule {
    static constexpr const char* NAME = "secretSchedule";
    std::vector<SecretOffer> offers;
    int64_t day = 0;  // that was planned last
    KEPT(offers, day)

    void PlanDay(int64_t now);  // for both shops, with what isn't sold otherwise
    bool IsSold(int64_t now, uint8_t kind, uint32_t id) const;
};

}  // namespace Local
