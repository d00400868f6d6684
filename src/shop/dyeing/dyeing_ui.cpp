/*
 * Runs the dyeing window from the choice of a colour to the result. Init() gathers the colours of
 * the item's group and notes what the avatar wears, then the main panel lets the player choose and
 * try on. Starting sends the request, and the answer leads to the result panel, for a surprise by
 * way of the running strip. Closing undoes what was tried on, puts back what was noted and removes
 * the window.
 */
#include "shop/dyeing/dyeing_ui.h"

#include "app/scene_manager.h"
#include "avatar/wardrobe/preview.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/texts/text_enum.h"
#include "core/waiting/busy.h"
#include "core/waiting/open_window.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/inventory_table.h"
#include "data/inventory/item_manager.h"
#include "events/event_hub.h"
#include "platform/scene/log.h"
#include "platform/scene/scene.h"
#include "shop/closet/inventory_ui.h"
#include "shop/dyeing/dyeing_complate_panel.h"
#include "shop/dyeing/dyeing_ing_popup.h"
#include "shop/dyeing/dyeing_main_panel.h"
#include "shop/net_scenario_shop.h"
#include "shop/scene/menu_bar_shop.h"

REFLECT(DyeingUI, Component, FIELDS(m_MainPanel, m_IngPanel, m_ComplatePanel), METHODS(Close))

// Whether trying on `item` can take off what is worn: the same place, or the set over it.
static bool IsInTheWay(const ItemInfo& worn, const ItemInfo& item) {
    // A worn set gives way to anything but an accessory.
    if (worn.TableType == TABLE_TYPE::SET) return item.TableType != TABLE_TYPE::ACCESSORY;
    // The casts below are only valid if both items come from the same table, so different tables
    // must be ruled out first.
    if (worn.TableType != item.TableType) return false;
    if (item.TableType == TABLE_TYPE::PARTS)
        return static_cast<const PartsInfo&>(worn).Type == static_cast<const PartsInfo&>(item).Type;
    return static_cast<const AccessoryInfo&>(worn).Type == static_cast<const AccessoryInfo&>(item).Type;
}

void DyeingUI::Open(Component& host, const ItemInfo& item, eUI_STATE from) {
    if (UIManager::Inst()->Loaded(UITYPE::DYEING)) return;
    // The item is passed by address and used once the window has loaded, so it must live at least
    // that long.
    auto init = [item = &item, from](DyeingUI& window) { window.Init(*item, from); };
    OpenWindow<DyeingUI>(host, {.type = UITYPE::DYEING, .then = {&host, init}});
}

void DyeingUI::Init(const ItemInfo& item, eUI_STATE from) {
    m_SelectInfo = &item;
    m_eUiState = from;
    // The main panel selects colour 0 as soon as it is set up, so the list has to be filled, and
    // found not to be empty, before that.
    FindColours();
    if (m_listGroupItem.empty()) {
        UIManager::Inst()->Popup_Message(TextEnum::Alchemy_ErrorSynthetics);
        return Close();
    }
    if (Ref<MenuBar_Shop> bar = MenuBar_Shop::Inst()) bar->SetBuyingOption({this, &DyeingUI::Close});
    m_preview = Scene::FindFirst<Preview>();
    // This must come before the main panel is set up, because that already tries on the first
    // colour, and what was worn could no longer be seen. The slot number is kept since the player
    // may own several copies of one item.
    if (m_preview && !IsFromShop()) {
        for (const auto& copy : ItemManager::Inventory()->GetAllItem(false)) {
            const EquipInfo* worn = ItemManager::Item()->GetEquipInfo(copy->TableType, copy->ID);
            bool isClothing = worn && copy->TableType != TABLE_TYPE::GENERAL;
            if (isClothing && IsInTheWay(*worn, item) && m_preview->IsUsed(*worn, copy->SlotNum))
                m_EquipItem.push_back({worn, copy->SlotNum});
        }
    }
    m_MainPanel->Init(*this);
    View(State::Main);
}

// The item itself is no colour to choose, unless it stands for the surprise.
void DyeingUI::FindColours() {
    const ItemTable& catalogue = *ItemManager::Item();
    TABLE_TYPE type = m_SelectInfo->TableType;
    for (const ItemInfo* member : catalogue.GetGroupItem(type, catalogue.GetGroupID(type, m_SelectInfo->ID))) {
        auto recipe = catalogue.GetCompositionTable(type, member->ID, CompositionType::Dyeing);
        // Each listed colour has a recipe, and the main panel relies on that when it shows the
        // materials.
        if (!recipe) {
            Log::Error("테이블값 점검필요:{} {}", EnumName(type), member->ID);
            continue;
        }
        bool isRandom = recipe->isDrawing == 1;
        if (isRandom || member != m_SelectInfo) m_listGroupItem.push_back({member, isRandom, recipe});
    }
}

