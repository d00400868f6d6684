#pragma once
#include "data/catalogue/item_types.h"
#include "data/tables/ordered_map.h"

struct ItemTableClass;

// What the player puts into the magic closet: owned entries by kind and inventory slot.
using MagicClosetChoice = OrderedMap<TABLE_TYPE, OrderedMap<int, std::shared_ptr<ItemTableClass>>>;
