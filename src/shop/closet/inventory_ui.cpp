/*
 * Shows what the player owns as a filtered, sorted list and lets it be tried on the preview avatar
 * and then worn. Lists run from the inventory table through SourceOf and Filter into m_Wrap, while
 * m_ItemInfoArray keeps the unfiltered list for the counts. m_mode decides which source is read,
 * which items fit and what a touch on a cell does. Inventory events wait for the fetch to end
 * before the list is rebuilt. Wearing and extending the closet are coroutines, since both depend
 * on an answer from the server.
 */
#include "shop/closet/inventory_ui.h"

#include "app/scene_manager.h"
#include "avatar/model/player_info.h"
#include "avatar/wardrobe/outfit.h"
#include "avatar/wardrobe/preview.h"
#include "avatar/wardrobe/saved_looks/coordination_manager.h"
#include "core/rules/custom_function_items.h"
#include "core/rules/custom_function_scenes.h"
#include "core/rules/helper.h"
#include "core/screens/ui_manager.h"
#include "core/sound/sound_effect.h"
#include "core/sound/sound_manager.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "core/waiting/waits.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/inventory_table.h"
#include "data/inventory/item_manager.h"
#include "data/tables/binary_data_reader.h"
#include "diag/auto_buying_manager.h"
#include "events/event_hub.h"
#include "platform/scene/scene.h"
#include "platform/ui/label.h"
#include "requests/user_info_types.h"
#include "requests/wardrobe/net_component_item_wear.h"
#include "shop/closet/magic_closet_ui.h"
#include "shop/closet/warehouse_ui.h"
#include "shop/crafting/blueprint.h"
#include "shop/crafting/brooch_lab.h"
#include "shop/items/item_list_wrap.h"
#include "shop/items/item_slot.h"
#include "shop/items/item_tooltip.h"
#include "shop/items/items_of_kind.h"
#include "shop/items/style_filter.h"
#include "shop/net_scenario_shop.h"

REFLECT(InventoryUI, ShopUI_Filter,
        FIELDS(m_counts, m_ExtendClosetCount, m_ItemTooltipScript, m_menus, m_panels, m_MagicClosetScript,
               m_MagicCloset_Popup, m_MagicCloset_Preview, m_MagicClosetCountLabel, m_MagicClosetRareLabel,
               m_BroochLabScript, m_WareHouseScript),
        METHODS(ExtendCloset, MagicCloset_Synthesis, OnMagicClosetPreview, OnMagicClosetPopup,
                OnMagicClosetChangeFigure))

// ---- On the way in and out

void InventoryUI::OnEnable() {
    // Bound only while the closet is shown; OnDisable takes it back. The handlers bound in OnStart
    // are not taken back there.
    EventHub::OnNotifyOkPopup.Add(this, &InventoryUI::NotifyOkPopup);
    m_Gender = PlayerInfo::Inst()->m_Gender;
    RefreshClosetLabel();
    // Each showing reads the inventory anew, which is why UpdateItem may ignore changes that come
    // while the closet is hidden.
    SetItemInfo(ItemManager::Inventory()->GetAllItem(true));
}

void InventoryUI::OnStart() {
    EventHub::OnItemUseResult.Add(this, &InventoryUI::ItemUseResult);
    EventHub::OnUpdateInven.Add(this, &InventoryUI::InvenChanged);
    EventHub::OnMagicClosetButton.Add(this, &InventoryUI::MagicClosetButton);
    EventHub::OnMagicClosetUseSuccess.Add(this, &InventoryUI::MagicClosetUseSuccess);
    EventHub::OnWareHouseButton.Add(this, &InventoryUI::WareHouseButton);
    EventHub::OnBroochLabButton.Add(this, &InventoryUI::BroochLabButton);
    ItemCategory(FILTER_TYPE::ALL);
    // Stays null on other servers, so OnDestroy has to test it.
    if (CustomFunction::IsTestServer()) m_buyingManager = AutoBuyingManager::Create();
}

void InventoryUI::OnDisable() {
    EventHub::OnNotifyOkPopup.Remove(this, &InventoryUI::NotifyOkPopup);
    if (Ref<Preview> preview = GetPreview()) preview->DestroyQuizTable(false);
    m_ItemTooltipScript->Close();
    // Something else than the menu bar has led away; what it hides with a mode has to come back.
    if (Ref<SceneManager> scenes = SceneManager::Inst(); m_mode != Mode::NORMAL && scenes && !scenes->Loading())
        ShowShopTag(true);
    // Comes after the test above, which still needs the mode that is being left.
    EndMode();
}

