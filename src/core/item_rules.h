#pragma once
#include "avatar/look_types.h"
#include "data/item_types.h"

// The rules of the game's item kinds that the catalogue, the closet, the shops and the warehouses share.
namespace CustomFunction {

// Between the kinds of rewards and of items; None and NONE for what has no counterpart.
eItemType ConverteItemType(TABLE_TYPE type);
TABLE_TYPE ConvertTableType(eItemType type);

bool IsWareHouseItemType(TABLE_TYPE type);  // warehouses store it
int GetWareHouseCount(TABLE_TYPE type, int id);

// The closet's tabs of accessories.
bool IsAccItemTap(ACCESSORY_TYPE type);
bool IsPremiumItemTap(ACCESSORY_TYPE type);
bool IsRareItemTap(ACCESSORY_TYPE type);

}  // namespace CustomFunction
