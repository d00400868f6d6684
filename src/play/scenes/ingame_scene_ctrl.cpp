#include "play/scenes/ingame_scene_ctrl.h"

#include "app/player_prefs_manager.h"
#include "app/scene_manager.h"
#include "avatar/model/player_info.h"
#include "core/rules/custom_function_looks.h"
#include "core/rules/custom_function_scenes.h"
#include "core/screens/ingame_shortcut.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/stage/stage_loader.h"
#include "core/texts/text_enum.h"
#include "core/waiting/long_wait.h"
#include "core/waiting/waits.h"
#include "core/widgets/single_exit.h"
#include "diag/debug.h"
#include "events/event_hub.h"
#include "platform/device/chance.h"
#include "platform/device/settings.h"
#include "platform/scene/scene.h"
#include "platform/template/templates.h"
#include "play/cast/game_cast.h"
#include "play/loop/game_loop.h"
#include "play/net/net_scenario_ingame.h"
#include "play/result/result_keeper.h"
#include "play/row/mode_row.h"
#include "play/stage/cameras/camera_ctrl_base.h"
#include "social/mail/mail_alert.h"
#include "social/mail/mail_popup.h"

REFLECT(InGameSceneCtrl, SceneCtrl)

void InGameSceneCtrl::OnCreate() {
    EventHub::OnEndLoadingObject.Add(this, &InGameSceneCtrl::OnEndLoadingObject);
}

bool InGameSceneCtrl::FindRequests(const ModeRow& row) {
    // The newest: a game that follows a game finds the last one's until the frame ends.
    std::vector<Ref<NetScenario_Ingame>> nets = Scene::FindAll<NetScenario_Ingame>();
    if (!nets.empty() && row.launch.object) m_net = nets.back();
    if (!row.launch.object && row.launch.hasRequests) m_net = Scene::Create("Requests").Add<NetScenario_Ingame>();
    if (m_net) AddObj(m_net->Object());
    return m_net || !row.launch.hasRequests;
}

Routine InGameSceneCtrl::SceneProgress() {
    const ModeRow* row = ModeRow::Current();
    if (!row || !FindRequests(*row)) co_await GiveUp(TextEnum::UnKnown_Error);
    m_buildUp = &row->buildUp;

    m_loadingObjectCount = CountSteps();
    UIManager::Inst()->SetProgressCount(m_loadingObjectCount);
    FillBar();
    OfferWayOut();
    EventHub::OnNextMaster_Ingame.Add(this, &InGameSceneCtrl::HandleOnNextMaster_Ingame);
    if (MailAlert::Inst()) MailAlert::Inst()->HideAlert();
    if (Ref<MailPopup> letter = Scene::FindFirst<MailPopup>()) letter->PutAside();
    co_await LoadStage();
    Step("stage");
    co_await LoadSong();
    Step("song");
    co_await LoadScreens(Screens(), m_buildUp->worldScreens);
    FitScreens();
    OnScreensLoaded();
    co_await RunHook(m_buildUp->afterScreens);

    EventHub::OnNextMaster_Ingame.Remove(this, &InGameSceneCtrl::HandleOnNextMaster_Ingame);
    Step("seed");
    Chance::SetSeed(PlayerPrefsManager::GetDanceSeed());
    co_await BuildGame();

    co_await RunHook(m_buildUp->beforeStart);
    Step("ready");
    if (m_buildUp->lastPause > 0) co_await Seconds(m_buildUp->lastPause);
    HandOverToLoop();
    LoadingComplete();
}

// ---- The loading screen's bar

void InGameSceneCtrl::Step(const std::string& label) {
    ++m_stepsDone;
    UIManager::Inst()->IncreaseProgress(label);
}

// One half is for what is loaded, and one for the wait for the others. Nothing is waited for because of them.
int InGameSceneCtrl::CountSteps() const {
    constexpr int STEPS_BESIDE_SCREENS = 6;
    int steps = STEPS_BESIDE_SCREENS + int(Screens().size() + m_buildUp->worldScreens.size());
    if (Ref<GameCast> cast = GameCast::Find())
        for (const auto& user : cast->Info()) steps += 1 + CustomFunction::GetLoadingItemCount(*user);
    return 2 * steps;
}

// What is left of it fills evenly until the scene shows itself.
Routine InGameSceneCtrl::FillBar() {
    constexpr double SHORTEST_STEP = 0.02;
    co_await Until([this] { return m_loop && m_loop->AwaitsOthers(); });
    for (int left = m_loadingObjectCount - UIManager::Inst()->GetProgressCount(); left > 1; --left) {
        co_await RealSeconds(std::max(m_loop->SecondsUntilShown() / left, SHORTEST_STEP));
        if (!m_loop) co_return;
        UIManager::Inst()->IncreaseProgress("the others");
    }
}

