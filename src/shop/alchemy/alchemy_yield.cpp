/*
 * Works out what a copy of an item gives when it is taken apart, and how much of it. Of turns away
 * copies with no record or with a time limit, then offers powder and paint for items with a price
 * in cash, and a power stone for a pet. The amounts of powder and paint come from
 * GetCountAlchemyItemRemove, and whatever has no material or a count of 0 is left out.
 */
#include "shop/alchemy/alchemy_yield.h"

#include "data/catalogue/item_table.h"
#include "data/inventory/item_manager.h"
#include "requests/shop/net_component_item_delete.h"

static constexpr int CASH_OF_A_PAINT = 5000;

static const ItemInfo* InfoOf(TABLE_TYPE type, int id) {
    return ItemManager::Item()->GetItemInfo(type, id);
}

const MaterialInfo* AlchemyYield::PowderOf(TABLE_TYPE type, int id) {
    constexpr std::pair<PARTS_TYPE, int> POWDERS[] = {{PARTS_TYPE::PART_HAIR, 63},
                                                      {PARTS_TYPE::PART_TUNIC, 54},
                                                      {PARTS_TYPE::PART_PANTS, 60},
                                                      {PARTS_TYPE::PART_SHOES, 57}};
    // For other types the part stays null, so no row of the table matches and the result is null.
    const PartsInfo* part = type == TABLE_TYPE::PARTS ? ItemManager::Item()->GetPartsItem(id) : nullptr;
    for (auto [place, powder] : POWDERS)
        if (part && part->Type == place) return ItemManager::Item()->GetMaterialInfo(powder);
    return nullptr;
}

int AlchemyYield::GetCountAlchemyItemRemove(eItemDelectType kind, TABLE_TYPE type, int id) {
    if (kind == eItemDelectType::PAWDER) {
        const MaterialInfo* powder = PowderOf(type, id);
        // The amount is set by the powder's own record, not by the price of the item.
        return powder ? powder->SingleLimit : 0;
    }
    if (kind != eItemDelectType::PAINT) return 0;
    switch (type) {
        case TABLE_TYPE::PARTS:
        case TABLE_TYPE::ACCESSORY:
        case TABLE_TYPE::GENERAL:
        case TABLE_TYPE::SET:
        case TABLE_TYPE::MATERIAL:
        case TABLE_TYPE::BLUEPRINT: {
            const ItemInfo* item = InfoOf(type, id);
            // The rest of the division is lost: a price of 12000 gives 2, and one below 5000 gives
            // 0, so no paint is offered.
            return item ? item->PriceIndefinite / CASH_OF_A_PAINT : 0;
        }
        default:
            return 0;
    }
}

// Parts without a type, brooches and balloons give no paint. Types other than parts and
// accessories pass here, but the count is still 0 for those that GetCountAlchemyItemRemove doesn't
// name.
static bool IsPaintItem(const ItemInfo& item) {
    if (item.TableType == TABLE_TYPE::PARTS) return static_cast<const PartsInfo&>(item).Type != PARTS_TYPE::NONE;
    if (item.TableType != TABLE_TYPE::ACCESSORY) return true;
    ACCESSORY_TYPE type = static_cast<const AccessoryInfo&>(item).Type;
    return type != ACCESSORY_TYPE::BROOCH && type != ACCESSORY_TYPE::BALLOON;
}

static bool IsOwnedPet(const ItemInfo& item) {
    return item.TableType == TABLE_TYPE::ACCESSORY && item.inventoryCount > 0 &&
           static_cast<const AccessoryInfo&>(item).Type == ACCESSORY_TYPE::PET;
}

std::vector<AlchemyYield> AlchemyYield::Of(const ItemTableClass& copy) {
    constexpr int PAINT = 173, POWER_STONE = 430;
    std::vector<AlchemyYield> yields;
    const ItemInfo* item = InfoOf(copy.TableType, copy.ID);
    bool isForGood = copy.Expiration == ItemTableClass::Unlimited || copy.Expiration == ItemTableClass::Default;
    if (!item || !isForGood) return yields;
    auto add = [&](eItemDelectType kind, const MaterialInfo* material, int count) {
        if (material && count > 0) yields.push_back({kind, material, count});
    };
    auto countOf = [&](eItemDelectType kind) { return GetCountAlchemyItemRemove(kind, copy.TableType, copy.ID); };
    if (item->PriceType == PRICE_TYPE::CASH && item->PriceIndefinite > 0) {
        add(eItemDelectType::PAWDER, PowderOf(copy.TableType, copy.ID), countOf(eItemDelectType::PAWDER));
        if (IsPaintItem(*item))
            add(eItemDelectType::PAINT, ItemManager::Item()->GetMaterialInfo(PAINT), countOf(eItemDelectType::PAINT));
    }
    // Stands outside the test of the price, so a pet that isn't sold for cash gives its stone too.
    // One that costs enough cash offers paint as well.
    if (IsOwnedPet(*item)) add(eItemDelectType::POWERSTONE, ItemManager::Item()->GetMaterialInfo(POWER_STONE), 1);
    return yields;
}
