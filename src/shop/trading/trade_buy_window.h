#pragma once
#include "core/popups/popup_base.h"
#include "net/request/event_component.h"
#include "shop/trade_info.h"

class ItemPicture;
class Label;
class MoveLabel;
class NetComponent_ItemDeal;
class TweenScale;

// What another player offers, to be bought or refused.
class TradeBuyWindow : public Popup_Base {
    COMPONENT(TradeBuyWindow)
public:
    // An offer has come: the player is alerted to it, or the seller is told that another one is being looked at.
    static void Receive(const TradeInfo& info, NetComponent_ItemDeal& net);

    void OnCreate() override;
    void Open(const TradeInfo& info);
    void Accecpt();
    void Refuse();
    void Close();

private:
    Routine Buy();
    Routine TurnDown();

    Ref<TweenScale> m_WindowScale;
    Ref<Label> m_SellerNameLabel, m_ItemPriceLabel, m_ItemCountLabel;
    Ref<ItemPicture> m_picture;
    Ref<MoveLabel> m_ItemNameMoveLabel;

    TradeInfo m_tradeInfo;
    Request<NetComponent_ItemDeal> m_netItemDeal;
    Routine m_answering;
};
