// The closet's side of its panels: magic closet, brooch lab and warehouses.
#include "app/game_define.h"
#include "avatar/model/player_info.h"
#include "avatar/wardrobe/preview.h"
#include "core/rules/custom_function_looks.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "core/waiting/waits.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/inventory_table.h"
#include "data/inventory/item_manager.h"
#include "platform/ui/label.h"
#include "platform/ui/popup_list.h"
#include "requests/feedback.h"
#include "shop/buying/buying_option_common.h"
#include "shop/closet/inventory_ui.h"
#include "shop/closet/magic_closet_ui.h"
#include "shop/closet/warehouse_ui.h"
#include "shop/crafting/brooch_lab.h"
#include "shop/items/item_tooltip.h"

// ---- From mode to mode

void InventoryUI::ShowShopTag(bool isShown) {
    if (Ref<SceneObject> tag = UIManager::Inst()->UIObj(UITYPE::SHOP_TAG)) tag->SetActive(isShown);
}

static std::vector<std::string> TextsOf(std::initializer_list<TextEnum> names) {
    std::vector<std::string> texts;
    for (TextEnum name : names) texts.push_back(TextManager::GetText(name));
    return texts;
}

// Starts with EndMode, so one mode can follow another directly. A mode's number is also its index
// in m_menus and m_panels; menu 0 is the normal one. m_mode is set before ItemCategory, because
// what IsChosen answers for the items depends on the mode.
void InventoryUI::Enter(Mode mode, FILTER_TYPE kind) {
    EndMode();
    m_mode = mode;
    m_menus[0]->SetActive(false);
    m_menus[size_t(mode)]->SetActive(true);
    m_panels[size_t(mode)]->SetActive(true);
    m_ItemTooltipScript->Close();
    ShowShopTag(false);
    m_selectType = {};  // the styles that were chosen before don't count here
    ItemCategory(kind);
}

// The avatar and the list are as they were.
void InventoryUI::EndMode() {
    if (m_mode == Mode::NORMAL) return;
    // The warehouse had replaced the sort choices with places, so the six price entries come back,
    // with NEWEST to match the first.
    if (OnWareHouse()) {
        using enum TextEnum;
        Fill(m_Price, TextsOf({Price_Newest, Price_Hottest, Price_Cash_Descending, Price_Cash_Ascending,
                               Price_Beat_Descending, Price_Beat_Ascending}));
        m_FilterSorting = ITEM_SORTRING_TYPE::NEWEST;
    }
    m_menus[size_t(m_mode)]->SetActive(false);
    m_panels[size_t(m_mode)]->SetActive(false);
    m_menus[0]->SetActive(true);
    m_mode = Mode::NORMAL;
    m_SelectMagicCloset.clear();
    LuckyCoinCount = 0;
}

// EndMode alone serves a change from mode to mode; this goes all the way back to the normal
// closet, with the default avatar, the ALL category and the shop tag.
void InventoryUI::Leave() {
    EndMode();
    if (Ref<Preview> preview = GetPreview()) preview->Default();
    UpdateLabelInfo();
    ItemCategory(FILTER_TYPE::ALL);
    ShowShopTag(true);
}

// Goes by table type and slot, not by item ID, so of two equal items just the one picked counts as
// chosen.
bool InventoryUI::IsChosen(const ItemTableClass& item) const {
    if (OnBroochLab()) return m_BroochLabScript->ContainMaterialList(item.TableType, item.SlotNum);
    auto slots = m_SelectMagicCloset.find(item.TableType);
    return IsMagicCloset() && slots != m_SelectMagicCloset.end() && slots->second.contains(item.SlotNum);
}

// ---- The magic closet

void InventoryUI::MagicClosetButton(bool isActive) {
    if (!isActive) {
        if (IsMagicCloset()) Leave();
        return;
    }
    // Must come before the map is filled: coming from another mode, EndMode clears it. The four
    // types get empty entries because ChooseForMagicCloset turns away a type that has none.
    Enter(Mode::MAGIC_CLOSET, FILTER_TYPE::HAIR);
    // The panel shows the items in this order.
    m_SelectMagicCloset = {
        {TABLE_TYPE::GENERAL, {}}, {TABLE_TYPE::PARTS, {}}, {TABLE_TYPE::ACCESSORY, {}}, {TABLE_TYPE::SET, {}}};
    m_MagicClosetScript->RemoveAll();
    OnMagicClosetPopup();
    ShowChoice();
    ShowTickets();
}

int InventoryUI::SelectMagicCount() const {
    size_t count = 0;
    for (const auto& [type, slots] : m_SelectMagicCloset) count += slots.size();
    return int(count);
}

