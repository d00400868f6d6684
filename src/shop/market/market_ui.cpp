/*
 * Runs the market window: its opening and closing, its buying and selling sides, and the searches
 * and deals sent from it. Requests run as routines in m_coState, and the entry points that start
 * them do nothing while IsSend reports one. Each deal, and each search with results, goes on to
 * ShowSide, which fetches fresh values, sets m_side and refills the list. m_isShopOpen tells
 * whether the market is open and has to be set before ShowButtons and ShowOffers. m_dealt names
 * the kind of goods in a deal under way, so that Close can refresh them.
 */
#include "shop/market/market_ui.h"

#include "app/player_prefs_manager.h"
#include "app/scene_manager.h"
#include "avatar/model/player_info.h"
#include "core/rules/custom_function_items.h"
#include "core/rules/custom_function_ui.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/tables/table_manager.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "core/time/time_manager.h"
#include "core/waiting/waits.h"
#include "core/widgets/texture_asset.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/item_manager.h"
#include "events/event_hub.h"
#include "platform/device/culture.h"
#include "platform/scene/scene.h"
#include "platform/ui/button.h"
#include "platform/ui/label.h"
#include "requests/shop/net_component_market.h"
#include "requests/user_info_types.h"
#include "shop/crafting/blueprint.h"
#include "shop/items/item_tooltip.h"
#include "shop/market/market_offer_list.h"
#include "shop/market/market_popup_ui.h"
#include "shop/market/market_preview.h"
#include "shop/market/market_records.h"
#include "shop/market/simple_shop.h"

REFLECT(MarKetUI, SlideWindow,
        FIELDS(m_sides, m_Buy, m_Sell, m_buyTab, m_sellTab, m_searchButton, m_sellButton, m_list, m_info, m_count,
               m_fees, m_help, m_itemTooltip, m_preview, m_arrayweek),
        METHODS(BuyTab, SellTab, SearchBtn, SellBtn, NoticeBtn, DefaultPreview))

Ref<MarKetUI> MarKetUI::Inst() {
    return Scene::FindFirst<MarKetUI>();
}

void MarKetUI::OnCreate() {
    SlideWindow::OnCreate();
    m_net = MakeRequest<NetComponent_Market>();
    EventHub::OnAuctionInven.Add(this, &MarKetUI::RecvAuctonInfo);
    m_itemTooltip->Close();
    m_help->Object().SetActive(false);
    m_sides->SetActive(false);
}

void MarKetUI::RecvAuctonInfo(const std::vector<std::shared_ptr<AuctionInven>>& values) {
    for (const auto& value : values) {
        // Other kinds are skipped, and a kind that isn't among the values keeps its earlier
        // number.
        if (value->Type == MARKET_INVEN_TYPE::FEES) m_Fees = int(value->Value);
        if (value->Type == MARKET_INVEN_TYPE::COUNT) m_RegistMaxCount = int(value->Value);
    }
}

int MarKetUI::LuckyCoinsNeeded() {
    // The amount is a number kept in the text table. If it can't be read it becomes 0, and
    // ClickSellItem then asks for no coins.
    return Culture::ParseInt(TextManager::GetText(TextEnum::MARKET_LUCKYCOIN_COUNT)).value_or(0);
}

// Halves go to the even neighbour, as the server has it.
int MarKetUI::AfterFee(int price) const {
    // A fee of 5 on a price of 1000 takes 50 and leaves 950. The product is formed in float and in
    // this order; a wider type could land on the other side of a half and change the result by 1.
    return price - int(std::nearbyint(float(m_Fees) * 0.01f * float(price)));
}

// ---- Opening and closing

void MarKetUI::Open() {
    if (IsOpen() || m_opening.IsRunning()) return;
    // Decided once here. Later only WatchDay changes it, from true to false, so a window opened on
    // a closed day stays closed until it is opened again.
    m_isShopOpen = IsOpenWeek();
    m_opening = OpenInSteps();
}

