/*
 * Slides a list of items in over the market, either the player's own things to sell or catalogue
 * entries to search for. Open stores which of the two it is and chooses the first category; Filter
 * takes the items from the inventory or the catalogue, drops what may not be shown and sorts the
 * rest. A cell finds the picker through its parents to learn the mode. Touching it tries the item
 * on the market's avatar through SelectItem, while its buttons hand the item to MarKetUI.
 */
#include "shop/market/simple_shop.h"

#include "app/player_prefs_manager.h"
#include "avatar/model/player_info.h"
#include "avatar/wardrobe/preview.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/time/time_manager.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/inventory_table.h"
#include "data/inventory/item_manager.h"
#include "platform/ui/button.h"
#include "platform/ui/grid.h"
#include "platform/ui/label.h"
#include "platform/ui/tweens.h"
#include "requests/net_component_req_shop_secret.h"
#include "shop/items/how_long.h"
#include "shop/items/items_of_kind.h"
#include "shop/items/style_filter.h"
#include "shop/market/market_goods.h"
#include "shop/market/market_popup_ui.h"
#include "shop/market/market_preview.h"
#include "shop/market/market_ui.h"

REFLECT(SimpleShop, ShopUI_Filter, FIELDS(m_slide, m_recent, m_titleToSell, m_titleToFind), METHODS(ClickClose))
REFLECT(SimpleShop_ItemSlot, ItemSlot, FIELDS(m_ReadingGlasses, m_search, m_sell, m_count),
        METHODS(ClickSell, ClickSearch, ClickBrooch))

// ---- Opening and closing

void SimpleShop::OnCreate() {
    ShopUI_Filter::OnCreate();
    m_Gender = PlayerInfo::Inst()->m_Gender;
    // The handler runs at the end of either direction; only the end of the way back counts as
    // closed.
    m_slide->FinishedHandlers().Add(this, [this] {
        if (!m_slide->IsForward()) SlidAway();
    });
    // secretData is filled when the answer comes. Until then it is empty, and IsListed holds
    // nothing back on its account.
    netShopSecret = MakeRequest<NetComponent_ReqShopSecret>();
    netShopSecret->OnRecvData = {this, [this](const auto& secret, const auto&, const auto&) { secretData = secret; }};
    netShopSecret->Refresh();
    Object().SetActive(false);
}

void SimpleShop::Open(SIMPLE_SHOP_OPENTYPE type) {
    bool isToSell = type == SIMPLE_SHOP_OPENTYPE::INVEN_SELL;
    // Stored before ItemCategory is called, because Filter and the cells' SetInfo read the mode.
    m_shopType = type;
    Object().SetActive(true);
    m_titleToSell->SetActive(isToSell);
    m_titleToFind->SetActive(!isToSell);
    m_recent->SetActive(!isToSell);
    // m_recent may just have been hidden or shown, so its neighbours are laid out again.
    m_recent->Parent()->Get<Grid>()->Reposition();
    FILTER_TYPE first = isToSell ? FILTER_TYPE::BLUEPRINT : FILTER_TYPE::SEARCH;
    m_styleFilter->SetFilterType(first);  // the last choice of styles and colours is over
    ItemCategory(first);
    m_slide->PlayForward();
}

void SimpleShop::ClickClose() {
    bool isAsking = UIManager::Inst()->IsShowing(UITYPE::MARKET_POPUP_UI);
    // A slide still under way is left to finish, so a second tap can't start it again. The object
    // stays active until SlidAway.
    if (!IsActive() || isAsking || m_slide->IsActive()) return;
    CloseFilter();
    m_slide->PlayReverse();
}

void SimpleShop::SlidAway() {
    // Switched off before the callbacks run, so that they find the picker already inactive.
    Object().SetActive(false);
    OnRecvClose.Run();
}

void SimpleShop::Hide() {
    m_slide->SetFactor(0);
    m_slide->Sample(0);
    Object().SetActive(false);
}

void SimpleShop::CloseFilter() {
    m_styleFilter->Close();
}

