/*
 * Carries the story scene from loading, through a run, to its result. WaitingForSceneLoading waits
 * for the server and reads the chart, Initialize sets the stage to its starting state, and
 * StartIngame plays the intro before it awaits PlaySong, whose loop moves the bar, the landscape
 * and the enemies until the music is over. ShowResult then asks the server for the leaders' names
 * and fills the result panel. Routines wait for the server through two shared marks, latancy and
 * getGameScore, which have to be cleared before each new request. IsPlaying and IsPaused decide
 * what the buttons and the back key may do.
 */
#include "games/ruradivove/story/story_ingame_scene_controller.h"

#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/waiting/waits.h"
#include "core/widgets/move_label.h"
#include "events/event_hub.h"
#include "games/ruradivove/frame/keynote_data.h"
#include "games/ruradivove/frame/qve_scene_manager.h"
#include "games/ruradivove/ingame/health_bar_ui.h"
#include "games/ruradivove/ingame/ready_controller.h"
#include "games/ruradivove/kit/hud_moves.h"
#include "games/ruradivove/menu/menu_scene_controller.h"
#include "games/ruradivove/net/net_scenario_ruradivove.h"
#include "games/ruradivove/sound/rura_divove_sound_manager.h"
#include "games/ruradivove/story/background_ui_controller.h"
#include "games/ruradivove/story/barrier_controller.h"
#include "games/ruradivove/story/break_time_controller.h"
#include "games/ruradivove/story/bullet_controller.h"
#include "games/ruradivove/story/ingame_result_ui.h"
#include "games/ruradivove/story/launcher_controller.h"
#include "games/ruradivove/story/story_user_controller.h"
#include "platform/device/settings.h"
#include "platform/scene/scene.h"
#include "platform/scene/time.h"
#include "platform/stage/camera_effect.h"
#include "platform/ui/label.h"
#include "platform/ui/screen_frame.h"
#include "platform/ui/sprite.h"
#include "play/bubble/chart/key_note_info.h"
#include "requests/feedback.h"

REFLECT(StoryIngameSceneController, IngameSceneController,
        FIELDS(IngameCanvasGroup, PauseCanvasGroup, FeverImage, ResultUI, EnumyPool, UpsideUI, DownsideUI, ProgressBar,
               FeverBonus, BackgroundUIParent, MainCharacter, ReadyUI, IngameResult, Aim, ProgressBarForegroundImage,
               ComboImage, JudgeImage, JudgeSprites, MusicTitleText, ScoreText, ComboText, BreakTime, HpUICon, Launcher,
               Bullet, EnumyIdle, EnumyAttack, EnumyShot, FeverEnumyIdle, FeverEnumyAttack, FeverEnumyShot,
               MovingDistance, CrazyZoneDistance, JudgeRate, CrazyRate, SpinPower, CrazyAnimPlayTime, WowAnimPlayTime,
               CoolAnimPlayTime),
        METHODS(OnRightButton, OnLeftButton, PauseGame, ResumeGame))

static constexpr float BAND_HEIGHT = 220;  // of the bars above and below, while they are away
// Level with the default TargetPosition and 3.5 further left, which leaves the runner a stretch to
// cover in EntryAnimation.
static constexpr glm::vec3 RUNNERS_DOOR{-5, -0.57f, 0};

// Looked up anew on each call and possibly null, so both users test it first.
static Ref<MenuSceneController> Menu() {
    return Scene::FindFirst<MenuSceneController>(true);
}

// ---- Its beginning

// The first picture is drawn before OnStart.
void StoryIngameSceneController::OnCreate() {
    ResultUI->SetActive(false);
    PauseCanvasGroup->SetAlpha(0);
    ShowHud(false);
    // WaitingForSceneLoading switches the cameras on again as its last step but one; the effect
    // itself stays off there.
    for (const Ref<PixelateEffect>& effect : PixelCameras) {
        effect->SetEnabled(false);
        effect->Object().Get<Camera>()->SetEnabled(false);  // until there is something to see
    }
}

