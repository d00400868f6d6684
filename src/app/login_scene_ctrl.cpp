/*
 * Builds the managers and the log-in window, then holds the scene in a loop until the master
 * server has answered. Each round of that loop may first log out the last session, then asks the
 * master server, and both requests draw on the same m_timeLeft. Ask does the waiting for both: the
 * scenarios report success through delegates that set a flag, and Ask watches that flag. When a
 * round ends without an answer, the player gets a notice whose button starts the next one. Only
 * after the loop is the log-in screen initialised and the loading completed.
 */
#include "app/login_scene_ctrl.h"

#include "app/game_define.h"
#include "app/server.h"
#include "assets/asset_bundle_loader.h"
#include "avatar/model/player_info.h"
#include "core/screens/soft_key.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/time/time_manager.h"
#include "core/waiting/busy.h"
#include "core/widgets/particle_manager.h"
#include "core/widgets/portrait_layout.h"
#include "diag/log_tcp_client.h"
#include "events/event_hub.h"
#include "lobby/login/login_ui.h"
#include "lobby/login/login_warning_window.h"
#include "net/link/network_manager.h"
#include "net/login/net_scenario_master_server.h"
#include "net/session/net_scenario_disconnect_game_server.h"
#include "platform/audio/audio.h"
#include "platform/device/settings.h"
#include "platform/scene/time.h"
#include "platform/template/templates.h"

REFLECT(LoginSceneCtrl, SceneCtrl)

void LoginSceneCtrl::MakeManagers() {
    AssetBundleLoader::Inst();  // survives the way back to the logo for a moment
    Scene::Create("EventHub").Add<EventHub>();
    Scene::Create("PlayerInfo").Add<PlayerInfo>();
    Scene::Create("NetworkManager").Add<NetworkManager>();
    Scene::Create("Server").Add<Server>();

    SceneObject& root = *Scene::Find("UI Root");
    Templates::Create("Prefab/NetLoading_UI", &root);
    root.FindChild("BGCam/BG")->Add<PortraitBackgroundUI>();
    for (const char* camera : {"UICamera", "BGCam"}) root.FindChild(camera)->Add<PortraitCameraUI>();
    for (const char* bars : {"UI Root/Blank", "UpperUI Root/Blank"}) Scene::Find(bars)->Add<PortraitBlankUI>();
    Ref<SceneObject> window = Templates::Create("Prefab/LoginWindow", &root);
    // The later steps use login without a check, so a missing window has to stop the scene here.
    if (!window) throw Error("there is no log-in screen");
    AddObj(window);
    login = window->Get<LoginUI>();

    SceneObject& ui = Scene::Create("UIManager");
    ui.Add<UIManager>();
    ui.Add<SoftKey>();
    Scene::Create("ParticleManager").Add<ParticleManager>();
}

Routine LoginSceneCtrl::SceneProgress() {
    MakeManagers();
    co_await MasterServerLoginProcess();

    login->Init();
    LoadingComplete();
    if (Settings::Has(GameDefine::DSPBufferSize)) {
        Audio::Configuration configuration = Audio::GetConfiguration();
        // Starting from the current configuration changes the buffer size alone and keeps the
        // other audio values.
        configuration.bufferSize = Settings::GetInt(GameDefine::DSPBufferSize);
        Audio::Reset(configuration);
    }
    login->SetLabel(LoginText::GetText(LoginTextEnum::LogServer_Process));
    co_await NextFrame();
    // Nobody waits for it: when it fails, no report is sent in this run.
    LogTcpClient probe(LogTcpClient::Source::Text, "", 0);
}

// ---- The master server