Routine MarKetUI::OpenInSteps() {
    // Lives until the routine ends, so it covers each of the waits below.
    Busy busy = Busy::LingeringSpinner();
    if (!co_await ItemManager::Fetch(USERINFO_TYPE::AUCTION_INVEN)) co_return;
    if (!co_await ItemManager::Fetch(USERINFO_TYPE::QUESTBOOK_INVEN, false)) co_return;
    m_simpleShop = co_await LoadScreen<SimpleShop>(UITYPE::SIMPLESHOP_UI);
    m_marketPopup = co_await LoadScreen<Market_PopupUI>(UITYPE::MARKET_POPUP_UI);
    Ref<SceneObject> wallet = co_await LoadScreen(UITYPE::SIMPLESHOP_TAG);  // last, as it shows itself at once
    // A screen may have failed to load, or the player may have gone elsewhere in the meantime.
    // Then whatever did load is removed again.
    if (!wallet || !m_simpleShop || !m_marketPopup || !IsAskedFor(UITYPE::MARKET_UI)) co_return RemoveScreens();
    CustomFunction::MoveUpperUIRoot(*wallet, true);  // it unfolds over the avatar
    SlideWindow::Open();
    SoftKey::instance()->AddBackEvent(*this);
}

void MarKetUI::OnSlidIn() {
    m_preview->View();
    m_coState = RepeatSearch();
    if (m_isShopOpen) m_day = WatchDay();
}

void MarKetUI::Close() {
    if (!IsOpen()) return;
    // Has to come before m_coState is stopped. A deal already sent may still go through, but the
    // routine that would fetch the changed goods ends here, so they and the cash are asked for
    // now.
    if (IsSend() && m_dealt != TABLE_TYPE::NONE)  // nobody waits for the deal's outcome any more
        for (USERINFO_TYPE changed : {CustomFunction::ConvertTableType(m_dealt), USERINFO_TYPE::CASH_INFO})
            ItemManager::UpdateUserInfo(changed, false);
    m_coState.Stop();
    m_day.Stop();
    m_preview->Close();
    m_simpleShop->Hide();
    CloseDialogs();
    // The wallet goes at once, while the other screens stay until OnSlidOut so that the window can
    // slide away. RemoveScreens passes over what is no longer loaded.
    SceneManager::Inst()->RemoveUI_AddScene(UITYPE::SIMPLESHOP_TAG);
    SlideWindow::Close();
    EventHub::UpdateInven();
}

void MarKetUI::OnSlidOut() {
    RemoveScreens();
}

void MarKetUI::RemoveScreens() {
    for (UITYPE screen : {UITYPE::SIMPLESHOP_TAG, UITYPE::SIMPLESHOP_UI, UITYPE::MARKET_POPUP_UI, UITYPE::MARKET_UI})
        if (UIManager::Inst()->Loaded(screen)) SceneManager::Inst()->RemoveUI_AddScene(screen);
}

static Ref<Blueprint> OpenBlueprint() {
    Ref<SceneObject> screen = UIManager::Inst()->UIObj(UITYPE::BLUEPRINT_POPUP);
    return screen ? screen->Get<Blueprint>() : nullptr;
}

void MarKetUI::CloseDialogs() {
    m_marketPopup->Close();
    m_itemTooltip->Close();
    // Stopped first, so that a blueprint still on its way isn't followed up after the dialogs are
    // closed.
    m_blueprint.Stop();
    if (Ref<Blueprint> blueprint = OpenBlueprint()) blueprint->Exit();
}

bool MarKetUI::BackClose() {
    if (!IsOpen()) return false;
    SoftKey::instance()->AddBackEvent(*this);  // for what lies below
    // Goes from the top down: blueprint, dialog, picker, and the window itself last. One press
    // closes or steps back in just one of them.
    if (Ref<Blueprint> blueprint = OpenBlueprint())
        blueprint->Exit();
    else if (m_marketPopup->IsActive())
        m_marketPopup->GoBack();
    else
        m_simpleShop->IsActive() ? m_simpleShop->ClickClose() : Close();
    return true;
}

