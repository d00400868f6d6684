#pragma once
#include "server/world/game_world.h"

namespace Local {

// What the tables say about a thing that is sold.
struct Goods {
    uint8_t kind = 0;  // see ThingKind
    uint32_t id = 0;
    const Row* row = nullptr;
    bool isSold = false;
    uint32_t priceType = 0;
    std::string periods;               // as the sheet names them: "A|B|C"; empty: it has none
    std::array<uint32_t, 4> prices{};  // for a day, a week, 30 days and for good
    uint8_t gender = 0;                // 0: for both
    uint32_t limit = 0;                // the most copies that one may own

    static const std::string& SheetOf(uint8_t kind);  // empty for what has none
    static std::optional<Goods> Find(const GameWorld& world, uint8_t kind, uint32_t id);
    std::optional<uint32_t> PriceFor(uint8_t period) const;  // none for a period that it isn't sold for
};

}  // namespace Local
