/*
 * Runs a Classic song from loading to its result. OnCreate draws the keys, dance numbers and fail
 * numbers of the whole song at once, and later steps only look them up by mission. Loading is then
 * a chain of awaited routines that ends by scheduling the start. During play MissionJudge turns
 * the beat values gathered in m_Beat_Total_Value into a grade, a report and a count, while
 * NextMission keeps track of dance time and of the skip notice after a pause. Terminate is the one
 * way out for an early end and turns what wasn't reached into misses.
 */
#include "play/classic/ingame_manager_classic.h"

#include "avatar/model/player_info.h"
#include "core/rules/game_mode.h"
#include "core/sound/music_info_table.h"
#include "core/sound/sound_manager.h"
#include "core/texts/text_enum.h"
#include "core/waiting/waits.h"
#include "events/event_hub.h"
#include "platform/device/chance.h"
#include "platform/device/settings.h"
#include "platform/scene/scene.h"
#include "play/classic/bar/keynote_bar_classic.h"
#include "play/classic/char_manager_classic.h"
#include "play/classic/classic_scoring.h"
#include "play/net/net_scenario_ingame.h"
#include "play/stage/board/score_manager_classic.h"
#include "play/stage/cameras/camera_ctrl_base.h"
#include "play/stage/light/spotlight_manager.h"

REFLECT(InGameManager_Classic, ClassicLoop)

namespace {

constexpr int MISSION_CHANGE_BEATS = 6;
constexpr int LONG_MISSION_BEATS = 16;  // a longer one leaves time for a long camera ride
constexpr double SHORT_PAUSE = 0.5;

}  // namespace

// ---- Loading

void InGameManager_Classic::OnCreate() {
    ClassicLoop::OnCreate();
    FindWidgets();
    m_CharMgr = Scene::FindFirst<CharManager_Classic>();
    m_ScoreMgr = Scene::FindFirst<ScoreManager_Classic>();
    PatternManager_Classic patterns(Settings::GetInt("MusicID", 0));
    // Everything below reads the chart, so an unplayable one must leave here. LoadingCheck is then
    // never started.
    if (!patterns.IsPlayable()) return GiveUp(TextEnum::UnKnown_Error);

    m_NowPlayMusic = SoundManager::MusicInfoTable()->GetMusicInfo(patterns.m_Keynote->ID, GAMEMODE::INDIVIDUAL_CLASSIC);
    SoundManager::Inst()->SetBGM(m_NowPlayMusic);
    // This moves the chart away. The music info above had to be read from the local object first,
    // and from here on only m_patternManager may be used.
    SetChart(std::move(patterns));
    // The draws come from the shared generator, which must be in the same state on all clients of
    // the room. One more draw from it before this line would change the keys of the whole song.
    SongDraw song = m_patternManager->DrawSong(Chance::Shared(), m_rules.drawsKeysFirst);
    m_Key = std::move(song.keys);
    m_DanceNum = std::move(song.danceNum);
    m_FailNum = std::move(song.failNum);
    // Needs m_patternManager and m_FailNum, so it can't move above the draw.
    InitAvatars();
    LoadingCheck();
}

void InGameManager_Classic::OnDestroy() {
    ClassicLoop::OnDestroy();
    if (m_CharMgr) Scene::Destroy(m_CharMgr->Object());
}

void InGameManager_Classic::InitAvatars() {
    if (m_CharMgr) m_CharMgr->Init(*m_patternManager, m_FailNum);
}

// 140 bpm gives speed 1. Faster songs gain slowly: 240 bpm gives 1 + 100/200 = 1.5, and 340
// reaches the limit of 2. Slower ones lose faster: 70 bpm gives 1 - 70/140 = 0.5, the lower limit.
float InGameManager_Classic::CameraSpeed(float bpm) const {
    constexpr float USUAL_BPM = 140;
    float above = bpm - USUAL_BPM;
    return std::clamp(1 + above / (above > 0 ? 200 : USUAL_BPM), 0.5f, 2.f);
}

void InGameManager_Classic::SetCameraCtrl(Ref<CameraCtrl_Base> ctrl) {
    m_CameraCtrl = ctrl;
    if (ctrl) ctrl->SetCamSpeed(CameraSpeed(m_tempo.bpm));
}

// Each step waits for the one before, so the lead-in isn't scheduled until the song and avatars
// are there and the start is agreed.
Routine InGameManager_Classic::LoadingCheck() {
    co_await Load();
    co_await AgreeOnStart();
    if (m_CharMgr) m_CharMgr->ImplementRemoveUser();
    co_await LeadIn();
}

