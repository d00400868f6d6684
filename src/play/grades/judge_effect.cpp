/*
 * Animates the word that grades a mission, in routines that change scale and alpha a step at a
 * time. StartEffect sets off the front and back motions without awaiting them, so they run side by
 * side, each on its own sprite. Subclasses pick the motions, and the Bubble effect picks them anew
 * from each grade. Particles are a copy made once by MakeParticles, and playing or stopping works
 * on the list it fills.
 */
#include "play/grades/judge_effect.h"

#include "app/game_define.h"
#include "app/scene_manager.h"
#include "avatar/model/player_info.h"
#include "core/rules/custom_function_stage.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/widgets/particle_scaler.h"
#include "diag/debug.h"
#include "platform/scene/scene.h"
#include "platform/stage/particle_system.h"
#include "platform/ui/sprite.h"
#include "play/loop/loop_rules.h"

REFLECT(JudgeEffect_Classic, Component)
REFLECT(MissEffect_Classic, JudgeEffect_Classic)
REFLECT(BadEffect_Classic, MissEffect_Classic)
REFLECT(NormalEffect_Classic, JudgeEffect_Classic)
REFLECT(CoolEffect_Classic, JudgeEffect_Classic)
REFLECT(WowEffect_Classic, CoolEffect_Classic)
REFLECT(CustomEffect_Classic, CoolEffect_Classic, FIELDS(frontScaleMintime, frontScaleWaittime, frontScaleAlphatime))
REFLECT(JudgeEffect_Bubble, JudgeEffect_Classic, FIELDS(PlayEffect))

static void FadeWordAStep(Sprite& word) {
    // From full alpha this takes about ten steps, so a fade with STEP waits for about 0.1 seconds
    // in all.
    word.SetAlpha(std::max(word.Alpha() - 0.1f, 0.f));
}

void JudgeEffect_Classic::OnCreate() {
    m_Front = Object().FindChild("Front")->Get<Sprite>();
    m_Back = Object().FindChild("Back")->Get<Sprite>();
    // Named with its class so that a subclass's override doesn't run here: WowEffect_Classic makes
    // its particles only in OnStart.
    JudgeEffect_Classic::EndEffect();
    m_isShown = LoopRules::Of(GAMEMODE(SceneManager::GameMode())).hasGradeWords;
}

void JudgeEffect_Classic::StartEffect() {
    if (!m_isShown) return;
    FrontEffect();
    BackEffect();
}

void JudgeEffect_Classic::EndEffect() {
    m_Front->SetAlpha(0);
    m_Back->SetAlpha(0);
}

// ---- Motions

Routine JudgeEffect_Classic::Shrink(Ref<Sprite> word, float step) {
    // From 1.7 down by 0.07 a step, this takes about ten steps to reach 1. Alpha and scale are set
    // anew first, since an earlier run may have left the word faded and small.
    SceneObject& object = word->Object();
    word->SetAlpha(1);
    object.SetLocalScale(m_baseScale);
    while (object.LocalScale().x > 1) {
        co_await Seconds(step);
        object.SetLocalScale(object.LocalScale() - m_minusScale);
    }
}

Routine JudgeEffect_Classic::Fade(float step) {
    while (m_Front->Alpha() > 0) {
        co_await Seconds(step);
        FadeWordAStep(*m_Front);
    }
}

Routine JudgeEffect_Classic::Pop(float shrinkStep, float hold, float fadeStep) {
    co_await Shrink(m_Front, shrinkStep);
    co_await Seconds(hold);
    co_await Fade(fadeStep);
}

Routine JudgeEffect_Classic::ShowAndFade(float hold) {
    m_Front->SetAlpha(1);
    co_await Seconds(hold);
    co_await Fade(STEP);
}

Routine JudgeEffect_Classic::CountAndFade() {
    m_Front->SetAlpha(1);
    // Counts with the same numbers as Shrink but leaves the scale alone, so the fade starts when
    // it would in a pop.
    for (float count = m_baseScale.x; count > 1; count -= m_minusScale.x) co_await Seconds(STEP);
    co_await Seconds(HOLD);
    co_await Fade(STEP);
}

Routine JudgeEffect_Classic::AfterGlow() {
    constexpr float WIDEST = 1.25f;
    co_await Shrink(m_Back, STEP);
    co_await Seconds(0.03f);
    SceneObject& glow = m_Back->Object();
    // Only x grows, by 0.05 a step, so the word gets wider but not taller. The widening takes
    // about five steps and the fade about ten, so the loop goes on until both are done.
    while (glow.LocalScale().x < WIDEST || m_Back->Alpha() > 0) {
        co_await Seconds(STEP);
        if (glow.LocalScale().x < WIDEST) glow.SetLocalScale(glow.LocalScale() + m_plusScale);
        FadeWordAStep(*m_Back);
    }
}

Routine JudgeEffect_Classic::Off() {
    m_Back->SetAlpha(0);
    co_return;
}

// ---- Particles

void JudgeEffect_Classic::MakeParticles() {
    UITYPE type = PlayerInfo::Inst()->WowParticle;
    Ref<SceneObject> original = UIManager::Inst()->UIObj(type);
    // Without an original m_eff and m_particles stay empty, and playing or stopping then does
    // nothing.
    if (!original) return DEBUG::Log(fmt::format("{} 파티클이 존재하지 않음", EnumName(type)));
    m_eff = Scene::Copy(*original, Object());
    m_eff->SetLocalPlace(glm::vec3(0), glm::quat(1, 0, 0, 0), glm::vec3(1));
    m_particles = m_eff->GetAllInChildren<ParticleSystem>(true);
    if (auto scaler = m_eff->Get<ParticleScalerByScreen>()) scaler->SetParticleScale();
    CustomFunction::RefreshShader(*m_eff);
}

void JudgeEffect_Classic::PlayParticles() {
    // The option is asked at each play but not by StopParticles, so particles that already run can
    // still be stopped after it is switched off.
    if (!PlayerInfo::Inst()->m_OnEffect) return;
    for (Ref<ParticleSystem> particles : m_particles) particles->Play(false);
}

void JudgeEffect_Classic::StopParticles() {
    for (Ref<ParticleSystem> particles : m_particles) particles->Stop(false);
}

// ---- The grades

Routine WowEffect_Classic::FrontEffect() {
    PlayParticles();
    return Pop();
}

void WowEffect_Classic::EndEffect() {
    JudgeEffect_Classic::EndEffect();
    StopParticles();
}

void JudgeEffect_Bubble::OnStart() {
    if (PlayEffect) MakeParticles();
}

void JudgeEffect_Bubble::OnDestroy() {
    if (m_eff) Scene::Destroy(m_eff);
}

void JudgeEffect_Bubble::SetEffectSprite(MISSION_JUDGE _judge) {
    // Must come before StartEffect, whose two motions both ask IsTopGrade.
    m_judge = _judge;
    ShowWord(GameDefine::BubbleMissionJudgeString[int(_judge)]);
    StartEffect();
}

void JudgeEffect_Bubble::ShowWord(const std::string& sprite) {
    for (Ref<Sprite> word : {m_Front, m_Back}) {
        word->SetSpriteName(sprite);
        // Follows the change of name, so that the size is fitted to the new word.
        word->MakePixelPerfect();
    }
}

Routine JudgeEffect_Bubble::FrontEffect() {
    // Grades below ALL_COMBO stand still and fade; from ALL_COMBO up they pop with particles, if
    // there are any.
    if (!IsTopGrade()) return CountAndFade();
    PlayParticles();
    return Pop();
}
