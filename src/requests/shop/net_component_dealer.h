#pragma once
#include "net/request/event_component.h"
#include "requests/dealer_types.h"

// Asks the dealer when he is there and what he trades, and trades with him. By the hub others hear his answers too:
// OnDealerDataUpdate, OnDealerSellDataUpdate and OnDealerResult.
class NetComponent_Dealer : public EventComponent {
public:
    Reply ReqPacket(e_DEAR_PACKET_TYPE kind, int no = 0);                       // a trade names its material
    std::shared_ptr<const Dealer_InitData> Offers() const { return m_offers; }  // as he last told; none before
    std::shared_ptr<Dealer_SellData> NewestOffer(int material) const;           // as his last purchase has left it
    bool IsTrading() const { return m_trade.IsWaiting(); }                      // no answer to a visit ends that

    struct Window {
        DateTime opens, closes;
        bool Contains(DateTime now) const { return opens < now && now < closes; }
    };
    // The one that counts now, by the hours of the day at which he comes and goes. It may span midnight.
    static Window WindowAt(DateTime now, int openingHour, int closingHour);

private:
    void RecvOnOff(Packet& rest);
    void RecvSell(Outcome& outcome);
    void RecvBuy(Outcome& outcome);

    std::shared_ptr<const Dealer_InitData> m_offers;
    std::vector<std::shared_ptr<Dealer_SellData>> m_listSell;
    Reply m_trade;
};
