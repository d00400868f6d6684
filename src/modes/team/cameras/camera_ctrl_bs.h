#pragma once
#include "modes/team/cameras/camera_ctrl_ts.h"
#include "platform/render/camera.h"
#include "room/room_types.h"

// What the directors of both styles do around a bomb: a camera for the opening, one for each team, one for the ending.
template <class Director>
class BombCameras : public Director {
public:
    void OnStart() override;

    void OpeningCam(bool active) override { this->FilmWith(active ? m_OpeningCam : this->UsualCamera()); }
    void EndingCam() override;
    void StartDanceCamera() override;
    void EndDanceCamera() override;

protected:
    void TeamCam(TEAM team);
    std::vector<Ref<Camera>> Cameras() const override;

    Ref<Camera> m_OpeningCam, m_EndingCam, m_TeamACam, m_TeamBCam;
    TEAM m_NowTeam = TEAM::NONE;  // that has the bomb
};

class CameraCtrl_BS_Classic : public BombCameras<CameraCtrl_TS> {
    COMPONENT(CameraCtrl_BS_Classic)
};

class CameraCtrl_BS_Bubble : public BombCameras<CameraCtrl_TS_Bubble> {
    COMPONENT(CameraCtrl_BS_Bubble)
public:
    void OnFixedCamera(bool) override {}  // the team's camera films the missions
};
