/*
 * Drives the bar of the Zoo screen and the scores that fly up from a card. The bar shows what it
 * is told and keeps no clock of its own; its blinking sign and waiting picture are routines held
 * in m_blink and m_wait, stopped before a new one begins. The pool lends a set of two sprites to
 * each flight: Play takes it from m_free, Fly puts it back at the end. A flight that finds no free
 * set is dropped.
 */
#include "games/board/zoo/zoo_top_ui.h"

#include "platform/scene/log.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "platform/ui/tweens.h"

REFLECT(ZOO_TopUI, Component,
        FIELDS(m_spr_sign, m_spr_playerCombo, m_spr_alertTimeOver, m_spr_pleaseWait, m_lb_nickname, m_lb_playerScore,
               m_lb_timeCount, m_clickLockWhenLatency))
REFLECT(ZOO_ScoreAndComboEffectPool, Component)

std::string ZooComboSprite(int combo) {
    // A combo of 14 shows combo10. 0 would give combo1, so both callers deal with 0 first.
    return fmt::format("zoozoo_combo{}", std::clamp(combo, 1, 10));
}

// ---- The bar

void ZOO_TopUI::OnCreate() {
    ShowPlayer("");
    ShowGain(0, 0);
    ResetTime();
    m_spr_pleaseWait->Object().SetActive(false);
    OpenPleaseWaitLatencyBox(false);
}

void ZOO_TopUI::ShowPlayer(const std::string& nickname) {
    m_lb_nickname->SetText(nickname);
}

void ZOO_TopUI::ShowGain(int score, int combo) {
    constexpr float POP = 1.6f, SECONDS = 0.25f;
    m_lb_playerScore->SetText(std::to_string(score));
    m_spr_playerCombo->SetSpriteName(combo == 0 ? "none" : ZooComboSprite(combo));
    m_spr_playerCombo->Object().SetActive(combo != 0);
    if (combo == 0) return;
    m_spr_playerCombo->MakePixelPerfect();
    m_spr_playerCombo->Object().SetLocalScale(glm::vec3(POP));
    TweenScale::Begin(m_spr_playerCombo->Object(), SECONDS, glm::vec3(1));
}

void ZOO_TopUI::ShowTime(float seconds) {
    // The fraction is cut, not rounded: 4.9 shows 4.
    m_lb_timeCount->SetText(std::to_string(int(seconds)));
}

void ZOO_TopUI::ResetTime() {
    ShowTime(5);
    MarkTimeShort(false);
    AlertTimeOver(false);
}

void ZOO_TopUI::MarkTimeShort(bool isShort) {
    m_lb_timeCount->SetColor(isShort ? Color{1, 0, 0, 1} : Color{0, 0, 0, 1});
}

void ZOO_TopUI::BlinkSign(bool isMatch) {
    // Two routines at once would both write the same sprite.
    m_blink.Stop();
    m_blink =
        isMatch ? Blink("zoozoo_top_sign01", "zoozoo_top_sign02") : Blink("zoozoo_top_sign03", "zoozoo_top_sign04");
}

// The names are taken by value: the literals become temporary strings that are gone once the
// caller goes on, while the routine still needs them. It blinks for 6 × 2 × 0.08 = 0.96 s.
Routine ZOO_TopUI::Blink(std::string one, std::string other) {
    constexpr int TIMES = 6;
    constexpr float EACH = 0.08f;
    for (int i = 0; i < TIMES; ++i) {
        m_spr_sign->SetSpriteName(one);
        co_await Seconds(EACH);
        m_spr_sign->SetSpriteName(other);
        co_await Seconds(EACH);
    }
    m_spr_sign->SetSpriteName("zoozoo_top_sign");
}

void ZOO_TopUI::AlertTimeOver(bool isOn) {
    Ref<TweenAlpha> alert = m_spr_alertTimeOver->Object().Get<TweenAlpha>();
    // Asking again while the alert runs doesn't restart it; switching off always brings alpha back
    // to 0.
    if (isOn && alert->IsEnabled()) return;
    m_spr_alertTimeOver->SetAlpha(0);
    alert->SetEnabled(isOn);
    if (!isOn) return;
    alert->ResetToBeginning();
    alert->PlayForward();
}

