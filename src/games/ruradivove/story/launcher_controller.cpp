/*
 * Moves the launcher on and off the stage and keeps its rage, which decides when the fever begins
 * and ends. AddDamage fills the gauge with Crazy strikes; once it is full, it turns the fever on
 * and starts Rage, which waits until other strikes have emptied the gauge and turns the fever off.
 * FeverTexture exchanges the two models, which otherwise play the same animations together.
 * SetEntrySpeed resets all this and sets the time that Move divides by, so it comes before
 * OnLauncher. Each effect has a routine of its own and can start afresh without disturbing the
 * others.
 */
#include "games/ruradivove/story/launcher_controller.h"

#include "games/ruradivove/kit/hud_moves.h"
#include "games/ruradivove/story/story_ingame_scene_controller.h"
#include "platform/scene/scene_object.h"
#include "platform/stage/animator.h"
#include "platform/stage/renderer.h"
#include "platform/ui/sprite.h"

REFLECT(LauncherController, Component,
        FIELDS(DefaultPosition, TargetPosition, RootLauncher, IngameCon, Launcher, FeverLauncher, FacialMaterialName,
               FeverFacialMaterialName, NormalFacialTexture, DamagedFacialTexture, NormalFacialTexture2,
               DamagedFacialTexture2, LauncherRagePoint, LauncherHpBarGroup, LauncherHealthBar, HpGaugeGlowImage,
               HpIconGlowImage, m_gauge, m_normalGaugeSprites, m_furyGaugeSprites))

// ---- Its looks

void LauncherController::Look::Find(const SceneObject& model, const std::string& faceName) {
    animator = model.GetInChildren<Animator>(true);
    renderers = model.GetAllInChildren<Renderer>(true);
    materials = HudMoves::MaterialsOf(model);
    // A part of the name is enough, and the last match wins. Without a match the face stays null,
    // and ShowFaces passes over it.
    for (const std::shared_ptr<Material>& material : materials)
        if (material->Name().find(faceName) != std::string::npos) face = material;
}

void LauncherController::Look::Show(bool isShown) const {
    for (const Ref<Renderer>& renderer : renderers) renderer->SetEnabled(isShown);
}

void LauncherController::OnStart() {
    m_normal.Find(*Launcher, FacialMaterialName);
    m_fever.Find(*FeverLauncher, FeverFacialMaterialName);
    m_fever.Show(false);
    HpGaugeGlowImage->SetAlpha(0);
    HpIconGlowImage->SetAlpha(0);
}

const LauncherController::Look& LauncherController::CurrentLook() const {
    // Follows the scene's flag and not the renderers, so it can differ from the model in sight
    // while SwapModel is still in its first half.
    return IngameCon->OnFeverTime ? m_fever : m_normal;
}

void LauncherController::ShowFaces(bool isHurt) const {
    if (m_normal.face) m_normal.face->SetMainTexture(isHurt ? DamagedFacialTexture : NormalFacialTexture);
    if (m_fever.face) m_fever.face->SetMainTexture(isHurt ? DamagedFacialTexture2 : NormalFacialTexture2);
}

void LauncherController::AttackAnimation() const {
    for (const Look* look : {&m_normal, &m_fever}) look->animator->Play("Attack");
}

void LauncherController::NormalAnimation() const {
    ShowFaces(false);
}

void LauncherController::SetSpeed(float speed) {
    for (const Look* look : {&m_normal, &m_fever}) {
        // Undoes StopLauncher. The gauge is hidden here as well, until Move has brought the
        // launcher in.
        look->animator->SetEnabled(true);
        look->animator->SetSpeed(speed);
    }
    LauncherHpBarGroup->SetAlpha(0);
}

void LauncherController::StopLauncher() {
    for (const Look* look : {&m_normal, &m_fever}) look->animator->SetEnabled(false);
}

