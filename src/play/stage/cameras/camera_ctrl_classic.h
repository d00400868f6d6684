#pragma once
#include "play/stage/cameras/camera_ctrl_style.h"
#include "play/stage/cameras/close_up.h"

// Cuts to another move after each mission, and to the player alone in a fever.
class CameraCtrl_Classic : public CameraCtrl_Style {
    COMPONENT(CameraCtrl_Classic)
public:
    void OnStart() override;
    void OnLateFrame() override { m_closeUp.Follow(); }

    void DefaultCamera(int userCount) override;
    void FeverCamera(int slot, bool isFeverTime, Ref<SceneObject> tr) override;
    void PlayIngameCam() override;
    void LongCam_Start() override;
    void LongCam_End() override;

protected:
    void PlayOpening() override;

    int m_IngameCam_Min = 1, m_IngameCam_Max = 10, m_IngameCam_Count = 1;

private:
    void EndFever();

    CloseUp m_closeUp;
};