// ---- Its days

bool MarKetUI::IsOpenWeek() const {
    return std::ranges::count(m_arrayweek, TimeManager::GetDayOfWeek()) != 0;
}

// It may close while the player is there.
Routine MarKetUI::WatchDay() {
    while (IsOpenWeek()) co_await Seconds(10);
    // Cleared first, as ShowButtons and ShowOffers both read it: the buttons take their closed
    // look, and the empty list shows the text on opening times.
    m_isShopOpen = false;
    CloseDialogs();
    m_simpleShop->ClickClose();
    ShowButtons();
    ShowOffers({});
}

// ---- The two sides

void MarKetUI::BuyTab() {
    // m_side changes only in ShowSide, once the answer is in. A failed fetch therefore leaves the
    // tab where it was, and another touch tries again.
    if (!IsSend() && m_side != Side::Buy) m_coState = RepeatSearch();
}

void MarKetUI::SellTab() {
    if (m_side != Side::Sell) ReqSellList();
}

void MarKetUI::ReqSellList() {
    if (!IsSend()) m_coState = ListOwn();
}

Routine MarKetUI::RepeatSearch() {
    // The false lets a repeated search that now finds nothing empty the list instead of keeping
    // old offers in it. Without a remembered search the buying side opens empty.
    if (std::optional<MarketReqSearch> last = PlayerPrefsManager::MarketSearchHistory())
        co_await Find(*last, false);
    else
        co_await ShowSide(Side::Buy, {});
}

// A new search that finds nothing leaves the player where they are, to choose something else.
Routine MarKetUI::Find(MarketReqSearch search, bool isNew) {
    Outcome outcome = co_await m_net->ReqSearch(search);
    if (isNew && m_net->Found().empty()) {
        // The outcome is tested as well, since a failed request doesn't show that there is nothing
        // to find.
        if (outcome) UIManager::Inst()->Popup_Message(TextEnum::MARKET_SEARCH_COUNTERROR);
        co_return;
    }
    co_await ShowSide(Side::Buy, m_net->Found());
}

Routine MarKetUI::ListOwn() {
    co_await m_net->ReqSellList();
    co_await ShowSide(Side::Sell, m_net->Found());
}

Routine MarKetUI::ShowSide(Side side, Offers offers) {
    // Brings the fee, the limit and the money up to date before they are shown; if either fetch
    // fails, the old side stays. The offers are taken by value, as the routine is suspended before
    // it uses them.
    if (!co_await ItemManager::Fetch(USERINFO_TYPE::AUCTION_INVEN)) co_return;
    if (!co_await ItemManager::Fetch(USERINFO_TYPE::CASH_INFO)) co_return;
    // Reset only after both fetches, so a Close before this point still refreshes the goods that
    // were dealt in.
    m_dealt = TABLE_TYPE::NONE;
    m_side = side;
    m_simpleShop->Hide();
    // OpenPicker turns the sides off, so they are turned on again here for a search or sale that
    // came from the picker.
    m_sides->SetActive(true);
    ShowButtons();
    ShowOffers(std::move(offers));
}

void MarKetUI::ShowButtons() {
    bool isSelling = m_side == Side::Sell;
    m_Buy->SetActive(!isSelling);
    m_Sell->SetActive(isSelling);
    m_buyTab->SetNormalSprite(isSelling ? "market_tab_01purchase_off" : "market_tab_01purchase_on");
    m_sellTab->SetNormalSprite(isSelling ? "market_tab_02sell_on" : "market_tab_02sell_off");
    m_searchButton->SetNormalSprite(m_isShopOpen ? "market_btn_serch" : "market_btn_serch_closed");
    m_searchButton->SetPressedSprite(m_isShopOpen ? "market_btn_serch_click" : "market_btn_serch_closed");
    m_sellButton->SetNormalSprite(m_isShopOpen ? "market_btn_sell" : "market_btn_sell_close");
    m_sellButton->SetPressedSprite(m_isShopOpen ? "market_btn_sell_click" : "market_btn_sell_close");
    m_fees->SetText(fmt::format("{}%", m_Fees));
}

