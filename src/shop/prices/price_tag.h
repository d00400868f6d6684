#pragma once
#include "data/catalogue/item_types.h"

enum class TextEnum : int;
struct CouponInfo;
struct ItemTableClass;

// What an item costs. Labels, questions, totals and requests all take it from here, so that a player pays what they
// have seen.
struct PriceTag {
    static PriceTag Of(const ItemTableClass& entry, DAY period, const CouponInfo* coupon);
    // The same in the shop, where there are sales. What is on sale is sold for good and takes no coupon.
    static PriceTag InShop(const ItemTableClass& entry, DAY period, const CouponInfo* coupon);
    // For the period and with the coupon that the entry is going to be bought with.
    static PriceTag InShop(ItemTableClass& entry);

    PRICE_TYPE currency = PRICE_TYPE::NONE;
    DAY period{};
    int fullPrice = 0;
    int price = 0;       // after sale or coupon
    int saleRate = 0;    // in percent
    int couponSlot = 0;  // of the coupon that counts; 0: none

    std::string Text() const;                 // coloured when it is reduced
    std::optional<TextEnum> Refusal() const;  // what a player is told who can't pay it
};
