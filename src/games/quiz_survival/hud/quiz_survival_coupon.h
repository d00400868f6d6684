#pragma once
#include "platform/scene/component.h"

class Label;
class Sprite;
class Tween;

// The coupon gauge. It climbs slowly, and drains fast when it has brought a coupon.
class QuizSurvival_Coupon : public Component {
    COMPONENT(QuizSurvival_Coupon)
public:
    void SetCount(uint32_t gauge);
    void SetCount_Immediately(uint32_t gauge);

private:
    void Progress();
    Routine AddValue();

    Ref<Label> m_Label;
    Ref<Tween> m_Effect;  // flashes while the gauge moves
    Ref<Sprite> m_Fiil;   // covers what is still empty
    uint32_t m_CouponGauge = UINT32_MAX;
    int m_NowCouponGauge = 0;
    Routine m_Coroutine;
};