Routine InGameManager_Classic::Load() {
    co_await LoadSong();
    // The scene hands over the requests, and the avatars count what can't be had as arrived.
    co_await Until([this] { return m_Net && !m_CharMgr->Loading && !m_CharMgr->Loading_Dance; });
    if (MayHideOthers() && !PlayerInfo::Inst()->m_OnCharacterOnOff) m_CharMgr->InactiveCharacters();
}

Routine InGameManager_Classic::LoadSong() {
    if (co_await SongArrives(m_NowPlayMusic)) co_return;
    GiveUp(TextEnum::Ingame_SongFailed);
    // Awaiting this keeps the caller from going on to the ping without a song.
    co_await Abandon();
}

// The loading screen stays until the music begins.
double InGameManager_Classic::SecondsUntilShown() const {
    return ClassicLoop::SecondsUntilShown() + (m_rules.showsSceneEarly ? 0 : double(m_rules.leadIn));
}

// Only schedules the start and finishes at once. It is a routine so that a mode can override it
// with a lead-in that takes time.
Routine InGameManager_Classic::LeadIn() {
    StartGameAfterStart(m_rules.leadIn);
    co_return;
}

void InGameManager_Classic::BeforeMusic() {
    // The scene waits on this flag, so clearing it is what lets it go on.
    m_NowLoading = false;
    if (Ref<SpotlightManager> light = Spotlight()) light->StartPosCorrection();
    StartCamera();
}

void InGameManager_Classic::StartCamera() {
    if (m_CameraCtrl) m_CameraCtrl->StartCamera();
}

void InGameManager_Classic::OnMusicStarts() {
    StartMissions(MISSION_CHANGE_BEATS);
}

// ---- Missions

MissionRole InGameManager_Classic::RoleIn(uint32_t) {
    // The mission number plays no part: the answer follows the dance time flag as it stands at the
    // moment of the call.
    return m_isDanceTime ? MissionRole::Watches : MissionRole::Plays;
}

void InGameManager_Classic::BeginMission(uint32_t mission) {
    EndIntro();
    if (m_CharMgr) m_CharMgr->StartKeynote();
    ClassicLoop::BeginMission(mission);
    m_NowDanceMission = mission;
}

void InGameManager_Classic::Dance(uint32_t mission) {
    if (m_CharMgr) m_CharMgr->Dance(m_NowDouble(), m_DanceNum[mission]);
}

void InGameManager_Classic::MissionJudge(bool isDouble) {
    UpdateFever();
    MISSION_JUDGE grade = GradeMission(isDouble);
    // The report carries the score, so it has to go out before the reset below.
    ReportMission({TakeReportNumber(), PlayerScore, grade, m_FeverCount, m_Combo});
    EventHub::MissionJudge(grade);
    CountGrade(grade);
    if (!m_rules.isTotalScore) PlayerScore = 0;
    // GradeMission reads this sum, so it is cleared only after the grade. Left as it is, it would
    // count towards the next mission too.
    m_Beat_Total_Value = 0;
    if (m_CameraCtrl && m_rules.hasCameraCuts) CutCamera();
    HideKeynotePanel();
    MissionEnd();
}

MISSION_JUDGE InGameManager_Classic::GradeMission(bool isDouble) {
    return ClassicScoring::GradeMission(m_Beat_Total_Value, isDouble, m_rules.wowPercent);
}

uint32_t InGameManager_Classic::TakeReportNumber() {
    // The own count starts at 1 and moves with each call, giving 1, 2, 3 and so on, so this must
    // be called just once for a report.
    return m_rules.numbersItsReports || m_rules.danceTimeEvery > 0 ? m_SendMission++ : m_NowMission;
}

uint32_t& InGameManager_Classic::Counter(MISSION_JUDGE grade) {
    // The order must follow the values of MISSION_JUDGE, from MISS = 0 to WOW = 4. A Bubble grade,
    // 5 or more, makes at() throw.
    return *std::array{&m_Miss, &m_Bad, &m_Normal, &m_Cool, &m_Wow}.at(size_t(grade));
}

void InGameManager_Classic::CountGrade(MISSION_JUDGE grade) {
    ++Counter(grade);
    if (grade != MISSION_JUDGE::WOW) return;
    LuckyCoin();
    if (m_rules.cheersAllWow) EventHub::Judge_Wow();
}

void InGameManager_Classic::LuckyCoin() {
    if (!m_patternManager->HasLuckyCoin(m_NowMission)) return;
    EventHub::LuckyCoin(PlayerInfo::Inst()->m_UID);
    PlayerInfo::Inst()->SendGetLuckyCoin();
}

