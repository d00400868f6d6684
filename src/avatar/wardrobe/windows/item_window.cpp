/*
 * Lets the player choose one item from tabs of goods and hands it to a callback. InitItemWindow or
 * InitEventItemWindow sorts the catalogue's goods into m_lists, and Begin then stores the callback
 * and opens the first tab, whose list SetItems lays out in rows of cells. A click runs from the
 * cell's OnClick through SetSelectedItem to Close, which calls the callback and removes the
 * window.
 */
#include "avatar/wardrobe/windows/item_window.h"

#include "app/scene_manager.h"
#include "avatar/model/player_info.h"
#include "core/rules/custom_function_items.h"
#include "core/screens/back_key.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/texts/text_enum.h"
#include "core/widgets/move_label.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/item_manager.h"
#include "platform/scene/scene.h"
#include "platform/ui/button.h"
#include "platform/ui/grid.h"
#include "platform/ui/label.h"
#include "platform/ui/scroll_view.h"
#include "platform/ui/sprite.h"
#include "shop/items/item_picture.h"

REFLECT(ItemWindowSlot, Component, FIELDS(ItemNameLabel, ItemPriceLabel, ItemPriceTypeSprite, FocusSprite, m_picture),
        METHODS(OnClick))
REFLECT(ItemWindow, Component, FIELDS(Tabs, ItemScroll, ItemSlotGrid, ItemSlot), METHODS(Close))

namespace {

// The name is both that of the tab's object and the stem of its sprites. The source is a pointer
// to a member, so one row of the table serves the male and the female lists; null means that the
// tab is not filled from them.
struct PickerTab {
    FILTER_TYPE filter;
    const char* name;
    ItemTable::ItemList ItemTable::Lists::*source;
};

constexpr PickerTab PICKER_TABS[] = {
    {FILTER_TYPE::GENERAL, "general", &ItemTable::Lists::GeneralItem},
    {FILTER_TYPE::HAIR, "hair", &ItemTable::Lists::HairItem},
    {FILTER_TYPE::FACE, "face", &ItemTable::Lists::FaceItem},
    {FILTER_TYPE::TUNIC, "tunic", &ItemTable::Lists::TunicItem},
    {FILTER_TYPE::PANTS, "pants", &ItemTable::Lists::PantsItem},
    {FILTER_TYPE::SHOES, "shoes", &ItemTable::Lists::ShoesItem},
    {FILTER_TYPE::ACCESSORY, "accessory", &ItemTable::Lists::AccItem},
    {FILTER_TYPE::SET, "set", &ItemTable::Lists::SetItem},
    {FILTER_TYPE::EVENT, "event", nullptr},
};

}  // namespace

// Sold-out items pass only for events. Items with FamItemInfo, items not priced in cash and
// limited ones are refused in both cases.
bool ItemWindow::IsGoods(const ItemTableClass& item, bool isGeneric, bool isEvent) {
    constexpr int LEAST_GENERAL_PRICE = 1000;
    if (item.Condition() == ITEM_CONDITION::SOLDOUT && !isEvent) return false;
    if (item.FamItemInfo || item.PriceType() != PRICE_TYPE::CASH || item.IsLimitedItem()) return false;
    // Among general items, one at 999 is left out and one at 1000 is kept.
    return !isGeneric || item.Cash_Indefinite() >= LEAST_GENERAL_PRICE;
}

void ItemWindow::InitItemWindow(Picked callback, GENDER gender) {
    m_lists.clear();
    ItemTable& catalogue = *ItemManager::Item();
    for (auto [whose, lists] : {std::pair(GENDER::MALE, &catalogue.Male), {GENDER::FEMALE, &catalogue.Female}}) {
        for (const PickerTab& tab : PICKER_TABS) {
            // NONE lets both rounds through, so a tab then holds the male list's goods followed by
            // the female list's.
            if (!tab.source || (gender != whose && gender != GENDER::NONE)) continue;
            for (const Item& item : lists->*tab.source)
                if (IsGoods(*item, tab.filter == FILTER_TYPE::GENERAL, false)) m_lists[tab.filter].push_back(item);
        }
    }
    Begin(std::move(callback), FILTER_TYPE::GENERAL);
}

void ItemWindow::InitEventItemWindow(Picked callback) {
    m_lists.clear();
    ItemTable& catalogue = *ItemManager::Item();
    for (const Item& item : catalogue.Male.GeneralItem) {
        const ItemInfo* info = catalogue.GetItemInfo(item->TableType, item->ID);
        // Passing false for isGeneric lifts the lowest price for general items, and true for
        // isEvent lets sold-out ones in.
        if (info && info->EventState == eEvent_State::ROOM_PUNCHING && IsGoods(*item, false, true))
            m_lists[FILTER_TYPE::EVENT].push_back(item);
    }
    Begin(std::move(callback), FILTER_TYPE::EVENT);
}

