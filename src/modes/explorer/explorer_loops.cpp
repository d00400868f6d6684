/*
 * Ties the classic and bubble loops to Explorer_MainManager, which is told when turns begin and
 * end and says whether the player dances in them. ExplorerLoop holds the steps both styles share,
 * as a template over the style's own loop. The classic class translates its mission count into
 * turn numbers first; the bubble class passes its count on unchanged.
 */
#include "modes/explorer/explorer_loops.h"

#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/sound/sound_manager.h"
#include "modes/explorer/match/explorer_main_manager.h"
#include "play/bubble/display/combo_manager.h"
#include "play/stage/board/music_info_classic.h"

REFLECT(Explorer_ClassicManager, ClassicHitTimeLoop)
REFLECT(Explorer_BubbleManager, BubbleHitTimeLoop)
REFLECT(Explorer_Ruzizoz_ClassicManager, Explorer_ClassicManager)
REFLECT(Explorer_Ruzizoz_BubbleManager, Explorer_BubbleManager)

// ---- Both

template <class Loop>
Routine ExplorerLoop<Loop>::BeforePing() {
    // The steps that follow rely on this reference. Only EndGame and Ceremony allow for it being
    // unset.
    m_mainMgr = Explorer_MainManager::Find();
    return m_mainMgr->AskForExplorers(this, this->m_Net);
}

template <class Loop>
Routine ExplorerLoop<Loop>::OnStartTimeKnown() {
    m_mainMgr->Intro();
    co_return;
}

template <class Loop>
void ExplorerLoop<Loop>::OnMusicStarts() {
    m_mainMgr->Appear();
    Loop::OnMusicStarts();
}

template <class Loop>
MissionRole ExplorerLoop<Loop>::RoleInTurn(uint32_t number) const {
    return m_mainMgr->PlaysIn(number) ? MissionRole::Plays : MissionRole::Watches;
}

template <class Loop>
MISSION_JUDGE ExplorerLoop<Loop>::WorthOf(MISSION_JUDGE grade) {
    return PlayerInfo::Inst()->IsDied ? MISSION_JUDGE::MISS : grade;
}

template <class Loop>
void ExplorerLoop<Loop>::ReportMission(const MissionReport& report) {
    // The report goes out first, then the turn is closed under the same number.
    Loop::ReportMission(report);
    m_mainMgr->EndTurn(report.mission);
}

template <class Loop>
void ExplorerLoop<Loop>::OnHitTime(float seconds) {
    // The manager gets EndHitTime as a callback, so that it can hand control back to the loop.
    m_mainMgr->OnHitTime(seconds, {this, &ExplorerLoop::EndHitTime});
}

template <class Loop>
void ExplorerLoop<Loop>::EndGame() {
    if (m_mainMgr) m_mainMgr->GameOver();
}

// It may end while the siren of the boss's entrance sounds.
template <class Loop>
void ExplorerLoop<Loop>::OnPlayEnds() {
    Loop::OnPlayEnds();
    SoundManager::Inst()->StopSE(false, false);
}

// Where nobody but computer players fights, the server doesn't wait for the outcome to be seen.
template <class Loop>
Routine ExplorerLoop<Loop>::Ceremony() {
    co_await Until([this] { return !m_mainMgr || !m_mainMgr->IsShowingOutcome(); });
    co_await Loop::Ceremony();
}

// ---- Classic

Routine Explorer_ClassicManager::Load() {
    m_rules.wowPercent = Explorer_MainManager::Level() >= Explorer_MainManager::EXTREME_LEVEL ? 100 : 90;
    return ExplorerLoop::Load();
}

uint32_t Explorer_ClassicManager::Number(uint32_t mission) const {
    // The loop counts from 0 and turns count from 1, until the hit time has used up a mission. If
    // that was mission 10, mission 9 is turn 10, mission 11 is turn 11 and mission 12 is turn 12.
    return m_SkipedMission && mission > *m_SkipedMission ? mission : mission + 1;
}

MissionRole Explorer_ClassicManager::RoleIn(uint32_t mission) {
    MissionRole role = ExplorerLoop::RoleIn(mission);
    // Sitting out takes precedence; only otherwise does the turn decide between playing and
    // watching.
    return role == MissionRole::SitsOut ? role : RoleInTurn(Number(mission));
}

void Explorer_ClassicManager::MissionStart() {
    m_mainMgr->BeginTurn(Number(m_NowMission));
}

void Explorer_ClassicManager::OnMissionWatched(uint32_t mission) {
    // A watched mission is reported as well, as a miss with score and combo unchanged, because
    // ReportMission is also what ends the turn.
    ReportMission({Number(mission), PlayerScore, MISSION_JUDGE::MISS, 0, m_Combo});
}

void Explorer_ClassicManager::EndDanceTime() {
    // Set before the base class goes on, so that a mission it starts already gets the right
    // number.
    m_SkipedMission = m_NowMission - 1;
    ExplorerLoop::EndDanceTime();
}

void Explorer_ClassicManager::EndEarly() {
    Terminate(EndRequest::Later);
    LetNotesBeTouched(false);
    if (Ref<SceneObject> song = UIManager::Inst()->UIObj(UITYPE::CLASSIC_MUSICINFO))
        song->Get<MusicInfo_Classic>()->SetVisible(false);
}

// ---- Bubble

void Explorer_BubbleManager::OnMissionBegins(uint32_t mission, MissionRole) {
    m_mainMgr->BeginTurn(mission);
}

void Explorer_BubbleManager::OnMissionWatched(uint32_t) {
    // Goes through the override below, where a miss stays a miss whether the player lives or not.
    SendScore(ComboManager::Inst()->GetScore(), MISSION_JUDGE::MISS, ComboManager::Inst()->GetCombo());
}

void Explorer_BubbleManager::SendScore(uint32_t score, MISSION_JUDGE judge, uint32_t combo) {
    // The grade is lowered here, on the way out, so a player who died reports a miss while the
    // score and combo stay as they are.
    ExplorerLoop::SendScore(score, WorthOf(judge), combo);
}

void Explorer_BubbleManager::EndEarly() {
    RemoveIngameUI();
    EndPlay(EndRequest::Later);
}