void LauncherController::SetEntrySpeed(float time) {
    // Comes first: a Rage left over from the last run would see the emptied gauge and call
    // FeverTime(false) in the new one.
    StopRoutines();
    m_isFury = m_isOnStage = false;
    m_entryTime = time;
    RootLauncher->SetLocalPlace(DefaultPosition, {1, 0, 0, 0}, glm::vec3(1));
    m_currentRagePoint = 0;
    LauncherHealthBar->SetFillAmount(0);
    WearGauge(false);
    StopGlow();
    HpIconGlowImage->SetAlpha(0);
    m_normal.Show(true);
    m_fever.Show(false);
    // A BlinkRed that was cut off may have left its colour on the materials.
    HudMoves::Tint(m_normal.materials, {});
    HudMoves::Tint(m_fever.materials, {});
    ShowFaces(false);
}

// ---- On and off the stage

void LauncherController::OnLauncher() {
    BeginMove(true);
}

void LauncherController::OffLauncher() {
    BeginMove(false);
}

void LauncherController::BeginMove(bool isEntry) {
    if (m_isOnStage == isEntry) return;  // or on its way
    m_move.Stop();
    m_isOnStage = isEntry;
    m_move = Move(isEntry ? TargetPosition : DefaultPosition, isEntry);
}

Routine LauncherController::Move(glm::vec3 target, bool isEntry) {
    if (!isEntry) LauncherHpBarGroup->SetAlpha(0);
    // Starts from wherever the launcher is now, so turning back halfway doesn't make it jump.
    glm::vec3 place = RootLauncher->LocalPosition();
    float start = IngameCon->CurrentMusicTime();
    for (float t = 0; t < 1; t = (IngameCon->CurrentMusicTime() - start) / m_entryTime) {
        // Fast at first, then slower: after half of the time it has gone 1 - 0.5 * 0.5 = 0.75 of
        // the way.
        RootLauncher->SetLocalPosition(glm::mix(place, target, 1 - (1 - t) * (1 - t)));
        co_await NextFrame();
    }
    // The loop ends before t = 1 is drawn, so the exact place is set here.
    RootLauncher->SetLocalPosition(target);
    if (isEntry) LauncherHpBarGroup->SetAlpha(1);
}

// ---- Rage

void LauncherController::AddDamage(JudgeType judge) {
    constexpr float WARNING = 0.7f;
    bool isHit = judge == JudgeType::Crazy;
    // Outside the fury only a Crazy strike counts. During it the others drain the gauge, while a
    // Crazy one hurts the launcher but leaves the rage as it is.
    if (!m_isFury && !isHit) return;
    if (isHit) {
        m_iconGlow.Stop();
        m_iconGlow = FlashIcon();
        m_damageAnimCoroutine.Stop();
        m_damageAnimCoroutine = BeHurt();
    }
    if (!m_isFury)
        m_currentRagePoint = std::min(m_currentRagePoint + RAGE_STEP, FULL_RAGE);
    else if (!isHit)
        m_currentRagePoint = std::max(m_currentRagePoint - RAGE_STEP, 0);
    ShowRage();
    // Rage itself watches for the empty gauge, so there is nothing more to decide here during the
    // fury.
    if (m_isFury) return;
    float part = float(m_currentRagePoint) / float(LauncherRagePoint);
    if (part >= 1) {
        // The glow was the warning of a fury to come. Rage lights it again when the fury nears its
        // end.
        StopGlow();
        IngameCon->FeverTime(true);
        m_furyAnimCoroutine.Stop();
        m_furyAnimCoroutine = Rage();
    } else if (part >= WARNING) {
        Glow();
    }
}

void LauncherController::ShowRage() {
    constexpr float EMPTY = 0.12f, SPAN = 0.84f;  // of the picture
    // The picture's ends lie outside the visible gauge, so half the rage fills it to 0.12 + 0.42 =
    // 0.54, and all of it to 0.96.
    LauncherHealthBar->SetFillAmount(EMPTY + SPAN * float(m_currentRagePoint) / float(LauncherRagePoint));
}

