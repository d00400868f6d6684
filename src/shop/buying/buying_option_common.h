#pragma once
#include "net/request/event_component.h"
#include "platform/scene/routine.h"
#include "shop/buying/buying_window.h"

class NetComponent_ItemBuy;

// Sells one item on the spot, wherever the player misses it:
//   if (co_await BuyingOptionCommon::Offer(TABLE_TYPE::GENERAL, 140)) UseTicket();
class BuyingOptionCommon : public BuyingWindow {
    COMPONENT(BuyingOptionCommon)
public:
    struct Terms {
        int level = 0;         // the couple's or the fam's, for items that need one
        bool isQuiet = false;  // the opener tells of the purchase itself
    };
    // Opens the window. Over when it has closed and the player's data is up to date again; gives whether it was bought.
    static Awaitable<bool> Offer(TABLE_TYPE type, int id, Terms terms);
    static Awaitable<bool> Offer(TABLE_TYPE type, int id) { return Offer(type, id, {}); }

    void OnCreate() override;
    void OnDestroy() override;

    void SetInfo(ItemPtr item, Terms terms);
    void Buy();
    void Close() override;
    void Withdraw();  // nobody needs the item any more; a purchase that is on its way goes on

private:
    std::optional<TextEnum> Refusal() const;
    bool IsFamsAttendance() const;
    void ShowBuyButton();
    Routine Purchase();
    Routine PurchaseForFam();

    Ref<Button> m_BuyButton;
    Request<NetComponent_ItemBuy> m_Net;
    Terms m_terms;
    Routine buyRoutine;
    std::shared_ptr<bool> m_isBought = std::make_shared<bool>(false);
};
