/*
 * Chooses what the catalogue lists for the open view, the gender and the kind, and moves between
 * the shop, fam shop and sale views. Filter is the main path: SourceOf gives the raw list, the
 * style filter, IsForSale and the player's own filter thin it, and SortForView orders it. Goods
 * sold for a while are requested once in OnStart; until RecvSecretData has stored them they are
 * missing, and it then lists again. The handlers for view and gender set the menu or gender first
 * and then keep the current kind if the new view has it.
 */
#include "shop/catalogue/shop_ui.h"

#include "avatar/model/player_info.h"
#include "avatar/wardrobe/preview.h"
#include "core/rules/custom_function_items.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/time/time_manager.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/item_manager.h"
#include "events/event_hub.h"
#include "platform/scene/scene.h"
#include "platform/ui/grid.h"
#include "requests/net_component_req_shop_secret.h"
#include "shop/crafting/blueprint.h"
#include "shop/items/item_list_wrap.h"
#include "shop/items/item_slot.h"
#include "shop/items/items_of_kind.h"
#include "shop/items/style_filter.h"
#include "shop/scene/shop_scene_ctrl.h"
#include "shop/scene/shop_tag.h"

REFLECT(ShopUI, ShopUI_Filter, FIELDS(LeftMenu, SaleMenu, VaruvaObject, LoadBoxPreview))

static NOWSHOPSTATE OpenView() {
    // Without a scene controller the view counts as the ordinary shop.
    return ShopSceneCtrl::Inst() ? ShopSceneCtrl::Inst()->State() : NOWSHOPSTATE::SHOP;
}

bool ShopUI::IsBoxPreview() {
    Ref<SceneObject> screen = UIManager::Inst()->UIObj(UITYPE::SHOP);
    return screen && screen->Get<ShopUI>()->LoadBoxPreview;
}

// ---- On the way in and out

void ShopUI::OnEnable() {
    EventHub::OnInitShop.Add(this, &ShopUI::OnInitShop);
    EventHub::OnChangeGenderButton.Add(this, &ShopUI::OnChangeGender);
    EventHub::OnFamShopButton.Add(this, &ShopUI::OnFamShop);
    EventHub::OnShopButton.Add(this, &ShopUI::OnShopButton);
    EventHub::OnSaleButton.Add(this, &ShopUI::OnSaleShop);
    EventHub::OnNotifyOkPopup.Add(this, &ShopUI::NotifyOkPopup);
    GENDER own = PlayerInfo::Inst()->m_Gender;
    // The screen opens on the player's own gender. Either branch lists the goods, so just one of
    // them runs.
    m_Gender == own ? UpdateFilter() : OnChangeGender(own);
    ShowVaruvaDate();
}

void ShopUI::OnStart() {
    // This is attached once and OnDisable leaves it on, unlike the listeners from OnEnable, so it
    // stays attached while the screen is hidden.
    EventHub::OnReloadItem_Shop.Add(this, &ShopUI::ReloadItem);
    SendSecretData();
}

void ShopUI::OnDisable() {
    EventHub::OnInitShop.Remove(this, &ShopUI::OnInitShop);
    EventHub::OnChangeGenderButton.Remove(this, &ShopUI::OnChangeGender);
    EventHub::OnFamShopButton.Remove(this, &ShopUI::OnFamShop);
    EventHub::OnShopButton.Remove(this, &ShopUI::OnShopButton);
    EventHub::OnSaleButton.Remove(this, &ShopUI::OnSaleShop);
    EventHub::OnNotifyOkPopup.Remove(this, &ShopUI::NotifyOkPopup);
    // The quiz table and the date tag lie outside this screen, so they are taken away by hand.
    if (Ref<Preview> preview = GetPreview()) preview->DestroyQuizTable(false);
    if (Ref<ShopTag> tag = Scene::FindFirst<ShopTag>()) tag->CloseVaruvaDateTag();
}

void ShopUI::NotifyOkPopup(const std::string& text) {
    UIManager::Inst()->Popup_OK(text);
}

// ---- What is sold only for a while. Without an answer that is nothing.

static int64_t KeyOf(int type, int64_t id) {
    // The type fills the upper 32 bits and the id the lower: type 2 and id 5 give 8589934597. An
    // id must be 0 or more and fit 32 bits, or it would run into the type.
    return int64_t(type) << 32 | id;
}