void StoryIngameSceneController::OnStart() {
    // The layout's own positions are read here, before any animation has moved these objects. The
    // hidden place of the bonus lies one width to the left: shown at x 100 with a width of 300, it
    // hides at -200.
    m_defaultHeight = JudgeImage->Object().LocalPosition().y;
    m_feverBonusShown = FeverBonus->LocalPosition();
    m_feverBonusHidden = m_feverBonusShown - glm::vec3(FeverBonus->Get<Widget>()->Width(), 0, 0);
    m_netScenario = Object().Add<NetScenario_RuraDivove>();
    m_netScenario->RegistGameScoreEvent({this, &StoryIngameSceneController::OnGameScore});
    EventHub::OnNotifyLatency.Add(this, &StoryIngameSceneController::OnLatency);
    // Comes last, so that the scenario and both handlers are in place for whatever the base class
    // sets going.
    IngameSceneController::OnStart();
}

// The order matters: LoadChart goes through m_enumyList, and Initialize needs both the landscape
// and the base time that LoadChart derives from the song. If the server gives no answer or the
// chart can't be read, the scene is left with its cameras still off.
Routine StoryIngameSceneController::WaitingForSceneLoading() {
    m_netScenario->Ping(true);
    m_enumyList = EnumyPool->GetAllInChildren<EnumyController>(true);
    ChooseLandscape();
    if (!co_await Needed([this] { return !latancy.empty(); })) co_return GotoNextScene();
    if (!LoadChart()) {
        Feedback::NoAnswer();
        co_return GotoNextScene();
    }
    Initialize(true);
    co_await Until([this] { return MainCharacter->LoadingComplete; });
    // The handle is kept because GameOver must be able to stop the whole run, PlaySong included.
    ingameCoroutine = StartIngame();
    for (const Ref<PixelateEffect>& effect : PixelCameras) effect->Object().Get<Camera>()->SetEnabled(true);
    LoadingComplete = true;
}

// Each visit shows the next one.
void StoryIngameSceneController::ChooseLandscape() {
    constexpr const char* KEY = "SINGLE_GRESSLAND";
    auto landscapes = BackgroundUIParent->GetAllInChildren<BackgroundUIController>(true);
    // The default of -1 makes the first visit show landscape 0. With three landscapes a stored 2
    // gives 3, which wraps to 0; the same test catches a stored number that no longer fits the
    // list.
    int next = Settings::GetInt(KEY, -1) + 1;
    if (next < 0 || next >= int(landscapes.size())) next = 0;
    Settings::SetInt(KEY, next);
    for (size_t i = 0; i < landscapes.size(); ++i) landscapes[i]->Object().SetActive(int(i) == next);
    m_background = landscapes[size_t(next)];
}

// Returns false if no song was chosen or its file can't be loaded, and the caller then leaves the
// scene. The difficulty is set before LoadFile, and everything below relies on the chart having
// been read.
bool StoryIngameSceneController::LoadChart() {
    if (!KeynoteData::Info || KeynoteData::Keynote.empty()) return false;
    KeyNoteInfo& chart = KeyNoteInfo::Inst();
    chart.SetLevelOfDifficulty(KeynoteData::Difficulty);
    if (!chart.LoadFile(KeynoteData::Keynote)) return false;
    m_keynoteInfoList = chart.GetKeyNoteBaseInfoList();
    m_beatTime = chart.GetBeatTime();
    MusicTitleText->SetText(KeynoteData::Info->InfoText());
    // With FixSpeed the base time and the reach of a strike keep the values they already have, at
    // first 2 and 1.
    if (!KeynoteData::FixSpeed) {
        m_keynoteBaseTime = StoryRules::BaseTime(KeynoteData::Info->m_BPM);
        // The reach grows with the enemies' speed, so a strike has the same time to land in quick
        // songs as in slow ones. A base time of 2 gives 0.8, a base time of 1 gives 1.6.
        m_checkDistance = 0.8f * 2 / m_keynoteBaseTime;
    }
    // The speed is worked out here because Initialize sets SecondPerMovingDistance only
    // afterwards. The result supplies the best score and combo for the result panel, and the
    // longest barrier for the walls below.
    m_perfect = StoryRules::PerfectRun(m_keynoteInfoList, MovingDistance / m_keynoteBaseTime);
    // No wall grows during the play.
    for (Ref<BarrierController> barrier : EnumyPool->GetAllInChildren<BarrierController>(true))
        barrier->SetMaxCount(m_perfect.longestBarrier);
    for (const Ref<EnumyController>& enemy : m_enumyList) enemy->CachingBarrierRenderer();
    return true;
}

