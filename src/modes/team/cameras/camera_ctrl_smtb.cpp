/*
 * Films the show with a fixed camera and, if the option is on and there is one, hands dance times
 * to their own camera.
 */
#include "modes/team/cameras/camera_ctrl_smtb.h"

#include "platform/render/camera.h"
#include "play/stage/cameras/dance_time_camera.h"

REFLECT(CameraCtrl_SMTB, CameraCtrl_Base)

void CameraCtrl_SMTB::SetTeamCount(int TeamCount) {
    // Further back unless there are exactly two teams.
    FixedCam->Object().SetPosition({0, 2.1f, TeamCount == 2 ? -11.8f : -12.5f});
    RefreshCamera();
}

void CameraCtrl_SMTB::StartDanceCamera() {
    if (!IsOptionOn() || !DanceTimeCamScript) return;
    FilmWith(nullptr);
    DanceTimeCamScript->SetEnabled(true);
    DanceTimeCamScript->RestartCamera();
    Announce(DanceTimeCamScript);
}

void CameraCtrl_SMTB::EndDanceCamera() {
    if (IsOptionOn()) FilmWith(FixedCam);
}