void ShopUI::SendSecretData() {
    m_fetching = Busy::Spinner();
    netShopSecret = MakeRequest<NetComponent_ReqShopSecret>();
    // The handler is set before Refresh, so that it is in place when the answer comes.
    netShopSecret->OnRecvData = {this, &ShopUI::RecvSecretData};
    netShopSecret->Refresh();
}

void ShopUI::RecvSecretData(const Offers& secret, const Offers& varuva, const Windows& windows) {
    m_fetching.End();
    // Secret offers are reduced to the keys of those on sale, while the varuva offers are kept
    // whole because VaruvasItems checks their times at each listing.
    for (const ShopSecretData& offer : secret)
        if (offer.isSell) secretData.insert(KeyOf(offer.type, offer.id));
    varuvasData = varuva;
    int64_t now = TimeManager::GetDateTime().Ticks();
    // The first window that is open now sets the limit. A window includes its start but not its
    // end: 10 to 20 is open at 10 and closed at 20. With none open the limit stays empty.
    for (auto [start, end] : windows)
        if (!m_varuvasShopLimitTime && start <= now && now < end) m_varuvasShopLimitTime = DateTime::FromTicks(end);
    // The menu is shown again because its varuva entry depends on the limit just found.
    ShowMenu(OpenView() == NOWSHOPSTATE::SALE);
    // The wish to go there is cleared as it is read, so it works for one arrival, even if no
    // window is open.
    bool comesForVaruva = std::exchange(PlayerInfo::Inst()->EnterVaruvasShop, false);
    // Without the jump the list is still filtered again, since the secret goods may now add to it.
    comesForVaruva&& m_varuvasShopLimitTime ? ItemCategory(FILTER_TYPE::VARUVA) : UpdateFilter();
}

bool ShopUI::IsSecret(const ItemTableClass& item) const {
    return secretData.contains(KeyOf(int(item.TableType), item.ID));
}

ItemList ShopUI::VaruvasItems() const {
    ItemList items;
    int64_t now = TimeManager::GetDateTime().Ticks();
    for (const ShopSecretData& offer : varuvasData) {
        const ItemInfo* item = ItemManager::Item()->GetItemInfo(TABLE_TYPE(offer.type), int(offer.id));
        // An offer that has run out drops away at the next listing, with no new request. Goods of
        // gender NONE are listed for both.
        bool isOpen = offer.startTick <= now && now < offer.endTick;
        if (item && isOpen && (item->Gender == GENDER::NONE || item->Gender == m_Gender))
            items.push_back(std::make_shared<ItemTableClass>(item->TableType, item->ID));
    }
    return items;
}

// ---- The list

std::optional<ItemList> ShopUI::SourceOf(FILTER_TYPE kind) const {
    using enum FILTER_TYPE;
    // No value means that this view lacks the kind, while an empty list means that it has the kind
    // but nothing in it now. HasListedKind depends on the difference.
    const ItemTable& catalogue = *ItemManager::Item();
    bool isMale = m_Gender == GENDER::MALE, isFam = OpenView() == NOWSHOPSTATE::FAM;
    const ItemTable::Lists& all = isMale ? catalogue.Male : catalogue.Female;
    const ItemTable::Lists& lists = !isFam ? all : isMale ? catalogue.FamMale : catalogue.FamFemale;
    // The sale draws on the ordinary lists and not the fam ones. IsForSale later keeps the items
    // that have a sale rate.
    if (OpenView() == NOWSHOPSTATE::SALE) {
        if (kind == ALL) return all.AllItem;
        if (!catalogue.SaleItem().Includes(kind)) return std::nullopt;
        return kind == ACCESSORY ? all.AccItem : SoldItemsOf(all, kind);
    }
    switch (kind) {
        case NONE:
            return lists.AllItem;
        case NEW:
            return lists.NewItem;
        case HOT:
            // The ordinary shop falls back to the new items when nothing is hot; the fam shop
            // shows an empty list.
            return lists.HotItem.empty() && !isFam ? lists.NewItem : lists.HotItem;
        case FACE:
        case HAIR:
        case TUNIC:
        case PANTS:
        case SHOES:
        case SET:
        case EFFECT:
        case BROOCH:
            return SoldItemsOf(lists, kind);
        case ACCESSORY:
            // The ordinary shop shows brooches among the accessories, and SortForView gives them
            // their place there.
            return isFam ? lists.AccItem : Joined(lists.BroochItem, lists.AccItem);
        case GENERAL:
            return lists.GeneralItem;
        case BALLOON:
            return lists.BalloonItem;
        case LIMITED:
            return lists.LimitedItem;
        case BLUEPRINT:
            return isFam ? catalogue.FamBlueprintItem : catalogue.BlueprintItem;
        case MATERIAL:
            return isFam ? catalogue.FamMaterialItem : catalogue.MaterialItem;
        case EMOTION:
            return isFam ? catalogue.GeneralInEmotionExcluding(m_Gender, lists.GeneralItem, true)
                         : catalogue.EmotionItem;
        case QUESTBOOK:
        case QUESTMAP:
            return catalogue.GetQuestBook(catalogue.QuestBookItem, kind == QUESTBOOK);
        default:
            break;
    }
    // The kinds below belong to the ordinary shop. In the fam shop they have no value, so
    // OpenListed moves on to another kind.
    if (isFam) return std::nullopt;
    switch (kind) {
        case PREM:
        case PREM_ROOM:
            // Both kinds come from the same premium list, and the flag tells which part is wanted.
            return CustomFunction::ParserVipRoom(lists.PremiumItem, kind == PREM_ROOM);
        case TABLE:
            return lists.QuizTableItem;
        case SKIN:
            return lists.SkinItem;
        case VARUVA:
            return VaruvasItems();
        default:
            return std::nullopt;
    }
}

