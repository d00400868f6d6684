/*
 * Runs the moving camera through a numbered series of moves and lends the picture to the fixed
 * camera for a fever's close-up. DefaultCamera starts the series and PlayIngameCam steps through
 * it. FeverCamera and EndFever belong together: the second gives back what the first has taken.
 */
#include "play/stage/cameras/camera_ctrl_classic.h"

#include "avatar/model/player_info.h"
#include "platform/device/chance.h"
#include "platform/render/camera.h"
#include "play/stage/dancers/char_manager_ingame.h"

REFLECT(CameraCtrl_Classic, CameraCtrl_Style)

static int LayoutOnStage() {
    Ref<CharManager_Ingame> dancers = CharManager_Ingame::Find();
    // 0 is no layout that PlaceFixedCamera knows, so without dancers the camera stays put.
    return dancers ? dancers->DummyCount : 0;
}

void CameraCtrl_Classic::OnStart() {
    if (IsMoving()) return OpenOnDefaultCamera(LayoutOnStage());
    PlaceFixedCamera(LayoutOnStage());
    Announce(FixedCam);
}

void CameraCtrl_Classic::DefaultCamera(int) {
    if (!IsMoving()) return;
    m_IngameCam_Count = m_IngameCam_Min = 1;
    m_IngameCam_Max = 10;
    DefaultCam->SetFieldOfView(30);
}

void CameraCtrl_Classic::PlayOpening() {
    PlayMove("M_S_Camera_Ingame_start1");
}

void CameraCtrl_Classic::PlayIngameCam() {
    if (!IsMoving()) return;
    DefaultCam->SetFieldOfView(30);
    PlayMove(fmt::format("M_S_Camera_Ingame_ani{}", m_IngameCam_Count));
    // Steps on after playing and wraps at the end: after move 10 comes move 1 again.
    m_IngameCam_Count = m_IngameCam_Count == m_IngameCam_Max ? m_IngameCam_Min : m_IngameCam_Count + 1;
}

void CameraCtrl_Classic::LongCam_Start() {
    if (!IsMoving()) return;
    DefaultCam->SetFieldOfView(33);
    PlayMove(fmt::format("M_S_Camera_Ingame_start{}", Chance::Cosmetic().Int(1, 4)));
}

void CameraCtrl_Classic::LongCam_End() {
    if (IsMoving()) PlayMove("M_S_Camera_Ingame_end");
}

void CameraCtrl_Classic::FeverCamera(int, bool isFeverTime, Ref<SceneObject> tr) {
    if (!isFeverTime) return EndFever();
    // Only the first call of a fever switches cameras; further ones just begin the close-up anew
    // on their target.
    if (!std::exchange(m_onFeverMode, true) && IsMoving()) {
        EnableDefaultCamera(false);
        FixedCam->Object().SetActive(true);
        Announce(FixedCam);
    }
    m_closeUp.Begin(FixedCam->Object(), tr, PlayerInfo::Inst()->m_Figure);
}

void CameraCtrl_Classic::EndFever() {
    m_onFeverMode = false;
    m_closeUp.End();
    if (!IsMoving()) return PlaceFixedCamera(LayoutOnStage());
    FixedCam->Object().SetActive(false);
    // The fixed camera's object is put away in any case, but the closing camera keeps the picture.
    if (m_isEndCam) return;
    EnableDefaultCamera(true);
    Announce(DefaultCam);
}
