/*
 * Fills the window of saved looks and carries out what the player asks for there: saving,
 * deleting, wearing a look, or buying one more tab. Init sets m_Manager, which keeps the looks, so
 * it has to run before a tab is opened or a look is handled. OpenSlot picks the tab and
 * RenderingUpdate deals that tab's share of the manager's list to the cells. Saving, deleting and
 * wearing first pass MustWait, which turns them away while a cell still loads its picture.
 */
#include "avatar/wardrobe/saved_looks/coordination_ui.h"

#include "app/game_define.h"
#include "avatar/model/player_info.h"
#include "avatar/wardrobe/coordinate_object.h"
#include "avatar/wardrobe/saved_looks/coordination_manager.h"
#include "avatar/wardrobe/saved_looks/coordination_slot.h"
#include "core/rules/helper.h"
#include "core/screens/ui_manager.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "core/waiting/waits.h"
#include "data/inventory/inventory_table.h"
#include "data/inventory/item_manager.h"
#include "platform/scene/log.h"
#include "platform/ui/button.h"
#include "platform/ui/widget.h"
#include "requests/user_info_types.h"
#include "requests/wardrobe/net_component_item_wear.h"
#include "room/emotes/emotion_manager.h"
#include "room/vip/waiting_room_observer_char.h"

REFLECT(CoordinationUI, Component, FIELDS(Slot, NowSlot, SlotLevelButtons, AddSlotButton),
        METHODS(OpenSlot, Save, AddSlot, Close))

void CoordinationUI::Init(CoordinationManager& manager) {
    m_Manager = manager;
    NowSlot->SetInfo(PlayerInfo::Inst()->GetFigureChar());
    RefreshUI(true);
    // m_tapNumber starts at -1, so tab 0 counts as a change here and its cells get filled.
    OpenSlot(0);
}

// Needs at least one tab button, since size() - 1 would wrap around on an empty list. With level 1
// and four tabs, the first call shows tabs 0 and 1; after a purchase it shows 0 to 2.
void CoordinationUI::RefreshUI(bool isFirst) {
    constexpr float GAP = 10;
    // The tab that was just bought shows before the server has told the new level.
    size_t last = std::min(size_t(PlayerInfo::Inst()->m_coordiSlotLevel) + !isFirst, SlotLevelButtons.size() - 1);
    for (size_t tab = 0; tab < SlotLevelButtons.size(); ++tab) SlotLevelButtons[tab]->Object().SetActive(tab <= last);
    AddSlotButton->SetActive(last + 1 < SlotLevelButtons.size());
    SceneObject& lastTab = SlotLevelButtons[last]->Object();
    // The button stands right of the last visible tab: a tab at x 100 that is 80 wide puts it at
    // 190.
    AddSlotButton->SetLocalPosition(lastTab.LocalPosition() +
                                    glm::vec3(float(lastTab.Get<Widget>()->Width()) + GAP, 0, 0));
    if (isFirst) return;
    for (auto part : {USERINFO_TYPE::BASE_INFO, USERINFO_TYPE::CASH_INFO}) ItemManager::UpdateUserInfo(part, true);
}

void CoordinationUI::OpenSlot(int tab) {
    if (std::exchange(m_tapNumber, tab) == tab) return;
    for (size_t i = 0; i < SlotLevelButtons.size(); ++i)
        SlotLevelButtons[i]->SetNormalSprite(int(i) == tab ? "qc_tab_on" : "qc_tab");
    RenderingUpdate();
}

// Tab 2 with five cells begins at look 10. With 12 looks, two cells are filled and the other three
// get null, which empties them.
void CoordinationUI::RenderingUpdate() {
    std::vector<Look> looks = m_Manager->GetInfoList();
    size_t next = size_t(m_tapNumber) * Slot.size();
    for (const auto& slot : Slot) slot->SetInfo(next < looks.size() ? looks[next++] : nullptr);
}

// Shows the message itself, so callers just return. NowSlot's picture is not waited for.
bool CoordinationUI::MustWait() const {
    bool isLoading = std::ranges::any_of(Slot, [](const auto& slot) { return slot->Loading(); });
    if (isLoading) UIManager::Inst()->Popup_Message(TextEnum::PleaseWait);
    return isLoading;
}

