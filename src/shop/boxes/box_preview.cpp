/*
 * Runs the window that shows what is in a box, tries its clothes on the avatar, and leads on to
 * opening or buying it. Both forms of Open, and PreviewOpen, first close what was there, then note
 * whether the box is owned or offered, and let Show choose the contents, place the window and fill
 * it. ItemOpen sends the request for select and package boxes itself and waits for an event, with
 * m_isSent set meanwhile. Random boxes and treasures go to m_RandomResult, which calls Close or
 * ShowContents when it is done.
 */
#include "shop/boxes/box_preview.h"

#include "avatar/wardrobe/preview.h"
#include "core/rules/custom_function_items.h"
#include "core/screens/back_key.h"
#include "core/screens/ui_manager.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "core/waiting/waits.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/item_manager.h"
#include "data/inventory/item_table_class.h"
#include "events/event_hub.h"
#include "platform/scene/log.h"
#include "platform/scene/scene.h"
#include "platform/ui/button.h"
#include "platform/ui/grid.h"
#include "platform/ui/label.h"
#include "platform/ui/panel.h"
#include "platform/ui/scroll_view.h"
#include "platform/ui/sprite.h"
#include "requests/user_info_types.h"
#include "shop/boxes/box_contents.h"
#include "shop/boxes/box_preview_results.h"
#include "shop/boxes/popup_item_select.h"
#include "shop/buying/buying_option.h"
#include "shop/closet/inventory_ui.h"
#include "shop/prices/currency.h"
#include "shop/prices/periods.h"
#include "shop/scene/shop_scene_ctrl.h"
#include "shop/shop_records.h"

REFLECT(BoxPreview, Component,
        FIELDS(m_content, m_window, m_shade, m_TitleLabel, m_selectLabel, m_randomLabel, m_packageLabel,
               m_itemScrollRes, m_itemScroll, m_btnOpen, m_btnPrice, m_keys, labelKeyCount, m_priceLabel, m_priceType,
               m_RandomResult, m_PackageResult),
        METHODS(GoBack, ItemOpen, ItemBuy))

// ---- Kinds

BOX_PREVIEW BoxPreview::GETTYPE(const GeneralInfo& box) {
    using enum BOX_PREVIEW;
    // A type that isn't listed gives NONE. Show then returns before it sets m_info, so the window
    // stays closed.
    constexpr std::pair<const char*, BOX_PREVIEW> KINDS[] = {
        {"Randombox", RANDOM},           {"Packagebox", PACKAGE},           {"Selectbox", SELECT},
        {"TreasureGold", TREASURE_GOLD}, {"TreasureSilver", TREASURE_SILVER}, {"TreasureBronze", TREASURE_BRONZE}};
    for (auto [name, kind] : KINDS)
        if (box.GeneralItemType == name) return kind;
    return NONE;
}

const TreasureKind* TreasureKind::Of(BOX_PREVIEW kind) {
    // The records are static, so the pointers handed out stay valid. Callers also use the null for
    // other kinds as the test for whether a box is a treasure.
    static constexpr TreasureKind GOLD{434, "gold", "rndbox_btn_Gold_open", TextEnum::Treasure_Empty_Gold},
        SILVER{435, "silver", "rndbox_btn_silver_open", TextEnum::Treasure_Empty_Silver},
        BRONZE{436, "bronze", "rndbox_btn_bronze_open", TextEnum::Treasure_Empty_Bronze};
    return kind == BOX_PREVIEW::TREASURE_GOLD     ? &GOLD
           : kind == BOX_PREVIEW::TREASURE_SILVER ? &SILVER
           : kind == BOX_PREVIEW::TREASURE_BRONZE ? &BRONZE
                                                  : nullptr;
}

// ---- Opening and closing the window

void BoxPreview::OnCreate() {
    m_inst = this;
    m_content->SetActive(false);
    m_RandomResult->Object().SetActive(false);
    m_PackageResult->Object().SetActive(false);
    EventHub::OnSelectBoxSuccess.Add(this, &BoxPreview::SelectBoxSuccess);
    EventHub::OnPackageBoxSuccess.Add(this, &BoxPreview::PackageBoxSuccess);
    EventHub::buyingOptionClose.Add(this, &BoxPreview::BuyingOptionClosed);
}

void BoxPreview::OnDestroy() {
    // The window can go away in the middle of an opening, after ItemOpen or AskForChosen has begun
    // this.
    m_music.End();
}

