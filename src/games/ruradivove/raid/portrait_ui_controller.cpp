/*
 * Shows the state of a raid and keeps its score, combo and counts. Initialize empties everything
 * and starts two routines that fill the bars; LoadingComplete tells when the runner's gauge is
 * full. After that, notes come in through SetScore, and health through HpProgressBarAnimate and
 * DamageBossHpBar. Each gauge is a pair: the front bar jumps to the new value and the back one
 * trails after it.
 */
#include "games/ruradivove/raid/portrait_ui_controller.h"

#include "games/ruradivove/kit/hud_moves.h"
#include "games/ruradivove/lane/lane_chart.h"
#include "games/ruradivove/raid/portrait_user_controller.h"
#include "platform/device/culture.h"
#include "platform/scene/scene_object.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"

REFLECT(PortraitUIController, Component,
        FIELDS(ScoreText, ComboText, ComboImage, JudgeImage, JudgeSprites, UserHpBarBack, UserHpBarFore, MinScale,
               MaxScale, MinZ, BossHpBarBack, BossHpBarFore, BossHpBarSize, BossHpText, UserCon))

void PortraitUIController::OnCreate() {
    // Taken before a judgement has moved the image, as each later showing starts from this height.
    defaultHeight = JudgeImage->Object().LocalPosition().y;
}

void PortraitUIController::Initialize() {
    // Routines of the last try must end first, or they would go on moving the bars that are
    // emptied below.
    StopRoutines();
    InitCombo();
    m_score = 0;
    ScoreText->SetText("0");
    SetBossHpText(0);
    JudgeImage->SetAlpha(0);
    // Emptying the back bars also puts the remembered trails at 0.
    for (const Ref<SceneObject>& bar : {UserHpBarBack, UserHpBarFore}) SetUserBar(bar, 0);
    for (const Ref<SceneObject>& bar : {BossHpBarBack, BossHpBarFore}) SetBossBar(bar, 0);
    LoadingComplete = false;
    m_userBar = IncreaseUserHpBarAnimate();
    m_bossBar = IncreaseBossHpBarAnimate();
}

// ---- Score

void PortraitUIController::InitCombo() {
    m_comboMove.Stop();
    m_combo = 0;
    ComboText->SetText("");
    ComboImage->SetAlpha(0);
}

void PortraitUIController::Count(JudgeType judge) {
    m_counts.Add(judge);
    // A hit below Cool is counted, but breaks the combo.
    if (judge < JudgeType::Cool) return InitCombo();
    ComboText->SetText(std::to_string(++m_combo));
    ComboImage->SetAlpha(1);
    m_comboMove.Stop();
    m_comboMove = HudMoves::PopCombo(*this, {&ComboText->Object(), &ComboImage->Object()});
}

void PortraitUIController::AddScore(JudgeType judge, int score) {
    // Count has run before this, so the combo already includes the present note, or is 0 if the
    // note broke it.
    m_score += Scoring::WithCombo(score, m_combo);
    ScoreText->SetText(Culture::Grouped(int64_t(m_score)));
    // The list begins with the miss, hence the shift by one.
    JudgeImage->SetSpriteName(JudgeSprites[size_t(judge) - 1]);
    m_judgeMove.Stop();
    m_judgeMove = HudMoves::ShowJudgement(*this, JudgeImage, defaultHeight);
}

void PortraitUIController::SetScore(JudgeType judge, int ap, int elapseHP, int score, Lane keynoteType) {
    if (judge == JudgeType::None) return;
    // A miss earns no score and shows no judgement here. It is counted as often as the note is
    // long, and the runner pays for it.
    if (judge == JudgeType::Miss) {
        InitCombo();
        m_counts.Add(judge, elapseHP);
        return UserCon->Damaged(ap);
    }
    Count(judge);
    static_cast<PortraitUserController&>(*UserCon).PlayKeynoteParticle(keynoteType);
    AddScore(judge, Scoring::Share(judge, score));
}

