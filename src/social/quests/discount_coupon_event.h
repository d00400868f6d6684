#pragma once
#include "data/catalogue/item_types.h"
#include "shop/buying/coupon_badge.h"

class Widget;

// The badge on a coupon that is a reward.
class DiscountCoupon_Event : public CouponBadge {
    COMPONENT(DiscountCoupon_Event)
public:
    void SetInfo(const CouponTableInfo& coupon, DAY day);
    void Display(bool isShown);

private:
    Ref<Widget> m_Widget;
};
