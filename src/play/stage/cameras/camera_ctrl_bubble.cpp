/*
 * Sets up the cameras from the dancers' layout and makes sure that the dance camera rests before a
 * rank or result shot. OnStart needs CharManager_Ingame and leaves everything alone without it.
 * The shots themselves come from CameraCtrl_Style.
 */
#include "play/stage/cameras/camera_ctrl_bubble.h"

#include "app/scene_manager.h"
#include "platform/device/chance.h"
#include "platform/render/camera.h"
#include "play/loop/loop_rules.h"
#include "play/stage/cameras/dance_time_camera.h"
#include "play/stage/dancers/char_manager_ingame.h"

REFLECT(CameraCtrl_Bubble, CameraCtrl_Style)

void CameraCtrl_Bubble::OnStart() {
    Ref<CharManager_Ingame> dancers = CharManager_Ingame::Find();
    if (!dancers) return;
    // The fixed camera is placed even when the moving one films, so it is ready when a shot turns
    // to it.
    PlaceFixedCamera(dancers->DummyCount);
    if (!IsMoving()) return;
    // A duel's show is danced in the middle, any other on the top spot.
    bool isDuel = HasShadowPlayer() || LoopRules::Of(GAMEMODE(SceneManager::GameMode())).isDuel;
    if (!isDuel) m_danceCamPos = dancers->GetTopUserPos() + glm::vec3(0.1f, 0, 0);
    // OnCreate has already passed on the default position; this replaces it once the top spot is
    // known, before the opening starts.
    if (DanceTimeCamScript) DanceTimeCamScript->SetDanceCamPosition(m_danceCamPos);
    OpenOnDefaultCamera(dancers->DummyCount);
}

void CameraCtrl_Bubble::DefaultCamera(int userCount) {
    if (IsMoving() && userCount >= 1 && userCount <= 6) DefaultCam->SetFieldOfView(userCount <= 4 ? 30 : 32);
}

void CameraCtrl_Bubble::PlayOpening() {
    PlayMove(fmt::format("M_S_Camera_Bubble_ani{}", Chance::Cosmetic().Int(1, 5)));
}

void CameraCtrl_Bubble::RankCamera(FIGURE leftFigure, FIGURE rightFigure) {
    PauseDanceCamera();
    CameraCtrl_Style::RankCamera(leftFigure, rightFigure);
}

void CameraCtrl_Bubble::ResultCamera() {
    EndDanceCamera();
    // CameraCtrl_Base::EndDanceCamera does nothing once m_isEndCam is set, so the pause is asked
    // for separately.
    PauseDanceCamera();
    CameraCtrl_Style::ResultCamera();
}

void CameraCtrl_Bubble::PauseDanceCamera() {
    if (IsMoving() && DanceTimeCamScript) DanceTimeCamScript->PauseCamera();
}
