#pragma once
#include "play/stage/cameras/camera_ctrl_base.h"

// What the directors of both styles share: the fixed camera's turn, and the three cameras of a duel.
class CameraCtrl_Style : public CameraCtrl_Base {
    COMPONENT(CameraCtrl_Style)
public:
    void RankCamera(FIGURE leftFigure, FIGURE rightFigure) override;
    void StartCamera() override;
    void StartDanceCamera() override;
    void ResultCamera() override;
    void OnFixedCamera(bool isActive) override;

protected:
    virtual void PlayOpening() {}
    void OpenOnDefaultCamera(int dummyCount);

    Ref<SceneObject> RankingLeftCam, RankingRightCam, RankingResultCam;

private:
    bool IsFilmingShow() const;
    void SetDuelCamerasActive(bool isActive);
};