void InventoryUI::OnDestroy() {
    ShopUI_Filter::OnDestroy();
    if (m_buyingManager) Scene::Destroy(m_buyingManager->Object());
}

void InventoryUI::NotifyOkPopup(const std::string& text) {
    UIManager::Inst()->Popup_OK(text);
}

// ---- The list

void InventoryUI::SetItemInfo(ItemList items) {
    // The counts are taken from the whole list, before UpdateFilter narrows what the cells show.
    m_ItemInfoArray = std::move(items);
    ShowCounts();
    UpdateFilter();
}

// A long list comes in several messages. Until the last one, things seem to be gone that the player still has.
void InventoryUI::InvenChanged() {
    // Events that come while a wait is running can be dropped: that wait reads the inventory at
    // its end and so sees their changes too.
    if (IsActive() && !m_updating.IsRunning()) m_updating = UpdateWhenFetched();
}

Routine InventoryUI::UpdateWhenFetched() {
    co_await Until([] { return !ItemManager::m_isNowUpdating(); });
    // The closet may have been hidden during the wait, so UpdateItem tests IsActive again.
    UpdateItem();
}

void InventoryUI::UpdateItem() {
    if (!IsActive()) return;  // it reads them anew when it is shown
    UpdateLabelInfo();
    if (IsMagicCloset()) ForgetWhatIsGone();
    // What moves between closet and warehouse keeps its place under the finger.
    bool staysInPlace =
        m_FilterSorting == ITEM_SORTRING_TYPE::WAREHOUSE_TOTALINVEN && !m_WareHouseScript->IsJabProcess();
    // Only the sorting that shows closet and warehouse together can keep its cells. Under the
    // one-sided sortings a moved item must leave the list, so those go through Filter below.
    if (OnWareHouse() && staysInPlace) return m_Wrap->UpdateWareHouseData();
    m_Wrap->SetItemInfo_NotReset(Filter());
    // Rounds the number of items up to groups of four and goes two back, but not below 0: 13 items
    // give 4 groups and position 2, 5 items give 2 and position 0. The cast to int matters for an
    // empty list, where an unsigned 0 - 2 would wrap to a huge number.
    m_Wrap->CheckPosition(std::max(0, (int(m_Wrap->GetItems().size()) + 3) / 4 - 2));
}

void InventoryUI::UpdateLabelInfo() {
    const InventoryTable& own = *ItemManager::Inventory();
    // Feeds only the counts. Filter asks the inventory itself, so the cells don't change until it
    // runs.
    m_ItemInfoArray = OnWareHouse() ? own.GetWareHouseAllItem() : own.GetAllItem(true);
    ShowCounts();
}

static ItemList StoredAndOwned(FILTER_TYPE kind) {
    const InventoryTable& own = *ItemManager::Inventory();
    ItemList items = own.GetWareHouseItem(kind);
    // Accessories take a second pass through GetExceptEffectItem, with true here where SourceOf
    // passes false for the closet.
    return kind == FILTER_TYPE::ACCESSORY ? own.GetExceptEffectItem(items, true) : items;
}

ItemList InventoryUI::SourceOf(FILTER_TYPE kind) const {
    using enum FILTER_TYPE;
    const InventoryTable& own = *ItemManager::Inventory();
    // Must come before the switch: in a warehouse each kind is read through StoredAndOwned, and
    // none of the cases below apply.
    if (OnWareHouse()) return StoredAndOwned(kind);
    switch (kind) {
        case NONE:
        case ALL:
            return own.GetAllItem(false);
        case ACCESSORY:
            return own.GetExceptEffectItem(own.GetAccItem(), false);
        case PREM:
        case PREM_ROOM:
            // Both premium kinds start from the same list; the flag tells ParserVipRoom which of
            // the two is wanted.
            return CustomFunction::ParserVipRoom(own.GetPremiumItem(), kind == PREM_ROOM);
        case PET:
            return own.GetPetItem();
        case GENERAL:
            return own.ExcludeEmotionFormGeneral();
        case BALLOON:
            return own.GetBallonItem();
        case RARE:
            return own.GetRareItem();
        case BROOCH:
            // The lab asks for 0, the magic closet for 1 and the plain closet for 2. A warehouse
            // has already returned above.
            return own.GetBroochItem(OnBroochLab() ? 0 : IsMagicCloset() ? 1 : 2);
        case JEWEL:
            return own.GetJewelItem();
        case TABLE:
            return own.GetTableItem();
        case EMOTION:
            return IsMagicCloset() ? own.GetSpecialEmotionItem() : own.GetEmotionItem();
        case SKIN:
            return own.GetSkinItem();
        default:
            return OwnItemsOf(kind);
    }
}

