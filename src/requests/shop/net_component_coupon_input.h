#pragma once
#include "net/request/event_component.h"

// Sends the code of a coupon, for which the server has a present.
class NetComponent_CouponInput : public EventComponent {
public:
    Reply SetCouponCode(const std::string& couponCode);
};
