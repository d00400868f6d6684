/*
 * Asks for the dealer's hours and offers, sells to him and buys from him, and spreads his answers
 * through the EventHub. ReqPacket picks the exchange and the handler for its answer. A visit fills
 * m_offers, while a sale renews m_listSell, so the two may differ until the next visit. Handlers
 * store the new state before they raise events, so that listeners who ask back get the current
 * one.
 */
#include "requests/shop/net_component_dealer.h"

#include "app/player_prefs_manager.h"
#include "core/time/time_manager.h"
#include "events/event_hub.h"
#include "net/link/network_manager.h"

using Kind = e_DEAR_PACKET_TYPE;

static Exchange DealerExchange(Kind kind, Exchange::Results results = Exchange::Results::OneIsSuccess) {
    return {PacketType::CS_REQ_DEALER, PacketType::SC_ANS_DEALER, int(kind), results};
}

// Who asks shows a failure in its own way. Doors and window ask on and on, also while a lost link is being made anew:
// until the player is logged in again, the server would know nobody there.
Reply NetComponent_Dealer::ReqPacket(Kind kind, int no) {
    // Nothing is sent then, and the caller gets an empty reply, as for a kind that isn't handled
    // below.
    if (!NetworkManager::Inst() || !NetworkManager::Inst()->m_isConnectGameServer) return {};
    switch (kind) {
        case Kind::ON_OFF:
            // This answer is declared to have no result, so the first byte RecvOnOff reads is
            // already the open flag.
            return Ask(DealerExchange(kind, Exchange::Results::None))
                .Quiet()
                .OnSuccess(this, &NetComponent_Dealer::RecvOnOff);
        case Kind::SELL:
            // Trades are kept in m_trade, which IsTrading looks at. A visit isn't, so the regular
            // asking doesn't disturb a trade under way.
            return m_trade = Ask(DealerExchange(kind), uint32_t(no)).Costs().Then(this, &NetComponent_Dealer::RecvSell);
        case Kind::BUY:
            return m_trade = Ask(DealerExchange(kind), uint32_t(no)).Costs().Then(this, &NetComponent_Dealer::RecvBuy);
        default:
            return {};
    }
}

NetComponent_Dealer::Window NetComponent_Dealer::WindowAt(DateTime now, int openingHour, int closingHour) {
    auto hours = [](int count) { return TimeSpan::FromSeconds(count * 3600.0); };
    DateTime day = now.Date();
    // Equal hours give an empty window, as Contains leaves out both ends.
    if (openingHour <= closingHour) return {day + hours(openingHour), day + hours(closingHour)};
    // Past midnight the window began the day before. With hours 22 to 2, at 01:00 on the 5th it
    // runs from 22:00 on the 4th to 02:00 on the 5th; at 12:00 on the 5th it is the coming one,
    // from 22:00 that day to 02:00 on the 6th.
    if (now.Hour() < closingHour) day = day.AddDays(-1);
    return {day + hours(openingHour), day.AddDays(1) + hours(closingHour)};
}

std::shared_ptr<Dealer_SellData> NetComponent_Dealer::NewestOffer(int material) const {
    auto offer = std::ranges::find(m_listSell, material, &Dealer_SellData::no);
    // Null if the last sale's list lacks the material, and also before any sale has been answered,
    // when the list is still empty.
    return offer == m_listSell.end() ? nullptr : *offer;
}

// Reads the 8 bytes that both kinds of offer begin with, number before price. What follows them is
// left to the caller.
template <class Offer>
static std::shared_ptr<Offer> ReadOffer(Kind kind, bool isResult, Packet& packet) {
    auto offer = std::make_shared<Offer>();
    offer->type = kind;
    offer->isResult = isResult;
    offer->no = packet.ReadAsInt32();
    offer->price = packet.ReadAsInt32();
    return offer;
}

static std::vector<std::shared_ptr<Dealer_SellData>> ReadSellList(Packet& packet) {
    constexpr int ENTRY_BYTES = 12;
    std::vector<std::shared_ptr<Dealer_SellData>> list;
    // The count comes from the packet, so the bytes left also limit the loop: a count of 5 with 30
    // bytes left yields two entries of 12 bytes.
    for (uint32_t count = packet.ReadAsUInt32(); count > 0 && packet.Left() >= ENTRY_BYTES; --count) {
        list.push_back(ReadOffer<Dealer_SellData>(Kind::SELL, true, packet));
        list.back()->count = packet.ReadAsInt32();
    }
    return list;
}

static std::vector<std::shared_ptr<Dealer_BuyData>> ReadBuyList(Packet& packet) {
    // Number and price, 4 bytes each; an entry here has no count behind it, unlike those in the
    // sell list.
    constexpr int ENTRY_BYTES = 8;
    std::vector<std::shared_ptr<Dealer_BuyData>> list;
    for (uint32_t count = packet.ReadAsUInt32(); count > 0 && packet.Left() >= ENTRY_BYTES; --count)
        list.push_back(ReadOffer<Dealer_BuyData>(Kind::BUY, true, packet));
    return list;
}

void NetComponent_Dealer::RecvOnOff(Packet& rest) {
    auto data = std::make_shared<Dealer_InitData>();
    data->type = Kind::ON_OFF;
    data->isResult = true;
    data->isopen = rest.ReadAsByte() == 1;
    int openingHour = rest.ReadAsInt32(), closingHour = rest.ReadAsInt32();
    DateTime now = TimeManager::GetDateTime();
    Window window = WindowAt(now, openingHour, closingHour);
    data->opentime = window.opens;
    data->closetime = window.closes;
    // The two lists lie one behind the other, so the sell list must be read first.
    data->listSell = ReadSellList(rest);
    data->listBuy = ReadBuyList(rest);
    m_offers = data;
    PlayerPrefsManager::SetBoolean("IsDealer", data->isopen);
    PlayerPrefsManager::SetBoolean("IsOpenTime", window.Contains(now));
    EventHub::DealerDataUpdate(data);
}

// A refusal, too, brings what he takes by now.
void NetComponent_Dealer::RecvSell(Outcome& outcome) {
    if (outcome.IsAnswered()) {
        auto sold = ReadOffer<Dealer_SellData>(Kind::SELL, outcome.IsSuccess, outcome.Rest);
        // The list follows the traded offer in the packet. It is replaced before the events, so
        // NewestOffer already answers from it when listeners ask.
        m_listSell = ReadSellList(outcome.Rest);
        EventHub::DealerSellDataUpdate(m_listSell);
        EventHub::DealerDataUpdate(sold);
    }
    // Raised without an answer as well, so whoever waits for the end of a trade hears of it.
    EventHub::DealerResult(Kind::SELL, outcome.IsSuccess);
}

// Behind a refusal there is nothing, which reads as zeros.
void NetComponent_Dealer::RecvBuy(Outcome& outcome) {
    if (outcome.IsAnswered())
        EventHub::DealerDataUpdate(ReadOffer<Dealer_BuyData>(Kind::BUY, outcome.IsSuccess, outcome.Rest));
    EventHub::DealerResult(Kind::BUY, outcome.IsSuccess);
}