// ---- A loading that stands still

// Others may have slower phones, and a server may be silent: nobody has to wait for them. Whoever doesn't leave loses
// nothing, for the loading goes on behind the question.
Routine InGameSceneCtrl::OfferWayOut() {
    std::string question = QuestionAboutOthers(Single_Exit::Question());
    auto isOver = [this] { return IsLoadingOver(); };
    if (!co_await AsLongAsItTakes(isOver, question, [this] { return m_stepsDone; })) LeaveLoading();
}

bool InGameSceneCtrl::IsLoadingOver() const {
    return Complete() || m_hasGivenUp || (m_loop && m_loop->HasEnded());
}

void InGameSceneCtrl::LeaveLoading() {
    SceneManager::Inst()->StopScene();
    m_loop ? m_loop->GiveUp() : CustomFunction::GotoLobby();
}

// ---- Steps

Routine InGameSceneCtrl::RunHook(Routine (*hook)(Ref<InGameSceneCtrl>)) {
    if (hook) co_await hook(this);
}

void InGameSceneCtrl::HandleOnNextMaster_Ingame(uint32_t uid) {
    if (uid == PlayerInfo::Inst()->m_UID) m_isNextMaster = true;
}

Routine InGameSceneCtrl::GiveUp(TextEnum why) {
    m_hasGivenUp = true;
    co_await NextFrame();  // a scene that has just begun closes all popups
    co_await TellAndWait(why);
    CustomFunction::GotoLobby();
    co_await Abandon();
}

// One that can't be had is danced without, as by players who have switched stages off, unless the game needs it.
Routine InGameSceneCtrl::LoadStage() {
    bool isWanted = m_buildUp->stageNeed == StageNeed::Always ||
                    (m_buildUp->stageNeed == StageNeed::ByOption && PlayerInfo::Inst()->m_OnBackground);
    if (!isWanted) co_return;
    Ref<StageLoader> stages = StageLoader::Inst();
    stages->LoadStage(m_buildUp->stage ? m_buildUp->stage() : Settings::GetInt("StageID"));
    co_await Until([stages] { return stages->m_isDone || !stages->isLoad(); });
    if (m_buildUp->stageNeed == StageNeed::Always && !stages->m_Obj) co_await GiveUp(TextEnum::UnKnown_Error);
}

std::vector<UITYPE> InGameSceneCtrl::Screens() const {
    const PlayerInfo& player = *PlayerInfo::Inst();
    std::vector<UITYPE> screens = ScreensOfStyle();
    if (m_buildUp->hasWowEffect) screens.insert(screens.begin(), player.WowParticle);
    screens.insert(screens.end(), m_buildUp->screens.begin(), m_buildUp->screens.end());
    if (m_buildUp->hasWinEffect) screens.push_back(player.WinParticle);
    bool hasOpponent = m_buildUp->showsRecordedOpponent && Settings::GetInt("ShadowPlayer") == 1;
    if (hasOpponent && !std::ranges::count(screens, UITYPE::SOLO_RANK)) screens.push_back(UITYPE::SOLO_RANK);
    return screens;
}

// All are asked for at once, and the others of the room wait meanwhile: so there is no second try.
Routine InGameSceneCtrl::LoadScreens(std::vector<UITYPE> screens, std::vector<UITYPE> worldScreens) {
    Ref<UIManager> ui = UIManager::Inst();
    for (UITYPE type : screens) LoadUI(type, false);
    for (UITYPE type : worldScreens) {
        ui->CreateIndependentUI(type, false);
        AddUI(type);  // already now, so that it goes with the scene on its way too
        screens.push_back(type);
    }
    for (UITYPE type : screens) {
        co_await Until([ui, type] { return !ui->IsOnItsWay(type); });
        if (!ui->Loaded(type)) co_await GiveUp(TextEnum::UnKnown_Error);
        Step(EnumName(type));
    }
}

void InGameSceneCtrl::FitScreens() {
    Ref<UIManager> ui = UIManager::Inst();
    if (m_buildUp->board) AddNamed<Component>(*ui->UIObj(m_buildUp->boardScreen), m_buildUp->board);
    if (m_net && !ResultKeeper::Find()) m_net->Object().Add<ResultKeeper>();
    if (m_buildUp->hidesExit) ui->UIObj(UITYPE::INGAME_SHORTCUT)->Get<Ingame_Shortcut>()->SetActive_Exit(false);
}

Ref<CameraCtrl_Base> InGameSceneCtrl::MakeCamera() {
    if (!m_buildUp->camera) return nullptr;
    Ref<SceneObject> rig = Templates::Create(m_buildUp->camera);
    if (!rig) DEBUG::Log("카메라 컨트롤 없음");
    AddObj(rig);
    return rig ? rig->Get<CameraCtrl_Base>() : nullptr;
}
