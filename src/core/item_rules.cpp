/*
 * Translates between two enums of item kinds and sorts accessories into the closet's tabs. Apart
 * from one special case the conversions are plain casts, so both enums have to give the listed
 * kinds the same numbers. Nothing is kept between calls, and only the warehouse count looks at
 * outside data, through the inventory of ItemManager.
 */
#include "core/item_rules.h"

#include "data/inventory_table.h"
#include "data/item_manager.h"

namespace CustomFunction {

eItemType ConverteItemType(TABLE_TYPE type) {
    switch (type) {
        case TABLE_TYPE::PARTS:
        case TABLE_TYPE::ACCESSORY:
        case TABLE_TYPE::GENERAL:
        case TABLE_TYPE::SET:
        case TABLE_TYPE::QUEST:
        case TABLE_TYPE::MATERIAL:
        case TABLE_TYPE::BLUEPRINT:
        case TABLE_TYPE::FAM:
        case TABLE_TYPE::COUPLE:
        case TABLE_TYPE::FAMPROFILEITEM:
        case TABLE_TYPE::PROFILEITEM:
        case TABLE_TYPE::EXP:
        case TABLE_TYPE::CASH:
        case TABLE_TYPE::DISCOUNT_COUPON:
        case TABLE_TYPE::DISCOUNT_COUPON_ALL:
            return eItemType(type);
        default:
            // A kind added to TABLE_TYPE becomes None until it is listed above.
            return eItemType::None;
    }
}

TABLE_TYPE ConvertTableType(eItemType type) {
    switch (type) {
        case eItemType::Item_Beat:
            // Mapped by name and not by number: converting CASH back gives the item type that has
            // CASH's own number.
            return TABLE_TYPE::CASH;
        case eItemType::Item_Parts:
        case eItemType::Item_Acce:
        case eItemType::Item_Gene:
        case eItemType::Item_Set:
        case eItemType::Item_Material:
        case eItemType::Item_Blueprint:
        case eItemType::Item_Exp:
        case eItemType::Item_Cash:
            return TABLE_TYPE(type);
        default:
            return TABLE_TYPE::NONE;
    }
}

bool IsWareHouseItemType(TABLE_TYPE type) {
    return type == TABLE_TYPE::PARTS || type == TABLE_TYPE::ACCESSORY || type == TABLE_TYPE::SET ||
           type == TABLE_TYPE::BLUEPRINT;
}

int GetWareHouseCount(TABLE_TYPE type, int id) {
    InventoryTable* inventory = ItemManager::Inventory();
    // Without an inventory the answer is 0, which a caller can't tell from an item that isn't
    // stored.
    return inventory ? inventory->GetWareHouseCount(type, id) : 0;
}

bool IsAccItemTap(ACCESSORY_TYPE type) {
    switch (type) {
        case ACCESSORY_TYPE::BALLOON:
        case ACCESSORY_TYPE::RARE_1:
        case ACCESSORY_TYPE::RARE_2:
        case ACCESSORY_TYPE::DUALRIDING:
        case ACCESSORY_TYPE::SKIN:
        case ACCESSORY_TYPE::BROOCH:
        case ACCESSORY_TYPE::Table:
        case ACCESSORY_TYPE::TeamTable:
            return false;
        // An accessory type that isn't listed lands in this tab. BALLOON or SKIN, for example,
        // belongs to none of the three tabs.
        default:
            return true;
    }
}

bool IsPremiumItemTap(ACCESSORY_TYPE type) {
    return type == ACCESSORY_TYPE::DUALRIDING;
}

bool IsRareItemTap(ACCESSORY_TYPE type) {
    return type == ACCESSORY_TYPE::RARE_1 || type == ACCESSORY_TYPE::RARE_2;
}

}  // namespace CustomFunction
