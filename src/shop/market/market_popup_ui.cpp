/*
 * Runs the market's dialogs as one object whose panels are switched by m_state. POPUP takes the
 * item and, for a purchase or a cancellation, the offer; Show then picks the panels and fills them
 * in. BuyBtn and SellBtn lead from their dialog to its question, and from there Yes closes the
 * popup and hands the deal to MarKetUI, which sends it. The chosen currency and sort order live in
 * the player's settings and not here, so searching and selling share one remembered currency.
 */
#include "shop/market/market_popup_ui.h"

#include "app/player_prefs_manager.h"
#include "avatar/model/player_info.h"
#include "core/screens/ui_manager.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "core/widgets/amount_input.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/item_manager.h"
#include "platform/device/culture.h"
#include "platform/ui/button.h"
#include "platform/ui/input_field.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "shop/items/item_picture.h"
#include "shop/market/market_goods.h"
#include "shop/market/market_records.h"
#include "shop/market/market_ui.h"
#include "shop/market/simple_shop.h"
#include "shop/prices/currency.h"

REFLECT(Market_PopupUI, Popup_Base,
        FIELDS(m_ObjSearch, m_ObjBuy, m_ObjRegist, m_ObjYesOrNo, m_currencyRow, m_fee, m_notice, m_picture, m_name,
               m_about, m_currencies, m_orders, m_offerCount, m_offerPrice, m_offerCurrency, m_owned, m_proceeds,
               m_countInput, m_priceInput, m_missing, m_sellButton, m_questions, m_askedCount, m_askedPrice, m_askedFee,
               m_askedCurrency),
        METHODS(GoBack, Close, ClickPrice, ClickSort, UpdatePrice, ChangePrice, ChangeCount, SearchBtn, BuyBtn, SellBtn,
                Yes))

static constexpr int NOT_ENTERED = MarketUI_INI::REGIST_DEFAULT_VALUE, LOWEST_PRICE = MarketUI_INI::REGIST_PRICE_MIN;
static constexpr TextEnum NOT_ENOUGH_MONEY = TextEnum(10003);  // the server's own text for it

template <class... Values>
static void Say(TextEnum text, const Values&... values) {
    UIManager::Inst()->Popup_Message(TextManager::GetText(text, values...));
}

static PRICE_TYPE ConvertPriceType(int chosen) {
    // The settings count the market's currencies from 0, and PRICE_TYPE has them 2 higher: 0
    // becomes 2 and 2 becomes 4. Anything else, such as -1, gives NONE.
    return chosen >= int(MARKET_ITEM_PRICE::BEAT) && chosen <= int(MARKET_ITEM_PRICE::GOLD) ? PRICE_TYPE(chosen + 2)
                                                                                            : PRICE_TYPE::NONE;
}

static const char* IconOf(PRICE_TYPE type) {
    const Currency* currency = Currency::Of(type);
    return currency ? currency->icon : "";
}

void Market_PopupUI::OnCreate() {
    Object().SetActive(false);
}

MarKetUI& Market_PopupUI::Market() const {
    return *MarKetUI::Inst();
}

bool Market_PopupUI::IsOpenToday() const {
    // Asks for the day anew instead of using the window's m_isShopOpen, which WatchDay brings up
    // to date only every 10 seconds.
    if (!Market().IsOpenWeek()) Say(TextEnum::MARKET_OPENTIME);
    return Market().IsOpenWeek();
}

// ---- What is shown

void Market_PopupUI::POPUP(MARKET_POPUP kind, Item item, Offer offer) {
    // The picker has to be loaded by now; MarKetUI sees to that while it opens, before its window
    // slides in.
    Market().GetSimpleShop()->CloseFilter();
    m_selectItem = ItemManager::Item()->GetItemInfo(item->TableType, item->ID);
    if (!m_selectItem) return Close();
    m_selectItemTable = std::move(item);
    m_marketItem = std::move(offer);
    m_picture->Show(m_selectItem);
    m_name->SetText(m_selectItem->ItemName);
    m_about->SetText(m_selectItem->TableType == TABLE_TYPE::QUEST_BOOK
                         ? static_cast<const QuestBookInfo*>(m_selectItem)->GetDescript()
                         : m_selectItem->Description.str());
    Object().SetActive(true);
    Show(kind);
}