// The magic closet takes only what was sold for cash and lasts for good.
static bool IsForMagicCloset(const ItemTableClass& item) {
    // All three must hold: an item with the cash price type is still refused if Cash_D() is 0 or
    // if it expires.
    return item.PriceType() == PRICE_TYPE::CASH && item.Expiration == ItemTableClass::Unlimited && item.Cash_D() != 0;
}

// Just the two one-sided warehouse sortings narrow the list. Any other value lets everything pass,
// so Filter can apply this in all modes.
static bool IsInPlace(const ItemTableClass& item, ITEM_SORTRING_TYPE place) {
    return place == ITEM_SORTRING_TYPE::WAREHOUSE_WAREHOUSEONLY ? item.IsWareHouse
           : place == ITEM_SORTRING_TYPE::WAREHOUSE_INVENONLY   ? !item.IsWareHouse
                                                                : true;
}

// A warehouse list cut to one side may be empty while the other side is full, so it counts as
// Narrowed without asking the base class. In the magic closet Nothing becomes Unfit, because the
// player may own things that IsForMagicCloset turned away.
EmptyReason InventoryUI::WhyEmpty() const {
    if (OnWareHouse() && m_FilterSorting != ITEM_SORTRING_TYPE::WAREHOUSE_TOTALINVEN) return EmptyReason::Narrowed;
    EmptyReason reason = ShopUI_Filter::WhyEmpty();
    return IsMagicCloset() && reason == EmptyReason::Nothing ? EmptyReason::Unfit : reason;
}

ItemList InventoryUI::Filter() {
    // Starts from a fresh source each time, so loosening a filter brings items back. The style
    // filter goes first, then the erase below applies the chosen filter, the place and the magic
    // closet's rule together.
    ItemList items = m_styleFilter->Fileter(m_selectType, SourceOf(m_FilterType));
    ItemFilter chosen = ChosenFilter();
    std::erase_if(items, [&](const auto& item) {
        return !chosen.Passes(*item) || !IsInPlace(*item, m_FilterSorting) ||
               (IsMagicCloset() && !IsForMagicCloset(*item));
    });
    bool isJewels = m_FilterType == FILTER_TYPE::JEWEL;
    // Jewels are ordered by state and grade first. For other kinds both keys are 0 and therefore
    // equal, which leaves the order to the chosen sorting and then to the usual one.
    SortItems(items, [&](const ItemTableClass& item) {
        return SortKeys{isJewels ? item.WeightValueByState() : 0, isJewels ? item.WeightValueByGrade() : 0,
                        SortKey::Chosen(item, m_FilterSorting), SortKey::Usual(item)};
    });
    return items;
}

void InventoryUI::DeleteItem(const ItemTableClass& item, eItemDelectType type, bool refreshMaterial) {
    // Without a NetScenario_Shop in the scene nothing is sent. The list itself isn't touched here.
    if (Ref<NetScenario_Shop> shop = Scene::FindFirst<NetScenario_Shop>())
        shop->DeleteItem(item.TableType, item.SlotNum, item.ID, refreshMaterial, type);
}

// ---- The avatar