bool ShopUI::IsForSale(const ItemTableClass& item, NOWSHOPSTATE view) const {
    const ItemTable& catalogue = *ItemManager::Item();
    const ItemInfo* info = ItemManager::Item()->GetItemInfo(item.TableType, item.ID);
    if (!info) return false;
    // Sold-out goods are left out with three exceptions: the varuva kind, secret offers and skins.
    if (info->Condition == ITEM_CONDITION::SOLDOUT && m_FilterType != FILTER_TYPE::VARUVA && !IsSecret(item)) {
        // The cast depends on the table type being checked first.
        const AccessoryInfo* skin =
            item.TableType == TABLE_TYPE::ACCESSORY ? static_cast<const AccessoryInfo*>(info) : nullptr;
        if (!skin || skin->Type != ACCESSORY_TYPE::SKIN) return false;
    }
    // Goods with a fam offer are listed in the fam shop and in no other view.
    if (view != NOWSHOPSTATE::FAM && info->FameInfoID != -1) return false;
    // The other gender's things are presents, which cost cash.
    if (m_Gender != PlayerInfo::Inst()->m_Gender && item.PriceType() != PRICE_TYPE::CASH) return false;
    if (view == NOWSHOPSTATE::SALE) return catalogue.GetSaleRate(*info) != 0;
    // In the ordinary shop an item on sale is missing under HAIR, say, but stays under HOT; the
    // sale view lists it as well. The fam shop does not look at the rate.
    return view != NOWSHOPSTATE::SHOP || m_FilterType == FILTER_TYPE::HOT || catalogue.GetSaleRate(*info) == 0;
}

void ShopUI::SortForView(ItemList& items, NOWSHOPSTATE view) const {
    bool keepsHotOrder = m_FilterType == FILTER_TYPE::HOT && m_FilterSorting == ITEM_SORTRING_TYPE::NEWEST;
    bool startsWithBrooches = m_FilterType == FILTER_TYPE::ACCESSORY && view == NOWSHOPSTATE::SHOP;
    // A key that has no meaning in this view is 0 for each item, so it decides nothing and leaves
    // the order to the others. That is how HOT with NEWEST drops the chosen sorting, and how
    // levels count in the fam shop alone.
    SortItems(items, [&](const ItemTableClass& item) {
        return SortKeys{IsSecret(item) ? 0 : 1,
                        item.Condition() == ITEM_CONDITION::HOT ? 0 : 1,
                        view == NOWSHOPSTATE::FAM ? item.FamLevelWeight() : 0,
                        keepsHotOrder ? 0 : SortKey::Chosen(item, m_FilterSorting),
                        startsWithBrooches ? item.WeightValueByType() : 0,
                        SortKey::Usual(item)};
    });
}

