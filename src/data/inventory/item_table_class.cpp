/*
 * Builds item copies and works out the values by which lists sort and filter them. Most values
 * start from a catalogue lookup through ItemManager, by kind and id, and fall back to a fixed
 * number when the catalogue or the entry is missing. A guild-shop row attached to the copy takes
 * precedence for currency and price. The weights are ranks, and their direction differs from
 * method to method.
 */
#include "data/inventory/item_table_class.h"

#include "data/catalogue/item_table.h"
#include "data/inventory/inventory_table.h"
#include "data/inventory/item_manager.h"
#include "data/tables/nrbf.h"

STORED(ItemTableClass, void, Expiration, NextDiyTime, TableType, ID, SlotNum, IsUsed, IsChecked, CartSlotID,
       FamItemInfo, IsNoneDeadLine, m_CouponInfo, FusionCount, ExpBonusRate, BeatBonusRate, CouplePointBonus,
       FamPointBonus, LuckyCoinBonusRate, IsWareHouse, ItemUid)

ItemTableClass::ItemTableClass(const std::shared_ptr<::FamItemInfo>& row)
    : TableType(row->TableType), ID(row->SubID), FamItemInfo(row) {}

ItemTableClass::ItemTableClass(TABLE_TYPE type, int id, bool isWareHouse, uint64_t uid)
    : Expiration(Unlimited), TableType(type), ID(id), IsWareHouse(isWareHouse), ItemUid(uid) {
    // Takes the slot from the low 32 bits of the uid, without their sign: 0xFFFFFFFE reads as -2
    // and gives slot 2. The negation is unsigned because negating the lowest int would overflow;
    // that one value comes out unchanged.
    int low = int(uint32_t(uid));
    SlotNum = low < 0 ? int(0u - uint32_t(low)) : low;
}

ItemTableClass::ItemTableClass(TABLE_TYPE type, int id, int slot, uint64_t uid, bool isUsed, std::string expiration)
    : Expiration(std::move(expiration)), TableType(type), ID(id), SlotNum(slot), IsUsed(isUsed), ItemUid(uid) {}

ItemTableClass::ItemTableClass(TABLE_TYPE type, int id, int used, uint32_t fusion, uint32_t exp, uint32_t beat,
                               uint32_t couple, uint32_t fam, uint32_t coin)
    : TableType(type),
      ID(id),
      IsUsed(used == 1),
      FusionCount(fusion),
      ExpBonusRate(exp),
      BeatBonusRate(beat),
      CouplePointBonus(couple),
      FamPointBonus(fam),
      LuckyCoinBonusRate(coin) {}

// Gives null without a catalogue, so callers test the result before use.
static const ItemInfo* InfoOf(const ItemTableClass& item) {
    return ItemManager::Item() ? ItemManager::Item()->GetItemInfo(item.TableType, item.ID) : nullptr;
}

std::shared_ptr<CouponInfo> ItemTableClass::CouponInfo() {
    // The coupon found is kept for later calls. As long as none is found, each call looks again.
    if (!m_CouponInfo && ItemManager::Inventory()) m_CouponInfo = ItemManager::Inventory()->GetDiscountCoupon(0);
    return m_CouponInfo;
}

FIGURE ItemTableClass::Figure() const {
    const EquipInfo* info = ItemManager::Item() ? ItemManager::Item()->GetEquipInfo(TableType, ID) : nullptr;
    return info ? info->Figure : FIGURE::NONE;
}

PRICE_TYPE ItemTableClass::PriceType() const {
    if (FamItemInfo) return FamItemInfo->PriceType;
    const ItemInfo* info = InfoOf(*this);
    return info ? info->PriceType : PRICE_TYPE::NONE;
}

ITEM_CONDITION ItemTableClass::Condition() const {
    const ItemInfo* info = InfoOf(*this);
    return info ? info->Condition : ITEM_CONDITION::DEFAULT;
}

bool ItemTableClass::IsLimitedItem() const {
    const ItemInfo* info = InfoOf(*this);
    return info && info->LimitedCount != 0;
}

int ItemTableClass::Price(PRICE_TYPE type, bool indefinite, int otherwise) const {
    if (PriceType() != type) return otherwise;
    if (FamItemInfo) return indefinite ? FamItemInfo->PriceIndefinite : FamItemInfo->PriceDay;
    // Cannot be null here: without an entry PriceType gives NONE, while the callers ask only for
    // CASH or GAMEMONEY, so the first check has already returned.
    const ItemInfo* info = InfoOf(*this);
    return indefinite ? info->PriceIndefinite : info->PriceDay;
}

