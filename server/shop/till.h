#pragma once
#include "server/world/family.h"

namespace Local {

struct Goods;

// How many limited items a player has bought.
struct LimitedPurchases {
    static constexpr const char* NAME = "limitedPurchases";

    struct Bought {
        uint32_t day = 0, count = 0;  // the day as yyyymmdd
        KEPT(day, count)
    };
    std::map<uint32_t, Bought> byItem;  // the kind x 10,000,000 + the id
    KEPT(byItem)
};

// Sells items. It trusts no price: it works out its own from the tables.
class Till : public Family {
public:
    explicit Till(GameWorld& world);

    // A result above REFUSED is also the number of the text that the client shows, less 10,000.
    enum Result : uint8_t {
        NOT_ENOUGH_MONEY = 3,
        NOT_SOLD = 5,
        NO_ROOM = 6,
        LEVEL_TOO_LOW = 8,
        WRONG_PERIOD = 21,
        OWNED_ALREADY = 22,
        LIMIT_REACHED = 23,
        SALE_IS_OVER = 24,
        WRONG_CURRENCY = 25,
        WRONG_COUPON = 26,
        OTHER_GENDER = 27,
    };
    uint8_t CheckBuyer(GameAccount& buyer, const Goods& goods);  // whether the player may have one more of it

private:
    struct Purchase {
        uint8_t priceType, kind;
        uint32_t id;
        uint8_t period;
        uint32_t couponSlot;
        bool isOnSale;
    };

    void Sell(Request& request);
    uint8_t Sell(GameAccount& buyer, const Purchase& purchase);
    uint8_t CountLimited(GameAccount& buyer, const Goods& goods, bool isSold);
    void TellLimitedPurchases(Request& request);
    uint32_t Today() const;
};

}  // namespace Local