void InventoryUI::SelectItem(ItemSlot& cell, bool isOn, int slotNum) {
    // In both choosing modes the touch picks an item for the panel, so it must return before
    // anything is used or put on the avatar.
    if (IsMagicCloset()) return ChooseForMagicCloset(cell.GetItem(), isOn);
    if (OnBroochLab()) return ChooseForBroochLab(cell.GetItem());
    const ItemTableClass& entry = *cell.GetItem();
    Ref<Preview> preview = GetPreview();
    if (GeneralInfo* item =
            entry.TableType == TABLE_TYPE::GENERAL ? ItemManager::Item()->GetGeneralItem(entry.ID) : nullptr) {
        // General items are used at a touch, except BONE ones, which go on the preview, and only
        // when the cell is switched on.
        if (item->Type != GENERAL_TYPE::BONE)
            Use(*item);
        else if (isOn && preview)
            preview->Equip(*item);
    } else if (EquipInfo* clothing = ItemManager::Item()->GetEquipInfo(entry.TableType, entry.ID);
               clothing && preview) {
        // The slot goes along with the item because WearShown later compares the preview's slots
        // with the inventory.
        isOn ? preview->EquipSlot(*clothing, slotNum) : preview->UnequipSlot(*clothing, slotNum);
        if (OnWareHouse()) m_WareHouseScript->Equip(cell.GetItem(), isOn);
    }
    if (entry.TableType == TABLE_TYPE::BLUEPRINT && !OnWareHouse()) Blueprint::Show(*this, cell.GetItem(), false);
    ReloadItem();
}

void InventoryUI::Confirm() {
    Ref<CoordinationManager> looks = Scene::FindFirst<CoordinationManager>();
    if (looks && looks->IsDressing()) return;  // the avatar would end in the saved look, and wear this one
    // WearShown uses the preview without a test, so it must exist here. A second touch is ignored
    // while the first one's reply is still awaited.
    if (GetPreview() && !m_confirming.IsRunning()) m_confirming = WearShown();
}

// A set takes the place of the parts that it covers, and the body type's own are worn below it. What was sold since it
// was tried on is left out: its slot may hold something else by now.
Routine InventoryUI::WearShown() {
    Ref<Preview> preview = GetPreview();
    // Both are copies, so the preview keeps its look until the new one is complete. One holds item
    // IDs, the other the slots they lie in; whatever is replaced in one must be replaced in the
    // other.
    auto look = std::make_shared<FigureChar>(*preview->GetNowFigure());
    auto inSlots = std::make_shared<FigureChar_Slot>(preview->GetFigureSlot());
    FIGURE figure = inSlots->m_Figure = look->m_Figure;
    const InventoryTable& inventory = *ItemManager::Inventory();
    const SetInfo* set = look->m_Set > 0 ? ItemManager::Item()->GetSetItem(look->m_Set) : nullptr;
    // A set counts only if it fits the body type and its slot still holds it. Otherwise it is
    // cleared from both copies, and the loop below treats no part as covered.
    if (!set || set->Figure != figure || inventory.GetID(TABLE_TYPE::SET, inSlots->m_SetSlot) != set->ID) {
        set = nullptr;
        look->m_Set = inSlots->m_SetSlot = -1;
        look->m_SetType = inSlots->m_SetType = SET_TYPE::NONE;
    }
    WearSlots slots{.figure = inventory.GetSlotNum(figure), .set = inSlots->m_SetSlot};
    FigureChar usual = Outfit::UsualLook(figure);
    FigureChar_Slot usualSlots = inventory.GetDefaultPartsSlot(figure);
    for (size_t i = 0; i < BODY_PARTS.size(); ++i) {
        PARTS_TYPE type = BODY_PARTS[i];
        // Say the look shows part 500 from slot 12. If slot 12 now holds 731, the part is gone,
        // and the body type's usual part and slot take its place. A part covered by the set is
        // replaced the same way, even if it is still there.
        bool isThere = inventory.GetID(TABLE_TYPE::PARTS, inSlots->PartSlot(type)) == look->Part(type);
        if (!isThere || (set && Helper::IsContainSetParts(type, set->Type))) {
            look->SetPart(type, usual.Part(type));
            inSlots->SetPartSlot(type, usualSlots.PartSlot(type));
        }
        // Runs for replaced parts too, so the request names a slot for each body part.
        slots.parts[i] = inSlots->PartSlot(type);
    }
    // The body erases from m_Acc, so the loop walks the result of OrderedMap instead of the map
    // itself.
    for (const auto& [type, slot] : OrderedMap(inSlots->m_Acc)) {
        int there = inventory.GetID(TABLE_TYPE::ACCESSORY, slot);
        const AccessoryInfo* shown = look->m_Acc.get(type);
        // An ID of -1 means that the slot is empty. If 40 is shown and the slot holds 41, a pet is
        // kept, but any other accessory is taken off.
        bool isIt = there != -1 && shown && (there == shown->ID || type == ACCESSORY_TYPE::PET);  // pets change form
        if (isIt) slots.accessories.push_back(slot);
        // Accessories have no usual piece to fall back on, so they simply leave both copies.
        if (!isIt) look->TakeOff(type), inSlots->m_Acc.erase(type);
    }

    // What is tried on and confirmed meanwhile would be shown, but never sent.
    Reply reply = PlayerInfo::Inst()->Wear(look, inSlots, slots).Holding(Busy::SpinnerAndNoTouch());
    // The look is shown before the reply is in, so the avatar doesn't lag behind the touch.
    preview->SetNowFigureChar(look, true);
    preview->UpdateWear();
    ReloadItem();
    // After a success the avatar is already right. After a failure it is set back, and the preview
    // is tested again since it may have gone during the wait.
    if (co_await reply) co_return;
    EventHub::PreviewInvenChar();  // which is what the player wears still
    if (preview) preview->UpdateWear();
    ReloadItem();
}