Routine LoginSceneCtrl::MasterServerLoginProcess() {
    // A game server that doesn't answer any more keeps nobody out for good: only the first try asks it.
    for (bool isFirst = true; !isConnectingMasterServer; isFirst = false) {
        login->SetLabel(LoginText::GetText(LoginTextEnum::MasterServer_Process));
        Busy noTouch = Busy::NoTouch();
        // These seconds are for the whole round, not for each request. A log-out answered after 4
        // leaves 6 for the master server; one that uses up all 10 leaves the time below zero, so
        // the master server is asked only in the next round, which skips the log-out.
        m_timeLeft = 10;
        if (isFirst && NetScenario_DisconnectGameServer::IsNeeded()) co_await LogOutLastSession();
        if (m_timeLeft >= 0) co_await AskMasterServer();
        if (isConnectingMasterServer) break;
        // Ended before the notice opens, because the notice needs the player's press.
        noTouch.End();
        ConnectFailedPopup();
        // Reading the press also clears it, so a later failure waits for a new one.
        co_await Until([this] { return std::exchange(m_triesAgain, false); });
    }
    Scene::Create("TimeManager").Add<TimeManager>();
    TimeManager::ReloadTime();
    co_await EndOfFrame();
}

// Asks again after a while, until the answer has come or the time is over.
template <class Scenario>
Routine LoginSceneCtrl::Ask(Ref<Scenario> scenario, bool LoginSceneCtrl::*isDone, std::function<bool()> isHeld) {
    constexpr float PATIENCE = 5;
    // Two clocks run here: this one spaces the requests, m_timeLeft ends the wait. With 10 seconds
    // left, requests go out at once and just after 5 seconds, and the time is over before a third.
    // Nothing is returned at the end, so callers learn the outcome from the flag.
    float untilAgain = PATIENCE;
    scenario->ServerConnect();
    while (!(this->*isDone)) {
        co_await NextFrame();
        // While held, both clocks stand still, so neither a repeated request nor the end of the
        // time can come; the flag alone still ends the loop.
        if (isHeld && isHeld()) continue;
        m_timeLeft -= Time::Delta();
        untilAgain -= Time::Delta();
        if (m_timeLeft < 0) co_return;
        if (untilAgain >= 0) continue;
        untilAgain = PATIENCE;
        scenario->ServerConnect();
    }
}

Routine LoginSceneCtrl::LogOutLastSession() {
    Ref<NetScenario_DisconnectGameServer> scenario = Scene::Create("").Add<NetScenario_DisconnectGameServer>();
    // Set before Ask, which sends the first request straight away, so that no answer finds the
    // delegate empty.
    scenario->delSuccessGameServerServerDisconnect = {this, &LoginSceneCtrl::SuccessDisconnectGameServer};
    // Whether the log-out succeeded isn't looked at afterwards. It matters to the caller only
    // through the time it took.
    co_await Ask(scenario, &LoginSceneCtrl::isDiconnectGameserver);
    Scene::Destroy(&scenario->Object());
    co_await EndOfFrame();
}

Routine LoginSceneCtrl::AskMasterServer() {
    Ref<NetScenario_MasterServer> scenario = Scene::Create("NetScenario_MasterServer").Add<NetScenario_MasterServer>();
    scenario->delSuccessServerconnect = {this, &LoginSceneCtrl::SuccessServerconnect};
    // No other message is to cover that this version is too old.
    auto isTellingVersion = [scenario] { return scenario->IsTellingVersion(); };
    co_await Ask(scenario, &LoginSceneCtrl::isConnectingMasterServer, isTellingVersion);
    Scene::Destroy(&scenario->Object());
}

void LoginSceneCtrl::ConnectFailedPopup() {
    NetworkManager::Inst()->Disconnect();
    Ref<LoginWarningWindow> notice = LoginWarningWindow::Open();
    notice->SetText(LoginText::GetText(LoginTextEnum::Now_ServerCheck));
    notice->Init(int(LoginWarningWindow::Layout::Notice));
    // The press just sets a flag. The waiting loop in MasterServerLoginProcess picks it up and
    // starts the next round itself.
    notice->OfferRetry({this, [this] { m_triesAgain = true; }});
}

void LoginSceneCtrl::DestroyScene() {
    UIManager::Inst()->CreateUI(UITYPE::COUPLE_MAIL_POPUP);
    UIManager::Inst()->CreateUI(UITYPE::CHARACTERINFO);
    SceneCtrl::DestroyScene();
}
