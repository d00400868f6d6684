#pragma once
#include "server/shop/goods.h"

namespace Local {

// A season in which clothes cost less, the more the older they are.
struct Sale {
    static constexpr const char* NAME = "sale";
    enum Kind : uint32_t { HAIR = 13, FACE, TUNIC, PANTS, SHOES, ACCESSORIES, SETS };  // bits after those of the months

    int64_t start = 0, end = 0;
    int64_t year = 0;                            // in which it was last announced
    std::vector<uint8_t> rates{20, 30, 40, 50};  // in percent; of this year's clothes, last year's, and so on
    uint32_t flags = 0xFFFFE;                    // the months of release and the kinds that take part
    KEPT(start, end, year, rates, flags)

    void Begin(GameWorld& world);
    bool IsOn(const GameWorld& world) const;
    uint8_t RateOf(const GameWorld& world, const Goods& goods) const;  // 0: not on sale
};

}  // namespace Local
