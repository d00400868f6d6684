/*
 * Shows another player's offer and sends back the answer. Receive is where an offer comes in: it
 * goes to the mail alert, or its seller is told BUSY. Open fills the window and keeps the offer in
 * m_tradeInfo for the answer. Accecpt and Refuse each start a routine in m_answering and do
 * nothing while one is running, so an offer isn't answered twice at once. Both routines end by
 * closing the window.
 */
#include "shop/trading/trade_buy_window.h"

#include "app/scene_manager.h"
#include "core/rules/custom_function_items.h"
#include "core/screens/back_key.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/texts/text_enum.h"
#include "core/waiting/busy.h"
#include "core/waiting/waits.h"
#include "core/widgets/move_label.h"
#include "data/catalogue/item_records.h"
#include "data/inventory/item_manager.h"
#include "platform/device/culture.h"
#include "platform/ui/label.h"
#include "platform/ui/tweens.h"
#include "requests/shop/net_component_item_deal.h"
#include "room/state/waitingroom_state.h"
#include "shop/items/item_picture.h"
#include "shop/trading/trade_sell_window.h"
#include "social/mail/mail_alert.h"

REFLECT(TradeBuyWindow, Popup_Base,
        FIELDS(m_WindowScale, m_SellerNameLabel, m_ItemPriceLabel, m_ItemCountLabel, m_picture, m_ItemNameMoveLabel),
        METHODS(Accecpt, Refuse))

void TradeBuyWindow::Receive(const TradeInfo& info, NetComponent_ItemDeal& net) {
    UIManager& ui = *UIManager::Inst();
    Ref<TradeBuyWindow> open = ui.Loaded(UITYPE::TRADE_BUY_WINDOW)
                                   ? ui.UIObj(UITYPE::TRADE_BUY_WINDOW)->GetInChildren<TradeBuyWindow>(true)
                                   : nullptr;
    if (open && open->m_tradeInfo.UID != info.UID)
        return void(net.Request_TradeReply(info, NetComponent_ItemDeal::BUSY));
    // A seller who corrects an offer has withdrawn the one that is shown. The new one is looked at anew: its price must
    // not change under the finger.
    if (open && !open->m_answering.IsRunning()) open->Close();
    MailAlert::Inst()->AddTradeAlert(info);
}

void TradeBuyWindow::OnCreate() {
    m_WindowScale->Object().SetActive(false);
    m_netItemDeal = MakeRequest<NetComponent_ItemDeal>();
}

void TradeBuyWindow::Open(const TradeInfo& info) {
    // The sell window and this one take each other's place: TradeSellWindow::Open removes this one
    // in the same way.
    SceneManager::Inst()->RemoveUI_AddScene(UITYPE::TRADE_SELL_WINDOW);
    // Kept as a copy, since Buy and TurnDown need it long after this call. ItemInfo must not be
    // null: its name is read below.
    m_tradeInfo = info;
    m_WindowScale->Object().SetActive(true);
    m_SellerNameLabel->SetText(info.Name);
    m_ItemPriceLabel->SetText(info.ItemPrice == 0 ? "" : Culture::Grouped(info.ItemPrice));
    m_picture->Show(info.ItemInfo);
    m_ItemNameMoveLabel->SetText(info.ItemInfo->ItemName);
    m_ItemCountLabel->SetText(TradeSellWindow::CountText(info.ItemCount));
    // Rewound first, so that the opening also plays from its start when the window is opened
    // again.
    m_WindowScale->ResetToBeginning();
    m_WindowScale->PlayForward();
}

void TradeBuyWindow::Close() {
    SceneManager::Inst()->RemoveUI_AddScene(UITYPE::TRADE_BUY_WINDOW);
}

void TradeBuyWindow::Accecpt() {
    if (!m_answering.IsRunning()) m_answering = Buy();
}

void TradeBuyWindow::Refuse() {
    if (!m_answering.IsRunning()) m_answering = TurnDown();
}

Routine TradeBuyWindow::Buy() {
    Busy busy = Busy::Spinner();
    Outcome outcome = co_await m_netItemDeal->Request_TradeReply(m_tradeInfo, NetComponent_ItemDeal::ACCEPT);
    if (outcome) {
        UIManager::Inst()->Popup_Message(TextEnum::Trade_Success);
        // Money and the item's table are fetched again after the purchase, and the window closes
        // only when both have been awaited.
        co_await ItemManager::Fetch(USERINFO_TYPE::CASH_INFO);
        co_await ItemManager::Fetch(CustomFunction::ConvertTableType(m_tradeInfo.ItemInfo->TableType));
        co_return Close();
    }
    // A seller who is still here learns that nothing came of it. What is undecided may still come to something.
    constexpr int UNDECIDED = 12;
    Ref<Waitingroom_State> room = Waitingroom_State::Inst();
    // No refusal goes out if the request was never answered. The room is tested before its use
    // because the player may not be in one.
    if (outcome.IsAnswered() && outcome.Result != UNDECIDED && room && room->GetUserInfo(m_tradeInfo.UID))
        co_await m_netItemDeal->Request_TradeReply(m_tradeInfo, NetComponent_ItemDeal::REFUSE);
    Close();
}

Routine TradeBuyWindow::TurnDown() {
    Busy busy = Busy::Spinner();
    // The outcome isn't looked at: the window closes whether or not the refusal got through.
    co_await m_netItemDeal->Request_TradeReply(m_tradeInfo, NetComponent_ItemDeal::REFUSE);
    Close();
}

// The back key counts as a refusal, so the seller hears of it. As it goes through Refuse, it can't
// cut into an answer that is running.
bool BackKey::RefuseOffer() {
    return DoInWindow(UITYPE::TRADE_BUY_WINDOW, &TradeBuyWindow::Refuse);
}
