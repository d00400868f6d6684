/*
 * Films a show by playing numbered animator states one after another while turning the camera to
 * the spotlight's target. RestartCamera and PauseCamera switch the camera and its animator but not
 * this component, which must be enabled on its own for OnLateFrame to change shots. A change goes
 * through ChageState, which picks the number, sets the mount and plays the state.
 */
#include "play/stage/cameras/dance_time_camera.h"

#include "events/event_hub.h"
#include "platform/device/chance.h"
#include "platform/render/camera.h"
#include "platform/scene/scene.h"
#include "platform/stage/animator.h"
#include "play/stage/light/spotlight_manager.h"

REFLECT(DanceTimeCamera, Component, FIELDS(LimitIndex, CameraIndexList, CameraName))

static constexpr int LOW_SHOT = 2;  // it goes lower still for a kid

void DanceTimeCamera::OnCreate() {
    m_danceCamera = Object().Get<Camera>();
    m_danceCameraAnimator = Object().Get<Animator>();
    m_danceCamera->SetEnabled(false);
    if (!SpotlightManager::Inst()) return Scene::Destroy(&Object());
    m_targetTF = SpotlightManager::Inst()->GetTargetTransform();
    // One less than the number drawn, because ChageState counts up before it plays: 3 is kept as
    // 2, which then steps to 3 if LimitIndex allows it.
    if (!CameraIndexList.empty())
        m_stateIndex = CameraIndexList[size_t(Chance::Cosmetic().Int(0, int(CameraIndexList.size())))] - 1;
    EventHub::OnSetFOV.Add(this, &DanceTimeCamera::SetFOV);
    EventHub::OnSetKid.Add(this, &DanceTimeCamera::SetKid);
    PauseCamera();
    SetEnabled(false);
}

void DanceTimeCamera::OnLateFrame() {
    if (m_targetTF) Object().LookAt(m_targetTF->Position());
    // The cut comes at nine tenths of a shot, before its state runs out.
    if (m_danceCameraAnimator->CurrentState().time < 0.9f) return;
    ChageState();
    // The mount has moved already: this frame belongs to the new shot.
    m_danceCameraAnimator->Advance(0);
    if (m_targetTF) Object().LookAt(m_targetTF->Position());
}

void DanceTimeCamera::RestartCamera() {
    m_danceCamera->SetEnabled(true);
    m_danceCameraAnimator->SetEnabled(true);
    ChageState();
}

void DanceTimeCamera::PauseCamera() {
    m_danceCameraAnimator->SetEnabled(false);
    m_danceCamera->SetEnabled(false);
}

void DanceTimeCamera::ChageState() {
    // With a limit of 3 the shots run 1, 2, 3, 1; the number must be settled before PlaceMount,
    // which reads it.
    m_stateIndex = m_stateIndex < LimitIndex ? m_stateIndex + 1 : 1;
    PlaceMount();
    m_danceCameraAnimator->Play(fmt::format("{}{}", CameraName, m_stateIndex));
}

void DanceTimeCamera::PlaceMount() {
    float lowered = m_isKid && m_stateIndex == LOW_SHOT ? 0.05f : 0;
    Object().Parent()->SetLocalPosition(m_danceCamPos - glm::vec3(0, lowered, 0));
}

void DanceTimeCamera::SetFOV(int fov) {
    m_danceCamera->SetFieldOfView(float(fov));
}

void DanceTimeCamera::SetKid(bool isKid) {
    // The flag is kept in either case; the mount moves at once only in the low shot, since the
    // others don't depend on it.
    if (std::exchange(m_isKid, isKid) != isKid && m_stateIndex == LOW_SHOT) PlaceMount();
}
