/*
 * Leads a zombie song in both styles: the zombie poses while the alarm sounds, dances once play
 * begins, and EndEarly ends a lost song. Classic starts the dance with the first mission, bubble
 * with the first keynote, for which m_attaked is kept. Stage and screen are looked up at each use,
 * so both must be in the scene by the intro.
 */
#include "modes/zombie/zombie_loops.h"

#include "modes/zombie/zombie_ingame_ui.h"

REFLECT(IngameManager_Zombie, InGameManager_Classic)
REFLECT(BubbleManager_Zombie, BubbleManager)

static Ref<ZombieIngameUI> Screen() {
    return FallenScreen::Find().As<ZombieIngameUI>();
}

static void BeginIntro() {
    FallenStage::Find()->LetVillainPose("Ready");
    Screen()->OnIntro();
}

// ---- Classic

void IngameManager_Zombie::OnIntro() {
    StartCamera();
    BeginIntro();
}

void IngameManager_Zombie::FirstMissionStart() {
    FallenStage::Find()->LetVillainPose("Dance");
}

// Also by an infection after the song.
void IngameManager_Zombie::EndEarly() {
    // Set before the check, so an infection after the end still makes the song lost, without a
    // second end packet from here.
    m_isLost = true;
    if (m_EndGame) return;
    Terminate(EndRequest::Later);
    SendEndPacketIn(3);
}

// ---- Bubble

void BubbleManager_Zombie::StartBubbleMode() {
    constexpr double SECONDS_OF_INTRO = 2;
    if (m_EndGame) return;
    StartLeadIn(SECONDS_OF_INTRO);
    Intro();
}

Routine BubbleManager_Zombie::Intro() {
    if (m_CameraCtrl) m_CameraCtrl->FixedCamera();
    BeginIntro();
    co_await Reach(-m_rules.leadIn);
    // Asked again, as the game may have ended during the wait.
    if (!m_CameraCtrl || m_EndGame) co_return;
    m_CameraCtrl->OnFixedCamera(false);
    m_CameraCtrl->StartCamera();
}

void BubbleManager_Zombie::DrawKeynote(size_t index) {
    // exchange stores true and gives back the old value, so only the first keynote sets the pose.
    if (!std::exchange(m_attaked, true)) FallenStage::Find()->LetVillainPose("Dance");
    FallenLoop::DrawKeynote(index);
}

void BubbleManager_Zombie::StartShowTime() {
    Screen()->OnDanceTime(true);
    FallenLoop::StartShowTime();
}

void BubbleManager_Zombie::EndShowTime() {
    Screen()->OnDanceTime(false);
    FallenLoop::EndShowTime();
}

void BubbleManager_Zombie::EndEarly() {
    m_isLost = true;
    if (m_EndGame) return;
    ForcedEnd(false);
    SendEndPacketIn(2);
}
