#pragma once
#include "avatar/model/look_types.h"
#include "data/catalogue/item_types.h"

struct ItemTableClass;

// The places are those of the drop-down list's entries.
#define FILTER_FIGURE_LIST(X) X(ALL, 0) X(YOUTH_FIGURE, 1) X(KID_FIGURE, 2) X(IDOL_FIGURE, 3) X(TEST_FIGURE, 4)
ENUM(FILTER_FIGURE, FILTER_FIGURE_LIST)

#define ITEM_SORTRING_TYPE_LIST(X) \
    X(NEWEST, 0)                   \
    X(HOTTEST, 1)                  \
    X(CASH_DESCENDING, 2)          \
    X(CASH_ASCENDING, 3)           \
    X(GAMEMONEY_DESCENDING, 4)     \
    X(GAMEMONEY_ASCENDING, 5) X(WAREHOUSE_TOTALINVEN, 6) X(WAREHOUSE_WAREHOUSEONLY, 7) X(WAREHOUSE_INVENONLY, 8)
ENUM(ITEM_SORTRING_TYPE, ITEM_SORTRING_TYPE_LIST)

using ItemList = std::vector<std::shared_ptr<ItemTableClass>>;

// What the player narrows an item list by, in catalogue, closet and market alike. Style and colour are StyleFilter's.
struct ItemFilter {
    PARTS_CATEGORY part{};           // from the third on; the first two stand for all
    ACCESSORY_CATEGORY accessory{};  // the same
    FILTER_FIGURE figure{};
    GENDER gender{};   // whose body types those are
    std::string text;  // part of the name, in lower case

    bool Passes(const ItemTableClass& item) const;
};

// The orders of these lists, as keys of an item. The first one counts most, and lower ones come first.
using SortKeys = std::array<int64_t, 8>;
namespace SortKey {
int64_t Chosen(const ItemTableClass& item, ITEM_SORTRING_TYPE order);  // by the player
int64_t Usual(const ItemTableClass& item);                             // body type, part, then the newest id
}  // namespace SortKey

// Equal items keep their places.
template <class KeysOf>
void SortItems(ItemList& items, KeysOf keysOf) {
    std::vector<std::pair<SortKeys, size_t>> order;
    order.reserve(items.size());
    for (const auto& item : items) order.emplace_back(keysOf(*item), order.size());
    std::ranges::sort(order);
    ItemList sorted;
    sorted.reserve(items.size());
    for (const auto& [keys, place] : order) sorted.push_back(std::move(items[place]));
    items = std::move(sorted);
}