// Stand for a price in another currency. Highest also ranks items that are not materials behind
// the 1000 of unknown jewels.
static constexpr int Lowest = std::numeric_limits<int>::min(), Highest = std::numeric_limits<int>::max();

int ItemTableClass::Cash_Indefinite() const {
    return Price(PRICE_TYPE::CASH, true, Lowest);
}
int ItemTableClass::Cash_D() const {
    return Price(PRICE_TYPE::CASH, false, Lowest);
}
int ItemTableClass::Cash_A() const {
    return Price(PRICE_TYPE::CASH, false, Highest);
}
int ItemTableClass::GameMoney_D() const {
    return Price(PRICE_TYPE::GAMEMONEY, false, Lowest);
}
int ItemTableClass::GameMoney_A() const {
    return Price(PRICE_TYPE::GAMEMONEY, false, Highest);
}

// A lower rank is newer: 1 new, 2 hot, 3 the rest, 4 without an entry.
int ItemTableClass::WeightValueByNewest() const {
    const ItemInfo* info = InfoOf(*this);
    if (!info) return 4;
    if (info->Condition == ITEM_CONDITION::NEW) return 1;
    return info->Condition == ITEM_CONDITION::HOT || info->HottestPoint != 0 ? 2 : 3;
}

int ItemTableClass::WeightValueByHottest() const {
    const ItemInfo* info = InfoOf(*this);
    if (!info) return 1;
    // Here a higher rank is hotter. Adding 4 lifts even a single point to 5, above the 4 of an
    // item that is merely marked hot.
    if (info->HottestPoint != 0) return info->HottestPoint + 4;
    return info->Condition == ITEM_CONDITION::HOT ? 4 : info->Condition == ITEM_CONDITION::NEW ? 3 : 2;
}

int ItemTableClass::WeightValueByType() const {
    // The InfoOf test also proves that the catalogue exists, so Item() can be dereferenced after
    // it.
    const AccessoryInfo* accessory = InfoOf(*this) ? ItemManager::Item()->GetAccItem(ID) : nullptr;
    return !accessory ? 10 : accessory->Type == ACCESSORY_TYPE::BROOCH ? 0 : 1;
}

int ItemTableClass::WeightValueByFigure() const {
    const ItemInfo* info = InfoOf(*this);
    if (!info) return 6;
    int figure = int(info->Figure);
    // Folds neighbouring enum values into one rank: 1 and 2 both give 1, 3 and 4 give 2. Figures
    // outside the range give 5, ahead of the 6 for a missing entry.
    return figure >= int(FIGURE::M1) && figure <= int(FIGURE::F4) ? (figure + 1) / 2 : 5;
}

int ItemTableClass::WeightValueByParts() const {
    // Sets take rank 3, between hair at 2 and tunics at 4. Unknown parts get 7 and other kinds 10.
    if (TableType == TABLE_TYPE::SET) return 3;
    if (TableType != TABLE_TYPE::PARTS) return 10;
    const PartsInfo* part = ItemManager::Item() ? ItemManager::Item()->GetPartsItem(ID) : nullptr;
    switch (part ? part->Type : PARTS_TYPE::NONE) {
        case PARTS_TYPE::PART_FACE:
            return 1;
        case PARTS_TYPE::PART_HAIR:
            return 2;
        case PARTS_TYPE::PART_TUNIC:
            return 4;
        case PARTS_TYPE::PART_PANTS:
            return 5;
        case PARTS_TYPE::PART_SHOES:
            return 6;
        default:
            return 7;
    }
}

int ItemTableClass::WeightValueByGrade() const {
    if (TableType != TABLE_TYPE::MATERIAL) return Highest;
    const JewelInfo* jewel = ItemManager::Item() ? ItemManager::Item()->GetJewelInfo(ID) : nullptr;
    int grade = jewel ? int(jewel->GradeType) : 0;
    // Turns the order round so that the highest grade comes first: grade 3 gives 1, grade 1 gives
    // 3. A missing jewel counts as grade 0 and gets 1000.
    return grade >= 1 && grade <= 3 ? 4 - grade : 1000;
}

int ItemTableClass::WeightValueByState() const {
    if (TableType != TABLE_TYPE::MATERIAL) return Highest;
    const JewelInfo* jewel = ItemManager::Item() ? ItemManager::Item()->GetJewelInfo(ID) : nullptr;
    int state = jewel ? int(jewel->StateType) : 0;
    // Unlike the grade, the state keeps its own order, from 1 to 5.
    return state >= 1 && state <= 5 ? state : 1000;
}
