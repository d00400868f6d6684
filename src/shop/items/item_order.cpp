/*
 * Supplies the tests and the sort keys for lists of items. Passes applies its criteria one after
 * another, skipping those that aren't set, and the first that fails drops the item. SortKey
 * expresses an order as a number of which the lower comes first, so descending orders are negated.
 */
#include "shop/items/item_order.h"

#include "data/catalogue/item_table.h"
#include "data/inventory/item_manager.h"
#include "platform/device/culture.h"

// The body type that a choice stands for.
static FIGURE FigureOf(FILTER_FIGURE choice, GENDER gender) {
    bool isMale = gender != GENDER::FEMALE;
    switch (choice) {
        case FILTER_FIGURE::YOUTH_FIGURE:
            return isMale ? FIGURE::M1 : FIGURE::F2;
        case FILTER_FIGURE::KID_FIGURE:
            return isMale ? FIGURE::M3 : FIGURE::F3;
        case FILTER_FIGURE::IDOL_FIGURE:
            return isMale ? FIGURE::M4 : FIGURE::F4;
        default:
            // ALL and TEST_FIGURE end here, and Passes takes NONE as no limit.
            return FIGURE::NONE;
    }
}

bool ItemFilter::Passes(const ItemTableClass& item) const {
    const ItemTable& catalogue = *ItemManager::Item();
    if (part > PARTS_CATEGORY::ALL) {
        const PartsInfo* info = item.TableType == TABLE_TYPE::PARTS ? catalogue.GetPartsItem(item.ID) : nullptr;
        if (!info || info->Category != part) return false;
    }
    if (accessory > ACCESSORY_CATEGORY::ALL) {
        const AccessoryInfo* info = item.TableType == TABLE_TYPE::ACCESSORY ? catalogue.GetAccItem(item.ID) : nullptr;
        if (!info || info->Category != accessory) return false;
    }
    if (FIGURE wanted = FigureOf(figure, gender); wanted != FIGURE::NONE) {
        FIGURE own = item.Figure();
        // COMMON fits each choice, and so does a missing body type, except on a general item,
        // which is then dropped.
        bool fitsAll = own == FIGURE::COMMON || (own == FIGURE::NONE && item.TableType != TABLE_TYPE::GENERAL);
        if (own != wanted && !fitsAll) return false;
    }
    if (text.empty()) return true;
    const ItemInfo* info = ItemManager::Item()->GetItemInfo(item.TableType, item.ID);
    // An entry that the catalogue lacks has no name to search, so it fails.
    return info && Culture::ToLower(info->ItemName).find(text) != std::string::npos;
}

int64_t SortKey::Chosen(const ItemTableClass& item, ITEM_SORTRING_TYPE order) {
    switch (order) {
        case ITEM_SORTRING_TYPE::HOTTEST:
            return -int64_t(item.WeightValueByHottest());
        case ITEM_SORTRING_TYPE::CASH_DESCENDING:
            return -int64_t(item.Cash_D());
        case ITEM_SORTRING_TYPE::CASH_ASCENDING:
            return item.Cash_A();
        case ITEM_SORTRING_TYPE::GAMEMONEY_DESCENDING:
            return -int64_t(item.GameMoney_D());
        case ITEM_SORTRING_TYPE::GAMEMONEY_ASCENDING:
            return item.GameMoney_A();
        default:
            return item.WeightValueByNewest();
    }
}

int64_t SortKey::Usual(const ItemTableClass& item) {
    // Packs three keys into one, the id in the low 32 bits. The weight of the part has to stay
    // below 100, or it would spill into the body type. With weights 2 and 5, item 9 gives 205 *
    // 2^32 - 9 and so comes before item 7.
    return (int64_t(item.WeightValueByFigure()) * 100 + item.WeightValueByParts()) * (int64_t(1) << 32) - item.ID;
}
