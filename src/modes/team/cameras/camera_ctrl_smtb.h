#pragma once
#include "play/stage/cameras/camera_ctrl_base.h"

// Films a show of two or three teams: all of them, and the leaders in a dance time.
class CameraCtrl_SMTB : public CameraCtrl_Base {
    COMPONENT(CameraCtrl_SMTB)
public:
    void SetTeamCount(int TeamCount);
    void StartCamera() override { RefreshCamera(); }
    void StartDanceCamera() override;
    void EndDanceCamera() override;
    void ResultCamera() override { TakeResultShot(); }
};
