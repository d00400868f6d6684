/*
 * Switches the stage between a fixed, a moving and a dance camera, and announces the camera that
 * takes over through EventHub. OnCreate decides what exists: with the option off, the moving and
 * dance cameras are destroyed and their references emptied. Later calls therefore ask IsMoving or
 * test for null before they touch them. Modes build on this with FilmWith, PlayMove and
 * PlaceFixedCamera.
 */
#include "play/stage/cameras/camera_ctrl_base.h"

#include "avatar/model/player_info.h"
#include "events/event_hub.h"
#include "platform/render/camera.h"
#include "platform/scene/scene.h"
#include "platform/stage/animator.h"
#include "play/stage/cameras/dance_time_camera.h"
#include "play/stage/dancers/char_manager_ingame.h"

REFLECT(CameraCtrl_Base, Component, FIELDS(FixedCam, DefaultCam, DanceTimeCam, DanceTimeCamScript))

bool CameraCtrl_Base::IsOptionOn() {
    return PlayerInfo::Inst()->m_OnCamera;
}

void CameraCtrl_Base::Announce(Ref<Component> camera) {
    EventHub::ChangeCamera(&camera->Object());
}

void CameraCtrl_Base::OnCreate() {
    FixedCam->SetFieldOfView(20);
    if (IsOptionOn()) {
        if (DefaultCam) m_defaultCam_animator = DefaultCam->Object().GetInParents<Animator>();
        if (DanceTimeCamScript) DanceTimeCamScript->SetDanceCamPosition(m_danceCamPos);
        return;
    }
    m_onFixedCam = true;
    // The reference is emptied as the object goes, so IsMoving stays false even if the player
    // turns the option on later.
    if (DefaultCam) Scene::Destroy(&std::exchange(DefaultCam, nullptr)->Object());
    if (DanceTimeCamScript) Scene::Destroy(&std::exchange(DanceTimeCamScript, nullptr)->Object());
    Announce(FixedCam);
}

void CameraCtrl_Base::PlaceFixedCamera(int dummyCount) {
    struct Place {
        float z, pitch;
    };
    constexpr Place BY_DANCERS[] = {{-8.8f, 2.3f}, {-8.9f, 2.2f}, {-9, 1.9f},
                                    {-9.2f, 1.9f}, {-10, 1.8f},   {-10.7f, 1.8f}};
    // The single layout stands for two dancers. More dancers put the camera farther back: three
    // give z -9 and pitch 1.9, six give -10.7 and 1.8. Any other count, such as 0, leaves it where
    // it is.
    int dancers = dummyCount == CharManager_Ingame::SINGLE_LAYOUT ? 2 : dummyCount;
    if (dancers < 1 || dancers > int(std::size(BY_DANCERS))) return;
    auto [z, pitch] = BY_DANCERS[dancers - 1];
    FixedCam->Object().SetPosition({0, 1.6f, z});
    FixedCam->Object().SetEuler({pitch, 0, 0});
}

void CameraCtrl_Base::FixedCamera() {
    m_onFixedCam = true;
    EnableDefaultCamera(false);
    if (!FixedCam) return;
    FixedCam->SetEnabled(true);
    FixedCam->Object().SetActive(true);
    PlaceFixedCamera(6);
    Announce(FixedCam);
}

void CameraCtrl_Base::RefreshCamera() {
    Announce(FixedCam);
}

void CameraCtrl_Base::SetCamSpeed(float speed) {
    if (!IsMoving()) return;
    CameraSpeed = speed;
    m_defaultCam_animator->SetSpeed(speed);
}

void CameraCtrl_Base::PlayMove(const std::string& state) {
    // There is no check here: callers ask IsMoving first, since the animator is looked up only
    // when the option is on at the creation.
    m_defaultCam_animator->Play(state);
}

void CameraCtrl_Base::StartDanceCamera() {
    // Once a mode has gone to its closing camera, a dance time must not take the picture from it.
    // EndDanceCamera keeps the same rule, or it would bring the default camera back.
    if (!IsMoving() || m_isEndCam || !DanceTimeCamScript) return;
    EnableDefaultCamera(false);
    DanceTimeCamScript->SetEnabled(true);
    DanceTimeCamScript->RestartCamera();
    Announce(DanceTimeCamScript);
}

void CameraCtrl_Base::EndDanceCamera() {
    if (!IsMoving() || m_isEndCam || !DanceTimeCamScript) return;
    DanceTimeCamScript->PauseCamera();
    DanceTimeCamScript->SetEnabled(false);
    EnableDefaultCamera(true);
    Announce(DefaultCam);
}

void CameraCtrl_Base::FilmWith(Ref<Camera> chosen) {
    if (DanceTimeCamScript) {
        DanceTimeCamScript->PauseCamera();
        DanceTimeCamScript->SetEnabled(false);
    }
    for (const Ref<Camera>& camera : Cameras()) {
        if (!camera) continue;
        // The chosen camera's object may have been switched off, and enabling the camera alone
        // would not be enough. The others are only disabled. With null as the choice they all go
        // dark and nothing is announced.
        if (camera == chosen) camera->Object().SetActive(true);
        camera->SetEnabled(camera == chosen);
    }
    if (chosen) Announce(chosen);
}

void CameraCtrl_Base::TakeResultShot() {
    FilmWith(FixedCam);
    FixedCam->Object().SetPosition({0, 0.95f, -3.9f});
    FixedCam->Object().SetEuler({0, 0, 0});
    FixedCam->SetFieldOfView(38);
    // Clearing only the depth keeps the colours already drawn behind the winners.
    FixedCam->SetClear(Camera::Clear::DepthOnly);
}

void CameraCtrl_Base::EnableDefaultCamera(bool isEnabled) {
    if (DefaultCam) DefaultCam->SetEnabled(isEnabled);
}

void CameraCtrl_Base::EnableDanceTimeCamera(bool isEnabled) {
    if (DanceTimeCam) DanceTimeCam->SetEnabled(isEnabled);
}