void ZOO_TopUI::OpenPleaseWaitBox(bool isOpen) {
    // The sprite's own active state tells whether the box is open, so a repeated call leaves the
    // loop alone.
    if (m_spr_pleaseWait->Object().IsActive() == isOpen) return;
    m_spr_pleaseWait->Object().SetActive(isOpen);
    m_wait.Stop();
    if (isOpen) m_wait = TurnPleaseWait();
}

Routine ZOO_TopUI::TurnPleaseWait() {
    constexpr int PICTURES = 4;
    constexpr float EACH = 0.16f;
    // Has no end of its own: it goes round 01 to 04 until m_wait is stopped.
    for (int picture = 0;; picture = (picture + 1) % PICTURES) {
        m_spr_pleaseWait->SetSpriteName(fmt::format("zoozoo_loading{:02}", picture + 1));
        co_await Seconds(EACH);
    }
}

void ZOO_TopUI::OpenPleaseWaitLatencyBox(bool isOpen) {
    m_clickLockWhenLatency->SetActive(isOpen);
}

// ---- What flies up

void ZOO_ScoreAndComboEffectPool::OnCreate() {
    // One child is one set, so their number is the limit of flights at once.
    for (Ref<SceneObject> set : Object().Children()) {
        Set sprites{set->FindChild("spr_score")->Get<Sprite>(), set->FindChild("spr_combo")->Get<Sprite>()};
        sprites.score->SetAlpha(0);
        sprites.combo->SetAlpha(0);
        m_free.push_back(sprites);
    }
}

void ZOO_ScoreAndComboEffectPool::Play(SceneObject& card, int score, int combo) {
    if (combo == 0) return Log::Error("0콤보인데 시도하였다.");
    if (m_free.empty()) return Log::Warning("모든 세트들이 이미 재생중이다!");
    Set set = m_free.front();
    m_free.pop_front();
    // Only exactly 200 gets its own picture; other scores show 100.
    set.score->SetSpriteName(score == 200 ? "zoozoo_score200" : "zoozoo_score100");
    set.combo->SetSpriteName(ZooComboSprite(combo));
    Fly(set, Object().ToLocal(card.Position()));
}

Routine ZOO_ScoreAndComboEffectPool::Fly(Set set, glm::vec3 from) {
    // For a card at (100, 0, 0) the score rises from (96, 45, 0) to (96, 95, 0) in 1 s, and the
    // combo stands at (135, -35, 0).
    constexpr glm::vec3 SCORE{-4, 45, 0}, COMBO{35, -35, 0}, WAY{0, 50, 0};
    constexpr float UNTIL_COMBO = 0.2f, FLIGHT = 1;
    auto begin = [](Sprite& sprite, glm::vec3 place) {
        sprite.Object().SetLocalPosition(place);
        sprite.SetAlpha(1);
    };
    begin(*set.score, from + SCORE);
    TweenPosition::Begin(set.score->Object(), FLIGHT, from + SCORE + WAY);
    co_await Seconds(UNTIL_COMBO);
    begin(*set.combo, from + COMBO);
    set.combo->Object().SetLocalScale(glm::vec3(1.6f));
    TweenScale::Begin(set.combo->Object(), UNTIL_COMBO, glm::vec3(1));
    // Counted from the start of the flight, the combo comes at 0.2 s, the fade begins at 0.7 and
    // the end is at 1.2.
    co_await Seconds(FLIGHT / 2);
    TweenAlpha::Begin(set.score->Object(), FLIGHT / 2, 0);
    TweenAlpha::Begin(set.combo->Object(), FLIGHT / 2, 0);
    co_await Seconds(FLIGHT / 2);
    // Returned only after the fade, so a set isn't moved to another card in mid-flight.
    m_free.push_back(set);
}