// ---- What it lists

ItemList SimpleShop::GetItemListInven(FILTER_TYPE kind) const {
    const InventoryTable& own = *ItemManager::Inventory();
    switch (kind) {
        case FILTER_TYPE::ACCESSORY:
            return Joined(own.GetAccItem(), own.GetRareItem());
        case FILTER_TYPE::BROOCH:
            return own.GetBroochItem(2);
        case FILTER_TYPE::QUESTBOOK:
            return own.GetTradeQuestBookItem();
        default:
            return OwnItemsOf(kind);
    }
}

static ItemList RecentlySearched() {
    ItemList items;
    for (const ItemTableClass& item : PlayerPrefsManager::AddMarketHistory().value_or(std::vector<ItemTableClass>()))
        items.push_back(std::make_shared<ItemTableClass>(item));
    return items;
}

ItemList SimpleShop::GetItemListShop(FILTER_TYPE kind) const {
    const ItemTable& catalogue = *ItemManager::Item();
    // Any gender but MALE gets the female lists. Blueprints, materials and quest books below are
    // common to both.
    const ItemTable::Lists& lists = m_Gender == GENDER::MALE ? catalogue.Male : catalogue.Female;
    switch (kind) {
        case FILTER_TYPE::ACCESSORY:
            return Joined(lists.BroochItem, lists.AccItem);
        case FILTER_TYPE::BLUEPRINT:
            return catalogue.BlueprintItem;
        case FILTER_TYPE::MATERIAL:
            return catalogue.MaterialItem;
        case FILTER_TYPE::SEARCH:
            return RecentlySearched();
        case FILTER_TYPE::QUESTBOOK:
            return catalogue.QuestBookItem;
        default:
            return SoldItemsOf(lists, kind);
    }
}

// Not what the secret shop will only sell later, nor what belongs to fams or to the other gender.
bool SimpleShop::IsListed(const ItemTableClass& item) const {
    const ItemInfo* info = ItemManager::Item()->GetItemInfo(item.TableType, item.ID);
    if (!info || info->FameInfoID != -1) return false;
    bool isWorn = item.TableType == TABLE_TYPE::PARTS || item.TableType == TABLE_TYPE::ACCESSORY ||
                  item.TableType == TABLE_TYPE::SET;
    // Only the recent searches are checked for gender, as the other worn kinds already come from
    // the lists chosen by m_Gender. Gender NONE suits both.
    if (m_FilterType == FILTER_TYPE::SEARCH && isWorn && info->Gender != GENDER::NONE && info->Gender != m_Gender)
        return false;
    int64_t now = TimeManager::GetDateTime().Ticks();
    // Ids are compared together with the type. An offer with startTick 500 hides its item while
    // now is 499 and lets it through from 500 on.
    return std::ranges::none_of(secretData, [&](const ShopSecretData& offer) {
        return int(offer.id) == item.ID && offer.type == int(item.TableType) && offer.startTick > now;
    });
}

static bool IsFreeToSell(const ItemTableClass& own) {
    const ItemInfo* info = ItemManager::Item()->GetItemInfo(own.TableType, own.ID);
    return info && MarketGoods::CountToOffer(own) > 0 && !PlayerInfo::Inst()->CheckEquipped(*info, own.SlotNum);
}

ItemList SimpleShop::Filter() {
    bool isToSell = m_shopType == SIMPLE_SHOP_OPENTYPE::INVEN_SELL, isRecent = m_FilterType == FILTER_TYPE::SEARCH;
    Ref<MarKetUI> market = MarKetUI::Inst();
    if (!market) return {};
    ItemFilter chosen = ChosenFilter();
    chosen.gender = market->GetPreview()->GetGender();
    // A figure chosen for another category would otherwise hide some of the recent searches.
    if (isRecent) chosen.figure = FILTER_FIGURE::ALL;
    ItemList items = isToSell ? GetItemListInven(m_FilterType) : GetItemListShop(m_FilterType);
    std::erase_if(items, [&](const auto& item) {
        return !MarketGoods::IsTraded(*item) || !(isToSell ? IsFreeToSell(*item) : IsListed(*item)) ||
               !chosen.Passes(*item);
    });
    // Recent searches keep the order in which the history gives them. Elsewhere the chosen sorting
    // comes first and the usual keys settle ties.
    if (!isRecent) {
        SortItems(items, [this](const ItemTableClass& item) {
            return SortKeys{SortKey::Chosen(item, m_FilterSorting), SortKey::Usual(item)};
        });
    }
    return m_styleFilter->Fileter(m_selectType, std::move(items));
}