ItemList ShopUI::Filter() {
    NOWSHOPSTATE view = OpenView();
    // The test list is returned as it is, without the checks for sale, gender or style.
    if (view == NOWSHOPSTATE::SHOP && m_FilterFigure == FILTER_FIGURE::TEST_FIGURE)
        return ItemManager::Item()->TestItemList;
    // A kind that this view lacks gives an empty list here and no error.
    ItemList items = m_styleFilter->Fileter(m_selectType, SourceOf(m_FilterType).value_or(ItemList()));
    ItemFilter chosen = ChosenFilter();
    // IsForSale goes by the rules of the shop and Passes by what the player has chosen; an item
    // must meet both.
    std::erase_if(items, [&](const auto& item) { return !IsForSale(*item, view) || !chosen.Passes(*item); });
    SortForView(items, view);
    return items;
}

// ---- The views

void ShopUI::SetFilterType(FILTER_TYPE type) {
    ShopUI_Filter::SetFilterType(type);
    // The new kind may be VARUVA or may leave it, so the date tag is checked once the base has
    // taken the type.
    ShowVaruvaDate();
}

void ShopUI::ShowVaruvaDate() {
    Ref<ShopTag> tag = Scene::FindFirst<ShopTag>();
    if (!tag) return;
    // The tag needs both the varuva kind and a known end; in any other case it is closed, which
    // also covers a change of kind.
    if (m_FilterType != FILTER_TYPE::VARUVA || !m_varuvasShopLimitTime) return tag->CloseVaruvaDateTag();
    tag->SetVaruvaTimeLimit(*m_varuvasShopLimitTime);
    tag->OpenVaruvaDateTag();
}

void ShopUI::ShowMenu(bool isSale) {
    LeftMenu->SetActive(!isSale);
    SaleMenu->SetActive(isSale);
    // The varuva entry needs an open window and the ordinary shop. It is set before the grid is
    // laid out again, so that its place is taken or closed up.
    VaruvaObject->SetActive(m_varuvasShopLimitTime && OpenView() == NOWSHOPSTATE::SHOP);
    LeftMenu->GetInChildren<Grid>(true)->Reposition();
}

bool ShopUI::HasListedKind() const {
    // The list is built just to learn whether there is one, and an empty list counts as yes.
    return m_FilterType != FILTER_TYPE::NONE && SourceOf(m_FilterType);
}

// What the player has narrowed the list to stays, if this view has that kind too.
void ShopUI::OpenListed(FILTER_TYPE otherwise) {
    // HAIR stays HAIR on the way to the fam shop, but PREM is not sold there and gives way to the
    // kind passed in.
    HasListedKind() ? UpdateFilter() : ItemCategory(otherwise);
}

// The sub-categories are others, too.
void ShopUI::OnChangeGender(GENDER gender) {
    // The gender is set first, because SourceOf chooses its lists by it. ItemCategory runs even
    // when the kind stays the same.
    m_Gender = gender;
    ItemCategory(HasListedKind() ? m_FilterType : FILTER_TYPE::NEW);
}

// Whoever comes from the closet or the cart may have left a sale there: this screen wasn't shown when the shop's button
// was pressed, and has not heard of it.
void ShopUI::OnInitShop() {
    ShowMenu(false);
    OpenListed(FILTER_TYPE::NEW);
}

void ShopUI::OnFamShop() {
    ShowMenu(false);
    OpenListed(FILTER_TYPE::NEW);
}

void ShopUI::OnSaleShop() {
    ShowMenu(true);
    // ALL is the fallback because SourceOf has it for each sale, while NEW depends on what the
    // sale includes.
    OpenListed(FILTER_TYPE::ALL);
}

// ---- A cell was touched

void ShopUI::SelectItem(ItemSlot& cell, bool isOn, int slotNum) {
    // A blueprint opens its own view and is not selected, so the base does not hear of this touch.
    if (cell.GetItem()->TableType == TABLE_TYPE::BLUEPRINT) return void(Blueprint::Show(*this, cell.GetItem(), true));
    ShopUI_Filter::SelectItem(cell, isOn, slotNum);
}

void ShopUI::PurchasedItem(int itemID, TABLE_TYPE type) {
    // The list passes the purchase on without a new Filter here, so the goods keep their places.
    m_Wrap->PurchasedItem(itemID, type);
}