void MarKetUI::ShowOffers(Offers offers) {
    bool isSelling = m_side == Side::Sell;
    // Counted before the list is emptied or cut: with 130 offers the text says 130, while the list
    // gets the first 100.
    m_count->SetText(fmt::format("{}/{}", offers.size(), m_RegistMaxCount));
    // On a closed day other players' offers are dropped, but the player's own stay in the list, so
    // that ended ones can be taken back.
    if (!isSelling && !m_isShopOpen) offers.clear();
    if (offers.size() > MarketUI_INI::SLOT_MAX) offers.resize(MarketUI_INI::SLOT_MAX);
    TextEnum nothing = !m_isShopOpen ? TextEnum::MARKET_OPENTIME
                       : isSelling   ? TextEnum::MARKET_REGIST_MASSAGE
                                     : TextEnum::MARKET_SEARCH_MASSAGE;
    m_info->SetText(offers.empty() ? TextManager::GetText(nothing) : "");
    m_list->SetItemInfo(std::move(offers));
}

// ---- Choosing an item

void MarKetUI::SearchBtn() {
    if (m_isShopOpen && !IsSend()) OpenPicker(false);
}

void MarKetUI::SellBtn() {
    if (m_isShopOpen && !IsSend()) OpenPicker(true);
}

void MarKetUI::OpenPicker(bool isToSell) {
    m_help->Object().SetActive(false);
    m_sides->SetActive(false);
    // Set before Open, so that leaving the picker without a choice brings the sides back.
    m_simpleShop->OnRecvClose.Set(this, [this] { m_sides->SetActive(true); });
    m_simpleShop->Open(isToSell ? SIMPLE_SHOP_OPENTYPE::INVEN_SELL : SIMPLE_SHOP_OPENTYPE::SHOP_FIND);
}

void MarKetUI::NoticeBtn() {
    constexpr int HELP_PICTURE = 28;
    m_help->Object().SetActive(!m_help->Object().IsSelfActive());
    if (auto picture = TableManager::m_TextureTable.get(HELP_PICTURE)) m_help->SetTexture(picture);
}

void MarKetUI::DefaultPreview() {
    m_preview->Default();
}

void MarKetUI::ClickSearchItem(Item item) {
    m_marketPopup->POPUP(MARKET_POPUP::SEARCH, std::move(item), nullptr);
}

void MarKetUI::ClickSellItem(Item item) {
    // The list holds the player's own offers only while the selling side is shown, and the test
    // relies on that. With a limit of 10 the tenth offer can still be made, the eleventh not.
    if (int(m_list->Count()) >= m_RegistMaxCount)
        return UIManager::Inst()->Popup_Message(TextEnum::MARKET_REGIST_MAXERROR);
    if (int64_t(PlayerInfo::Inst()->Mileage()) < LuckyCoinsNeeded())
        return UIManager::Inst()->Popup_Message(TextEnum::MARKET_REGIST_LUCKYERROR);
    m_marketPopup->POPUP(MARKET_POPUP::REGIST, std::move(item), nullptr);
}

static MarKetUI::Item ItemOf(const Market_Item& offer) {
    // Kind and ID are all that POPUP needs to find the item in the catalogue. The slot and ItemUid
    // matter only for a sale, which passes the player's real copy instead.
    return std::make_shared<ItemTableClass>(offer.ItemType, offer.ItemID);
}

