/*
 * Owns the cameras of a fight and passes orders on to them. The fight camera is made in OnCreate
 * and must exist before the other calls, which use it unchecked; the second one is made only by
 * Win. Both are destroyed together with this component.
 */
#include "modes/explorer/match/explorer_camera_manager.h"

#include "events/event_hub.h"
#include "modes/boss/boss_camera.h"
#include "platform/scene/scene.h"
#include "platform/stage/camera_effect.h"
#include "platform/template/templates.h"

REFLECT(Explorer_CameraManager, Component)

void Explorer_CameraManager::OnCreate() {
    m_monsterCamera = Templates::Create("Camera/M_S_Camera_Monster")->Get<BossCamera>();
}

void Explorer_CameraManager::OnDestroy() {
    if (m_monsterCamera) Scene::Destroy(&m_monsterCamera->Object());
    Scene::Destroy(m_monsterWinCameraObj);
}

void Explorer_CameraManager::Intro() {
    m_monsterCamera->Announce();
    m_monsterCamera->Fly("Start");
}

void Explorer_CameraManager::IngamePosition() {
    m_monsterCamera->StandStill();
}

void Explorer_CameraManager::Shake() {
    m_monsterCamera->Shake();
}

void Explorer_CameraManager::Win() {
    m_monsterWinCameraObj = Templates::Create("Camera/M_S_Camera_Monster_win");
    // Tells the listeners which camera is now in use.
    EventHub::ChangeCamera(m_monsterWinCameraObj.Get());
}

void Explorer_CameraManager::Lose() {
    // A shake from the last hit may still be running when the fight is lost.
    m_monsterCamera->StopShaking();
    IngamePosition();
    m_monsterCamera->Object().Add<GrayscaleEffect>();
}
