#pragma once
#include "data/catalogue/item_table.h"
#include "shop/items/item_order.h"

// What stands behind the categories that mean the same in shop, closet and market; the others have nothing.

ItemList OwnItemsOf(FILTER_TYPE kind);
ItemList SoldItemsOf(const ItemTable::Lists& lists, FILTER_TYPE kind);

ItemList Joined(ItemList first, const ItemList& second);