bool DyeingUI::IsRare(const ItemInfo& item) {
    int group = ItemManager::Item()->GetGroupID(item.TableType, item.ID);
    // Group 0 means that the item has no group, so it can't be rare.
    auto row = group != 0 ? ItemManager::Item()->GetDyeingTable(item.TableType, group) : nullptr;
    return row && std::ranges::count(row->RareID, item.ID);
}

// ---- Its views

void DyeingUI::View(State state) {
    if (state == State::None) return Close();
    // A second start while the first is still running would send another request.
    if (state == State::Dyeing && m_dyeing.IsRunning()) return;
    // Hiding the strip also stops its sound. The main panel stays as it is, since the result still
    // asks it whether a surprise was chosen.
    m_IngPanel->Object().SetActive(false);
    m_ComplatePanel->Object().SetActive(state == State::Complate);
    if (state == State::Dyeing) m_dyeing = LoadDyeingItem();
    if (state == State::Complate)
        m_ComplatePanel->Play(*m_RewardItem, m_MainPanel->Chosen().Ramdom, {this, &DyeingUI::Close});
}

Routine DyeingUI::LoadDyeingItem() {
    // A copy, so that the request and the strip speak of the same colour across the wait for the
    // answer.
    DyeingItemData chosen = m_MainPanel->Chosen();
    auto request = m_MainPanel->GetMaterialData();
    Ref<NetScenario_Shop> shop = Scene::FindFirst<NetScenario_Shop>();
    if (!request || !shop) co_return;
    Busy busy = Busy::NoTouch();  // until the result covers the button
    std::optional<ComposedItem> made = co_await shop->Compose(*chosen.recipe, *request);
    // No answer and an item that the catalogue doesn't know both close the window, but only the
    // second is logged. After this point m_RewardItem is set, as the result view needs.
    m_RewardItem = made ? ItemManager::Item()->GetItemInfo(made->itemType, made->itemID) : nullptr;
    if (made && !m_RewardItem) Log::Error("해당값이 존재하지 않습니다 : {}", made->itemID);
    if (!m_RewardItem) co_return Close();
    std::vector<const ItemInfo*> others;
    for (const DyeingItemData& colour : m_listGroupItem)
        if (colour.info != chosen.info) others.push_back(colour.info);
    // A plain colour goes straight to the result. So does a surprise with no other colours,
    // because the strip can't be built without one.
    if (!chosen.Ramdom || others.empty()) co_return View(State::Complate);
    m_IngPanel->Object().SetActive(true);
    m_IngPanel->Play(*chosen.info, others, *m_RewardItem, {this, [this] { View(State::Complate); }});
}

// ---- The avatar

void DyeingUI::TryOn(const ItemInfo& colour, bool isOn) {
    EquipInfo* clothing = ItemManager::Item()->GetEquipInfo(colour.TableType, colour.ID);
    // Items that can't be worn, and scenes without an avatar, are passed over.
    if (!clothing || !m_preview) return;
    if (isOn)
        m_preview->Equip(*clothing);
    else if (m_preview->IsUsed(*clothing))
        m_preview->Unequip(*clothing);
    // Remembered so that closing can take it off again.
    m_triedOn = isOn ? clothing : nullptr;
}

// In the closet, what is shown is also what "Wear it" puts on, so that comes back unless it was used up.
void DyeingUI::RestoreAvatar() {
    if (!m_preview) return;
    // The tried colour comes off first. If it is the same item as a noted one, taking it off
    // afterwards could remove what was just put back.
    if (m_triedOn) TryOn(*std::exchange(m_triedOn, nullptr), false);
    // The list is emptied as it is read, so a second call puts nothing on again. The slot must
    // still hold the same ID, as the dyeing may have emptied it or put something else there.
    for (auto [item, slot] : std::exchange(m_EquipItem, {}))
        if (ItemManager::Inventory()->GetID(item->TableType, slot) == item->ID)
            m_preview->EquipSlot(*ItemManager::Item()->GetEquipInfo(item->TableType, item->ID), slot);
    // The cells tell what the avatar has on.
    if (IsFromShop()) return EventHub::ReloadItem_Shop();
    if (Ref<InventoryUI> closet = Scene::FindFirst<InventoryUI>()) closet->ReloadItem();
}

void DyeingUI::Close() {
    // The menu bar holds a callback to this window, so it is cleared before the window goes.
    if (Ref<MenuBar_Shop> bar = MenuBar_Shop::Inst()) bar->SetBuyingOption({});
    RestoreAvatar();
    SceneManager::Inst()->RemoveUI_AddScene(UITYPE::DYEING);
}
