#pragma once
#include "data/catalogue/item_records.h"

// One copy of an item outside the catalogue: one that the player owns, or an entry of a shop list, the cart, a reward.
// Its kind and id name the catalogue's entry, which its computed values read anew each time.
struct ItemTableClass {
    static constexpr const char* Unlimited = "무기한";
    static constexpr const char* Default = "디폴트";

    ItemTableClass() = default;
    explicit ItemTableClass(const std::shared_ptr<::FamItemInfo>& row);
    ItemTableClass(TABLE_TYPE type, int id) : TableType(type), ID(id) {}
    // In a warehouse.
    ItemTableClass(TABLE_TYPE type, int id, bool isWareHouse, uint64_t uid);
    ItemTableClass(TABLE_TYPE type, int id, int slot, uint64_t uid, bool isUsed, std::string expiration);
    // As the server sends an owned copy: only 1 means used.
    ItemTableClass(TABLE_TYPE type, int id, int used) : TableType(type), ID(id), IsUsed(used == 1) {}
    ItemTableClass(TABLE_TYPE type, int id, int used, uint32_t fusion, uint32_t exp, uint32_t beat, uint32_t couple,
                   uint32_t fam, uint32_t coin);

    // The server's date and time, or one of the two texts above, or the count of a stack.
    std::string Expiration;
    std::string NextDiyTime;  // when a blueprint can be crafted again; empty: now
    TABLE_TYPE TableType{};
    int ID = -1;
    int SlotNum = -1;
    bool IsUsed = false;
    bool IsChecked = false;
    int CartSlotID = -1;
    std::shared_ptr<::FamItemInfo> FamItemInfo;  // of a guild-shop offer
    bool IsNoneDeadLine = false;
    std::shared_ptr<::CouponInfo> m_CouponInfo;
    uint32_t FusionCount = 0;  // of a brooch, as are the bonuses
    uint32_t ExpBonusRate = 0;
    uint32_t BeatBonusRate = 0;
    uint32_t CouplePointBonus = 0;
    uint32_t FamPointBonus = 0;
    uint32_t LuckyCoinBonusRate = 0;
    bool IsWareHouse = false;
    uint64_t ItemUid = 0;

    // Without one of its own, the entry takes the coupon of slot 0.
    std::shared_ptr<::CouponInfo> CouponInfo();
    void SetCouponInfo(std::shared_ptr<::CouponInfo> coupon) { m_CouponInfo = std::move(coupon); }

    // What lists are filtered and sorted by. The D prices are for descending, the A prices for ascending orders: items
    // sold for another currency come last in both.
    FIGURE Figure() const;
    int FamLevel() const { return FamItemInfo ? FamItemInfo->FamLevel : 0; }
    int FamLevelWeight() const { return FamItemInfo ? FamItemInfo->FamLevel : 100; }
    PRICE_TYPE PriceType() const;
    ITEM_CONDITION Condition() const;
    bool IsLimitedItem() const;
    int Cash_Indefinite() const;
    int Cash_D() const;
    int Cash_A() const;
    int GameMoney_D() const;
    int GameMoney_A() const;
    int WeightValueByNewest() const;
    int WeightValueByHottest() const;
    int WeightValueByType() const;
    int WeightValueByFigure() const;
    int WeightValueByParts() const;
    int WeightValueByGrade() const;
    int WeightValueByState() const;

private:
    int Price(PRICE_TYPE type, bool indefinite, int otherwise) const;
};
