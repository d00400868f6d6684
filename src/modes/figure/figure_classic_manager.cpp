/*
 * Leads a skating game through its rounds, each closed by a break, and on to the podium.
 * OnMissionChanged drives it: outside a break it looks for the mission that begins one, and inside
 * it counts down to the finale and the next round. The skaters and the titles follow m_isDanceTime
 * and m_rounds, which must be built from the song before anything is shown. Ceremony finally swaps
 * the scene for the podium behind a black screen.
 */
#include "modes/figure/figure_classic_manager.h"

#include "core/sound/sync_manager.h"
#include "core/stage/stage_loader.h"
#include "events/event_hub.h"
#include "modes/figure/dancers/figure_char_manager_classic.h"
#include "modes/figure/hud/figure_main_manager.h"
#include "modes/outcome/song_screens.h"
#include "platform/scene/scene.h"
#include "platform/scene/time.h"
#include "play/result/result_keeper.h"
#include "play/stage/board/score_manager_classic.h"
#include "play/stage/cameras/camera_ctrl_base.h"
#include "play/stage/light/spotlight_manager.h"

REFLECT(Figure_ClassicManager, InGameManager_Classic)

using Title = Figure_MainManager::eTYPE;

// ---- The start

void Figure_ClassicManager::OnCreate() {
    m_mainMgr = Scene::FindFirst<Figure_MainManager>(true);
    SettingStage();
    InGameManager_Classic::OnCreate();
    // m_CharMgr is read only after the base class has done its own setup.
    m_skaters = m_CharMgr.As<Figure_CharManager_Classic>();
    EventHub::OnForcedQuit.Add(this, &Figure_ClassicManager::ForcedQuit);
}

void Figure_ClassicManager::SettingStage() {
    m_objAward = StageLoader::Inst()->m_Obj->FindChild("Awards");
    // The podium is part of the stage and stays hidden until the result; a stage may lack it.
    if (m_objAward) m_objAward->SetActive(false);
}

Routine Figure_ClassicManager::LeadIn() {
    if (m_EndGame) co_return;
    m_NowLoading = false;
    if (Ref<SpotlightManager> light = Spotlight()) light->StartPosCorrection();
    StartGameAfterStart(m_rules.leadIn);
}

void Figure_ClassicManager::BeforeMusic() {
    InGameManager_Classic::BeforeMusic();
    m_mainMgr->OffIntro();
}

void Figure_ClassicManager::OnMusicStarts() {
    // Built before ShowRound and the progress routine, as both read it.
    m_rounds = FigureRounds(m_patternManager->m_Keynote->Length);
    ShowRound();
    InGameManager_Classic::OnMusicStarts();
    m_coTimePrograss = Co_TimePrograss();
}

// ---- Rounds

void Figure_ClassicManager::ShowRound() {
    m_mainMgr->SetRound(Title(m_rounds.Now().index));
}

void Figure_ClassicManager::MissionStart() {
    if (m_CameraCtrl) m_CameraCtrl->StartCamera();
}

void Figure_ClassicManager::OnMissionChanged(uint32_t mission) {
    if (!m_isDanceTime) {
        if (m_rounds.BeginsBreak(mission)) DanceTime();
        return;
    }
    // With a round that ends at mission 40, mission 39 leaves 1 and starts the finale, and mission
    // 40 leaves 0 and ends the break.
    int left = m_rounds.Now().roundTotalKeynote - int(mission);
    if (left == 1) m_skaters->SpecialDance(2);
    // Anything at or below zero ends it, so a skipped number cannot leave the break running.
    if (left > 0) return;
    EndDanceTime();
    // Moves on only after the break has ended, so that the title shown next is that of the new
    // round.
    m_rounds.Next();
    ShowRound();
}

void Figure_ClassicManager::DanceTime() {
    m_isDanceTime = true;
    m_mainMgr->SetRound(Title::SPECIAL_TIME);
    m_skaters->SpecialDance(1);
}

void Figure_ClassicManager::EndDanceTime() {
    m_isDanceTime = false;
    m_skaters->EndSpecialDance();
}

Routine Figure_ClassicManager::Co_TimePrograss() {
    constexpr double STEP = 0.1, SHOWN_EARLY = 4;  // seconds
    constexpr int BEATS_BEFORE_FIRST = 8;
    // With a StartDelay of 10 s and a beat of 0.5 s this is 10 - 4 - 4, so 2 s plus the sound
    // delay.
    double start = double(m_patternManager->m_Keynote->StartDelay) - BEATS_BEFORE_FIRST * m_tempo.beat +
                   double(SyncManager::SoundDelay()) - SHOWN_EARLY;
    while (!m_areMissionsOver && !m_EndGame) {
        m_mainMgr->SetProgress(m_rounds.Filled(PlayLength(), start, m_tempo.beat, m_isDanceTime));
        co_await RealSeconds(STEP);
    }
}

void Figure_ClassicManager::EndLastBeat() {
    LastDance();
}

Routine Figure_ClassicManager::LastDance() {
    co_await RealSeconds(1);
    // The game may have ended during that second.
    if (!m_EndGame) m_skaters->LastDance();
}

// ---- Grades

int Figure_ClassicManager::GetScoreMag(uint32_t reportedMission) const {
    return FigureRounds::GetScoreMag(reportedMission, int(m_Key.size()));
}

// The later it comes, the worse a bad mission looks in the result.
void Figure_ClassicManager::CountGrade(MISSION_JUDGE grade) {
    InGameManager_Classic::CountGrade(grade);
    // Comes on top of what the base class counts: in the round with index 3 a bad mission adds 3
    // more.
    if (grade == MISSION_JUDGE::BAD) m_Bad += uint32_t(m_rounds.Now().index);
}

// ---- The end

void Figure_ClassicManager::ForcedQuit() {
    constexpr double SECONDS_TO_SEE_IT = 3;
    if (m_EndGame) return;
    // Set before the termination begins, because Ceremony holds the podium back until this moment.
    m_endSceneTime = Time::RealSinceStart() + SECONDS_TO_SEE_IT;
    m_mainMgr->IsWin = false;
    ForcedTermination();
}

void Figure_ClassicManager::OnPlayEnds() {
    m_coTimePrograss.Stop();
    // A break cut short is closed here, so that poses, ring and stage light are released before
    // the result.
    if (m_isDanceTime) EndDanceTime();
    InGameManager_Classic::OnPlayEnds();
}

Routine Figure_ClassicManager::Ceremony() {
    constexpr double SECONDS_ON_PODIUM = 10;
    // BlackScreen returns how long its fade takes, so the screens below vanish unseen.
    co_await RealSeconds(m_mainMgr->BlackScreen(true));
    m_CharMgr->FootHoldActive(false);
    if (m_ScoreMgr) m_ScoreMgr->SetVisible(false);
    ShowSongScreens(false);
    co_await Until([this] { return Time::RealSinceStart() >= m_endSceneTime; });
    bool hasResult = co_await ResultComes();
    if (hasResult) {
        m_mainMgr->OnResult();
        if (m_CameraCtrl) m_CameraCtrl->ResultCamera();
        m_skaters->Result(ResultKeeper::Find()->m_Result, m_objAward);
    }
    // The black is lifted even if no result has come; only the time on the podium is skipped then.
    co_await RealSeconds(m_mainMgr->BlackScreen(false));
    if (hasResult) co_await RealSeconds(SECONDS_ON_PODIUM);
}
