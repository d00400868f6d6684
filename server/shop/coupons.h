#pragma once
#include "server/world/game_world.h"

namespace Local {

struct Goods;

struct OwnedCoupon {
    uint32_t slot = 0, id = 0;
    uint64_t uid = 0;
    std::string until;  // empty: for good
    KEPT(slot, id, uid, until)
};

// A player's discount coupons. Clients count on one more, in slot 0, that stands for none.
struct CouponBook {
    static constexpr const char* NAME = "coupons";
    static constexpr uint8_t ONE_KIND = 125, ALL_KINDS = 126;  // as what letters bring them

    std::vector<OwnedCoupon> coupons;
    uint64_t lastUid = 0;
    KEPT(coupons, lastUid)

    void Begin(GameWorld& world, const GameAccount& account);  // one of each kind
    void Add(uint32_t id, const std::string& until = "");
    OwnedCoupon* InSlot(uint32_t slot);
    void UseUp(uint32_t slot);

    // What it takes off, in percent. None when it doesn't count for these goods and this period.
    static std::optional<uint32_t> DiscountOn(const GameWorld& world, const OwnedCoupon& coupon, const Goods& goods,
                                              uint8_t period);
};

}  // namespace Local
