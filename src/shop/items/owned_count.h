#pragma once

struct ItemInfo;

// How many of an item the player has, also in warehouses. Variants of an item, such as its packs, count as the one that
// stands for their group.
int OwnedCount(const ItemInfo& item);