void LauncherController::WearGauge(bool isFury) const {
    const std::vector<std::string>& sprites = isFury ? m_furyGaugeSprites : m_normalGaugeSprites;
    // The sprites go by position, and the shorter list sets how many are changed.
    for (size_t i = 0; i < std::min(m_gauge.size(), sprites.size()); ++i) m_gauge[i]->SetSpriteName(sprites[i]);
}

Routine LauncherController::Rage() {
    constexpr float WARNING = 0.3f;
    WearGauge(true);
    // From here on AddDamage drains instead of filling. Nothing is lost by time alone: the loop
    // only looks at what the strikes have left.
    m_isFury = true;
    while (m_currentRagePoint > 0) {
        if (float(m_currentRagePoint) <= WARNING * float(LauncherRagePoint)) Glow();
        co_await NextFrame();
    }
    m_isFury = false;
    IngameCon->FeverTime(false);
    WearGauge(false);
    StopGlow();
}

// ---- Flashes

void LauncherController::Glow() {
    // Rage calls this each frame. Starting again each time would hold the glow at its first, dark
    // step.
    if (!m_gaugeGlow.IsRunning()) m_gaugeGlow = GlowGauge();
}

void LauncherController::StopGlow() {
    m_gaugeGlow.Stop();
    // The stopped routine may have left any brightness behind.
    HpGaugeGlowImage->SetAlpha(0);
}

static constexpr double GLOW_STEP = 0.05;  // seconds

Routine LauncherController::GlowGauge() {
    constexpr std::array ALPHAS = {0.f, 0.2f, 0.4f, 0.6f, 0.8f, 1.f, 1.f, 1.f, 1.f, 0.8f, 0.6f, 0.4f, 0.2f, 0.f};
    // One round of 14 steps takes 0.7 seconds, and goes on until StopGlow.
    for (size_t i = 0;; i = (i + 1) % ALPHAS.size()) {
        HpGaugeGlowImage->SetAlpha(ALPHAS[i]);
        co_await Seconds(GLOW_STEP);
    }
}

Routine LauncherController::FlashIcon() {
    // The last value is 0, so the icon is dark again after the flash.
    for (float alpha : {0.f, 0.5f, 1.f, 1.f, 0.5f, 0.f}) {
        HpIconGlowImage->SetAlpha(alpha);
        co_await Seconds(GLOW_STEP);
    }
}

Routine LauncherController::BeHurt() {
    for (const Look* look : {&m_normal, &m_fever}) look->animator->Play("Shot");
    ShowFaces(true);
    // The hurt face stays as long as the blinking. If SwapModel stops this routine, it puts the
    // normal faces back itself.
    co_await HudMoves::BlinkRed(*this, CurrentLook().materials);
    ShowFaces(false);
}

// ---- The other look

void LauncherController::FeverTexture(bool isOn) {
    m_swap.Stop();
    m_swap = SwapModel(isOn);
}

Routine LauncherController::SwapModel(bool isOn) {
    constexpr float HALF = 0.25f;  // seconds, by the song's clock
    float start = IngameCon->CurrentMusicTime();
    auto turn = [this](float size, float yaw) {
        RootLauncher->SetLocalScale(glm::vec3(size));
        RootLauncher->SetLocalEuler({0, yaw, 0});
    };
    for (float t = 0; t < HALF; t = IngameCon->CurrentMusicTime() - start) {
        // Shrinks to nothing in the first half, so that the models can be exchanged unseen.
        turn(1 - t / HALF, 180 * (1 - t / HALF));
        co_await NextFrame();
    }
    m_normal.Show(!isOn);
    m_fever.Show(isOn);
    // Stopped before the colour is reset, or the blinking could tint the model again.
    m_damageAnimCoroutine.Stop();
    HudMoves::Tint(CurrentLook().materials, {});
    ShowFaces(false);
    for (float t = HALF; t < 2 * HALF; t = IngameCon->CurrentMusicTime() - start) {
        // Grows from 0 to 1 while the yaw goes from 180 to 360 degrees, which is the same as the 0
        // set at the end.
        turn(t / HALF - 1, 180 * t / HALF);
        co_await NextFrame();
    }
    turn(1, 0);
}