// Changes only the opacity. StartIngame brings the two back one after the other: the canvas once
// the runner has arrived, the aim once the bars are in place.
void StoryIngameSceneController::ShowHud(bool isShown) {
    IngameCanvasGroup->SetAlpha(isShown);
    Aim->SetAlpha(isShown);
}

void StoryIngameSceneController::Initialize(bool) {
    ApperTime = m_keynoteBaseTime;
    // Holds distance per second, whatever its name says: 4.5 in 2 seconds gives 2.25. A crazy zone
    // of 0.4 is then crossed in about 0.18 seconds.
    SecondPerMovingDistance = MovingDistance / ApperTime;
    CrazyZoneMovingTime = CrazyZoneDistance / SecondPerMovingDistance;
    OnFeverTime = m_onBreakTime = false;
    // A stopped fever routine can't run its closing half, so the bullets, the fever layer and the
    // fever image are set back by hand below. A combo wait left running would blank the combo in
    // the middle of the new run.
    m_feverMove.Stop();
    m_bonusMove.Stop();
    m_comboWait.Stop();
    for (const Ref<EnumyController>& enemy : m_enumyList) enemy->Initialize({1000, 0, 0});
    Launcher->SetEntrySpeed(1);
    Bullet->OnFever(false);
    Bullet->SetBulletSpeed();
    // m_enumyPoolIndex hands enemies out and m_currentEnumyIndex follows as they leave play. Both
    // walk round the same list and must start level, or the runner would strike at the wrong
    // enemy.
    m_keynoteInfoListIndex = m_enumyPoolIndex = m_currentEnumyIndex = 0;
    m_chainKeynoteIndex = 0;
    AttackIndex = DefenceIndex = 0;

    UpsideUI->SetLocalPosition({0, BAND_HEIGHT, 0});
    DownsideUI->SetLocalPosition({0, -BAND_HEIGHT, 0});
    ProgressBarForegroundImage->SetFillAmount(0);
    MusicTitleText->Object().SetActive(false);
    FeverImage->SetAlpha(0);
    FeverBonus->SetLocalPosition(m_feverBonusHidden);
    FeverBonus->Get<Widget>()->SetAlpha(0);
    BreakTime->Hide();
    JudgeImage->SetAlpha(0);
    m_background->SetFeverLayer(0);
    m_background->Scroll(0, m_keynoteBaseTime);
    m_score = {};
    ScoreText->SetText("0");
    ScoreText->SetColor({});
    InitCombo();
    m_action = ActionType::None;
    // The buttons are ignored while no song plays, so a release after the end goes unnoticed.
    // Without this reset that button would still count as held, and the next press of the other
    // one would become a dash.
    m_onPressAttack = m_onPressDefence = false;
    MainCharacter->Initialize(RUNNERS_DOOR, {}, {}, {});
    HpUICon->Initialize();
}

// Its controls keep to the edges of any screen.
void StoryIngameSceneController::OnFrame() {
    IngameSceneController::OnFrame();
    // Measured in each frame, so the bars follow when the room on the screen changes.
    glm::vec2 room = UpsideUI->GetInParents<ScreenFrame>(true)->Room();
    for (const Ref<SceneObject>& band : {UpsideUI, DownsideUI}) band->Get<Widget>()->SetSize(int(room.x), int(room.y));
}

// ---- A run

