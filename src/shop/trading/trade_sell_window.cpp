/*
 * Lets the player make an offer to another one: choose an item, set count and price, and send it.
 * Open fills the list through ReflashSlot, which makes a TradeMaterial for each item; a touch on
 * one comes back as SelectMaterial. m_selectedIndex points into both m_tradeItemList and
 * m_tradeItemSlot, so these two must be rebuilt together, with the choice dropped first. ShowCount
 * and ShowPrice set a number together with its input field, and Trade compares the two again
 * before it sends.
 */
#include "shop/trading/trade_sell_window.h"

#include "app/scene_manager.h"
#include "avatar/model/player_info.h"
#include "core/rules/custom_function_items.h"
#include "core/screens/back_key.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "core/time/time_manager.h"
#include "core/waiting/open_window.h"
#include "core/widgets/amount_input.h"
#include "core/widgets/custom_button_single.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/inventory_table.h"
#include "data/inventory/item_manager.h"
#include "platform/device/culture.h"
#include "platform/scene/scene.h"
#include "platform/ui/input_field.h"
#include "platform/ui/label.h"
#include "platform/ui/panel.h"
#include "platform/ui/spring.h"
#include "platform/ui/touch_box.h"
#include "platform/ui/tweens.h"
#include "requests/shop/net_component_item_deal.h"
#include "shop/trading/trade_material.h"

REFLECT(TradeSellWindow, Component,
        FIELDS(m_TradeUserNameLabel, m_WindowScale, m_ItemCountInput, m_TradePriceInput, m_search, m_minus, m_plus,
               m_wrapPanel, m_tradeItemSlotRes),
        METHODS(Close, Trade, UpdateWrap, TakeCount, TakePrice, TouchInputArea))

static void Say(TextEnum text) {
    UIManager::Inst()->Popup_Message(text);
}

static ItemInfo* InfoOf(const ItemTableClass& item) {
    return ItemManager::Item()->GetItemInfo(item.TableType, item.ID);
}

void TradeSellWindow::OpenFor(const std::string& userName, uint32_t uid) {
    Ref<SceneManager> host = SceneManager::Inst();
    // Captures copies of name and number, so it can still run after OpenFor has returned.
    auto show = [=](TradeSellWindow& window) { window.Open(userName, uid); };
    OpenWindow<TradeSellWindow>(*host, {.type = UITYPE::TRADE_SELL_WINDOW, .then = {host, show}});
}

// What is typed takes the place of the 0 that stands there.
static void DropLeadingZeros(InputField& field) {
    // "007" becomes "7" and "000" becomes "0": the last digit stays. The field is written only if
    // something was dropped.
    std::string number = field.Value();
    while (number.size() > 1 && number[0] == '0') number.erase(0, 1);
    if (number != field.Value()) AmountInput::ShowTyped(field, number);
}

void TradeSellWindow::OnCreate() {
    for (Ref<InputField> input : {m_ItemCountInput, m_TradePriceInput})
        input->ChangeHandlers().Add(this, [input] { DropLeadingZeros(*input); });
    // Only the pattern for the slots. ReflashSlot copies it and switches on the copies.
    m_tradeItemSlotRes->Object().SetActive(false);
    m_WindowScale->Object().SetActive(false);
    m_netItemDeal = MakeRequest<NetComponent_ItemDeal>();
}

