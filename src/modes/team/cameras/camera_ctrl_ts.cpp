/*
 * Directs the cameras of team songs in two styles, mostly doing nothing unless IsMoving. In the
 * classic one a lost round starts a routine that borrows FixedCam for five seconds, after which
 * the usual moves start again; a new round, the ending or the result cuts it short. The Bubble one
 * switches between DefaultCam and FixedCam as it is told.
 */
#include "modes/team/cameras/camera_ctrl_ts.h"

#include "events/event_hub.h"
#include "platform/device/chance.h"
#include "platform/render/camera.h"
#include "play/stage/dancers/char_manager_ingame.h"
#include "room/room_types.h"

REFLECT(CameraCtrl_TS, CameraCtrl_Classic)
REFLECT(CameraCtrl_TS_Bubble, CameraCtrl_Base)

// ---- Classic

void CameraCtrl_TS::OnStart() {
    m_IngameCam_Min = m_IngameCam_Count = 51;
    m_IngameCam_Max = 60;
    if (IsMoving()) {
        EventHub::OnLoserTeam.Add(this, &CameraCtrl_TS::LoserTeam);
        EventHub::OnNewRound.Add(this, &CameraCtrl_TS::NewRound);
        // The count is ignored. The call matters because it sets Default_FOV, which
        // ReturnFromLosers uses.
        if (Ref<CharManager_Ingame> dancers = CharManager_Ingame::Find()) DefaultCamera(dancers->DummyCount);
        return SetDefaultCam();
    }
    // The single shot for cameras that do not move; none of the events above is listened to then.
    FixedCam->SetFieldOfView(30);
    FixedCam->Object().SetLocalPosition({0.1f, 1.6f, -8});
    FixedCam->Object().SetLocalEuler({1.8f, 0, 0});
    Announce(FixedCam);
}

void CameraCtrl_TS::SetDefaultCam() {
    if (IsMoving()) FilmWith(DefaultCam);
}

void CameraCtrl_TS::SetFixedCam() {
    if (IsMoving()) FilmWith(FixedCam);
}

void CameraCtrl_TS::DefaultCamera(int) {
    if (!IsMoving()) return;
    Default_FOV = 30;
    DefaultCam->SetFieldOfView(30);
}

void CameraCtrl_TS::StartCamera() {
    if (!IsMoving()) return;
    DefaultCam->SetFieldOfView(33);
    SetDefaultCam();
    PlayMove(fmt::format("M_S_Camera_Ingame_start{}", Chance::Cosmetic().Int(1, 4)));
}

void CameraCtrl_TS::CameraPlay() {
    if (IsMoving()) PlayMove(fmt::format("Camera_IngameLong0{}", Chance::Cosmetic().Int(1, 4)));
}

void CameraCtrl_TS::EndCamera() {
    if (!IsMoving()) return;
    // From now on LoserTeam is ignored and cannot take the shot away from the ending.
    m_isEndCam = true;
    CancelCalls();
    // Left running, the routine would call StartCamera after its pause, in the middle of the
    // ending.
    m_losers.Stop();
    SetDefaultCam();
}

void CameraCtrl_TS::ResultCamera() {
    m_losers.Stop();
    TakeResultShot();
}

// ---- The losers of a round

void CameraCtrl_TS::LoserTeam(TEAM team) {
    if (!IsMoving() || m_isEndCam) return;
    // The two shots mirror each other: x and the turn about y change sign.
    if (team == TEAM::TEAM_A) m_losers = FilmLosers({1.64f, 2.75f, -0.2f}, {22, -70, 0});
    if (team == TEAM::TEAM_B) m_losers = FilmLosers({-1.64f, 2.75f, -0.2f}, {22, 70, 0});
}

Routine CameraCtrl_TS::FilmLosers(glm::vec3 place, glm::vec3 turn) {
    SetFixedCam();
    FixedCam->Object().SetLocalPosition(place);
    FixedCam->Object().SetLocalEuler(turn);
    FixedCam->SetFieldOfView(35);
    // NewRound can stop the routine during this pause and then makes the return itself.
    co_await Seconds(5);
    ReturnFromLosers();
}

void CameraCtrl_TS::ReturnFromLosers() {
    // Undoes the 35 of FilmLosers; place and turn stay until the next shot sets them.
    FixedCam->SetFieldOfView(Default_FOV);
    StartCamera();
}

void CameraCtrl_TS::NewRound(bool nextMission) {
    // Unless the losers are being filmed there is nothing to return from, and StartCamera would
    // only restart the move.
    if (!nextMission || !m_losers.IsRunning()) return;
    m_losers.Stop();
    ReturnFromLosers();
}

// ---- Bubble

void CameraCtrl_TS_Bubble::OnCreate() {
    CameraCtrl_Base::OnCreate();
    FixedCam->SetFieldOfView(30);
}

void CameraCtrl_TS_Bubble::OnStart() {
    Ref<CharManager_Ingame> dancers = CharManager_Ingame::Find();
    // The argument is ignored, so 0 does as well when there are no dancers.
    DefaultCamera(dancers ? dancers->DummyCount : 0);
    FilmWith(UsualCamera());
}

void CameraCtrl_TS_Bubble::DefaultCamera(int) {
    if (IsMoving()) DefaultCam->SetFieldOfView(32);
}

void CameraCtrl_TS_Bubble::StartCamera() {
    if (!IsMoving()) return;
    FilmWith(DefaultCam);
    PlayDefaultCam();
}

void CameraCtrl_TS_Bubble::PlayDefaultCam() {
    PlayMove(fmt::format("M_S_Camera_Bubble_ani{}", Chance::Cosmetic().Int(1, 5)));
}

void CameraCtrl_TS_Bubble::ResultCamera() {
    TakeResultShot();
}

void CameraCtrl_TS_Bubble::OnFixedCamera(bool isActive) {
    if (!IsMoving()) return;
    m_onFixedCam = isActive;
    // Going back to DefaultCam does not pick a new move here, as StartCamera does.
    FilmWith(isActive ? FixedCam : DefaultCam);
}
