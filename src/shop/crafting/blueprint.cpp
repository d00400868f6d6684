/*
 * Fills the blueprint popup and keeps track of what is picked in it. Show opens the window and
 * hands over to Open, which looks up the record, lists results and materials and sets the buttons.
 * Taps on the slots arrive through EventHub while the popup is enabled, and leave their mark in
 * the two slot indexes, m_createItemInfo and m_itemInfo, from which the making later works. Exit
 * clears these, tells whoever hid for the popup, and removes the window.
 */
#include "shop/crafting/blueprint.h"

#include "avatar/model/player_info.h"
#include "core/rules/custom_function_items.h"
#include "core/rules/custom_function_looks.h"
#include "core/screens/back_key.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/waiting/open_window.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/inventory_table.h"
#include "data/inventory/item_manager.h"
#include "events/event_hub.h"
#include "platform/ui/button.h"
#include "platform/ui/input_field.h"
#include "platform/ui/panel.h"
#include "platform/ui/scroll_view.h"
#include "platform/ui/sprite.h"
#include "requests/shop/net_component_create_item.h"
#include "requests/social/net_component_character_info.h"
#include "shop/crafting/blacksmith.h"
#include "shop/crafting/crafting_slots.h"
#include "shop/items/item_picture.h"
#include "social/contacts/contact_panel.h"

REFLECT(Blueprint, Component,
        FIELDS(ItemName, ItemDescription, m_picture, BackgroundTexture, MainContainer, MaterialPanel, m_lists,
               CreateNowButton, SendGiftButton, GenderButton, m_materialPopup, m_blacksmith, PopupPanel,
               ProducePopupSprite, MessageLabel, NameInput, YesButton, NoButton, m_contacts, goCoolTimeBt,
               goCoolTimePopup, lbCoolTime, m_resetMessage, m_resetPriceLabel),
        METHODS(Exit, ChangeGender, OpenCreatePopup, OpenSendPopup, SubmitPopup, CancelPopup, OnClickCoolTimePopupShow,
                OnClickCoolTimePopupHide, OnClickResetCoolTime))

// ---- On the way in and out

Routine Blueprint::Show(Component& host, Item item, bool isPreview, Callback<void(Blueprint&)> then) {
    // Everything is captured by copy, since the window may come up after Show has returned. Open
    // runs before the caller's callback, which therefore gets a popup that is already filled.
    auto open = [item, isPreview, then](Blueprint& popup) {
        popup.Open(item, isPreview);
        then(popup);
    };
    return OpenWindow<Blueprint>(host, {.type = UITYPE::BLUEPRINT_POPUP, .then = {&host, open}});
}

void Blueprint::OnCreate() {
    m_materialSlot = Object().GetAllInChildren<ItemSlot_Material>(true);
    m_optionalSlot = Object().GetAllInChildren<ItemSlot_Optional>(true);
    m_NetCreateItem = MakeRequest<NetComponent_CreateItem>();
    m_NetReqGender = MakeRequest<NetComponent_CharacterInfo>();
    // The focus on a material belongs to the material popup and goes when that closes. Dragging
    // either list closes the popup as well, since its slot would move away from under it.
    m_materialPopup->OnClosed = {this, &Blueprint::UnSelectMeterialSlot};
    for (const Ref<ScrollView>& list : m_lists) list->DragStartedHandlers().Add(m_materialPopup, &MaterialPopup::Close);
    Object().SetActive(false);
}

void Blueprint::OnEnable() {
    EventHub::OnSelectMaterial.Add(this, &Blueprint::SelectMaterial);
    EventHub::OnSelectItemInfo.Add(this, &Blueprint::SelectItemInfo);
}

void Blueprint::OnDisable() {
    EventHub::OnSelectMaterial.Remove(this, &Blueprint::SelectMaterial);
    EventHub::OnSelectItemInfo.Remove(this, &Blueprint::SelectItemInfo);
}

void Blueprint::OnDestroy() {
    // m_itemTable is set by Open, so a popup that was never opened saves no tab.
    if (m_itemTable && m_contacts) m_contacts->SaveSelectedTap();
}

