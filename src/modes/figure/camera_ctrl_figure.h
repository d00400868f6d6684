#pragma once
#include "play/stage/cameras/camera_ctrl_base.h"

// Films a song on ice: the intro from a crane, the song from one place, and the podium.
class CameraCtrl_Figure : public CameraCtrl_Base {
    COMPONENT(CameraCtrl_Figure)
public:
    void OnCreate() override { FilmWith(IsOptionOn() ? IntroCamera : FixedCam); }
    void SetCamSpeed(float) override {}
    void StartCamera() override { FilmWith(FixedCam); }
    void ResultCamera() override { FilmWith(result_Cam); }

protected:
    std::vector<Ref<Camera>> Cameras() const override { return {FixedCam, IntroCamera, result_Cam}; }

private:
    Ref<Camera> IntroCamera, result_Cam;
};