void CoordinationUI::Save() {
    if (m_Manager->IsDressing()) return;  // the look from before would be kept
    if (!MustWait()) m_Manager->Save(PlayerInfo::Inst()->GetFigureChar(), ItemManager::Inventory()->GetUsedItemSlot());
}

Routine CoordinationUI::Delete(Look saved) {
    if (MustWait()) co_return;
    // Looks are compared by pointer, so an equal look in another object does not count as this
    // one.
    if (!std::ranges::count(m_Manager->GetInfoList(), saved))
        co_return UIManager::Inst()->Popup_Message(TextEnum::Coordination_Error02);
    if (co_await AskYesOrNo(TextEnum::Coordination_Delete)) m_Manager->Delete(saved);
}

std::optional<WearSlots> CoordinationUI::FindSlots(const SavedLook& saved) {
    const InventoryTable& inventory = *ItemManager::Inventory();
    const FigureChar& look = saved.look;
    WearSlots slots{.figure = inventory.GetSlotNum(look.m_Figure)};
    bool isOwned = slots.figure != -1;
    // One missing item spoils the whole result, though the search goes on through the rest.
    auto find = [&](TABLE_TYPE type, int id, int savedSlot) {
        int slot = inventory.GetSlotNum(type, id, savedSlot);
        isOwned = isOwned && slot != -1;
        return slot;
    };
    bool hasSet = look.m_Set > 0;
    if (hasSet) slots.set = find(TABLE_TYPE::SET, look.m_Set, saved.slots.m_SetSlot);
    for (size_t i = 0; i < BODY_PARTS.size(); ++i) {
        PARTS_TYPE type = BODY_PARTS[i];
        // Parts that the set covers take the figure's default parts and are not checked for
        // ownership; the other parts must be found in the inventory.
        slots.parts[i] = hasSet && Helper::IsContainSetParts(type, look.m_SetType)
                             ? inventory.GetDefaultPartsSlot(look.m_Figure).PartSlot(type)
                             : find(TABLE_TYPE::PARTS, look.Part(type), saved.slots.PartSlot(type));
    }
    for (const auto& [type, accessory] : look.m_Acc)
        slots.accessories.push_back(find(TABLE_TYPE::ACCESSORY, accessory->ID, saved.slots.m_Acc.get(type)));
    return isOwned ? std::optional(slots) : std::nullopt;
}

Routine CoordinationUI::ChangeCoordi(Look saved) {
    if (m_Manager->IsDressing() || MustWait()) co_return;
    EmotionManager::Inst()->SendDualRide_Unload(0);
    if (!WaitingRoom_ObserverChar::CodiOutSlot()) co_return;
    // A mismatch is only logged, with the look's position counted from 0; dressing goes on.
    if (saved->look.m_Acc.size() != saved->slots.m_Acc.size()) {
        std::vector<Look> looks = m_Manager->GetInfoList();
        Log::Error("{}번 코디 악세서리 슬롯 데이터 불일치!", std::ranges::find(looks, saved) - looks.begin());
    }
    // Either every item has a slot and the look is put on, or the player is asked about going to
    // the shop.
    if (std::optional<WearSlots> slots = FindSlots(*saved))
        m_Manager->Wear(saved, *slots);
    else if (co_await AskYesOrNo(TextEnum::Coordination_Popup_Buy))
        CoordinateObject::TakeToShop(saved->look, {this, &CoordinationUI::Close});
}

Routine CoordinationUI::AddSlot() {
    // The text of the question below repeats this price, so the two must be changed together.
    constexpr int PRICE = 500'000;
    if (PlayerInfo::Inst()->m_coordiSlotLevel >= CoordinationManager::LEVELS) co_return;
    if (!co_await AskYesOrNo(TextManager::GetText(TextEnum::AddCoordiSlotItemUse, "500,000"))) co_return;
    // The money is read after the answer, so what was spent while the question was open counts.
    if (PlayerInfo::Inst()->GameMoney() < PRICE)
        UIManager::Inst()->Popup_Message(TextEnum::Trade_Error_NotEnoughBeat);
    else
        ItemManager::Func()->UseItem(GameDefine::AddSlotItem);
}

void CoordinationUI::Close() {
    if (m_Manager) m_Manager->Close();
}
