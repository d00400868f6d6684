#pragma once
#include "platform/scene/component.h"

class Label;
class Sprite;
enum class DAY : int;
struct CouponTableInfo;

// Tells a coupon: how much it takes off, or what it makes free, for which items, and for how long.
class CouponBadge : public Component {
    COMPONENT(CouponBadge)
public:
    void Show(const CouponTableInfo& coupon, const std::string& until);
    void Show(const CouponTableInfo& coupon, DAY life);  // of one that nobody has yet: how long it will last
    void ShowPeriod(DAY period);                         // in place of the rate
    void ShowNothing();

private:
    void ShowRate(int percent, const std::string& gift);

    Ref<Label> m_category, m_until;
    Ref<Sprite> m_tens, m_ones, m_gift;
    Ref<SceneObject> m_percent;
};