Routine StoryIngameSceneController::StartIngame() {
    // On the first run the answer is already there and this passes at once. After IWaitForNetwork
    // has cleared it, the run holds here until the new one arrives.
    if (!co_await Needed([this] { return !latancy.empty(); })) co_return GotoNextScene();
    m_startedIntro = Time::RealSinceStart();
    // Not awaited: the landscape has to scroll while the steps below take their time.
    IntroMovement();
    co_await Seconds(1.2);
    ReadyUI->PlayReadyAnimation();
    co_await MainCharacter->EntryAnimation(TargetPosition);
    IngameCanvasGroup->SetAlpha(1);
    co_await AnimateIntro();
    MusicTitleText->Object().SetActive(true);
    co_await PlaySong();
}

// Ends when IsPlaying turns true; from then on PlaySong scrolls, so the two don't both drive the
// landscape.
Routine StoryIngameSceneController::IntroMovement() {
    for (; !IsPlaying; co_await NextFrame()) ScrollBackground();
}

Routine StoryIngameSceneController::AnimateIntro() {
    // One number moves both bars in mirror image: at 110 the upper one stands at 110 and the lower
    // one at -110.
    co_await HudMoves::Slide(*this, BAND_HEIGHT, 0, 0.5f, [this](float away) {
        UpsideUI->SetLocalPosition({0, away, 0});
        DownsideUI->SetLocalPosition({0, -away, 0});
    });
    Aim->SetAlpha(1);
}

void StoryIngameSceneController::ScrollBackground() {
    m_background->Scroll(m_currentPlayTime(), m_keynoteBaseTime);
}

Routine StoryIngameSceneController::PlaySong() {
    BeginSong();
    float length = RuraDivoveSoundManager::Inst()->BGMLenth();
    int width = ProgressBarForegroundImage->Width();
    for (; IsPlaying; co_await NextFrame()) {
        // Paused frames skip everything below, so no enemy is handed out and the song can't be
        // taken as finished.
        if (IsPaused) continue;
        float part = CurrentMusicTime() / length;
        ProgressBarForegroundImage->SetFillAmount(part);
        // The marker runs from the left end of the bar to the right: with a width of 400, a
        // quarter of the song puts it at -100. The last frame may overshoot the length, hence the
        // limit of 1.
        ProgressBar->SetLocalPosition({(std::min(part, 1.f) - 0.5f) * float(width), 0, 0});
        IsPlaying = part < 1;
        // Leaves before SetEnumy, so no enemy starts out after the music.
        if (!IsPlaying) break;
        ScrollBackground();
        SetEnumy();
    }
    RuraDivoveSoundManager::Inst()->PauseBGM();
    MainCharacter->ClearGame();
    ShowResult(true);
}

// ---- Its end

void StoryIngameSceneController::GameOver() {
    IsPlaying = false;
    m_action = ActionType::None;
    for (const Ref<EnumyController>& enemy : m_enumyList) enemy->StopAnimation();
    // Clearing IsPlaying alone would let PlaySong fall out of its loop and show the result as a
    // success.
    ingameCoroutine.Stop();
    Bullet->StopBullets();
    Launcher->StopLauncher();
    if (Ref<RuraDivoveSoundManager> sound = RuraDivoveSoundManager::Inst()) {
        sound->StopSoundEffect();
        sound->PauseBGM();
    }
}

void StoryIngameSceneController::ShowResult(bool isSuccess) {
    ShowHud(false);
    // Stopped first, as the result takes the place of the HUD; the looks it leaves behind are put
    // right by Initialize.
    m_feverMove.Stop();
    FeverImage->SetAlpha(0);
    IWaitForResult(isSuccess);
}

void StoryIngameSceneController::OnGameScore(bool, int, uint32_t, const std::string& first, uint32_t,
                                             const std::string& best) {
    firstUser = first;
    bestUser = best;
    // Set last, since it ends the wait in IWaitForResult, which reads both names straight
    // afterwards.
    getGameScore = true;
}

