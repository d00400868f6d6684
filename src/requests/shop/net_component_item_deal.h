#pragma once
#include "net/request/event_component.h"
#include "shop/trade_info.h"

// Offers things to another player, and answers the offers that come.
class NetComponent_ItemDeal : public EventComponent {
public:
    enum Answer : uint8_t { ACCEPT = 1, REFUSE = 2, BUSY = 3 };

    NetComponent_ItemDeal();
    // This one also hears what others offer the player and answer them: offers are raised as EventHub::ItemDeal. There
    // must be only one at a time.
    void SetGlobalReciver(bool isGlobal) { m_isGlobal = isGlobal; }

    Reply Request_Trade(const TradeInfo& info);  // an item that the player no longer owns isn't offered
    Reply Request_TradeReply(const TradeInfo& info, Answer answer);

private:
    Reply SendReply(Answer answer, const TradeInfo& info, uint8_t tableType, uint32_t id);
    void Answer_ItemDeal(Packet& packet);
    void Answer_TradeNotice(Packet& packet);
    void Answer_TradeReplyNotice(Packet& packet);

    bool m_isGlobal = false;
};
