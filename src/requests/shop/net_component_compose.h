#pragma once
#include "data/catalogue/item_types.h"
#include "net/request/event_component.h"

// What a recipe takes, out of one slot of the inventory.
struct DyeingReqData {
    TABLE_TYPE ItemType{};
    int itemSlot = 0;
    int ItemCount = 0;
    int ItemID = 0;  // not sent
};

// What a recipe has made, as the answer tells it: it may have been drawn.
struct ComposedItem {
    TABLE_TYPE itemType{};
    int itemID = 0;
    DAY ItemDay{};

    ComposedItem() = default;
    explicit ComposedItem(Packet& rest);
};

// What a brooch brings since its fusion, in percent or points.
struct BroochBonus {
    uint32_t exp = 0, beat = 0, couple = 0, fam = 0, coin = 0;

    BroochBonus() = default;
    explicit BroochBonus(Packet& rest);
};

// Makes new things of old ones. The server names what has come of it in the outcome's Rest; the player's things are to
// be fetched again.
//   Outcome outcome = co_await m_compose->ReqDyeing(recipe.Composutuon_Seq, materials);
//   if (outcome) Show(ComposedItem(outcome.Rest));
class NetComponent_Compose : public EventComponent {
public:
    // Fuses jewels into a brooch, which gives a BroochBonus. Nobody is told why that was refused.
    Reply RequestCompose(int accssorySlotNumber, const std::vector<int>& materialUID);
    // Alchemy and dyeing follow a recipe, which gives a ComposedItem.
    Reply ReqDyeing(int compositionNo, const std::vector<DyeingReqData>& listData);
};