void InGameManager_Classic::CutCamera() {
    // The last mission is dealt with first, so it never starts a long ride. Of the others, one of
    // 16 beats still gets the ordinary camera and one of 17 the long one.
    if (int(m_NowMission) >= m_patternManager->LastMission()) return m_CameraCtrl->LongCam_End();
    if (m_patternManager->m_Keynote->Length[m_NowMission] > LONG_MISSION_BEATS) return m_CameraCtrl->LongCam_Start();
    m_CameraCtrl->PlayIngameCam();
}

void InGameManager_Classic::NextMission() {
    // The notice outlives a mission change that comes too soon after the pause. Resumed at 50.0
    // with a beat of 0.5, it lasts until 50.5: a change at 50.3 leaves it on, and the next one
    // from 50.5 on clears it.
    if (m_PauseSkip && m_TempSycn >= m_skipLastsUntil) {
        EventHub::SkipMission(false);
        m_PauseSkip = false;
    }
    // Goes before the count of dance time, which reads m_areMissionsOver as the base leaves it.
    ClassicLoop::NextMission();
    if (m_rules.danceTimeEvery > 0 && !m_areMissionsOver) CountDanceTime();
}

// ---- Dance time

void InGameManager_Classic::CountDanceTime() {
    // Called once for each mission change. With danceTimeEvery = 4 and danceTimeLasts = 2, the
    // fourth call begins a dance time, the fifth brings the rest down to 1 and the sixth to 0,
    // which ends it. The count towards the next one stands still meanwhile and restarts from 0.
    if (m_isDanceTime) {
        if (--m_DanceTiemSkipMission <= 0) EndDanceTime();
    } else if (++m_DanceTimeCount == m_rules.danceTimeEvery && AllowsDanceTime()) {
        m_DanceTiemSkipMission = m_rules.danceTimeLasts;
        // Set before the event goes out, so that a listener who asks NowDanceTime already hears
        // true.
        m_isDanceTime = true;
        DanceTime();
    }
}

void InGameManager_Classic::DanceTime() {
    EventHub::DanceTime(true);
}

void InGameManager_Classic::EndDanceTime() {
    m_DanceTiemSkipMission = m_DanceTimeCount = 0;
    m_isDanceTime = false;
    EventHub::DanceTime(false);
}

// ---- Pauses

void InGameManager_Classic::OnResumed(double pauseLength) {
    // The song ran out during the pause, so there is nothing left to catch up with.
    if (SoundManager::Inst()->BGMLenth() <= PlayLength()) return OnEndMissed();
    // A pause of up to 0.5 goes by without moving the music or showing the skip notice.
    if (pauseLength <= SHORT_PAUSE) return;
    CatchUpMusic();
    SkipMission();
}

void InGameManager_Classic::SkipMission() {
    m_PauseSkip = true;
    m_skipLastsUntil = PlayLength() + m_tempo.beat;
    EventHub::SkipMission(true);
    m_Keynote->EnableKeynoteBar(false);
}

// ---- The end

void InGameManager_Classic::Terminate(EndRequest request) {
    // A second call would add the unreached missions to m_Miss once more.
    if (m_EndGame) return;
    // With 40 missions and m_NowMission at 37, 3 misses are added and the all-combo is lost. The
    // test also keeps the unsigned subtraction from wrapping.
    if (m_NowMission < m_Key.size()) {
        m_isAll = false;
        m_Miss += uint32_t(m_Key.size()) - m_NowMission;
    }
    EndPlay(m_rules.musicOutlastsGame ? Music::PlaysOn : Music::Stops, request);
    CancelCalls();
    m_isJudgeComplete = true;
    EventHub::IngameEnd();
    HideKeynotePanel();
}

void InGameManager_Classic::OnPlayEnds() {
    if (!HasGivenUp()) m_NowLoading = false;  // there will be no music, but a result
    // Takes the flag and clears it in one go, so listeners hear of the end only if a dance time
    // was running.
    if (std::exchange(m_isDanceTime, false)) EventHub::DanceTime(false);
    RemoveIngameUI();
}

void InGameManager_Classic::RemoveIngameUI() {
    m_isInputEnd = true;
    ShowExitButton(false);
    Ref<SpotlightManager> light = Spotlight();
    // With no fever and the light already off there is nothing to undo.
    if (!light || (m_FeverTime == 0 && !light->IsTurnOn())) return;
    light->OffSpotlightImmediate();
    FeverMode(false);
}

void InGameManager_Classic::SendEndRequest() {
    ClassicLoop::SendEndRequest();
    Settings::SetInt("AllCombo_Classic", m_isAll ? 1 : 0);
}

Routine InGameManager_Classic::Ceremony() {
    EventHub::FeverTime(false);
    co_return;
}

PlayTally InGameManager_Classic::Tally() const {
    // Best grade first, the reverse of the order in Counter.
    return {{m_Wow, m_Cool, m_Normal, m_Bad, m_Miss}, m_MaxCombo};
}
