/*
 * Puts on what the shop's preview shows, as far as the player owns it, and reports how changes of
 * clothes turn out. BuyToWear builds a look of item IDs and a matching record of inventory slots
 * side by side, sends the slots through SetWear, and then hands look and record to the preview,
 * PlayerInfo and the inventory. The outcome comes back through EventHub::OnWearChange to
 * WearChange, which is registered from OnCreate until OnDestroy.
 */
#include "requests/shop/net_scenario_shop.h"

#include "avatar/model/player_info.h"
#include "avatar/wardrobe/outfit.h"
#include "avatar/wardrobe/preview.h"
#include "core/rules/helper.h"
#include "core/screens/ui_manager.h"
#include "data/inventory/inventory_table.h"
#include "data/inventory/item_manager.h"
#include "events/event_hub.h"
#include "platform/scene/scene.h"
#include "requests/wardrobe/net_component_item_wear.h"

REFLECT(NetScenario_Shop, Component)

void NetScenario_Shop::OnCreate() {
    EventHub::OnWearChange.Add(this, &NetScenario_Shop::WearChange);
}

void NetScenario_Shop::OnDestroy() {
    EventHub::OnWearChange.Remove(this, &NetScenario_Shop::WearChange);
}

void NetScenario_Shop::SetWear(const WearSlots& slots) {
    PlayerInfo::Inst()->SetWear(slots);
}

void NetScenario_Shop::WearChange(bool isSuccess) {
    if (!isSuccess) return UIManager::Inst()->Popup_Message(TextEnum::Shop_Wear_Failure);
    // The flag is used up by one successful change, which then gets no message and doesn't go
    // through the action items.
    if (std::exchange(m_isBuy, false)) return;
    // pending: PetSystem.IsOpenPetSystem (no message then)
    UIManager::Inst()->Popup_Message(TextEnum::Shop_Wear_Success);
    CheckActionItemChange();
}

// None while it shows a body type that the player doesn't own.
Ref<Preview> NetScenario_Shop::WearablePreview() {
    // The preview is searched for only while none is held.
    if (!m_Preview) m_Preview = Scene::FindFirst<Preview>();
    return m_Preview && ItemManager::Inventory()->isHavingFigure(m_Preview->Figure()) ? m_Preview : nullptr;
}

void NetScenario_Shop::CheckActionItemChange() {
    Ref<Preview> preview = WearablePreview();
    if (!preview) return;
    Preview::ItemList shown = preview->GetAllEquip();
    // Drops each action item that the preview no longer shows. ID and table type must both match,
    // because an ID is told apart only within its table.
    std::erase_if(PlayerInfo::Inst()->equipActionItem, [&](const auto& action) {
        return std::ranges::none_of(
            shown, [&](const auto& item) { return item->ID == action->ID && item->TableType == action->TableType; });
    });
}

// The part that is worn in place of one that the player doesn't own, or that the set covers.
static int StandIn(PARTS_TYPE type, FIGURE figure, bool isCovered) {
    const PlayerInfo& player = *PlayerInfo::Inst();
    // Applies only if the shown figure is the player's own. Hair keeps the player's part when it
    // is covered, other parts when they aren't. So an unowned, uncovered top falls back to the
    // player's own, while a covered one takes the usual look.
    bool keepsOwn = figure == player.m_Figure && isCovered == (type == PARTS_TYPE::PART_HAIR);
    return keepsOwn ? player.ID_Part(type) : Outfit::UsualLook(figure).Part(type);
}

void NetScenario_Shop::BuyToWear() {
    Ref<Preview> preview = WearablePreview();
    if (!preview) return;
    InventoryTable& inventory = *ItemManager::Inventory();
    const FigureChar& shown = *preview->GetNowFigure();
    auto look = std::make_shared<FigureChar>(FigureChar{.m_Figure = shown.m_Figure});
    auto record = std::make_shared<FigureChar_Slot>(FigureChar_Slot{.m_Figure = shown.m_Figure});
    WearSlots slots{.figure = inventory.GetSlotNum(shown.m_Figure)};

    for (size_t i = 0; i < BODY_PARTS.size(); ++i) {
        PARTS_TYPE type = BODY_PARTS[i];
        bool isCovered = shown.m_Set > 0 && Helper::IsContainSetParts(type, shown.m_SetType);
        bool isOwned = inventory.GetSlotNum(TABLE_TYPE::PARTS, shown.Part(type)) != -1;
        // The shown part stays only if it is owned and the set doesn't cover it. The slot below is
        // then looked up for the part chosen here, not for the one shown, so look and record
        // agree.
        look->SetPart(type, isOwned && !isCovered ? shown.Part(type) : StandIn(type, shown.m_Figure, isCovered));
        record->SetPartSlot(type, slots.parts[i] = inventory.GetSlotNum(TABLE_TYPE::PARTS, look->Part(type)));
    }
    record->m_SetSlot = slots.set = inventory.GetSlotNum(TABLE_TYPE::SET, shown.m_Set);
    // A slot of -1 means that the set isn't owned. The look then stays without it, and the record
    // takes its set type from the look, so this must come first.
    if (slots.set != -1) look->SetSet(shown.m_Set);
    record->m_SetType = look->m_SetType;
    for (AccessoryInfo* accessory : shown.GetAcc()) {
        int slot = inventory.GetSlotNum(TABLE_TYPE::ACCESSORY, accessory->ID);
        if (slot == -1) continue;
        // Accessories go on after parts and set are settled, and PutOn gets both look and record.
        // Those that the player doesn't own are left out.
        Outfit(*look, record.get()).PutOn(*accessory, slot);
        slots.accessories.push_back(slot);
    }
    SetWear(slots);

    preview->SetInvenChar(look);
    PlayerInfo::Inst()->SetFigureChar(*look);
    // PlayerInfo and the inventory are given the same record, so that both name the same slots as
    // worn.
    PlayerInfo::Inst()->m_FigureSlot = inventory.m_UsedItemSlot = record;
    preview->SetInvenSlot(*record);
    // pending: ShopUI.ReloadItem (of the scene's, while MenuBar_Shop.m_NowState is SHOP or FAM)
}
