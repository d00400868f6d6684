/*
 * Switches a camera between animated flights, rest and shaking. OnCreate stores the place and view
 * to which StandStill returns. Fly ends a shake first, and Shake ends a flight first, so the two
 * don't overlap.
 */
#include "modes/boss/boss_camera.h"

#include "events/event_hub.h"
#include "platform/stage/animator.h"
#include "platform/stage/camera_effect.h"

REFLECT(BossCamera, Component)

void BossCamera::OnCreate() {
    m_moves = Object().Get<Animator>();
    m_moves->SetEnabled(false);
    m_place = Object().Position();
    m_view = Object().Rotation();
}

void BossCamera::Announce() {
    EventHub::ChangeCamera(&Object());
}

float BossCamera::Fly(const std::string& move) {
    StopShaking();
    m_moves->SetEnabled(true);
    m_moves->Play(move);
    return m_moves->CurrentState().length;
}

void BossCamera::StandStill() {
    // An enabled animator marks a flight. Without one the camera isn't put back, which leaves a
    // running shake undisturbed.
    if (!m_moves->IsEnabled()) return;
    m_moves->SetEnabled(false);
    Object().SetPosition(m_place);
    Object().SetRotation(m_view);
}

void BossCamera::Shake() {
    constexpr float RADIUS = 0.3f, SECONDS = 0.6f;
    StandStill();
    Object().Get<ScreenShake>()->Shake(RADIUS, SECONDS);
}

void BossCamera::StopShaking() {
    Object().Get<ScreenShake>()->Stop();
}

bool BossCamera::IsShaking() const {
    return Object().Get<ScreenShake>()->IsShaking();
}
