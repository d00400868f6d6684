/*
 * Sends the coupon code that the player has typed and closes the popup once the server has
 * accepted it.
 */
#include "shop/coupon_code/popup_coupon_input.h"

#include "core/screens/ui_type.h"
#include "core/texts/text_enum.h"
#include "platform/device/text.h"
#include "platform/ui/input_field.h"
#include "requests/feedback.h"
#include "requests/shop/net_component_coupon_input.h"

REFLECT(Popup_CouponInput, Popup_Base, FIELDS(CouponInput), METHODS(SendCouponCode, ClosePopup))

void Popup_CouponInput::ClosePopup() {
    CloseAs(UITYPE::POPUP_COUPON);
}

void Popup_CouponInput::OnCreate() {
    m_net = MakeRequest<NetComponent_CouponInput>();
    ListenToClosing();
}

void Popup_CouponInput::OnDestroy() {
    m_net.reset();
}

void Popup_CouponInput::SendCouponCode() {
    std::string code = CouponInput->Value();
    // A code of nothing but blanks is turned away here, before a request is made.
    if (Text::Trim(code).empty()) return Feedback::Message(TextEnum::Coupon_Error_InsertCode);
    // Success is the one result bound here, so after a refusal popup and input stay as they are.
    m_net->SetCouponCode(code).OnSuccess(this, &Popup_CouponInput::Success);
}

void Popup_CouponInput::Success() {
    Feedback::Message(TextEnum::Coupon_Success);
    ClosePopup();
}
