/*
 * Animates sprites with tweens that are set up once and then replayed on demand. The two sprite
 * components each add disabled tweens to their own object in OnCreate, and their Reset puts the
 * object into its state before playing. J5W_GuiController gathers the sprites below it and runs
 * them in order: the scale sprites one after another, then a pause, then the jumping ones
 * together. It relies on each sprite's Length to know how long to wait.
 */
#include "play/result/sprite_tweens.h"

#include "platform/template/templates.h"
#include "platform/ui/button.h"
#include "platform/ui/tweens.h"

REFLECT(J5W_ScaleSprite, Component, FIELDS(Type, ToUp, Duration, Delay, CustomFrame), METHODS(Reset, OnScaleSprite))
REFLECT(J5W_SpineJumpSprite, Component, FIELDS(Duration, Delay, Height, SpineFrame, JumpFrame),
        METHODS(Reset, OnSpineJumpSprite))
REFLECT(J5W_GuiController, Component, FIELDS(Delay), METHODS(Run))

namespace {
Curve CurveOfKeys(const std::vector<glm::vec4>& keys) {
    Curve curve;
    for (glm::vec4 key : keys) curve.keys.push_back({key.x, key.y, key.z, key.w});
    return curve;
}

template <class Kind>
Kind& AddRestingTween(SceneObject& object) {
    Kind& tween = object.Add<Kind>();
    // Disabled, so that it doesn't play before PlayAnew enables it.
    tween.SetEnabled(false);
    return tween;
}

void SetSpan(ValueTween<glm::vec3>& tween, glm::vec3 from, glm::vec3 to, float delay, float duration) {
    tween.SetFrom(from);
    tween.SetTo(to);
    tween.SetDelay(delay);
    tween.SetDuration(duration);
}

void PlayAnew(Tween& tween) {
    // Rewinding comes first, so that a tween that has already finished plays again from its start.
    tween.ResetToBeginning();
    tween.SetEnabled(true);
}
}  // namespace

void J5W_ScaleSprite::OnCreate() {
    m_scale = AddRestingTween<TweenScale>(Object());
    SetScaleType();
}

void J5W_ScaleSprite::SetScaleType() {
    m_scale->SetMethod(Tween::Method(Type));  // Custom is Linear, and the others are numbered alike
    if (Type == ScaleType::Custom) m_scale->SetCurve(CurveOfKeys(CustomFrame));
    // ToUp grows the sprite from 0 to 1, and otherwise it shrinks from 1 to 0. Reset reads From,
    // so the span must be set before it.
    SetSpan(*m_scale, glm::vec3(ToUp ? 0 : 1), glm::vec3(ToUp ? 1 : 0), Delay, Duration);
    Reset();
}

void J5W_ScaleSprite::Reset() {
    Object().SetLocalScale(m_scale->From());
}

void J5W_ScaleSprite::OnScaleSprite() {
    PlayAnew(*m_scale);
}

void J5W_ScaleSprite::EndScaleSprite() {
    Object().SetLocalScale(m_scale->To());
}

void J5W_SpineJumpSprite::OnCreate() {
    m_position = AddRestingTween<TweenPosition>(Object());
    m_scale = AddRestingTween<TweenScale>(Object());
    SetSpineJumpType();
}

void J5W_SpineJumpSprite::SetSpineJumpType() {
    m_scale->SetCurve(CurveOfKeys(SpineFrame));
    // Going from 1 to -1 in x turns the sprite: a curve value of 0.5 gives a width of 0, and 1
    // gives its mirror image.
    SetSpan(*m_scale, {1, 1, 1}, {-1, 1, 1}, Delay, Duration);
    m_position->SetCurve(CurveOfKeys(JumpFrame));
    // The jump starts from where the object is now. If it is moved later, this must run again, and
    // not in the middle of a jump, or the height reached becomes the new ground.
    glm::vec3 place = Object().LocalPosition();
    SetSpan(*m_position, place, place + glm::vec3(0, Height, 0), Delay, Duration);
    Reset();
}

void J5W_SpineJumpSprite::Reset() {
    Object().SetLocalScale(glm::vec3(0));
}

void J5W_SpineJumpSprite::OnSpineJumpSprite() {
    PlayAnew(*m_scale);
    PlayAnew(*m_position);
}

void J5W_GuiController::OnStart() {
    // Gathered once: sprites added below the object later aren't played.
    m_scaleSprites = Object().GetAllInChildren<J5W_ScaleSprite>();
    m_spineJumpSprites = Object().GetAllInChildren<J5W_SpineJumpSprite>();
    if (Ref<SceneObject> button = Templates::Create("Prefab/TweenRunButton", Object()))
        button->Get<Button>()->ClickHandlers().Add(this, [this] { Run(); });
}

void J5W_GuiController::Run() {
    // A click during a run is ignored, so two runs never drive the same tweens.
    if (m_runningCoroutine) return;
    for (Ref<J5W_ScaleSprite> sprite : m_scaleSprites) sprite->Reset();
    for (Ref<J5W_SpineJumpSprite> sprite : m_spineJumpSprites) sprite->Reset();
    Co_WaitForScale();
}

Routine J5W_GuiController::Co_WaitForScale() {
    m_runningCoroutine = true;
    for (Ref<J5W_ScaleSprite> sprite : m_scaleSprites) {
        sprite->OnScaleSprite();
        // Pops of 0.3 and 0.5 seconds and a Delay of 0.2 let the jumps start after 1 second.
        co_await Seconds(sprite->Length());
    }
    co_await Seconds(Delay);
    for (Ref<J5W_SpineJumpSprite> sprite : m_spineJumpSprites) sprite->OnSpineJumpSprite();
    // Only the first jump's length is waited for before another run is allowed.
    if (!m_spineJumpSprites.empty()) co_await Seconds(m_spineJumpSprites.front()->Length());
    m_runningCoroutine = false;
}