void TradeSellWindow::Open(const std::string& tradeUserName, uint32_t uid) {
    // Checked before anything is set up: with nothing to offer, the player gets a message and the
    // window closes again.
    ItemList items = ItemManager::Inventory()->GetTradeEnableItem();
    if (items.empty()) {
        Say(TextEnum::Trade_NoneMaterial);
        return Close();
    }
    SceneManager::Inst()->RemoveUI_AddScene(UITYPE::TRADE_BUY_WINDOW);
    m_tradeUserName = tradeUserName;
    m_tradeUserID = uid;
    m_TradeUserNameLabel->SetText(TextManager::GetText(TextEnum::Trade_TradeWith, tradeUserName));
    PlayerInfo::Inst()->SetLastConnectUserList(tradeUserName);

    m_WindowScale->Object().SetActive(true);
    m_minus->SetSprite("tradewith_popup_btn_minus", "tradewith_popup_btn_minus_click", "");
    m_minus->AddPressEvent({this, &TradeSellWindow::StartSubtractCount});
    // Release and cancel both stop the routine that the press has started.
    m_minus->AddDepressEvent({this, &TradeSellWindow::StopSubtractCount});
    m_minus->AddCancelEvent({this, &TradeSellWindow::StopSubtractCount});
    m_plus->SetSprite("tradewith_popup_btn_plus", "tradewith_popup_btn_plus_click", "");
    m_plus->AddPressEvent({this, &TradeSellWindow::StartAddCount});
    m_plus->AddDepressEvent({this, &TradeSellWindow::StopAddCount});
    m_plus->AddCancelEvent({this, &TradeSellWindow::StopAddCount});
    ReflashSlot(items);
    m_WindowScale->ResetToBeginning();
    m_WindowScale->PlayForward();
}

void TradeSellWindow::Close() {
    SceneManager::Inst()->RemoveUI_AddScene(UITYPE::TRADE_SELL_WINDOW);
}

bool BackKey::CloseSellOffer() {
    return DoInWindow(UITYPE::TRADE_SELL_WINDOW, &TradeSellWindow::Close);
}

// ---- The list

void TradeSellWindow::ReflashSlot(const ItemList& items) {
    constexpr float STEP = 160, START_HEIGHT = 115, STRENGTH = 20;
    constexpr size_t CULL_INDEX = 4;  // so many are in sight
    // Has to come first: a running count looks up its item by index in the list that is replaced
    // below.
    Deselect();
    for (Ref<TradeMaterial> slot : m_tradeItemSlot) {
        slot->Object().SetActive(false);
        Scene::Destroy(slot->Object());
    }
    m_tradeItemSlot.clear();
    m_tradeItemList = items;
    SceneObject& original = m_tradeItemSlotRes->Object();
    for (size_t i = 0; i < items.size(); ++i) {
        SceneObject& object = Scene::Copy(original, original.Parent());
        object.SetName(std::to_string(i));
        // The slots stand in a row, 160 apart: the third one, with i = 2, is at x = 320.
        object.SetLocalPosition({STEP * float(i), 0, 0});
        object.SetActive(true);
        m_tradeItemSlot.push_back(object.Get<TradeMaterial>());
        m_tradeItemSlot.back()->Init(int(i), *items[i], *InfoOf(*items[i]), *this);
        // Four slots fit, so dragging starts with the fifth item.
        m_tradeItemSlot.back()->SetScrollable(items.size() > CULL_INDEX);
    }
    SpringPanel::Begin(m_wrapPanel->Object(), {0, START_HEIGHT, 0}, STRENGTH);
}

void TradeSellWindow::UpdateWrap() {
    std::string wanted = Culture::ToLower(m_search->Value());
    // Starts from the whole inventory and not from the list on show, so a shorter search brings
    // items back. Both sides are compared in lower case, and a match anywhere in the name counts.
    // The choice is lost with each search, even if its item is still listed.
    ItemList items = ItemManager::Inventory()->GetTradeEnableItem();
    std::erase_if(items, [&](const auto& item) {
        return Culture::ToLower(InfoOf(*item)->ItemName.str()).find(wanted) == std::string::npos;
    });
    ReflashSlot(items);
}

const ItemInfo* TradeSellWindow::Selected() const {
    // An index of -1 stands for no choice. The callers take null to mean the same.
    return m_selectedIndex < 0 ? nullptr : InfoOf(*m_tradeItemList[size_t(m_selectedIndex)]);
}

void TradeSellWindow::Deselect() {
    // Both routines end before the zeros are shown, or they would go on counting from them.
    StopAddCount();
    StopSubtractCount();
    m_selectedIndex = -1;
    ShowCount(0);
    ShowPrice(0);
    EnableInputs(false);
}

