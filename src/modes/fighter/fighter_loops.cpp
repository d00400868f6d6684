/*
 * Fits the duel into the game loops of both styles. Before the ping each loop waits while
 * DanceFighterManager asks for the teams, and passes it the tempo from its own source. The opening
 * comes just before the base class starts the music or the bubbles. If a team leaves, EndEarly
 * sets m_isSkipEnding first, so that Ceremony leaves out the ending.
 */
#include "modes/fighter/fighter_loops.h"

#include "avatar/model/player_info.h"
#include "play/bubble/chart/key_note_info.h"
#include "play/stage/cameras/camera_ctrl_base.h"

REFLECT(InGameManager_Classic_DanceFighter, InGameManager_Classic)
REFLECT(BubbleManager_DanceFighter, BubbleManager)

// ---- Classic

Routine InGameManager_Classic_DanceFighter::BeforePing() {
    co_await DanceFighterManager::Find()->AskForTeams(this, m_Net, m_tempo.bpm);
}

void InGameManager_Classic_DanceFighter::OnMusicStarts() {
    DanceFighterManager::Find()->Opening();
    InGameManager_Classic::OnMusicStarts();
}

void InGameManager_Classic_DanceFighter::EndIntro() {
    if (m_CameraCtrl) m_CameraCtrl->OnFixedCamera(true);
}

int InGameManager_Classic_DanceFighter::GetDanceNum() const {
    constexpr int DOUBLED = 10;
    // A mission without an entry gets dance 1. Doubled missions add 10, so dance 3 becomes 13.
    int dance = m_NowMission < m_DanceNum.size() ? m_DanceNum[m_NowMission] : 1;
    return m_NowDouble() ? dance + DOUBLED : dance;
}

// The other team has left: the players see it before the result comes.
void InGameManager_Classic_DanceFighter::EndEarly() {
    if (m_EndGame) return;
    m_isSkipEnding = true;
    // An observer ends the game directly, while a player asks for a later end and sends the end
    // packet after a delay.
    if (PlayerInfo::Inst()->IsObserver()) return EndGame();
    Terminate(EndRequest::Later);
    SendEndPacketIn(2);
}

// ---- Bubble

Routine BubbleManager_DanceFighter::BeforePing() {
    co_await DanceFighterManager::Find()->AskForTeams(this, m_Net, KeyNoteInfo::Inst().GetBPM());
}

void BubbleManager_DanceFighter::StartBubbleMode() {
    // A game that is already over must not begin with the opening.
    if (m_EndGame) return;
    DanceFighterManager::Find()->Opening();
    FighterLoop::StartBubbleMode();
}

void BubbleManager_DanceFighter::EndIntro() {
    if (m_CameraCtrl) m_CameraCtrl->PlayIngameCam();
}

// The song's name goes with its music.
void BubbleManager_DanceFighter::EndGame() {
    if (!m_EndGame) RemoveIngameUI();
    FighterLoop::EndGame();
}

void BubbleManager_DanceFighter::EndEarly() {
    if (m_EndGame) return;
    m_isSkipEnding = true;
    FighterLoop::EndEarly();
}
