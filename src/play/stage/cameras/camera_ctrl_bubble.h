#pragma once
#include "play/stage/cameras/camera_ctrl_style.h"

// Holds still while there are notes to touch, and moves between them.
class CameraCtrl_Bubble : public CameraCtrl_Style {
    COMPONENT(CameraCtrl_Bubble)
public:
    void OnStart() override;
    void DefaultCamera(int userCount) override;
    void RankCamera(FIGURE leftFigure, FIGURE rightFigure) override;
    void ResultCamera() override;

protected:
    void PlayOpening() override;

private:
    void PauseDanceCamera();
};
