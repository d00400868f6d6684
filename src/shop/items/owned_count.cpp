/*
 * Counts an item through the entry that its group number names, or through the item itself.
 */
#include "shop/items/owned_count.h"

#include "data/catalogue/item_table.h"
#include "data/inventory/item_manager.h"

int OwnedCount(const ItemInfo& item) {
    // The casts rely on TableType matching the concrete type. Group 0 means no group.
    int group = item.TableType == TABLE_TYPE::GENERAL    ? static_cast<const GeneralInfo&>(item).ItemGroup
                : item.TableType == TABLE_TYPE::MATERIAL ? static_cast<const MaterialInfo&>(item).ItemGroup
                                                         : 0;
    const ItemInfo* counted = group == 0 ? nullptr : ItemManager::Item()->GetItemInfo(item.TableType, group);
    return (counted ? *counted : item).InvenCount();
}
