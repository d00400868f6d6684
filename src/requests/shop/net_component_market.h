#pragma once
#include "net/request/event_component.h"

struct Market_Item;
struct MarketReqRegist;
struct MarketReqSearch;

// The player market: what others offer of one item, and the player's own offers. Why the server has refused something
// the player is told. Kinds of items and currencies that the market doesn't know are not sent.
class NetComponent_Market : public EventComponent {
public:
    using Offers = std::vector<std::shared_ptr<Market_Item>>;

    Reply ReqSearch(const MarketReqSearch& search);
    Reply ReqSellList();
    const Offers& Found() const { return m_listSlot; }  // by the last of these two

    Reply ReqRegist(const MarketReqRegist& offer);
    Reply ReqBuy(uint64_t registNo);
    Reply ReqSellCancel(uint64_t registNo);

    bool IsLoading() const { return m_reply.IsWaiting(); }

private:
    Reply Begin(Reply reply);
    void ReadFound(Packet& rest);
    void ReadOwn(Packet& rest);

    Offers m_listSlot;
    Reply m_reply;
};
