/*
 * Sends a coupon code as a text field of fixed size 100 and returns the reply, giving the refusal
 * codes 2 to 7 a text for the player.
 */
#include "requests/shop/net_component_coupon_input.h"

#include "core/texts/text_enum.h"

Reply NetComponent_CouponInput::SetCouponCode(const std::string& couponCode) {
    constexpr Exchange COUPON{PacketType::CS_REQ_COUPON, PacketType::SC_ANS_COUPON};
    return Ask(COUPON, FixedText{couponCode, 100})
        .Costs()
        .Says({{2, TextEnum::UnKnown_Error},
               {3, TextEnum::Coupon_Failure_Used},
               {4, TextEnum::Coupon_Failure_None},
               {5, TextEnum::Coupon_Failure_OverExpiryDay},
               {6, TextEnum::Coupon_Failure_CountOver},
               {7, TextEnum::Coupon_Failure_PaidDevice}});
}