void PortraitUIController::SetScore(JudgeType judge) {
    // Who began too early is still paid for the beats.
    bool hasShare = judge > JudgeType::Miss;
    // A beat without a share changes neither the counts nor the combo; it brings the undivided
    // BEAT_HELD.
    if (hasShare) Count(judge);
    AddScore(judge, hasShare ? Scoring::Share(judge, Scoring::BEAT_HELD) : Scoring::BEAT_HELD);
}

// ---- The runner's gauge

void PortraitUIController::SetUserBar(Ref<SceneObject> bar, float rate) {
    // Scaling works from the middle, so the bar also moves by half of what it has grown, which
    // keeps one end in place. With a scale from 0 to 1 and MinZ at 0, a rate of 0.5 gives length
    // 0.5 and place 0.25.
    float length = MinScale + rate * (MaxScale - MinScale);
    glm::vec3 place = bar->LocalPosition(), scale = bar->LocalScale();
    bar->SetLocalScale({scale.x, length, scale.z});
    bar->SetLocalPosition({place.x, place.y, MinZ + (length - MinScale) / 2});
    // Only the back bar's rate is remembered, as the next trail starts from it.
    if (bar == UserHpBarBack) m_userTrail = rate;
}

Routine PortraitUIController::IncreaseUserHpBarAnimate() {
    co_await NextFrame();
    co_await HudMoves::Slide(*this, 0, 1, 1, [this](float rate) { SetUserBar(UserHpBarFore, rate); });
    SetUserBar(UserHpBarBack, 1);
    LoadingComplete = true;
}

void PortraitUIController::HpProgressBarAnimate(float hpRate) {
    // Damage may exceed the health that is left, and a negative rate would shrink the bar below
    // MinScale.
    float rate = std::max(hpRate, 0.f);
    SetUserBar(UserHpBarFore, rate);
    // A trail under way is replaced: if the back bar has come down to 0.6 when a hit leaves 0.3,
    // it goes on from 0.6. The opening fill uses the same routine and sets LoadingComplete at its
    // end, so hits must wait for that.
    m_userBar.Stop();
    m_userBar = HudMoves::TrailBar(*this, m_userTrail, rate, [this](float shown) { SetUserBar(UserHpBarBack, shown); });
}

// ---- The boss's bar

void PortraitUIController::SetBossHpText(int hp) {
    BossHpText->SetText(fmt::format("[FFE36E]HP[-] {}", Culture::Grouped(int64_t(hp))));
}

void PortraitUIController::SetBossBar(Ref<SceneObject> bar, float rate) {
    glm::vec3 place = bar->LocalPosition();
    // The bar is shifted, not scaled: with a size of 100, a rate of 1 puts it at 0, 0.75 at -25
    // and 0 at -100.
    bar->SetLocalPosition({-BossHpBarSize * (1 - rate), place.y, place.z});
    if (bar == BossHpBarBack) m_bossTrail = rate;
}

Routine PortraitUIController::IncreaseBossHpBarAnimate() {
    constexpr float SHOWN_AT_START = 10000;
    co_await NextFrame();
    co_await HudMoves::Slide(*this, 0, 1, 1, [this](float rate) {
        SetBossHpText(int(rate * SHOWN_AT_START));
        SetBossBar(BossHpBarFore, rate);
    });
    SetBossBar(BossHpBarBack, 1);
}

void PortraitUIController::DamageBossHpBar(int hp, float hpRate) {
    SetBossHpText(hp);
    SetBossBar(BossHpBarFore, hpRate);
    // Stops the opening fill too, which would otherwise keep overwriting the text and the front
    // bar.
    m_bossBar.Stop();
    m_bossBar =
        HudMoves::TrailBar(*this, m_bossTrail, hpRate, [this](float shown) { SetBossBar(BossHpBarBack, shown); });
}
