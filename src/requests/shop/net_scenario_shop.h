#pragma once
#include "platform/scene/component.h"

class Preview;
struct WearSlots;

// What a shop asks the server for.
class NetScenario_Shop : public Component {
    COMPONENT(NetScenario_Shop)
public:
    void OnCreate() override;
    void OnDestroy() override;

    // pending: NetComponent_ItemBuy (the purchases, which set m_isBuy)
    bool m_isBuy = false;  // the next change of clothes follows a purchase, which has been announced already

    void SetWear(const WearSlots& slots);
    void BuyToWear();  // with stand-ins for what the player doesn't own
    void WearChange(bool isSuccess);
    void CheckActionItemChange();

private:
    Ref<Preview> WearablePreview();

    Ref<Preview> m_Preview;
};
