/*
 * Translates a look into the inventory slots that SetWear sends, looking each item up in the
 * player's inventory. The set is looked up first, because it decides which body parts are sent as
 * covered.
 */
#include "requests/wardrobe/net_scenario_wear_refresh.h"

#include "avatar/model/figure_char.h"
#include "core/rules/helper.h"
#include "data/inventory/inventory_table.h"
#include "data/inventory/item_manager.h"

WearSlots NetScenario_WearRefresh::SlotsOf(const FigureChar& look) {
    const InventoryTable& inventory = *ItemManager::Inventory();
    WearSlots slots{.figure = inventory.GetSlotNum(look.m_Figure),
                    .set = inventory.GetSlotNum(TABLE_TYPE::SET, look.m_Set)};

    // The servers expect the tunic's slot also under a set that reaches from it to the shoes.
    SET_TYPE set = slots.set > 0 ? look.m_SetType : SET_TYPE::NONE;
    // With the shorter type the tunic is no longer covered and gets its real slot, while pants and
    // shoes still go out as 0.
    if (set == SET_TYPE::TOP_BOTTOM_SHOES) set = SET_TYPE::BOTTOM_SHOES;
    for (size_t i = 0; i < BODY_PARTS.size(); ++i)
        slots.parts[i] = Helper::IsContainSetParts(BODY_PARTS[i], set)
                             ? 0
                             : inventory.GetSlotNum(TABLE_TYPE::PARTS, look.Part(BODY_PARTS[i]));

    // When both kinds of ride are in the look, neither is sent: of a ride, a dual ride and a hat
    // only the hat's slot goes out. A single ride is sent as usual.
    bool hasTwoRides = look.m_Acc.contains(ACCESSORY_TYPE::RIDING) && look.m_Acc.contains(ACCESSORY_TYPE::DUALRIDING);
    for (const auto& [type, accessory] : look.m_Acc)
        if (!hasTwoRides || (type != ACCESSORY_TYPE::RIDING && type != ACCESSORY_TYPE::DUALRIDING))
            slots.accessories.push_back(inventory.GetSlotNum(TABLE_TYPE::ACCESSORY, accessory->ID));
    return slots;
}
