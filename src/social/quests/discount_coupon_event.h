#pragma once
#include "platform/scene/component.h"

class Label;
class Sprite;
class Widget;
enum class DAY : int;
struct CouponTableInfo;

// The badge on a coupon that is a reward: how much it takes off, for what, and for how long.
class DiscountCoupon_Event : public Component {
    COMPONENT(DiscountCoupon_Event)
public:
    void SetInfo(const CouponTableInfo& coupon, DAY day);
    void Display(bool isShown);

private:
    void ShowRate(int percent);
    void ShowExpiration(DAY day);

    Ref<Widget> m_Widget;
    Ref<Label> m_Category, m_Expiration;
    Ref<Sprite> m_Tenth, m_Unit;
    Ref<SceneObject> m_Free, m_Pec;
};
