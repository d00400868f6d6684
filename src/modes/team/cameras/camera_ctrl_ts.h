#pragma once
#include "play/stage/cameras/camera_ctrl_classic.h"

enum class TEAM : int;

// Films two teams in the Classic style, and after a round those who have lost it.
class CameraCtrl_TS : public CameraCtrl_Classic {
    COMPONENT(CameraCtrl_TS)
public:
    void OnStart() override;

    void DefaultCamera(int userCount) override;
    void StartCamera() override;
    void ResultCamera() override;
    void CameraPlay();
    void EndCamera() override;  // no show and no losers from then on

protected:
    virtual void LoserTeam(TEAM team);
    virtual void NewRound(bool nextMission);
    void SetDefaultCam();
    void SetFixedCam();

private:
    Routine FilmLosers(glm::vec3 place, glm::vec3 turn);
    void ReturnFromLosers();

    float Default_FOV = 35;
    Routine m_losers;
};

// The same in the Bubble style, where the camera holds still while there are notes to touch.
class CameraCtrl_TS_Bubble : public CameraCtrl_Base {
    COMPONENT(CameraCtrl_TS_Bubble)
public:
    void OnCreate() override;
    void OnStart() override;

    void DefaultCamera(int userCount) override;
    void StartCamera() override;
    void ResultCamera() override;
    void OnFixedCamera(bool isActive) override;

protected:
    void PlayDefaultCam();
};
