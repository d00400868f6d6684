#pragma once
#include "modes/team/cameras/camera_ctrl_ts.h"

// Films a duel in either style: once the missions have begun, always both dancers.
class CameraCtrl_DanceFighter : public CameraCtrl_TS {
    COMPONENT(CameraCtrl_DanceFighter)
public:
    void OnFixedCamera(bool isActive) override { SetFixedCam(); }
    void StartDanceCamera() override;
    void EndingCam() override;

protected:
    void LoserTeam(TEAM) override {}
    std::vector<Ref<Camera>> Cameras() const override { return {FixedCam, DefaultCam, m_EndingCam}; }

private:
    Ref<Camera> m_EndingCam;
};
