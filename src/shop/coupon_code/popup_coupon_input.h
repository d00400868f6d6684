#pragma once
#include "core/popups/popup_base.h"
#include "net/request/event_component.h"

class InputField;
class NetComponent_CouponInput;

// Takes the code of a coupon. It stays open after a refusal, so that the player can put the code right.
class Popup_CouponInput : public Popup_Base {
    COMPONENT(Popup_CouponInput)
public:
    void OnCreate() override;
    void OnDestroy() override;

    void SendCouponCode();
    void ClosePopup();

private:
    void OnClosePopup() override { ClosePopup(); }
    void Success();

    Ref<InputField> CouponInput;
    Request<NetComponent_CouponInput> m_net;
};
