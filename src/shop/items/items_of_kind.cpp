/*
 * Maps a category to its item list, once for what the player owns and once for the catalogue lists
 * that the caller passes in. The two switches cover different kinds: BLUEPRINT and MATERIAL have
 * owned lists only, BROOCH a sold list only. A kind without a case gives an empty list rather than
 * an error, so callers can join or show the result unchecked.
 */
#include "shop/items/items_of_kind.h"

#include "data/inventory/inventory_table.h"
#include "data/inventory/item_manager.h"

ItemList OwnItemsOf(FILTER_TYPE kind) {
    using enum FILTER_TYPE;
    const InventoryTable& own = *ItemManager::Inventory();
    switch (kind) {
        case FACE:
            return own.GetPartsItem(PARTS_TYPE::PART_FACE);
        case HAIR:
            return own.GetPartsItem(PARTS_TYPE::PART_HAIR);
        case TUNIC:
            return own.GetPartsItem(PARTS_TYPE::PART_TUNIC);
        case PANTS:
            return own.GetPartsItem(PARTS_TYPE::PART_PANTS);
        case SHOES:
            return own.GetPartsItem(PARTS_TYPE::PART_SHOES);
        case SET:
            return own.GetSetItem();
        case BLUEPRINT:
            return own.GetBlueprintItem();
        case MATERIAL:
            return own.GetMaterialItem();
        case EFFECT:
            return own.GetEffectItem();
        default:
            return {};
    }
}

ItemList SoldItemsOf(const ItemTable::Lists& lists, FILTER_TYPE kind) {
    using enum FILTER_TYPE;
    switch (kind) {
        case FACE:
            return lists.FaceItem;
        case HAIR:
            return lists.HairItem;
        case TUNIC:
            return lists.TunicItem;
        case PANTS:
            return lists.PantsItem;
        case SHOES:
            return lists.ShoesItem;
        case SET:
            return lists.SetItem;
        case EFFECT:
            return lists.EffectItem;
        case BROOCH:
            return lists.BroochItem;
        default:
            return {};
    }
}

// Takes the first list by value, so the caller's own list stays as it was unless it is moved in.
// Items of the second follow in their order, and duplicates are kept.
ItemList Joined(ItemList first, const ItemList& second) {
    first.insert(first.end(), second.begin(), second.end());
    return first;
}