// Without an answer the player still sees how the run was.
Routine StoryIngameSceneController::IWaitForResult(bool isSuccess) {
    constexpr double PATIENCE = 10;
    // Must be cleared before the request, or an earlier answer would end the wait at once. Empty
    // names are what the panel gets if nobody answers.
    getGameScore = false;
    firstUser = bestUser = "";
    m_netScenario->ReqGameScore(isSuccess, m_score.score);
    m_netScenario->IngameStop();
    co_await Within(PATIENCE, [this] { return getGameScore; });
    // Set even after a silent ten seconds. Retry is refused without it, and GotoNextScene would
    // send IngameStop a second time.
    getGameScore = true;
    ResultUI->SetActive(true);
    const JudgeCounts& counts = m_score.counts;
    // Misses are what the perfect combo has beyond the hits: 120 against 110 gives 10. The limit
    // keeps the number from going below zero.
    IngameResult->SetResultInfo({.crazy = counts.crazy,
                                 .wow = counts.wow,
                                 .cool = counts.cool,
                                 .bad = counts.bad,
                                 .miss = std::max(m_perfect.combo - counts.Hits(), 0),
                                 .gainScore = m_score.score,
                                 .maxScore = m_perfect.score,
                                 .firstScoreUser = firstUser,
                                 .bestScoreUser = bestUser});
}

void StoryIngameSceneController::Retry() {
    if (!getGameScore) return;
    ResultUI->SetActive(false);
    IngameSceneController::Retry();
}

// The next game is booked while the picture falls apart. Without a coin the menu closes this screen.
Routine StoryIngameSceneController::OnCameraEffect() {
    if (Ref<MenuSceneController> menu = Menu()) menu->OnGotoGame();
    co_await IngameSceneController::OnCameraEffect();
    MainCharacter->PlayIdle();
}

Routine StoryIngameSceneController::IWaitForNetwork() {
    // Passes at once if there is no menu; otherwise its loading has to be over first.
    co_await Until([] { return !Menu() || !Menu()->NowLoading(); });
    // Cleared before the ping, so that the answer isn't wiped out and StartIngame can't go ahead
    // on the old one.
    latancy.clear();
    getGameScore = false;
    m_netScenario->Reset();
    m_netScenario->Ping(true);
}

void StoryIngameSceneController::GotoNextScene() {
    // Once getGameScore is set, IWaitForResult has already told the server that the game is over.
    if (!getGameScore) m_netScenario->IngameStop();
    LeaveGame(UITYPE::BEAT_RUNNER_INGAME);
}

void StoryIngameSceneController::GoBack() {
    // The result comes first: back leaves the scene there, is left to the base class before the
    // song, and switches the pause on or off during it.
    if (ResultUI->IsActive()) return GotoNextScene();
    if (!IsPlaying) return IngameSceneController::GoBack();
    IsPaused ? ResumeGame() : PauseGame();
}

Ref<SceneObject> StoryIngameSceneController::AimTarget() {
    return Launcher->RootLauncher;
}

// ---- Pauses

void StoryIngameSceneController::PauseGame() {
    if (!IsPlaying || IsPaused) return;
    RuraDivoveSoundManager::Inst()->PauseBGM();
    // Stops scaled time only. The length of the pause is therefore measured with RealSinceStart,
    // which runs on.
    Time::SetScale(0);
    PauseCanvasGroup->SetAlpha(1);
    m_pauseTime = Time::RealSinceStart();
    IsPaused = true;
}

void StoryIngameSceneController::ResumeGame() {
    if (!IsPlaying || !IsPaused) return;
    RuraDivoveSoundManager::Inst()->ResumeBGM();
    Time::SetScale(1);
    PauseCanvasGroup->SetAlpha(0);
    IsPaused = false;
    // Shifts the clocks by the real time spent waiting: paused at 50 and resumed at 62, they move
    // by 12 seconds.
    MoveClocks(Time::RealSinceStart() - m_pauseTime);
}

// A game that is paused already makes up for the time when it goes on.
void StoryIngameSceneController::OnPause(bool isPaused) {
    // If the player pauses at 100, the application is away from 110 to 130 and play resumes at
    // 140, ResumeGame moves the clocks by 40. Adding the 20 here would count them twice.
    if (isPaused)
        m_applicationPauseTime = Time::RealSinceStart();
    else if (!IsPaused)
        MoveClocks(Time::RealSinceStart() - m_applicationPauseTime);
}