void InventoryUI::ShowChoice() {
    m_MagicClosetScript->UpdateIcon(m_SelectMagicCloset);
    ReloadItem();
}

void InventoryUI::ChooseForMagicCloset(const std::shared_ptr<ItemTableClass>& item, bool isOn) {
    constexpr int MOST = 5;
    const ItemInfo* info = ItemManager::Item()->GetItemInfo(item->TableType, item->ID);
    auto slots = m_SelectMagicCloset.find(item->TableType);
    if (!info || slots == m_SelectMagicCloset.end()) return;
    if (PlayerInfo::Inst()->CheckEquipped(*info, item->SlotNum))
        return Feedback::Message(TextEnum::MagicCloset_Equipped);
    // With four chosen a fifth is still taken; with five a sixth is ignored. ShowChoice runs even
    // then, so that the cells show the choice as it really is.
    if (!isOn)
        slots->second.erase(item->SlotNum);
    else if (SelectMagicCount() < MOST)
        slots->second.emplace(item->SlotNum, item);
    ShowChoice();
}

void InventoryUI::MagicClosetRemoveItem(const ItemTableClass& item) {
    auto slots = m_SelectMagicCloset.find(item.TableType);
    if (slots == m_SelectMagicCloset.end() || slots->second.erase(item.SlotNum) == 0) return;
    ShowChoice();
}

// A slot may hold another item by now, which the player has not chosen.
void InventoryUI::ForgetWhatIsGone() {
    // Collected first and erased afterwards, since erasing inside the loops could invalidate the
    // iterator they stand on. ItemUid tells a replacement apart: if slot 12 was chosen with uid
    // 700 and now holds 701, the choice is dropped.
    std::vector<std::shared_ptr<ItemTableClass>> gone;
    for (const auto& [type, slots] : m_SelectMagicCloset)
        for (const auto& [slot, chosen] : slots) {
            auto owned = ItemManager::Inventory()->GetInvenItem_Slot(type, slot);
            if (!owned || owned->ItemUid != chosen->ItemUid) gone.push_back(chosen);
        }
    for (const auto& item : gone) m_SelectMagicCloset[item->TableType].erase(item->SlotNum);
    if (!gone.empty()) ShowChoice();
    // The number of tickets may have changed even if no choice was lost.
    ShowTickets();
}

void InventoryUI::ShowTickets() {
    int tickets = ItemManager::Inventory()->GetItemCount(TABLE_TYPE::GENERAL, GameDefine::MagicClostItem);
    m_MagicClosetCountLabel->SetText(m_MagicClosetScript->HasBothRare() ? "" : std::to_string(tickets));
}

Routine InventoryUI::MagicCloset_Synthesis() {
    constexpr int LEAST = 2;
    if (SelectMagicCount() < LEAST) co_return Feedback::Message(TextEnum::MagicCloset_SelectItemCount);
    // Without a ticket this only offers to buy one and then ends, bought or not; the player has to
    // start the synthesis again.
    if (ItemManager::Inventory()->GetItemCount(TABLE_TYPE::GENERAL, GameDefine::MagicClostItem) == 0) {
        bool isBought = co_await BuyingOptionCommon::Offer(TABLE_TYPE::GENERAL, GameDefine::MagicClostItem);
        if (isBought) ShowTickets();
        co_return;
    }
    bool isSure = co_await AskYesOrNo(TextEnum::MagicCloset_Use);
    // The answer to an earlier one may have emptied it meanwhile.
    if (isSure && SelectMagicCount() >= LEAST)
        ItemManager::Func()->ItemMagicCloset(m_SelectMagicCloset, IsMagicClosetLuckyCoin(), LuckyCoinCount);
}

// The answer may come after the player has left the closet, so the choice is touched only while
// the mode lasts. A failure keeps it for another try. After a success the slots are emptied but
// the type entries stay, as choosing again needs them.
void InventoryUI::MagicClosetUseSuccess(bool isSuccess) {
    if (!isSuccess) return Feedback::Message(TextEnum::MagicCloset_Fail);
    Feedback::Message(TextEnum::MagicCloset_Success);
    if (!IsMagicCloset()) return;
    for (auto& [type, slots] : m_SelectMagicCloset) slots.clear();
    ShowChoice();
}

// ---- The rare things that it can give, on the avatar

void InventoryUI::OnMagicClosetPreview() {
    Ref<Preview> preview = GetPreview();
    if (!preview) return;
    m_MagicCloset_Popup->SetActive(false);
    m_MagicCloset_Preview->SetActive(true);
    m_MagicClosetPreviewFigure = preview->Figure();
    ShowRare(*preview->GetNowFigure());
}

