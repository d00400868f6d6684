/*
 * Shows the player's tickets and the time until midnight in modes that take a daily ticket, and
 * sells a refill when none are left. Co_Update runs while the component is enabled, looks at the
 * room four times a second and fetches the item data before first showing it. Click starts a
 * separate routine for the purchase; the loop then shows the new count on its next round.
 */
#include "room/slots/ticket_waitingroom.h"

#include "avatar/model/player_info.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "core/time/time_manager.h"
#include "core/waiting/waits.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/inventory_table.h"
#include "data/inventory/item_manager.h"
#include "platform/ui/button.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "play/row/mode_room.h"
#include "room/state/waitingroom_state.h"
#include "shop/buying/buying_option_common.h"
#include "shop/prices/purchase_limit.h"

REFLECT(Ticket_Waitingroom, Component, FIELDS(m_widget, m_timeLabel, m_infoLabel, m_Button), METHODS(Click))

static bool IsPlayedOnTickets() {
    Ref<Waitingroom_State> room = Waitingroom_State::Inst();
    return room && ModeRoom::Of(room->m_SelectMode()).takesDailyTicket;
}

void Ticket_Waitingroom::OnEnable() {
    m_widget->SetAlpha(0);
    m_Update = Co_Update();
}

void Ticket_Waitingroom::OnDisable() {
    m_widget->SetAlpha(0);
    m_Update.Stop();
    // Makes the next OnEnable fetch afresh.
    m_isFetched = false;
}

// Each day brings new tickets.
Routine Ticket_Waitingroom::Co_Update() {
    std::function<bool()> isNextDay = TimeManager::NextDay();
    while (true) {
        bool isShown = IsPlayedOnTickets();
        if (isNextDay()) {
            isNextDay = TimeManager::NextDay();
            m_isFetched = false;
        }
        if (isShown && !m_isFetched) co_await UpdateItem();
        // Leaving the mode clears the flag, so coming back fetches again. It is set even after a
        // failed fetch, which is therefore not repeated every quarter of a second.
        m_isFetched = isShown;
        if (isShown) ShowTickets();
        m_widget->SetAlpha(isShown ? 1 : 0);
        co_await Seconds(0.25);
    }
}

Routine Ticket_Waitingroom::UpdateItem() {
    // The tables are fetched one after another, and the first failure ends the round.
    for (USERINFO_TYPE type : {USERINFO_TYPE::GENERAL_INVEN, USERINFO_TYPE::LIMITED_SALE, USERINFO_TYPE::COIN_INFO})
        if (!co_await ItemManager::Fetch(type)) co_return;
}

bool Ticket_Waitingroom::IsBuyCheck() const {
    const ItemInfo* ticket = ItemManager::Item()->GetGeneralItem(m_TicketIndex);
    // A ticket missing from the item table counts as one that can't be bought.
    return ticket && !LimitReached(*ticket);
}

void Ticket_Waitingroom::ShowTickets() {
    constexpr int TICKETS_A_DAY = 3;
    int tickets = PlayerInfo::Inst()->NPC_TICKET();
    m_infoLabel->SetText(tickets < 1 ? "" : TextManager::GetText(TextEnum::TICKET_TIME_INFO, tickets, TICKETS_A_DAY));
    // The button appears only without tickets; once the limit is reached it stays visible, with
    // the complete sprite in both states.
    m_Button->Object().SetActive(tickets < 1);
    m_Button->SetNormalSprite(IsBuyCheck() ? "TS_NPC_Ticket_bt" : "TS_NPC_Ticket_complete");
    m_Button->SetPressedSprite(IsBuyCheck() ? "TS_NPC_Ticket_bt_click" : "TS_NPC_Ticket_complete");
    m_Button->Object().Get<Sprite>()->MakePixelPerfect();
    UpdateTimer();
}

void Ticket_Waitingroom::UpdateTimer() {
    DateTime now = TimeManager::GetDateTime();
    // Counts down to the next midnight. At 21:30 that is 9000 seconds, shown as 2 hours, since the
    // division drops the rest; 90 seconds show as 1 minute.
    int seconds = int((now.Date().AddDays(1) - now).TotalSeconds());
    m_timeLabel->SetText(seconds >= 3600 ? TextManager::GetText(TextEnum::TICKET_TIME_HOUR, seconds / 3600)
                         : seconds >= 60 ? TextManager::GetText(TextEnum::TICKET_TIME_MIN, seconds / 60)
                                         : TextManager::GetText(TextEnum::TICKET_TIME_SEC, seconds));
}

void Ticket_Waitingroom::Click() {
    // A second tap during an update or a running purchase is ignored, or the item could be used
    // twice.
    if (ItemManager::m_isNowUpdating() || m_charging.IsRunning()) return;
    if (PlayerInfo::Inst()->NPC_TICKET() < 1 && IsBuyCheck()) m_charging = Co_Charge();
}

Routine Ticket_Waitingroom::Co_Charge() {
    // The offer is made only if CheckPurchase fails, and an offer that isn't taken up ends here,
    // before anything is used.
    if (!ItemManager::Inventory()->CheckPurchase(TABLE_TYPE::GENERAL, m_TicketIndex) &&
        !co_await BuyingOptionCommon::Offer(TABLE_TYPE::GENERAL, m_TicketIndex))
        co_return;
    ItemManager::Func()->UseItem(m_TicketIndex);
    // Fetches the tables again, so that the purchase limit is judged by the new state.
    co_await UpdateItem();
}
