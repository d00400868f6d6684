/*
 * Lists the player's blueprints under three tabs and opens the one that is tapped.
 * ReloadBlueprintList sorts them into m_blueprints, one list for each tab, and LoadBlueprint
 * builds the rows of the current tab from it. A tap goes from BlueprintSlot to OnBlueprint, which
 * opens the popup and hands it ManagerActive; this hides the list, and on the second call shows it
 * again with fresh contents.
 */
#include "shop/crafting/blueprint_manager.h"

#include "core/rules/custom_function_items.h"
#include "core/screens/back_key.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/time/time_manager.h"
#include "core/widgets/move_label.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/inventory_table.h"
#include "data/inventory/item_manager.h"
#include "platform/scene/scene.h"
#include "platform/ui/button.h"
#include "platform/ui/grid.h"
#include "platform/ui/label.h"
#include "platform/ui/scroll_view.h"
#include "shop/crafting/blueprint.h"
#include "shop/items/item_picture.h"

REFLECT(BlueprintManager, Component, FIELDS(Scroll, m_grid, m_tapButtons, OriginalSlot, m_emptyHint),
        METHODS(OnNormalTap, OnMagicTap, OnEventTap, OnCloseButton))
REFLECT(BlueprintSlot, Component, FIELDS(m_picture, Cooltime, Limit, Name), METHODS(OnClick))

void BlueprintManager::OnCreate() {
    // Comes first, because the rows of a tab are built from the lists filled here.
    ReloadBlueprintList();
    OnNormalTap();
}

void BlueprintManager::OnCloseButton() {
    UIManager::Inst()->Remove(UITYPE::BLUEPRINT_MANAGER);
    UIManager::Inst()->Remove(UITYPE::BLUEPRINT_POPUP);
}

bool BackKey::CloseBlueprints() {
    return DoInWindow(UITYPE::BLUEPRINT_MANAGER, &BlueprintManager::OnCloseButton);
}

// ---- The list

void BlueprintManager::ReloadBlueprintList() {
    m_blueprints = {};
    ItemList owned = ItemManager::Inventory()->GetBlueprintItem();
    // The highest ID comes first, and blueprints with the same ID keep the order of the inventory.
    std::ranges::stable_sort(owned, std::greater(), &ItemTableClass::ID);
    for (const Item& item : owned) {
        RATING_TYPE rating = ItemManager::Item()->GetBlueprintInfo(item->ID)->RatingType;
        bool isMagic = rating == RATING_TYPE::MAGIC || rating == RATING_TYPE::SECRET;
        BlueprintTap tap = isMagic                        ? BlueprintTap::MAGIC
                           : rating == RATING_TYPE::EVENT ? BlueprintTap::EVENT
                                                          : BlueprintTap::NORMAL;
        // Tabs count from 1 and the lists from 0, so the tab of value 2 has list 1. The buttons
        // and SPRITES follow the same order.
        m_blueprints[size_t(tap) - 1].push_back(item);
    }
}

void BlueprintManager::ShowTap(BlueprintTap tap) {
    static constexpr const char* SPRITES[] = {"create_tab_01general_", "create_tab_02magic_", "create_tab_03event_"};
    // Another tap on the open tab changes nothing, so the scroll position is kept.
    if (m_currentTap == tap) return;
    m_currentTap = tap;
    for (size_t i = 0; i < m_tapButtons.size(); ++i)
        m_tapButtons[i]->SetNormalSprite(std::string(SPRITES[i]) + (i + 1 == size_t(tap) ? "on" : "off"));
    LoadBlueprint(true);
}

void BlueprintManager::LoadBlueprint(bool resetScroll) {
    for (const Ref<SceneObject>& row : m_grid->Object().Children()) {
        // Hidden as well as destroyed, so that a row that goes a little later is neither seen nor
        // given a place.
        row->SetActive(false);
        Scene::Destroy(row);
    }
    const ItemList& items = m_blueprints[size_t(m_currentTap) - 1];
    // The index moves on inside the row, so the copied row needs at least one slot. With 7 items
    // and rows of 3, the third row gets one item and two nulls, which hide their places.
    for (size_t next = 0; next < items.size();) {
        SceneObject& row = Scene::Copy(*OriginalSlot, m_grid->Object());
        row.SetActive(true);
        for (const Ref<BlueprintSlot>& slot : row.GetAllInChildren<BlueprintSlot>(true))
            slot->SetBlueprint(next < items.size() ? items[next++] : nullptr);
    }
    m_emptyHint->SetActive(items.empty());
    m_grid->Reposition();
    // A new tab starts at the top, while a reload after a popup stays where the player was.
    resetScroll ? Scroll->ResetPosition() : Scroll->UpdatePosition();
}

// ---- One of them is opened

void BlueprintManager::OnBlueprint(Item item) {
    // A second tap while a popup is still being opened is dropped, or ManagerActive would be
    // called for two.
    if (m_opening.IsRunning()) return;
    auto hide = [this](Blueprint& popup) { popup.EliminateExitFunction({this, &BlueprintManager::ManagerActive}); };
    m_opening = Blueprint::Show(*this, std::move(item), false, {this, hide});
}

// While a blueprint is open its popup has the screen.
void BlueprintManager::ManagerActive() {
    // Called in pairs, first when the popup opens and then when it exits. Each call flips the
    // state, so a missing one would leave the list hidden.
    m_openBlueprintPopup = !m_openBlueprintPopup;
    Object().SetActive(!m_openBlueprintPopup);
    if (m_openBlueprintPopup) return;
    // Something may have been made or a wait paid off meanwhile, so the inventory is read again
    // before the rows are built.
    ReloadBlueprintList();
    LoadBlueprint(false);
}

// ---- A place of a row

void BlueprintSlot::SetBlueprint(std::shared_ptr<ItemTableClass> item) {
    m_item = std::move(item);
    Object().SetActive(m_item != nullptr);
    if (!m_item) return;
    const BlueprintInfo& info = *ItemManager::Item()->GetBlueprintInfo(m_item->ID);
    m_picture->Show(info.IconABInfo, CustomFunction::GetSlotBgName(info), info.IsSmallSizeIcon);
    // Judged when the slot is filled; a wait that ends while the list is open shows at the next
    // reload.
    Cooltime->SetActive(Blueprint::IsCoolingDown(*m_item));
    Limit->SetText(TimeManager::Expiration_Str(m_item->Expiration));
    Name->SetText(info.ItemName);
}

void BlueprintSlot::OnClick() {
    // The slot finds its manager through its parents, so the rows have to stay below the manager's
    // object.
    Object().GetInParents<BlueprintManager>()->OnBlueprint(m_item);
}