void MarKetUI::ClickBuyItem(Offer offer) {
    // The offer is copied and not moved, since ItemOf reads it in the same call and the order in
    // which arguments are evaluated isn't fixed.
    if (m_isShopOpen && !IsSend()) m_marketPopup->POPUP(MARKET_POPUP::BUY, ItemOf(*offer), offer);
}

void MarKetUI::ClickCancel(Offer offer) {
    if (m_isShopOpen && !IsSend()) m_marketPopup->POPUP(MARKET_POPUP::YESORNO_CANCEL, ItemOf(*offer), offer);
}

void MarKetUI::ClickItemTooltip(const ItemInfo& info, const ItemTableClass& item) {
    m_itemTooltip->Open(info, item);
}

void MarKetUI::ViewBluePrint(const ItemTableClass& item) {
    auto raise = [](Blueprint& popup) { CustomFunction::MoveUpperUIRoot(popup.Object(), true); };  // above the avatar
    // The item is copied because SelectSlot passes a temporary, which is gone before the routine
    // has finished. Another touch while the routine runs does nothing.
    if (!m_blueprint.IsRunning())
        m_blueprint = Blueprint::Show(*this, std::make_shared<ItemTableClass>(item), true, {this, raise});
}

// ---- What the player has decided

std::string MarKetUI::TellOf(TextEnum text, const Market_Item& offer) const {
    const ItemInfo* info = ItemManager::Item()->GetItemInfo(offer.ItemType, offer.ItemID);
    return TextManager::GetText(text, info ? info->ItemName.str() : "", offer.ItemCount);
}

void MarKetUI::Search(MarketReqSearch search) {
    if (!IsSend()) m_coState = Find(search, true);
}

void MarKetUI::Regist(MarketReqRegist offer) {
    if (!IsSend()) m_coState = SendRegist(offer);
}

void MarKetUI::Buy(Offer offer) {
    if (!IsSend()) m_coState = SendBuy(std::move(offer));
}

void MarKetUI::TakeBack(Offer offer) {
    if (!IsSend()) m_coState = SendTakeBack(std::move(offer));
}

// All is fetched also after a refusal: what the player saw may have been out of date.
Routine MarKetUI::SendRegist(MarketReqRegist offer) {
    // Noted before the first wait, so that a Close from here on knows which goods to refresh.
    // ShowSide clears it at the end of ListOwn.
    m_dealt = offer.tableType;
    co_await m_net->ReqRegist(offer);
    co_await ItemManager::Fetch(CustomFunction::ConvertTableType(offer.tableType));
    co_await ListOwn();
}

Routine MarKetUI::SendBuy(Offer offer) {
    m_dealt = offer->ItemType;
    std::string thanks = TellOf(TextEnum::MARKET_SEARCH_BUYSUCCESS, *offer);
    Outcome outcome = co_await m_net->ReqBuy(offer->RegistNum);
    co_await ItemManager::Fetch(CustomFunction::ConvertTableType(offer->ItemType));
    if (outcome) UIManager::Inst()->Popup_Message(thanks);
    // Repeats the stored search whatever the outcome, so the list shows what is on offer after the
    // attempt.
    co_await RepeatSearch();
}

Routine MarKetUI::SendTakeBack(Offer offer) {
    // Read before the request, as the offer may run out while the answer is awaited. Fetching one
    // that had already ended brings no message, since nothing was cancelled.
    bool wasRunning = TimeManager::Compare(offer->CompleteTime);
    m_dealt = offer->ItemType;
    Outcome outcome = co_await m_net->ReqSellCancel(offer->RegistNum);
    co_await ItemManager::Fetch(CustomFunction::ConvertTableType(offer->ItemType));
    if (outcome && wasRunning) UIManager::Inst()->Popup_Message(TellOf(TextEnum::MARKET_REGIST_CANCELSUCCESS, *offer));
    co_await ListOwn();
}
