/*
 * Fills the inventory with decorations from a list that comes in parts. Refill empties the kind at
 * once and returns a reader that adds each part's items, and IsLastPart tells by a zero byte that
 * no part follows.
 */
#include "social/decorations.h"

#include "data/inventory/inventory_table.h"
#include "data/inventory/item_manager.h"
#include "data/inventory/item_table_class.h"

bool Decorations::IsLastPart(Packet& rest) {
    return rest.ReadAsByte() == 0;
}

static std::shared_ptr<ItemTableClass> ReadDecoration(Packet& packet, TABLE_TYPE type) {
    int id = packet.ReadAsInt32();
    packet.ReadAsUInt64();
    auto item = std::make_shared<ItemTableClass>(type, id, int(packet.ReadAsByte()));
    bool hasEnd = packet.ReadAsByte() > 1;
    packet.ReadAsUInt32();  // a count, whose place the expiry takes
    std::string until = packet.ReadAsString(60);
    item->Expiration = hasEnd ? until : ItemTableClass::Unlimited;
    return item;
}

Callback<void(Packet&)> Decorations::Refill(Ref<Entity> owner, TABLE_TYPE type) {
    ItemManager::Inventory()->RemoveInven(type);
    // The counter is shared between calls, so numbering goes on over the parts: after three items
    // the next part starts with 4.
    return {owner, [type, index = std::make_shared<int>(0)](Packet& rest) {
                for (int left = rest.ReadAsByte(); left > 0; --left)
                    ItemManager::Inventory()->AddInven(ReadDecoration(rest, type), ++*index);
            }};
}