void Blueprint::Open(Item itemTable, bool isPreview) {
    m_itemTable = std::move(itemTable);
    m_info = ItemManager::Item()->GetBlueprintInfo(m_itemTable->ID);
    // Without a record there is nothing to show. The methods below use m_info without a test, so
    // this has to come before them.
    if (!m_info) return Exit();
    Object().SetActive(true);
    m_fadeIn = FadeIn();
    ItemName->SetText(m_info->ItemName);
    ItemDescription->SetText(m_info->Description);
    m_picture->Show(m_info->IconABInfo, CustomFunction::GetSlotBgName(*m_info), m_info->IsSmallSizeIcon);
    CloseAll();
    m_blacksmith->Object().SetActive(false);
    goCoolTimePopup->SetActive(false);
    ReloadBlueprint();
    // ResetButton reads the result, so the materials are counted first. A preview returns before
    // that call and starts no timer.
    isCheckMaterials = CheckMaterials();
    if (!isPreview) return ResetButton();
    CreateNowButton->Object().SetActive(false);
    SendGiftButton->Object().SetActive(false);
    goCoolTimeBt->SetActive(false);
}

Routine Blueprint::FadeIn() {
    for (float alpha : {0.f, 0.5f, 1.f}) {
        MaterialPanel->SetAlpha(alpha);
        co_await EndOfFrame();
    }
}

void Blueprint::EliminateExitFunction(Callback<void()> activeManager) {
    // Kept as well as run: the same callback is called a second time by Exit. BlueprintManager
    // passes one that flips between hidden and shown, so the calls must stay paired.
    m_managerED = std::move(activeManager);
    m_managerED();
}

void Blueprint::CloseAll() {
    PopupPanel->SetAlpha(0);
    // The focus is taken off while the index still tells which slot has it.
    if (m_optionalSelectSlot >= 0) m_optionalSlot[size_t(m_optionalSelectSlot)]->ShowFocus(false);
    m_optionalSelectSlot = -1;
    m_createItemInfo = nullptr;
    m_itemInfo = nullptr;
    m_materialPopup->Close();
}

void Blueprint::Exit() {
    // Create goes on reading m_itemInfo after its pauses, and CloseAll would set it to null.
    // Create therefore drops the flag itself before it calls Exit.
    if (m_isNowCreating) return;
    CloseAll();
    // The callback is taken out before it runs, so a second Exit can't run it again. If none was
    // set, it is an empty one that is called.
    std::exchange(m_managerED, {})();
    UIManager::Inst()->Remove(UITYPE::BLUEPRINT_POPUP);
}

bool BackKey::CloseBlueprint() {
    return DoInWindow(UITYPE::BLUEPRINT_POPUP, &Blueprint::Exit);
}

// ---- What it takes, and what it can make

void Blueprint::ReloadBlueprint() {
    static const std::map<RATING_TYPE, const char*> GROUNDS = {{RATING_TYPE::NORMAL, "ground_normal"},
                                                               {RATING_TYPE::MAGIC, "ground_magic"},
                                                               {RATING_TYPE::SECRET, "ground_magic"},
                                                               {RATING_TYPE::EVENT, "ground_event"}};
    auto ground = GROUNDS.find(m_info->RatingType);
    BackgroundTexture->SetSpriteName(ground == GROUNDS.end() ? "" : ground->second);
    // The order matters: the player's own gender is the start, SetGenderButton may replace it for
    // a secret blueprint, and SetOptionalItems filters by the outcome and may hide the button
    // again.
    m_nowGenger = PlayerInfo::Inst()->m_Gender;
    SetGenderButton();
    SetOptionalItems();
    MainContainer->SetActive(true);
}

void Blueprint::SetGenderButton() {
    bool isSecret = m_info->RatingType == RATING_TYPE::SECRET;
    GenderButton->Object().SetActive(!isSecret);
    // A secret blueprint offers no switch, so the gender of its first result decides which are
    // listed.
    if (isSecret && !m_info->Optional.empty()) m_nowGenger = m_info->Optional[0]->Gender;
    std::string sprite = fmt::format("create_base_btn_gender_{}_", m_nowGenger == GENDER::FEMALE ? "female" : "male");
    GenderButton->SetNormalSprite(sprite + "normal");
    GenderButton->SetPressedSprite(sprite + "click");
}

// The place of a result in the list for women: figure 3 comes after the others, and figure 4 last.
static int GetGenderWeight(const CreateItemInfo& result) {
    bool isKid = result.Figure == FIGURE::M3 || result.Figure == FIGURE::F3;
    bool isIdol = result.Figure == FIGURE::M4 || result.Figure == FIGURE::F4;
    return isKid ? 1 : isIdol ? 2 : 0;
}

