#pragma once
#include "data/catalogue/item_types.h"

// A kind of discount coupon. One that is bound to a rental period changes that period's price only.
struct CouponTableInfo {
    int ID = 0;
    std::string ItemName;
    int DiscountRate = 0;  // in percent
    FILTER_TYPE Category{};
    DAY Day{};
};

// A coupon that the player owns. The one in slot 0 stands for no coupon.
struct CouponInfo {
    std::shared_ptr<CouponTableInfo> TableInfo;
    uint64_t UID = 0;
    int Slot = 0;
    bool Used = false;
    bool IsLimited = false;
    std::string Expiration;
    int64_t SortingRate = 0;

    // The kind's values; 0 and empty for a coupon of a kind that the table lacks.
    int ID() const { return TableInfo ? TableInfo->ID : 0; }
    void SetID(int id);
    int Discount_Rate() const { return TableInfo ? TableInfo->DiscountRate : 0; }
    FILTER_TYPE Category() const { return TableInfo ? TableInfo->Category : FILTER_TYPE::NONE; }
    std::string ItemName() const { return TableInfo ? TableInfo->ItemName : std::string(); }
};
