/*
 * Plays the part of the server in a duel with the computer. Each judgement of the player is met by
 * a drawn one, DuelJudge compares them, and the answer goes straight into OnGameMode within the
 * same call. OnCreate makes the judge that ReqGameMode relies on.
 */
#include "games/ruradivove/versus/versus_ai_ingame_scene_controller.h"

#include "core/screens/ui_type.h"
#include "core/time/time_manager.h"
#include "games/ruradivove/frame/qve_scene_manager.h"
#include "games/ruradivove/lane/lane_keynote_controller.h"
#include "platform/device/chance.h"

REFLECT(VersusAIIngameSceneController, VersusIngameSceneController)

void VersusAIIngameSceneController::OnCreate() {
    VersusIngameSceneController::OnCreate();
    m_judge.emplace(QVE_SceneManager::UID);
}

UITYPE VersusAIIngameSceneController::Screen() const {
    return UITYPE::BEAT_RUNNER_INGAME_VERSUSAI;
}

void VersusAIIngameSceneController::ReqGameMode(uint16_t keynoteNumber, uint8_t judge, uint16_t count) {
    constexpr int TENTHS = 10;
    // Once a side has no health left, later notes get no answer.
    if (m_judge->IsOver()) return;
    DuelJudge::Band band = DuelJudge::BandOf(QVE_SceneManager::EnumyLevel);
    int computer = Chance::Int(band.from, band.to) / TENTHS;
    // ReqMotion does nothing here, so the end of a long note puts the computer's figure to rest
    // directly.
    if (count != 1) MoveEnumy(RunnerMotion::Idle);
    OnGameMode(keynoteNumber, m_judge->Judge(judge, computer, count, TimeManager::GetDateTime()));
}