void BoxPreview::Open(const GeneralInfo& box) {
    // Has to come before the flag is set, since Close clears both m_isOwned and m_offer.
    Close();
    m_isOwned = true;
    Show(box);
}

void BoxPreview::Open(const GeneralInfo& box, std::shared_ptr<ItemTableClass> offer) {
    Close();
    m_offer = std::move(offer);
    Show(box);
}

// With neither m_isOwned nor m_offer set, Show puts the window in the middle above the others,
// with the shade behind it and no buttons to open or buy.
void BoxPreview::PreviewOpen(const GeneralInfo& box) {
    Close();
    Show(box);
}

void BoxPreview::Show(const GeneralInfo& box) {
    constexpr int BESIDE_AVATAR = 28, OVER_WINDOWS = 80;
    constexpr glm::vec3 OVER_LIST{204, -38, 0};
    m_BoxType = GETTYPE(box);
    if (m_BoxType == BOX_PREVIEW::NONE) return;
    m_info = &box;
    const ItemTable& catalogue = *ItemManager::Item();
    // Treasures take their contents from the table of random boxes, as does every kind but SELECT
    // and PACKAGE.
    m_contents = m_BoxType == BOX_PREVIEW::SELECT    ? catalogue.GetSelectBox(box.ItemGroup)
                 : m_BoxType == BOX_PREVIEW::PACKAGE ? catalogue.GetPackageBox(box.ItemGroup)
                                                     : catalogue.GetRandomBox(box.ItemGroup);
    bool isForUse = m_isOwned || m_offer;
    Object().Get<Panel>()->SetDepth(isForUse ? BESIDE_AVATAR : OVER_WINDOWS);
    m_window->SetLocalPosition(isForUse ? OVER_LIST : glm::vec3(0));
    m_shade->SetActive(!isForUse);
    m_TitleLabel->SetText(box.ItemName);
    m_selectLabel->SetActive(m_BoxType == BOX_PREVIEW::SELECT);
    m_packageLabel->SetActive(m_BoxType == BOX_PREVIEW::PACKAGE);
    // The random label is for whatever is left, treasures included. It reads the two others, so
    // they must be set first.
    m_randomLabel->SetActive(!m_selectLabel->IsSelfActive() && !m_packageLabel->IsSelfActive());
    ShowContents();
    FillList();
    ShowButtons();
}

void BoxPreview::ShowContents() {
    m_music.End();
    m_RandomResult->Object().SetActive(false);
    m_PackageResult->Object().SetActive(false);
    m_content->SetActive(true);
}

void BoxPreview::ShowButtons() {
    const TreasureKind* treasure = TreasureKind::Of(m_BoxType);
    m_btnOpen->SetActive(m_isOwned);
    m_btnOpen->Get<Button>()->SetNormalSprite(treasure ? treasure->openButton : "rndbox_btn_open");
    m_keys->SetActive((m_isOwned || m_offer) && treasure);  // who buys a chest must know that it takes one
    if (treasure) {
        const ItemInfo* key = ItemManager::Item()->GetItemInfo(TABLE_TYPE::MATERIAL, treasure->key);
        labelKeyCount->SetText(std::to_string(key ? key->inventoryCount : 0));
    }
    m_btnPrice->SetActive(m_offer != nullptr);
    if (!m_offer) return;
    // The price shown is the one for the shortest period in the box's BuyDate.
    PriceTag price = PriceTag::InShop(*m_offer, ShortestPeriod(m_info->BuyDate), nullptr);
    const Currency* currency = Currency::Of(price.currency);
    m_priceType->SetSpriteName(currency ? currency->icon : "");
    m_priceLabel->SetText(std::to_string(price.price));
}

void BoxPreview::FillList() {
    // The list is emptied before the new cells are made. The slot numbers below are taken from its
    // size, so they start at 0 again and match the places in m_contents.
    for (const auto& cell : std::exchange(m_listScroll, {})) {
        cell->Object().SetActive(false);
        Scene::Destroy(cell->Object());
    }
    for (const auto& content : m_contents) {
        int slot = int(m_listScroll.size());
        SceneObject& cell = Scene::Copy(*m_itemScrollRes, m_itemScroll->Object());
        cell.SetName(std::to_string(slot));
        cell.SetActive(true);
        m_listScroll.push_back(cell.Get<ItemSelectSlot>());
        // The slot is captured by value. The same number later finds the cell in m_listScroll and
        // its entry in m_contents.
        m_listScroll.back()->Setting(ItemSelectRow::Of(*content), {this, [this, slot] { ClickSlot(slot); }});
    }
    m_itemScroll->Reposition();
    m_itemScroll->Object().GetInParents<ScrollView>()->ResetPosition();
}