void SimpleShop::SelectItem(ItemSlot& cell, bool isOn, int) {
    const ItemTableClass& item = *cell.GetItem();
    // A blueprint is shown by the market instead of being tried on, and the list isn't reloaded.
    if (item.TableType == TABLE_TYPE::BLUEPRINT) return MarKetUI::Inst()->ViewBluePrint(item);
    EquipInfo* info = ItemManager::Item()->GetEquipInfo(item.TableType, item.ID);
    if (!info) return;
    MarketUI_Preview& preview = *MarKetUI::Inst()->GetPreview();
    isOn ? preview.Equip(*info) : preview.UnEquip(*info);
    // SetInfo lights a cell by what the avatar wears, so the cells are filled again after a
    // change.
    ReloadItem();
}

// ---- A cell

SimpleShop& SimpleShop_ItemSlot::Picker() const {
    return *Object().GetInParents<SimpleShop>(true);
}

Ref<Preview> SimpleShop_ItemSlot::FindPreview() const {
    Ref<MarKetUI> market = MarKetUI::Inst();
    return market ? market->GetPreview()->GetPreview() : nullptr;
}

bool SimpleShop_ItemSlot::IsBrooch() const {
    // The table type is tested first, since only an accessory's record may be cast to
    // AccessoryInfo.
    return m_ItemInfo && m_ItemInfo->TableType == TABLE_TYPE::ACCESSORY &&
           static_cast<const AccessoryInfo*>(m_ItemInfo)->Type == ACCESSORY_TYPE::BROOCH;
}

void SimpleShop_ItemSlot::SetInfo(Item item) {
    ItemSlot::SetInfo(std::move(item));
    bool isToSell = Picker().ShopType() == SIMPLE_SHOP_OPENTYPE::INVEN_SELL;
    m_sell->SetActive(isToSell);
    m_search->SetActive(!isToSell);
    if (isToSell) m_count->SetText(HowLongText(*m_Item));
    m_ReadingGlasses->Object().SetActive(isToSell && IsBrooch());
    m_ReadingGlasses->SetNormalSprite(m_Item->FusionCount != 0 ? "inven_slot_btn_view" : "inven_slot_btn_view_closed");
    Ref<Preview> preview = GetPreview();
    bool isTriedOn = preview && m_ItemInfo && !IsBrooch() && preview->IsUsed(*m_ItemInfo);
    isTriedOn ? FocusOn() : FocusOff();
}

void SimpleShop_ItemSlot::Focus() {
    // Brooches stay unlit here as in SetInfo; they are looked at through ClickBrooch instead.
    if (IsBrooch()) return FocusOff();
    ItemSlot::Focus();
    // What has no figure loses its light again once the base has run.
    if (m_Item->Figure() == FIGURE::NONE) FocusOff();
}

void SimpleShop_ItemSlot::FocusMessege() {
    Picker().SelectItem(*this, m_isFocus, m_Item->SlotNum);
}

void SimpleShop_ItemSlot::ClickSell() {
    MarKetUI::Inst()->ClickSellItem(m_Item);
}

void SimpleShop_ItemSlot::ClickSearch() {
    MarKetUI::Inst()->ClickSearchItem(m_Item);
}

void SimpleShop_ItemSlot::ClickBrooch() {
    // The tooltip takes the record by reference, so without one the tap does nothing.
    if (m_ItemInfo) MarKetUI::Inst()->ClickItemTooltip(*m_ItemInfo, *m_Item);
}
