/*
 * Fits the show around the team loops of both styles: cards before the music, an ending after it.
 * Classic plans its lead-in itself, with the camera and cards at fixed moments, and closes the
 * ending within the ceremony. Bubble plays the cards as the mode starts and closes the ending only
 * when the result screen is filled. Games that are no show take the plain path.
 */
#include "modes/djs/dj_loops.h"

#include "events/event_hub.h"
#include "play/net/net_scenario_ingame.h"

REFLECT(InGameManager_Classic_TSNPC, InGameManager_Classic_TS)
REFLECT(BubbleManager_TS_NPC, BubbleManager_TS)

// ---- Classic

Routine InGameManager_Classic_TSNPC::LeadIn() {
    constexpr float CAMERA_AT = 2, CARDS_AT = 2.5f;  // the loading screen needs half a second to go
    if (!IsShow()) {
        co_await DjLoop::LeadIn();
        co_return;
    }
    if (m_EndGame) co_return;
    StartGameAfterStart(m_rules.leadIn);
    // The marks are moved by the lead-in: with one of 6 seconds they are -4 and -3.5, still half a
    // second apart.
    co_await Reach(CAMERA_AT - m_rules.leadIn);
    // During a wait the music may have started or the game ended, and then the camera and cards
    // come too late; the same holds after the second wait.
    if (m_isStartGame || m_EndGame) co_return;
    m_NowLoading = false;
    StartCamera();
    co_await Reach(CARDS_AT - m_rules.leadIn);
    if (!m_isStartGame && !m_EndGame) NPCMode_MainManager::Ins()->PlayIntro();
}

// The cards have it running already when the music begins.
void InGameManager_Classic_TSNPC::StartCamera() {
    if (!std::exchange(m_isFilming, true)) DjLoop::StartCamera();
}

Routine InGameManager_Classic_TSNPC::Ceremony() {
    EventHub::FeverTime(false);
    if (!IsShow()) co_return;
    CancelCalls("NextRoundStart");  // it would take the dancers from the ending
    if (!HasResult()) co_await NextFrame();
    co_await ShowEnding();
    NPCMode_MainManager::Ins()->EndEnding();
}

// ---- Bubble

void BubbleManager_TS_NPC::OnCreate() {
    DjLoop::OnCreate();
    EventHub::OnRecvCrazyCount_TEAMNPC.Add(this, &BubbleManager_TS_NPC::SendCrazyNPC);
}

void BubbleManager_TS_NPC::StartBubbleMode() {
    DjLoop::StartBubbleMode();
    if (IsShow() && !m_EndGame) NPCMode_MainManager::Ins()->PlayIntro();
}

void BubbleManager_TS_NPC::StartMission(uint32_t mission) {
    // Reset before the base starts the mission, so that its first note counts from 0.
    m_CurrentInMissionCount = 0;
    DjLoop::StartMission(mission);
}

void BubbleManager_TS_NPC::SendCrazyNPC(eInGameJudgeType judge) {
    // The count goes up after sending, so the first three notes are sent as 0, 1 and 2. Without a
    // connection nothing is sent or counted.
    if (m_Net) m_Net->SendCrazy(m_CurrentInMissionCount++, uint8_t(judge));
}

Routine BubbleManager_TS_NPC::Ceremony() {
    // Only a show waits here for the result; if none comes, the ending is skipped.
    bool hasResult = !IsShow() || co_await ResultComes();
    if (IsShow() && hasResult) co_await ShowEnding();
}

void BubbleManager_TS_NPC::FillResult(GameResult& screen) {
    // The ending stays up after the ceremony and is taken away just before the result is filled
    // in.
    if (IsShow()) NPCMode_MainManager::Ins()->EndEnding();
    DjLoop::FillResult(screen);
}
