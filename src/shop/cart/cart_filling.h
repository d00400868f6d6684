#pragma once
#include "data/inventory/item_table_class.h"

// Adds an entry that is ticked and will be bought for this period, as all entries of its item are.
void PutIntoCart(std::shared_ptr<ItemTableClass> entry, DAY period);

// Adds what can be bought of a look: a list as Preview::GetAllEquip gives it. True, and the cart opens, when there was
// anything.
bool PutLookIntoCart(const std::vector<std::shared_ptr<ItemTableClass>>& look);