void TradeSellWindow::EnableInputs(bool isEnabled) {
    // Count, price and the two buttons take touches only while an item is chosen.
    for (Ref<Component> control :
         std::initializer_list<Ref<Component>>{m_ItemCountInput, m_TradePriceInput, m_minus, m_plus})
        control->Object().Get<TouchBox>()->SetEnabled(isEnabled);
}

void TradeSellWindow::SelectMaterial(int index) {
    // A new choice starts from 0, and StartAddCount then adds the first piece. Touching the chosen
    // item again keeps count and price and adds to them: 3 becomes 4.
    if (index != m_selectedIndex) {
        if (m_selectedIndex >= 0) m_tradeItemSlot[size_t(m_selectedIndex)]->Unfocusing();
        m_selectedIndex = index;
        m_tradeItemSlot[size_t(index)]->Focusing();
        ShowCount(0);
        ShowPrice(0);
        EnableInputs(true);
    }
    StartAddCount();
}

// ---- The count

std::string TradeSellWindow::CountText(int count) {
    // 0 and 1 use the text for a single piece.
    return TextManager::GetText(count > 1 ? TextEnum::Item_Pieces : TextEnum::Item_Piece, count);
}

bool TradeSellWindow::IsCoolingDown(const ItemTableClass& item) {
    // An item without a time isn't cooling down, and its empty text never reaches Compare.
    return !item.NextDiyTime.empty() && TimeManager::Compare(item.NextDiyTime);
}

void TradeSellWindow::ShowCount(int count) {
    m_selectedItemCount = count;
    m_ItemCountInput->SetValue(std::to_string(count));
}

void TradeSellWindow::StartAddCount() {
    // Ends a count that may still be running, so that two of them never add at the same time.
    StopAddCount();
    m_addCountCoroutine = Count(true);
}

void TradeSellWindow::StartSubtractCount() {
    StopSubtractCount();
    m_subtractCountCoroutine = Count(false);
}

// Repeats while the button is held, until the count reaches its limit or the routine is stopped.
// The first five steps are single and the later ones are tens: from 0 it goes 1, 2, 3, 4, 5, 15,
// 25. When adding, the waits are 0.3 s after steps 1 to 4, 0.1 s after steps 5 to 14 and 0.05 s
// from then on.
Routine TradeSellWindow::Count(bool isAdding) {
    constexpr int SINGLE_STEPS = 5, SLOW_STEPS = 15, BIG_STEP = 10;
    int step = 1;
    for (int done = 1; isAdding ? AddCount(step) : SubtractCount(step); ++done) {
        if (done == SINGLE_STEPS) step = BIG_STEP;
        if (done < SINGLE_STEPS)
            co_await Seconds(isAdding ? 0.3 : 0.5);
        else if (done < SLOW_STEPS)
            co_await Seconds(isAdding ? 0.1 : 0.2);
        else
            co_await Seconds(0.05);
    }
}

// Blueprints are offered one at a time.
bool TradeSellWindow::AddCount(int count) {
    const ItemInfo* item = Selected();
    if (!item) {
        Say(TextEnum::Trade_NoneSelectItem);
        m_selectedItemCount = 0;
        return false;
    }
    // The result tells Count whether to go on. With 7 owned, a step from 5 to 15 shows 7 and ends
    // the count.
    int wanted = m_selectedItemCount + count, owned = item->InvenCount();
    if (wanted > 1 && !CustomFunction::IsMultiSelectItem(item)) {
        ShowCount(1);
        return false;
    }
    ShowCount(std::min(wanted, owned));
    return owned >= wanted;
}

bool TradeSellWindow::SubtractCount(int count) {
    if (!Selected()) {
        Say(TextEnum::Trade_NoneSelectItem);
        return false;
    }
    int wanted = m_selectedItemCount - count;
    // Stops at 1, never at 0: 15 goes to 5, and the next step of ten would give -5, so 1 is shown
    // and the count ends.
    ShowCount(std::max(wanted, 1));
    return wanted > 0;
}

