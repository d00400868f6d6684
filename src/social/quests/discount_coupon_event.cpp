/*
 * Shows a coupon's badge for a given day and switches its visibility through the widget's alpha.
 */
#include "social/quests/discount_coupon_event.h"

#include "platform/ui/widget.h"

REFLECT(DiscountCoupon_Event, CouponBadge, FIELDS(m_Widget))

void DiscountCoupon_Event::SetInfo(const CouponTableInfo& coupon, DAY day) {
    Display(true);
    Show(coupon, day);
}

void DiscountCoupon_Event::Display(bool isShown) {
    m_Widget->SetAlpha(isShown);
}
