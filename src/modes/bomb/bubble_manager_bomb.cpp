/*
 * Runs the Bubble song's start and end around the bomb. A fam match plays its opening within the
 * lead-in before all take their places; other games do so at once.
 */
#include "modes/bomb/bubble_manager_bomb.h"

REFLECT(BubbleManager_Bomb, BubbleManager)

void BubbleManager_Bomb::StartBubbleMode() {
    if (m_EndGame) return;
    StartLeadIn();
    if (BombCeremonies::IsFamMatch())
        Open();
    else
        BombCeremonies::BeginPlay(m_CameraCtrl);
}

Routine BubbleManager_Bomb::Open() {
    BombCeremonies::Open(m_CameraCtrl);
    // With a lead-in of 8 this waits for -3, which is 5 seconds after the start.
    co_await Reach(BombCeremonies::SECONDS_OF_OPENING - m_rules.leadIn);
    if (!m_EndGame) BombCeremonies::BeginPlay(m_CameraCtrl);
}

void BubbleManager_Bomb::OnFixedCamera(uint32_t mission, int missionComboCount) {
    BubbleManager::OnFixedCamera(mission, missionComboCount);
    BombManager::Find()->PlayNext();
}

void BubbleManager_Bomb::EndEarly() {
    // Noted before the base class runs, so an end after the game is over doesn't count.
    m_isEndedEarly |= !m_EndGame;
    BubbleManager::EndEarly();
}

// The team sees what has become of it before the result comes.
Routine BubbleManager_Bomb::Ceremony() {
    if (m_isEndedEarly) co_await Seconds(2);
    BombCeremonies::ClearScreen();
    co_await BombLoop::Ceremony();
}