void TradeSellWindow::SetCount(const std::string& text) {
    const ItemInfo* item = Selected();
    if (!item) return;
    std::optional<int> typed = Culture::ParseInt(text);
    if (!typed) {
        // The text stays in the field while the count becomes 0, so Trade will turn the offer
        // down.
        m_selectedItemCount = 0;
        return;
    }
    if (*typed < 1) {
        ShowCount(1);
        return Say(*typed < 0 ? TextEnum::Trade_NegativeNumber : TextEnum::Trade_MinTradeCount);
    }
    // Too high a number is lowered without a message: 50 typed with 20 owned becomes 20, and an
    // item that doesn't stack becomes 1.
    int most = CustomFunction::IsMultiSelectItem(item) ? item->InvenCount() : 1;
    ShowCount(std::min(*typed, most));
}

void TradeSellWindow::TakeCount() {
    SetCount(m_ItemCountInput->Value());
}

// ---- The price

void TradeSellWindow::ShowPrice(int price) {
    m_tradePrice = price;
    m_TradePriceInput->SetValue(std::to_string(price));
}

void TradeSellWindow::SetPrice(const std::string& text) {
    if (!Selected()) return;
    int typed = Culture::ParseInt(text).value_or(0);
    // The price may only be as high as the player's money has room for below LIMIT_BEAT. If 100 is
    // left, 150 becomes 100 with a message. The max with 0 matters when the money is already over
    // the limit, as std::clamp needs an upper bound that isn't below the lower one.
    int most = std::max(LIMIT_BEAT - PlayerInfo::Inst()->GameMoney(), 0);
    ShowPrice(std::clamp(typed, 0, most));
    if (typed < 0) Say(TextEnum::Trade_NegativeNumber);
    if (typed > most) Say(TextEnum::Trade_OverLimitBeat);
}

void TradeSellWindow::TakePrice() {
    SetPrice(m_TradePriceInput->Value());
}

void TradeSellWindow::TouchInputArea() {
    if (m_selectedIndex < 0) return Say(TextEnum::Trade_NoneSelectItem);
    m_TradePriceInput->SetSelected(true);
}

// ---- The offer

// What was typed counts, also when the button is touched before the keyboard's own. A number that had to be changed is
// shown before it is offered.
bool TradeSellWindow::TakesWhatWasTyped() {
    auto take = [](InputField& input, int known, auto check) {
        std::string typed = input.Value();
        if (typed == std::to_string(known)) return true;
        check();
        // False if the check has changed the number: "50" that was cut to 20 stops this offer, and
        // the next touch finds "20" in agreement and passes. Unreadable text counts as 0 on both
        // sides and is left to the tests in Trade.
        return Culture::ParseInt(typed).value_or(0) == Culture::ParseInt(input.Value()).value_or(0);
    };
    return take(*m_ItemCountInput, m_selectedItemCount, [this] { TakeCount(); }) &&
           take(*m_TradePriceInput, m_tradePrice, [this] { TakePrice(); });
}

void TradeSellWindow::Trade() {
    if (!TakesWhatWasTyped()) return;
    // Also covers the case that nothing is chosen, since the count is then 0. Past this line
    // Selected() has an item.
    if (m_selectedItemCount < 1)
        return UIManager::Inst()->Popup_Message(TextManager::GetText(TextEnum::Trade_NoneSetCountOrPrice) + ".");
    if (m_tradePrice <= 0) return Say(TextEnum::Trade_NoneSetCountOrPrice);
    const ItemInfo* item = Selected();
    // The cooldown is tested here, on the inventory's present entry, because the mark on the slot
    // dates from when the list was built.
    auto owned = ItemManager::Inventory()->GetInvenItem(item->TableType, item->ID);
    if (owned && IsCoolingDown(*owned)) return Say(TextEnum::Trade_BlueprintTimeLimit);

    Reply offer =
        m_netItemDeal->Request_Trade({m_tradeUserID, m_tradeUserName, item, m_selectedItemCount, m_tradePrice});
    // Close is handed to the reply and not called here, so the window stays while the offer is
    // under way.
    if (offer.IsWaiting()) offer.Spinner().Then(this, &TradeSellWindow::Close);
}
