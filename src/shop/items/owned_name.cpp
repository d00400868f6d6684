/*
 * Builds the name shown for an owned item, with its amount where that says something.
 */
#include "shop/items/owned_name.h"

#include "avatar/model/player_info.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/item_manager.h"
#include "shop/items/how_long.h"
#include "social/pets/pet_data.h"

std::string OwnedName(const ItemTableClass& item) {
    const AccessoryInfo* accessory =
        item.TableType == TABLE_TYPE::ACCESSORY ? ItemManager::Item()->GetAccItem(item.ID) : nullptr;
    bool isPet = accessory && accessory->Type == ACCESSORY_TYPE::PET;
    // Pet data is looked up by ItemUid, the single copy, and the catalogue by ID. Without pet data
    // the catalogue name is used, and an unknown ID gives an empty string.
    if (auto pet = isPet ? PlayerInfo::Inst()->GetPetData(item.ItemUid) : nullptr) return pet->PetName;
    const ItemInfo* info = ItemManager::Item()->GetItemInfo(item.TableType, item.ID);
    return info ? info->ItemName.str() : "";
}

std::string OwnedNameAndCount(const ItemTableClass& item) {
    // A counted item with "1" or Unlimited in Expiration gets no brackets.
    bool isOne = !IsCounted(item) || item.Expiration == "1" || item.Expiration == ItemTableClass::Unlimited;
    return isOne ? OwnedName(item) : fmt::format("{} ({})", OwnedName(item), HowLongText(item));
}