// Two things hold the window open: a result on view that may not be left yet, and a request whose
// answer is still due.
void BoxPreview::GoBack() {
    if (m_RandomResult->Object().IsActive() && !m_RandomResult->MayLeave()) return;
    if (!m_isSent) Close();
}

void BoxPreview::Close() {
    m_offer = nullptr;  // also that of something which turned out to be no box
    m_isOwned = m_isSent = false;
    // When no box is shown, only the flags above are cleared and no event goes out. That lets each
    // way of opening call Close without asking first. As m_info is already null here, IsOpen is
    // false by the time PrevBoxClose is heard.
    if (!std::exchange(m_info, nullptr)) return;
    // Both routines work with slot numbers of the present m_contents, which the next Show
    // replaces.
    m_choosing.Stop();
    m_asking.Stop();
    // Called for its side effects: it hides both results and ends the music. The contents that it
    // brings back are hidden again right after.
    ShowContents();
    m_content->SetActive(false);
    Undress();
    EventHub::PrevBoxClose();
}

// The key counts as used whenever the window is open, even if GoBack declines to close it.
bool BackKey::GoBackInBoxPreview() {
    Ref<BoxPreview> preview = BoxPreview::Inst();
    if (!preview || !preview->IsOpen()) return false;
    preview->GoBack();
    return true;
}

// ---- Trying on

Ref<Preview> BoxPreview::Avatar() const {
    // Outside the shop's scene there is no avatar. Entries can still be selected there, but
    // nothing is put on.
    Ref<SceneObject> avatar = ShopSceneCtrl::Inst() ? Scene::Find("Shop_Char") : nullptr;
    return avatar ? avatar->Get<Preview>() : nullptr;
}

EquipInfo* BoxPreview::WearableIn(int slot) const {
    // Slot -1 stands for nothing, so m_worn can be passed in as it is.
    if (slot < 0) return nullptr;
    const BoxItemInfo& content = *m_contents[size_t(slot)];
    using enum eItemType;
    bool canBeWorn = content.ItemType == Item_Parts || content.ItemType == Item_Acce || content.ItemType == Item_Set;
    return canBeWorn ? ItemManager::Item()->GetEquipInfo(CustomFunction::ConvertTableType(content.ItemType),
                                                         content.ItemSeq)
                     : nullptr;
}

void BoxPreview::ClickSlot(int slot) {
    // Touches during a change of clothes are dropped, not queued, so two changes can't overlap on
    // the avatar.
    if (!m_choosing.IsRunning() && !m_isSent) m_choosing = Choose(slot);
}

// What is worn is taken off by a second touch.
Routine BoxPreview::Choose(int slot) {
    EquipInfo* chosen = WearableIn(slot);
    // What can't be worn is only marked. The avatar keeps on what it was trying.
    if (!chosen) co_return Select(slot);
    // Must be read before Select overwrites m_selected. If slot 2 is worn and touched again, this
    // is true: its item comes off, the mark goes, and m_worn stays -1. If slot 5 is touched
    // instead, 2 comes off, 5 is marked and then put on.
    bool isSecondTouch = m_selected == slot;
    Ref<Preview> avatar = Avatar();
    EquipInfo* worn = WearableIn(std::exchange(m_worn, -1));
    if (avatar && worn) {
        avatar->Unequip(*worn);
        // The next item goes on only after the avatar has finished loading without the old one, or
        // once the wait runs out. The avatar may vanish meanwhile, so it is checked here and again
        // before Equip.
        co_await Within(LONGEST_WAIT, [avatar] { return !avatar || !avatar->IsLoading(); });
    }
    Select(isSecondTouch ? -1 : slot);
    if (isSecondTouch || !avatar) co_return;
    m_worn = slot;
    avatar->Equip(*chosen);
}

// No cell has the number -1, so passing it clears every mark.
void BoxPreview::Select(int slot) {
    m_selected = slot;
    for (size_t i = 0; i < m_listScroll.size(); ++i) m_listScroll[i]->Select(int(i) == slot);
}

