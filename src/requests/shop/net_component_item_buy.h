#pragma once
#include "net/request/event_component.h"

struct ItemTableClass;
struct PriceTag;

// Buys one item at a time. What that changes is fetched again by itself: a routine waits until ItemManager is no longer
// updating. It is fetched too when the unit is let go of before the answer has come, so that nothing bought is missed.
class NetComponent_ItemBuy : public EventComponent {
public:
    // Refusals are told. An offer of the guild shop is an entry with its row.
    Reply BuyItem(const ItemTableClass& entry, const PriceTag& price);

protected:
    void OnDispose() override;

private:
    std::function<void()> m_fetchChanges;  // while an answer is on its way
};