void ItemWindow::Begin(Picked callback, FILTER_TYPE first) {
    m_action = std::move(callback);
    for (const PickerTab& tab : PICKER_TABS) {
        SceneObject& button = *Tabs->FindChild(tab.name);
        // The event tab and the ordinary tabs exclude each other: a button shows when both
        // comparisons give the same answer.
        button.SetActive((tab.filter == FILTER_TYPE::EVENT) == (first == FILTER_TYPE::EVENT));
        button.Get<Button>()->ClickHandlers().Set(this, [this, filter = tab.filter] { SelectTap(filter); });
    }
    // Without this reset, opening the picker again on the tab used last would return early from
    // SelectTap and keep the old cells. It relies on no tab's filter having the value zero.
    m_nowFilter = {};
    SelectTap(first);
}

void ItemWindow::SelectTap(FILTER_TYPE type) {
    if (std::exchange(m_nowFilter, type) == type) return;
    for (const PickerTab& tab : PICKER_TABS) {
        bool isOpen = tab.filter == type;
        Tabs->FindChild(tab.name)->Get<Button>()->SetNormalSprite(
            fmt::format("{}_{}", tab.name, isOpen ? "on" : "off"));
        // A tab without goods gets an empty list from operator[], which clears the grid.
        if (isOpen) SetItems(m_lists[type]);
    }
}

void ItemWindow::SetItems(const std::vector<Item>& list) {
    for (Ref<SceneObject> row : ItemSlotGrid->Object().Children()) {
        row->SetActive(false);
        Scene::Destroy(row);
    }
    // Each round copies one row and deals items to its cells. Seven items in rows of three make
    // three rows, and the last two cells get null and hide. The row must hold at least one cell,
    // or the loop would never advance.
    for (size_t next = 0; next < list.size();)
        for (const auto& cell : Scene::Copy(*ItemSlot, ItemSlotGrid->Object()).GetAllInChildren<ItemWindowSlot>())
            cell->SetItemSlot(next < list.size() ? list[next++] : nullptr);
    ItemSlotGrid->Reposition();
    ItemScroll->ResetPosition();
}

// The choice has to be stored before Close, which reads the item from m_selectedItemSlot.
void ItemWindow::SetSelectedItem(ItemWindowSlot& slot) {
    if (m_selectedItemSlot) m_selectedItemSlot->Focus(false);
    m_selectedItemSlot = slot;
    slot.Focus(true);
    Close();
}

void ItemWindow::Close() {
    // m_action is emptied before the callback runs, so a callback that opens the picker again does
    // not lose its new one.
    if (m_selectedItemSlot) std::exchange(m_action, nullptr)(m_selectedItemSlot->GetItem());
    SceneManager::Inst()->RemoveUI_AddScene(UITYPE::ITEM_WINDOW);
}

bool BackKey::CloseItemPicker() {
    return DoInWindow(UITYPE::ITEM_WINDOW, &ItemWindow::Close);
}

void ItemWindowSlot::SetItemSlot(std::shared_ptr<ItemTableClass> item) {
    m_item = std::move(item);
    m_itemInfo = m_item ? ItemManager::Item()->GetItemInfo(m_item->TableType, m_item->ID) : nullptr;
    // A cell also hides when the catalogue has no details for its item. A visible cell therefore
    // has m_itemInfo, which OnClick uses without a check.
    if (!m_itemInfo) return Object().SetActive(false);
    m_picture->Show(m_itemInfo);
    ItemPriceTypeSprite->SetSpriteName(CustomFunction::GetItemPriceSpriteName(m_itemInfo->PriceType));
    ItemPriceLabel->SetText(std::to_string(m_itemInfo->PriceIndefinite));
    ItemNameLabel->SetText(m_itemInfo->ItemName);
}

void ItemWindowSlot::Focus(bool isOn) {
    FocusSprite->SetAlpha(isOn ? 1 : 0);
}

void ItemWindowSlot::OnClick() {
    const PlayerInfo& player = *PlayerInfo::Inst();
    int price = m_itemInfo->PriceIndefinite;
    // Only checks that the player could pay; nothing is spent here. A price equal to what the
    // player has passes, and price types other than these two are not checked.
    if ((m_itemInfo->PriceType == PRICE_TYPE::CASH && price > player.TotalCash()) ||
        (m_itemInfo->PriceType == PRICE_TYPE::GAMEMONEY && price > player.GameMoney()))
        return UIManager::Inst()->Popup_Message(TextEnum::Shop_Buy_Error_Money);
    Object().GetInParents<ItemWindow>()->SetSelectedItem(*this);
}