void InventoryUI::OnMagicClosetPopup() {
    m_MagicCloset_Popup->SetActive(true);
    m_MagicCloset_Preview->SetActive(false);
}

void InventoryUI::OnMagicClosetChangeFigure() {
    using enum FIGURE;
    // Two rings: M1, M3, M4 and back to M1, likewise F2, F3, F4. A figure in neither stays as it
    // is. The player's own figure shows the current look, the others a default one: from an own M3
    // come M4 and M1 in default looks, then M3 as worn.
    static const std::map<FIGURE, FIGURE> NEXT = {{M1, M3}, {M3, M4}, {M4, M1}, {F2, F3}, {F3, F4}, {F4, F2}};
    auto next = NEXT.find(m_MagicClosetPreviewFigure);
    if (next != NEXT.end()) m_MagicClosetPreviewFigure = next->second;
    Ref<Preview> preview = GetPreview();
    if (!preview) return;
    bool isOwn = m_MagicClosetPreviewFigure == preview->Figure();
    std::shared_ptr<FigureChar> look =
        isOwn ? preview->GetNowFigure() : ItemManager::Item()->GetDefaultFigureInfo(m_MagicClosetPreviewFigure);
    if (look) ShowRare(*look);
}

// Needs a preview; both callers test for one first. The accessories go onto a copy, not onto the
// look passed in. Without a record for the figure the label shows m_NowRareName and nothing is
// added.
void InventoryUI::ShowRare(FigureChar look) {
    look = CustomFunction::CopyFigureChar(look);
    std::shared_ptr<RareInfo> rare = ItemManager::Item()->GetRareInfo(look.m_Figure);
    m_MagicClosetRareLabel->SetText(rare ? rare->Title : ItemManager::Item()->m_NowRareName);
    if (rare)
        for (int id : {rare->Rare1_ID, rare->Rare2_ID})
            if (AccessoryInfo* accessory = ItemManager::Item()->GetAccItem(id)) look.AddAcc(*accessory);
    GetPreview()->SetTempChar(look, true);
}

// ---- The brooch lab

void InventoryUI::BroochLabButton(bool isActive) {
    if (isActive) {
        m_BroochLabScript->Init();  // comes first: the cells ask what lies in it
        Enter(Mode::BROOCH_LAB, FILTER_TYPE::BROOCH);
    } else if (OnBroochLab()) {
        Leave();
    }
}

void InventoryUI::ChooseForBroochLab(const std::shared_ptr<ItemTableClass>& item) {
    const ItemInfo* info = ItemManager::Item()->GetItemInfo(item->TableType, item->ID);
    if (info && PlayerInfo::Inst()->CheckEquipped(*info, item->SlotNum))
        return Feedback::Message(TextEnum::EquippedItemCannotUseBroochMaterial);
    // Comes before ReloadItem, as IsChosen asks the lab what it contains.
    m_BroochLabScript->AddItem(item);
    ReloadItem();
}

// ---- Warehouses

void InventoryUI::WareHouseButton(bool isActive) {
    if (isActive) {
        // Enter comes first, because if the warehouse is already open its EndMode puts the price
        // entries back. The three texts have to stand in the order of the enum values from
        // WAREHOUSE_TOTALINVEN on, since ChangePrice counts from there.
        Enter(Mode::WAREHOUSE, FILTER_TYPE::ALL);
        using enum TextEnum;
        Fill(m_Price, TextsOf({Price_WareHouse_Total, Price_WareHouse_WareOnly, Price_WareHouse_InvenOnly}));
        m_FilterSorting = ITEM_SORTRING_TYPE::WAREHOUSE_TOTALINVEN;
        m_WareHouseScript->Init();
        return;
    }
    if (!OnWareHouse()) return;
    // While IsJabProcess is false the warehouse stays open, and the player gets a message instead.
    if (!m_WareHouseScript->IsJabProcess()) return Feedback::Message(TextEnum::WareHouse_NoClose);
    m_WareHouseScript->ClearEquip();
    Leave();
}

void InventoryUI::ChangePrice() {
    if (!OnWareHouse()) return ShopUI_Filter::ChangePrice();
    const std::vector<std::string>& places = m_Price->Items();
    // The index is added to WAREHOUSE_TOTALINVEN: the second text has index 1 and gives the value
    // after it. A text that is not among the three gives 3, and 3 % 3 = 0 falls back to the total.
    size_t place = size_t(std::ranges::find(places, m_Price->Value()) - places.begin()) % places.size();
    m_FilterSorting = ITEM_SORTRING_TYPE(size_t(ITEM_SORTRING_TYPE::WAREHOUSE_TOTALINVEN) + place);
    UpdateFilter();
}