void Market_PopupUI::Show(MARKET_POPUP kind) {
    using enum MARKET_POPUP;
    m_state = kind;
    m_ObjSearch->SetActive(kind == SEARCH);
    m_ObjBuy->SetActive(kind == BUY);
    m_ObjRegist->SetActive(kind == REGIST);
    // Relies on the three questions having the highest values of MARKET_POPUP, so a new kind of
    // dialog must be numbered below them.
    m_ObjYesOrNo->SetActive(kind >= YESORNO_REGIST);
    m_currencyRow->SetActive(kind == SEARCH || kind == REGIST);
    switch (kind) {
        case SEARCH:
            ShowCurrency(PlayerPrefsManager::MarketPriceKey());
            return ShowSort();
        case BUY:
            m_offerCount->SetText(TextManager::GetText(
                m_marketItem->ItemCount == 1 ? TextEnum::Item_Piece : TextEnum::Item_Pieces, m_marketItem->ItemCount));
            m_offerPrice->SetText(Culture::Grouped(m_marketItem->Price));
            return m_offerCurrency->SetSpriteName(IconOf(m_marketItem->PriceType));
        case REGIST:
            // The entries are reset before ShowCount, since that already runs UpdatePrice. A
            // material starts with an empty count, so the player has to enter one; other goods
            // start with 1.
            m_myCount = MarketGoods::CountToOffer(*m_selectItemTable);
            m_SellCount = m_selectItem->TableType == TABLE_TYPE::MATERIAL ? NOT_ENTERED : MarketUI_INI::REGIST_SELL_MIN;
            m_SellPrice = NOT_ENTERED;
            m_hasCurrency = false;
            m_owned->SetText(std::to_string(m_myCount));
            // NOT_ENTERED is -1 and matches no button, so all currencies show as off. One has to
            // be chosen for each offer, even though the settings remember the last.
            ShowCurrency(NOT_ENTERED);
            ShowCount();
            return ShowPrice();
        case YESORNO_REGIST:
            return ShowQuestion(m_SellCount, m_SellPrice, PlayerPrefsManager::MarketPriceKey());
        case YESORNO_BUY:
        case YESORNO_CANCEL:
            // ShowQuestion takes the numbering of the settings, so the 2 is taken off here and
            // added again by ConvertPriceType.
            return ShowQuestion(m_marketItem->ItemCount, m_marketItem->Price, int(m_marketItem->PriceType) - 2);
        default:
            return;
    }
}

void Market_PopupUI::ShowQuestion(int count, int price, int currency) {
    bool isOffer = m_state == MARKET_POPUP::YESORNO_REGIST, isCancel = m_state == MARKET_POPUP::YESORNO_CANCEL;
    // The entries follow the order of the enum: YESORNO_REGIST, which is 4, turns on entry 0, and
    // YESORNO_CANCEL, which is 6, turns on entry 2.
    for (size_t i = 0; i < m_questions.size(); ++i)
        m_questions[i]->SetActive(i == size_t(m_state) - size_t(MARKET_POPUP::YESORNO_REGIST));
    m_askedCount->SetText(std::to_string(count));
    m_askedPrice->SetText(Culture::Grouped(price));
    m_askedCurrency->SetSpriteName(IconOf(ConvertPriceType(currency)));
    m_fee->SetActive(isOffer);
    m_askedFee->SetText(std::to_string(MarKetUI::LuckyCoinsNeeded()));
    m_notice->SetActive(isCancel);
    if (isCancel) m_notice->Get<Label>()->SetText(TextManager::GetText(TextEnum::MARKET_CANCEL_NOTICE));
}

void Market_PopupUI::Close() {
    // Of the fields only the state is cleared. The item, the offer and the entered numbers stay,
    // and Yes still reads them after closing.
    m_state = MARKET_POPUP::NONE;
    Object().SetActive(false);
}

void Market_PopupUI::GoBack() {
    using enum MARKET_POPUP;
    // A cancellation is asked straight from the list and has no dialog to return to, so it closes
    // just as the first dialogs do.
    if (m_state != YESORNO_REGIST && m_state != YESORNO_BUY) return Close();
    if (m_state == YESORNO_BUY) return Show(BUY);
    // Show(REGIST) resets the entries, so they are put by here and restored afterwards. ClickPrice
    // then sets m_hasCurrency again, without which the sell button would stay dark.
    int count = m_SellCount, price = m_SellPrice;
    Show(REGIST);
    m_SellCount = count, m_SellPrice = price;
    ShowCount();
    ShowPrice();
    ClickPrice(PlayerPrefsManager::MarketPriceKey());
}

// ---- Currency and order

