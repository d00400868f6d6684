/*
 * Adds shots for the opening, each team and the ending to whichever director the template is
 * given. An event names the team to film; a dance time leaves that team's camera and afterwards
 * returns to it. Base members need `this->`, as the base depends on the template parameter.
 */
#include "modes/team/cameras/camera_ctrl_bs.h"

#include "events/event_hub.h"

REFLECT(CameraCtrl_BS_Classic, CameraCtrl_TS, FIELDS(m_OpeningCam, m_EndingCam, m_TeamACam, m_TeamBCam))
REFLECT(CameraCtrl_BS_Bubble, CameraCtrl_TS_Bubble, FIELDS(m_OpeningCam, m_EndingCam, m_TeamACam, m_TeamBCam))

template <class Director>
void BombCameras<Director>::OnStart() {
    Director::OnStart();
    EventHub::OnChangeTeamCamera.Add(this, &BombCameras::TeamCam);
}

template <class Director>
std::vector<Ref<Camera>> BombCameras<Director>::Cameras() const {
    return {this->FixedCam, this->DefaultCam, m_OpeningCam, m_EndingCam, m_TeamACam, m_TeamBCam};
}

template <class Director>
void BombCameras<Director>::TeamCam(TEAM team) {
    // Remembered for EndDanceCamera. With neither team the current shot stays.
    m_NowTeam = team;
    if (team == TEAM::TEAM_A) this->FilmWith(m_TeamACam);
    if (team == TEAM::TEAM_B) this->FilmWith(m_TeamBCam);
}

template <class Director>
void BombCameras<Director>::EndingCam() {
    EventHub::HideNameTag(true);
    this->FilmWith(m_EndingCam);
}

template <class Director>
void BombCameras<Director>::StartDanceCamera() {
    if (this->m_isEndCam) return;
    if (!this->IsMoving()) return this->FilmWith(this->FixedCam);
    this->FilmWith(nullptr);
    Director::StartDanceCamera();
}

template <class Director>
void BombCameras<Director>::EndDanceCamera() {
    // Anything but TEAM_A, NONE included, goes to team B's camera.
    if (!this->m_isEndCam) TeamCam(m_NowTeam == TEAM::TEAM_A ? TEAM::TEAM_A : TEAM::TEAM_B);
}
