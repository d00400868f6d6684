/*
 * Films from a fixed top view or from behind a target, and glides between the two. The public
 * calls mostly set targets and flags; OnLateFrame does the moving, first drawing m_tfCharacterView
 * after the target and then bringing the camera to the view in use. Darkness runs apart from this:
 * ShowBlind plays a tween forward, HideBlind plays it back, and Brighten switches it off at the
 * end.
 */
#include "games/board/dice/camera_ctrl_rps.h"

#include "platform/render/camera.h"
#include "platform/scene/motion.h"
#include "platform/scene/time.h"
#include "platform/ui/tweens.h"

REFLECT(CameraCtrl_RPS, Component,
        FIELDS(m_cameraChar, m_cameraEnding, m_tweenBlind, m_tfCharacterView, m_viewHeight, m_viewLenght,
               m_targetMoveSmoothTime))

static glm::vec3 SmoothDamp(glm::vec3 from, glm::vec3 to, glm::vec3& velocity, float smoothTime) {
    constexpr float NO_LIMIT = 1e9f;
    // The velocity belongs to the caller and has to last from frame to frame, or the movement
    // would start from rest each time.
    for (int axis = 0; axis < 3; ++axis)
        from[axis] = SmoothDamp(from[axis], to[axis], velocity[axis], smoothTime, NO_LIMIT, Time::Delta());
    return from;
}

void CameraCtrl_RPS::OnCreate() {
    // There is no target yet, so the view is placed as if one stood at the origin.
    m_tfCharacterView->SetPosition(glm::vec3(0, m_viewHeight, 0) - m_tfCharacterView->Forward() * m_viewLenght);
    ResetCaemra();
}

glm::vec3 CameraCtrl_RPS::BehindTarget() const {
    return m_tfTarget->Position() + glm::vec3(0, m_viewHeight, 0) - m_tfCharacterView->Forward() * m_viewLenght;
}

// ---- Views

void CameraCtrl_RPS::SetTopViewTransform(Ref<SceneObject> place) {
    m_tfTopView = place;
    m_isCharacterView = false;
    m_cameraChar->Object().SetPosition(place->Position());
    // Set here because OnLateFrame copies only the position while no change of view is running.
    m_cameraChar->Object().SetRotation(place->Rotation());
}

void CameraCtrl_RPS::ChangeViwe() {
    // The view from behind needs somebody to follow, so without a target the camera stays above.
    if (!m_isCharacterView && !m_tfTarget) return;
    m_isCharacterView = !m_isCharacterView;
    m_isChangeView = true;
}

// A change that is on its way comes first, unless who it led to has gone.
void CameraCtrl_RPS::ChangeTarget(Ref<SceneObject> target) {
    if (!target || (m_isChangeTarget && m_tfTarget)) return;
    m_tfTarget = target;
    m_isChangeTarget = true;
}

void CameraCtrl_RPS::OnLateFrame() {
    constexpr float ARRIVED = 0.1f, STILL = 1e-5f;
    if (m_tfTarget) {
        glm::vec3 goal = BehindTarget();
        m_tfCharacterView->SetPosition(
            SmoothDamp(m_tfCharacterView->Position(), goal, m_followVelocity, m_targetMoveSmoothTime));
        // Close enough for ChangeTarget to accept the next one; the view goes on following this
        // one.
        if (glm::distance(m_tfCharacterView->Position(), goal) < ARRIVED) m_isChangeTarget = false;
    }
    Ref<SceneObject> view = m_isCharacterView ? m_tfCharacterView : m_tfTopView;
    if (!view) return;
    SceneObject& camera = m_cameraChar->Object();
    if (!m_isChangeView) return camera.SetPosition(view->Position());
    camera.SetPosition(SmoothDamp(camera.Position(), view->Position(), m_cameraVelocity, m_targetMoveSmoothTime));
    camera.SetEuler(SmoothDamp(camera.Euler(), view->Euler(), m_turnVelocity, m_targetMoveSmoothTime));
    // Arrival is judged by the camera's speed alone. The turn may still be a little short then, so
    // the rotation is set exactly below.
    if (glm::length(m_cameraVelocity) >= STILL) return;
    m_isChangeView = false;
    camera.SetRotation(view->Rotation());
}

// ---- Darkness

void CameraCtrl_RPS::ShowBlind() {
    // A Brighten still waiting from HideBlind would see the tween back at its beginning and switch
    // the new darkness off.
    m_brighten.Stop();
    m_cameraEnding->Object().SetActive(true);
    m_tweenBlind->Object().SetActive(true);
    m_tweenBlind->SetEnabled(true);
    m_tweenBlind->ResetToBeginning();
    m_tweenBlind->PlayForward();
}

void CameraCtrl_RPS::HideBlind() {
    m_tweenBlind->PlayReverse();
    m_brighten = Brighten();
}

Routine CameraCtrl_RPS::Brighten() {
    co_await Until([this] { return m_tweenBlind->Factor() <= 0; });
    ResetCaemra();
}

void CameraCtrl_RPS::ResetCaemra() {
    m_brighten.Stop();
    m_cameraEnding->Object().SetActive(false);
    m_tweenBlind->Object().SetActive(false);
}