void Market_PopupUI::ShowCurrency(int chosen) {
    // In the order of MARKET_ITEM_PRICE, as the index is compared with the chosen value.
    // m_currencies may hold no more buttons than there are names here.
    static constexpr const char* SPRITES[] = {"market_popup_btn_beat_", "market_popup_btn_cash_",
                                              "market_popup_btn_gold_"};
    for (size_t i = 0; i < m_currencies.size(); ++i)
        m_currencies[i]->SetNormalSprite(std::string(SPRITES[i]) + (int(i) == chosen ? "on" : "off"));
}

void Market_PopupUI::ShowSort() {
    static constexpr const char* SPRITES[] = {"market_popup_btn_PriceUp_", "market_popup_btn_PriceDown_"};
    // Only 1 means the highest price first; any other setting lights the first button.
    bool isDown = PlayerPrefsManager::MarketPriceSort() == 1;
    for (size_t i = 0; i < m_orders.size(); ++i)
        m_orders[i]->SetNormalSprite(std::string(SPRITES[i]) + ((i == 1) == isDown ? "on" : "off"));
}

void Market_PopupUI::ClickPrice(int currency) {
    PlayerPrefsManager::MarketPriceKey(currency);
    ShowCurrency(currency);
    m_hasCurrency = true;
    if (m_state == MARKET_POPUP::REGIST) UpdatePrice();
}

void Market_PopupUI::ClickSort(int order) {
    PlayerPrefsManager::MarketPriceSort(order);
    ShowSort();
}

// ---- An offer of the player's own

static int NumberIn(const std::string& text) {
    // Drops group separators along with everything else that is no digit: "1,250" gives 1250, and
    // a minus sign is lost too. Text without digits gives 0.
    std::string digits;
    std::ranges::copy_if(text, std::back_inserter(digits), [](char c) { return c >= '0' && c <= '9'; });
    return Culture::ParseInt(digits).value_or(0);
}

void Market_PopupUI::ShowCount() {
    m_countInput->SetValue(m_SellCount == NOT_ENTERED ? "" : std::to_string(m_SellCount));
    UpdatePrice();
}

void Market_PopupUI::ShowPrice() {
    m_priceInput->SetValue(m_SellPrice == NOT_ENTERED ? "" : Culture::Grouped(m_SellPrice));
    UpdatePrice();
}

bool Market_PopupUI::IsFilledIn() const {
    return !m_priceInput->Value().empty() && !m_countInput->Value().empty() && m_hasCurrency;
}

// The button lights up as soon as everything is there.
void Market_PopupUI::UpdatePrice() {
    std::string typed = m_priceInput->Value();
    std::string number = typed.empty() ? "" : Culture::Grouped(NumberIn(typed));
    // Written back only if the grouping has changed it, so text that is already in shape is left
    // alone.
    if (typed != number) AmountInput::ShowTyped(*m_priceInput, number);
    m_proceeds->SetText(typed.empty() ? "" : Culture::Grouped(Market().AfterFee(NumberIn(typed))));
    // isThere has the order of m_missing: currency, count, price. The two must be changed
    // together.
    bool isReady = IsFilledIn(), isThere[] = {m_hasCurrency, !m_countInput->Value().empty(), !typed.empty()};
    for (size_t i = 0; i < m_missing.size(); ++i) m_missing[i]->SetActive(!isThere[i]);
    m_sellButton->SetNormalSprite(isReady ? "market_popup_btn_registration" : "market_popup_btn_registration_close");
    m_sellButton->SetPressedSprite(isReady ? "market_popup_btn_registration_click"
                                           : "market_popup_btn_registration_close");
}

void Market_PopupUI::ChangeCount() {
    // An empty or unreadable count becomes 0, which is accepted and shown here but refused by
    // SellBtn. With 5 owned, typing 8 brings the message, and the field goes back to the last good
    // count, or to empty for a material that had none yet.
    int typed = Culture::ParseInt(m_countInput->Value()).value_or(0);
    if (typed <= m_myCount) {
        m_SellCount = typed;
    } else {
        Say(TextEnum::MARKET_REGIST_COUNT_ERROR);
        bool isMaterial = m_selectItem->TableType == TABLE_TYPE::MATERIAL;
        if (m_SellCount == NOT_ENTERED && !isMaterial) m_SellCount = MarketUI_INI::REGIST_SELL_MIN;
    }
    ShowCount();
}

