/*
 * Shows a gauge as a number and a bar that run towards the latest value. m_CouponGauge is the
 * value last set, m_NowCouponGauge the one on screen; AddValue moves the second to the first while
 * Progress redraws it. Both setters stop a running AddValue before they change the gauge, so its
 * copied target can't go stale.
 */
#include "games/quiz_survival/hud/quiz_survival_coupon.h"

#include "app/game_define.h"
#include "core/screens/ui_manager.h"
#include "games/quiz_survival/survival_texts.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "platform/ui/tween.h"

REFLECT(QuizSurvival_Coupon, Component, FIELDS(m_Label, m_Effect, m_Fiil))

void QuizSurvival_Coupon::SetCount_Immediately(uint32_t gauge) {
    m_Coroutine.Stop();
    m_Effect->Object().SetActive(false);
    m_CouponGauge = gauge;
    m_NowCouponGauge = int(gauge);
    Progress();
}

void QuizSurvival_Coupon::SetCount(uint32_t gauge) {
    constexpr uint32_t NEARLY_FULL = 9991, JUST_EMPTIED = 9;
    if (gauge == m_CouponGauge) return;
    // A fall from nearly full to nearly nothing is read as the gauge having wrapped: 9995 to 3
    // raises the notice, 9995 to 50 doesn't.
    bool hasBroughtCoupon = m_CouponGauge >= NEARLY_FULL && gauge <= JUST_EMPTIED;
    if (hasBroughtCoupon && UIManager::Inst()) UIManager::Inst()->Notice(CouponGauge1, NoticeType::Normal);
    m_Coroutine.Stop();
    m_CouponGauge = gauge;
    Progress();
    // It goes on from the number on screen, even where the last run was cut off halfway.
    m_Coroutine = AddValue();
}

void QuizSurvival_Coupon::Progress() {
    constexpr int MOST = GameDefine::CouponGaugeMax;
    m_Label->SetText(fmt::format("{}[ffff00]/{}[-]", m_NowCouponGauge, MOST));
    m_Fiil->SetFillAmount(1 - float(m_NowCouponGauge) / MOST);
}

Routine QuizSurvival_Coupon::AddValue() {
    constexpr int DRAIN = 10;
    constexpr double UP = 0.3, DOWN = 0.01, AFTERGLOW = 3;
    int target = int(m_CouponGauge);
    m_Effect->Object().SetActive(true);
    m_Effect->PlayForward();
    while (m_NowCouponGauge > target) {
        // The last step is cut to the target: from 25 to 3 it goes 15, 5, 3. Without that it would
        // pass below and the second loop would climb back.
        m_NowCouponGauge = std::max(m_NowCouponGauge - DRAIN, target);
        Progress();
        co_await Seconds(m_NowCouponGauge == target ? UP : DOWN);
    }
    while (m_NowCouponGauge < target) {
        ++m_NowCouponGauge;
        Progress();
        co_await Seconds(UP);
    }
    co_await Seconds(AFTERGLOW);
    m_Effect->Object().SetActive(false);
}