void Blueprint::SetOptionalItems() {
    std::vector<std::shared_ptr<CreateItemInfo>> listed;
    for (const auto& result : m_info->Optional) {
        // Results whose item has no record are left out.
        if (!ItemManager::Item()->GetItemInfo(result->Type, result->ItemNum)) continue;
        // A result for no gender is listed under both, and a single one of them is enough to take
        // the switch away.
        if (result->Gender == GENDER::NONE) GenderButton->Object().SetActive(false);
        if (result->Gender == GENDER::NONE || result->Gender == m_nowGenger) listed.push_back(result);
    }
    // The sort is stable: weights 2, 0, 1, 0 become 0, 0, 1, 2, and the two zeros keep their
    // order. For men the order of the record stays.
    if (m_nowGenger == GENDER::FEMALE)
        std::ranges::stable_sort(listed, {}, [](const auto& result) { return GetGenderWeight(*result); });
    // Makes the list as long as there are slots: extra results are cut off, and missing ones
    // become null, which clears slots filled earlier. With 3 results and 8 slots, the last 5 get
    // null.
    listed.resize(m_optionalSlot.size());
    for (size_t i = 0; i < listed.size(); ++i) m_optionalSlot[i]->SetInfo(int(i), listed[i]);
    m_lists[1]->ResetPosition();
    if (m_optionalSelectSlot >= 0) m_optionalSlot[size_t(m_optionalSelectSlot)]->ShowFocus(false);
    // With -1 here ShowPopup refuses until something is picked again, although m_createItemInfo
    // still points to the old choice.
    m_optionalSelectSlot = -1;
}

void Blueprint::ChangeGender() {
    m_nowGenger = m_nowGenger == GENDER::FEMALE ? GENDER::MALE : GENDER::FEMALE;
    m_materialPopup->Close();
    SetOptionalItems();
    SetGenderButton();
}

bool Blueprint::CheckMaterials() {
    bool hasAll = true;
    size_t used = 0;
    for (const auto& [material, needed] : m_info->Materials) {
        int owned = ItemManager::Inventory()->GetItemCount(TABLE_TYPE::MATERIAL, material);
        // Tested before the slot is looked at, so a material beyond the last slot isn't shown but
        // still counts. With 5 materials and 4 slots, a lack of the fifth disables the buttons.
        if (owned < needed) hasAll = false;
        if (used < m_materialSlot.size())
            m_materialSlot[used]->SetInfo(int(used), ItemManager::Item()->GetMaterialInfo(material), owned, needed);
        ++used;
    }
    for (; used < m_materialSlot.size(); ++used) m_materialSlot[used]->SetInfo(int(used), nullptr);
    m_lists[0]->ResetPosition();
    return hasAll;
}

void Blueprint::ResetButton() {
    m_coolTime.Stop();
    // During the wait the button with the time takes the place of the other two. ResetCoolTime
    // empties the time before it calls this again, so they then come back.
    bool isCooling = IsCoolingDown(*m_itemTable);
    CreateNowButton->Object().SetActive(!isCooling);
    SendGiftButton->Object().SetActive(!isCooling);
    goCoolTimeBt->SetActive(isCooling);
    if (isCooling) return void(m_coolTime = ResetTimer());
    auto show = [](Button& button, const std::string& sprite, bool isPossible) {
        button.SetNormalSprite(isPossible ? sprite : sprite + "_disable");
        button.SetInteractive(isPossible, true);
    };
    show(*CreateNowButton, "create_btn_create", isCheckMaterials);
    // A gift needs the materials and also a blueprint that allows presents.
    show(*SendGiftButton, "create_btn_gift", isCheckMaterials && m_info->IsPresentEnable);
}

// ---- What the player touches

void Blueprint::SelectMaterial(int selectSlot) {
    // Must come before the new index is stored, or the old slot would keep its focus.
    UnSelectMeterialSlot();
    m_materialSelectSlot = selectSlot;
    ItemSlot_Material& slot = *m_materialSlot.at(size_t(selectSlot));
    slot.ShowFocus(true);
    m_materialPopup->Open(slot);
}

void Blueprint::SelectItemInfo(int selectSlot, CreateItemInfo* itemInfo) {
    if (m_optionalSelectSlot >= 0) m_optionalSlot[size_t(m_optionalSelectSlot)]->ShowFocus(false);
    // Unlike the material's, this focus outlasts the closing of the material popup, because it
    // marks the choice for the making.
    m_optionalSelectSlot = selectSlot;
    m_createItemInfo = itemInfo;
    ItemSlot_Optional& slot = *m_optionalSlot.at(size_t(selectSlot));
    // Taken from the same slot as the choice, so that the name and picture shown later belong to
    // the result that is made.
    m_itemInfo = slot.Info();
    slot.ShowFocus(true);
    UnSelectMeterialSlot();
    m_materialPopup->Open(slot);
}

void Blueprint::UnSelectMeterialSlot() {
    if (m_materialSelectSlot >= 0) m_materialSlot[size_t(m_materialSelectSlot)]->ShowFocus(false);
    m_materialSelectSlot = -1;
}