// An emptied field asks the lowest price.
void Market_PopupUI::ChangePrice() {
    int typed = m_priceInput->Value().empty() ? LOWEST_PRICE : NumberIn(m_priceInput->Value());
    // The limit is a number kept in the text table. If it can't be read it becomes 0, and then no
    // price passes, as the lowest is already above it.
    int highest = Culture::ParseInt(TextManager::GetText(TextEnum::MARKET_REGIST_OVER)).value_or(0);
    if (typed < LOWEST_PRICE)
        Say(TextEnum::MARKET_REGIST_PRICE_ERROR, LOWEST_PRICE);
    else if (typed > highest)
        Say(TextEnum::MARKET_REGIST_OVER_ERROR, highest);
    else
        m_SellPrice = typed;
    // A refused price leaves m_SellPrice as it was, so 50 typed over 300 turns back into 300.
    ShowPrice();
}

// It counts also when a button is touched before the keyboard's own. A number that had to be changed is shown first.
bool Market_PopupUI::TakesWhatWasTyped() {
    int count = Culture::ParseInt(m_countInput->Value()).value_or(0), price = NumberIn(m_priceInput->Value());
    // ChangeCount and ChangePrice either take the typed number or keep the old one. A difference
    // that remains afterwards means a refusal, and the false stops SellBtn, so the player sees the
    // restored value before any question.
    if (count != m_SellCount) ChangeCount();
    if (count != m_SellCount) return false;
    if (price != m_SellPrice) ChangePrice();
    return price == m_SellPrice;
}

// ---- Buttons

void Market_PopupUI::SearchBtn() {
    if (Market().IsSend()) return;
    MarketReqSearch search{.itemID = m_selectItem->ID,
                           .sortOption = PlayerPrefsManager::MarketPriceSort(),
                           .pricetype = ConvertPriceType(PlayerPrefsManager::MarketPriceKey()),
                           .tableType = m_selectItem->TableType};
    // Stored before the answer is known, so MarKetUI's RepeatSearch will repeat this search even
    // if it finds nothing now.
    PlayerPrefsManager::MarketSearchHistory(search);
    PlayerPrefsManager::AddMarketHistory({search.tableType, search.itemID});
    Close();
    Market().Search(search);
}

// Bonus cash pays the shop, but no other player.
static int64_t MoneyFor(const Market_Item& offer) {
    if (offer.PriceType == PRICE_TYPE::CASH) return PlayerInfo::Inst()->Cash();
    const Currency* currency = Currency::Of(offer.PriceType);
    // An unknown currency gives -1, which is below any price from 0 up, so BuyBtn refuses the
    // offer.
    return currency ? currency->balance() : -1;
}

void Market_PopupUI::BuyBtn() {
    if (!IsOpenToday() || Market().IsSend()) return;
    if (MoneyFor(*m_marketItem) < m_marketItem->Price) return UIManager::Inst()->Popup_Message(NOT_ENOUGH_MONEY);
    Show(MARKET_POPUP::YESORNO_BUY);
}

void Market_PopupUI::SellBtn() {
    // The order matters: an unfinished form is ignored silently, a closed day is told to the
    // player, and only then are the fields read, which may bring messages of their own.
    if (!IsFilledIn() || !IsOpenToday() || !TakesWhatWasTyped()) return;
    if (m_SellCount < 1) return Say(TextEnum::MARKET_REGIST_COUNT_ERROR);
    Show(MARKET_POPUP::YESORNO_REGIST);
}

void Market_PopupUI::Yes() {
    using enum MARKET_POPUP;
    MarKetUI& market = Market();
    // Kept because Close sets m_state to NONE. A cancellation skips the test of the day, while
    // buying and selling need an open market.
    MARKET_POPUP asked = m_state;
    if (market.IsSend() || (asked != YESORNO_CANCEL && !IsOpenToday())) return;
    Close();
    if (asked == YESORNO_BUY) return market.Buy(m_marketItem);
    if (asked == YESORNO_CANCEL) return market.TakeBack(m_marketItem);
    // What is left is YESORNO_REGIST. The slot and ItemUid come from the player's own copy that
    // was given to POPUP, and the currency from the settings, where ClickPrice has put it.
    market.Regist({.slot = m_selectItemTable->SlotNum,
                   .itemCount = m_SellCount,
                   .price = m_SellPrice,
                   .itemUID = m_selectItemTable->ItemUid,
                   .tableType = m_selectItemTable->TableType,
                   .pricetype = ConvertPriceType(PlayerPrefsManager::MarketPriceKey())});
}
