/*
 * Runs a Classic song in rounds. When the hub reports a round as complete, m_isPass is set, the
 * current mission is dropped and NextRoundStart is scheduled; until NewRound clears the flag,
 * RoleIn answers that the player sits out. The length of the rest is counted from
 * m_MissionStartTime, which each mission change moves on.
 */
#include "modes/team/ingame_manager_classic_ts.h"

#include "core/sound/sync_manager.h"
#include "events/event_hub.h"
#include "play/classic/display/ready_classic.h"

// CallLater gets these two as strings, so a rename has to reach those calls as well.
REFLECT(InGameManager_Classic_TS, InGameManager_Classic, METHODS(NextRoundStart, CheckScore))

void InGameManager_Classic_TS::OnEnable() {
    InGameManager_Classic::OnEnable();
    EventHub::OnRoundComplete.Add(this, &InGameManager_Classic_TS::RoundComplete);
}

void InGameManager_Classic_TS::OnDisable() {
    InGameManager_Classic::OnDisable();
    EventHub::OnRoundComplete.Remove(this, &InGameManager_Classic_TS::RoundComplete);
}

float InGameManager_Classic_TS::CameraSpeed(float bpm) const {
    constexpr float USUAL_BPM = 120;
    if (bpm <= USUAL_BPM) return 1;
    return bpm > 2 * USUAL_BPM ? 1.2f : 1 + 24 / bpm;
}

// ---- Missions

void InGameManager_Classic_TS::OnMusicStarts() {
    constexpr int BEATS_BEFORE_FIRST_SLOT = 6;
    InGameManager_Classic::OnMusicStarts();
    // Gives the rest a time to count from before OnMissionChanged has run for the first time.
    m_MissionStartTime = double(m_patternManager->m_Keynote->StartDelay) + SyncManager::SoundDelay() -
                         BEATS_BEFORE_FIRST_SLOT * m_tempo.beat;
}

void InGameManager_Classic_TS::OnMissionChanged(uint32_t) {
    m_MissionStartTime = m_TempSycn;
    // SkipMission goes back to this value, so a dropped mission leaves no trace in the combo.
    m_Pre_Combo = m_Combo;
}

MissionRole InGameManager_Classic_TS::RoleIn(uint32_t) {
    return m_isPass ? MissionRole::SitsOut : MissionRole::Plays;
}

void InGameManager_Classic_TS::MissionEnd() {
    CallLater("CheckScore", 0.5f);
}

void InGameManager_Classic_TS::CheckScore() {
    EventHub::CheckTop();
}

// ---- Rounds

void InGameManager_Classic_TS::RoundComplete() {
    if (!m_isStartGame || m_EndGame) return;
    m_isPass = true;
    SkipMission();
}

void InGameManager_Classic_TS::SkipMission() {
    constexpr double REST = 12;
    DropMission();
    m_Ready->Hide();
    EventHub::BeatJudgeHide();
    PlayerScore = 0;
    m_Combo = m_Pre_Combo;
    // With a mission begun at 40 and PlayLength at 47, 40 + 12 - 47 leaves 5 seconds. A rest that
    // is already used up gives 0, not a negative delay.
    CallLater("NextRoundStart", float(std::max(m_MissionStartTime + REST - PlayLength(), 0.0)));
}

void InGameManager_Classic_TS::NextRoundStart() {
    EventHub::NewRound(true);
    NewRound();
}