// ---- Its size

// The kinds whose number is limited, in the order of the labels.
static constexpr std::array COUNTED = {TABLE_TYPE::PARTS,   TABLE_TYPE::SET,       TABLE_TYPE::ACCESSORY,
                                       TABLE_TYPE::GENERAL, TABLE_TYPE::BLUEPRINT, TABLE_TYPE::MATERIAL};

// One index serves labels and COUNTED alike, so m_counts must keep that order and hold no more
// than its six entries.
void InventoryUI::ShowCounts() {
    for (size_t i = 0; i < m_counts.size(); ++i) {
        auto isCounted = [&](const auto& item) { return item->TableType == COUNTED[i]; };
        auto count = std::ranges::count_if(m_ItemInfoArray, isCounted);
        int most = ItemManager::Inventory()->GetInventoryMax(COUNTED[i]);
        // With 37 parts and room for 100, the closet shows 37/100 and a warehouse just 37.
        m_counts[i]->SetText(OnWareHouse() ? std::to_string(count) : fmt::format("{}/{}", count, most));
    }
}

static int HighestLevel() {
    // The limit lives in the text table, so that text must stay a plain number in all languages.
    return Helper::ConvertStringToInt(TextManager::GetText(TextEnum::Shop_ClosetMaxLevel));
}

void InventoryUI::RefreshClosetLabel() {
    m_ExtendClosetCount->SetText(fmt::format("{}/{}", PlayerInfo::Inst()->m_inventoryLevel, HighestLevel()));
    ShowCounts();
}

Routine InventoryUI::ExtendCloset() {
    const PlayerInfo& player = *PlayerInfo::Inst();
    const auto& levels = BinaryDataReader::dicInvectorySlotTable;
    int next = player.m_inventoryLevel + 1;
    // At level 4 of 5 the next one, 5, is offered; at level 5 the next would be 6 and is refused.
    // The table must also have a row for it, as its price is read below.
    if (next > HighestLevel() || !levels.contains(next))
        co_return UIManager::Inst()->Popup_Message(TextEnum::Shop_ClosetOverMaxLevel);
    int price = levels.get(next).Price;
    // Having exactly the price is enough.
    if (player.TotalCash() < price) co_return UIManager::Inst()->Popup_Message(TextEnum::Shop_ClosetNoMoney);
    // The level doesn't change here. The result comes back through ItemUseResult, which starts
    // WaitForExtendCloset.
    if (co_await AskYesOrNo(TextManager::GetText(TextEnum::Shop_ClosetExtend, price)))
        ItemManager::Func()->UseItem(UID_EXTEND_CLOSET);
}

// The server needs a moment to take the price. Until the new size is there, the next one's price would be the old one.
Routine InventoryUI::WaitForExtendCloset() {
    // Lives as long as the coroutine, so touches stay blocked through both fetches and are freed
    // on an early end too.
    Busy busy = Busy::SpinnerAndNoTouch();
    co_await Seconds(1);
    if (!co_await ItemManager::Fetch(USERINFO_TYPE::CASH_INFO)) co_return;
    SoundManager::Inst()->PlaySE(eSoundEffect::SE_ItemBuy_02);
    // The label reads the level from PlayerInfo, so it is refreshed only once the base info has
    // arrived.
    if (co_await ItemManager::Fetch(USERINFO_TYPE::BASE_INFO)) RefreshClosetLabel();
}
