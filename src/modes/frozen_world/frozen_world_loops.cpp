/*
 * Adds the frozen world's timing to either loop: the intro goes when the music starts, the queen
 * takes her stance at the missions, and an early end holds the ceremony back.
 */
#include "modes/frozen_world/frozen_world_loops.h"

#include "modes/frozen_world/frozen_world_main_manager.h"
#include "platform/scene/time.h"

REFLECT(FrozenWorld_ClassicManager, InGameManager_Classic)
REFLECT(FrozenWorld_BubbleManager, BubbleManager)

template <class Loop>
void FrozenLoop<Loop>::OnMusicStarts() {
    Loop::OnMusicStarts();
    FallenScreen::Find().As<FrozenWorld_MainManager>()->OffIntro();
}

template <class Loop>
void FrozenLoop<Loop>::BeginAttack() {
    if (this->m_CameraCtrl) this->m_CameraCtrl->StartCamera();
    FallenStage::Find()->LetVillainPose("Idle1");
}

template <class Loop>
void FrozenLoop<Loop>::EndEarly() {
    constexpr double SECONDS_OF_ICE = 3;
    // Once the game has ended, a late call must neither turn it into a loss nor move the time.
    if (this->m_EndGame) return;
    this->m_isLost = true;
    m_endSceneTime = Time::RealSinceStart() + SECONDS_OF_ICE;
    Loop::EndEarly();
}

template <class Loop>
Routine FrozenLoop<Loop>::Ceremony() {
    // After a normal end the time is still 0, so this doesn't hold anything up.
    co_await Until([this] { return Time::RealSinceStart() >= m_endSceneTime; });
    co_await Loop::Ceremony();
}

void FrozenWorld_BubbleManager::StartBubbleMode() {
    if (!m_EndGame) StartLeadIn();
}
