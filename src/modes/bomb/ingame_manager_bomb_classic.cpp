/*
 * Runs the Classic loop for a bomb game and remembers whether the local player is in a mission.
 * BombManager reads that through IsPlayingMission, and hears of each mission played through
 * PlayNext. Dance times hand stage and camera over to the show and back.
 */
#include "modes/bomb/ingame_manager_bomb_classic.h"

#include "modes/bomb/dancers/bomb_stage.h"
#include "platform/scene/scene.h"
#include "play/stage/cameras/camera_ctrl_base.h"
#include "play/stage/light/spotlight_manager.h"

REFLECT(InGameManager_BombClassic, InGameManager_Classic)

bool InGameManager_BombClassic::IsPlayingMission() {
    auto loop = Scene::FindFirst<InGameManager_BombClassic>();
    // False as well when the scene has no loop of this class.
    return loop && loop->m_isPlayMission;
}

Routine InGameManager_BombClassic::LeadIn() {
    if (m_EndGame) co_return;
    if (BombCeremonies::IsFamMatch()) {
        BombCeremonies::Open(m_CameraCtrl);
        m_NowLoading = false;
    }
    StartGameAfterStart(m_rules.leadIn);
}

// ---- Missions

void InGameManager_BombClassic::OnMissionBegins(uint32_t, MissionRole role) {
    // Set before PlayNext is called, and cleared for a role that doesn't play.
    m_isPlayMission = role == MissionRole::Plays;
    if (!m_isPlayMission) return;
    Scene::FindFirst<BombStage>()->BeginMission();
    BombManager::Find()->PlayNext();
}

void InGameManager_BombClassic::DanceTime() {
    InGameManager_Classic::DanceTime();
    Scene::FindFirst<BombStage>()->BeginShow();
    if (m_CameraCtrl) m_CameraCtrl->StartDanceCamera();
}

void InGameManager_BombClassic::EndDanceTime() {
    InGameManager_Classic::EndDanceTime();
    if (m_CameraCtrl) m_CameraCtrl->EndDanceCamera();
    if (Ref<SpotlightManager> light = Spotlight()) light->OffSpotlight(true);
}

// ---- The end

// The team sees what has become of it before the result comes.
void InGameManager_BombClassic::EndEarly() {
    // Once the game has ended, nothing is terminated or sent again.
    if (m_EndGame) return;
    Terminate(EndRequest::Later);
    m_isPlayMission = false;
    SendEndPacketIn(2);
}