void BoxPreview::Undress() {
    Select(-1);
    m_worn = -1;
    if (!Avatar()) return;
    EventHub::PreviewDefult();
    if (Ref<InventoryUI> closet = Scene::FindFirst<InventoryUI>()) closet->ReloadItem();
}

// ---- Opening the box

void BoxPreview::ItemOpen() {
    Ref<Preview> avatar = Avatar();
    // Nothing starts while an answer is due, the question is on screen, or the avatar is still
    // loading.
    if (!m_isOwned || m_isSent || m_asking.IsRunning() || (avatar && avatar->IsLoading())) return;
    if (m_BoxType == BOX_PREVIEW::SELECT) {
        if (m_selected < 0) return UIManager::Inst()->Popup_Message(TextEnum::Error_NoneSelect);
        m_asking = AskForChosen();
        return;
    }
    if (const TreasureKind* treasure = TreasureKind::Of(m_BoxType)) {
        const ItemInfo* key = ItemManager::Item()->GetItemInfo(TABLE_TYPE::MATERIAL, treasure->key);
        // The key is checked before the music changes or anything is sent, so a player without one
        // stays at the list of contents.
        if (!key || key->InvenCount() < 1) return UIManager::Inst()->Popup_Message(treasure->missingKey);
    }
    // Select boxes have returned by now. For them the music begins in AskForChosen.
    m_music.Begin();
    if (m_BoxType == BOX_PREVIEW::PACKAGE) {
        m_isSent = true;
        return ItemManager::Func()->UseItem(m_info->ID, ItemUseType::PackageBox);
    }
    // The result must be active before its Open: it listens for the server's answer only while
    // enabled, and Open asks for the first draw at once. m_isSent stays false on this path, and
    // MayLeave guards the way back instead.
    ShowResult(*m_RandomResult);
    m_RandomResult->Open(*m_info, m_BoxType);
}

void BoxPreview::ShowResult(Component& result) {
    m_content->SetActive(false);
    result.Object().SetActive(true);
}

Routine BoxPreview::AskForChosen() {
    // Kept in a local, so the entry named in the question is also the one sent, whatever happens
    // to m_selected before the player replies.
    int slot = m_selected;
    m_music.Begin();
    std::string name = NameOf(*m_contents[size_t(slot)]);
    if (!co_await AskYesOrNo(TextManager::GetText(TextEnum::SelectBox_PopupString, name))) co_return m_music.End();
    m_isSent = true;
    // The server is told the place in the list, counted from 0, and not the ItemSeq of the entry.
    ItemManager::Func()->ItemUse_SelectBox(m_info->ID, slot);
}

void BoxPreview::SelectBoxSuccess(int id, bool isSuccess) {
    constexpr TextEnum SERVER_REFUSED = TextEnum(10002);
    // The event isn't addressed to this window, so an answer that it doesn't await is ignored.
    if (!m_isSent || m_BoxType != BOX_PREVIEW::SELECT) return;
    // A success for another ID is only logged. The window closes as for its own.
    if (isSuccess && id != m_info->ID)
        Log::Warning("요청한 ID와 다른 ID정보가 들어왔습니다.\n요청 : {0}\n받음 : {1}", m_info->ID, id);
    if (!isSuccess) UIManager::Inst()->Popup_Message(SERVER_REFUSED);
    Close();
}

void BoxPreview::PackageBoxSuccess(bool isSuccess) {
    if (!m_isSent || m_BoxType != BOX_PREVIEW::PACKAGE) return;
    m_isSent = false;
    // After a refusal the contents are still on view and m_isSent is false, so the player can try
    // again or leave.
    if (!isSuccess) return m_music.End();
    // What was tried on comes off and the mark is cleared before the result covers the list.
    Undress();
    ShowResult(*m_PackageResult);
    m_PackageResult->Open(m_contents);
}

// ---- Buying it

void BoxPreview::ItemBuy() {
    // The buying window gets a copy of the record, not the one that this window holds.
    if (m_offer) BuyingOption::Inst()->Open(std::make_shared<ItemTableClass>(*m_offer));
}

void BoxPreview::BuyingOptionClosed(bool isYes) {
    // The event says only whether something was bought. With no offer on view it doesn't concern
    // this window.
    if (isYes && m_offer) Close();
}
