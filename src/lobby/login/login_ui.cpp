/*
 * Runs the log-in as a chain in which each finished step starts the next. A remembered or newly
 * chosen type passes through Contract and ConfirmContract to LoginStart, and Success leads over
 * the update questions to RecvURL, which starts LoadingObj. That routine builds the managers,
 * waits for the server list and ends in DownComplete, which connects to a game server. The choice
 * travels in PlayerInfo's m_LoginType, and the delayed calls NoAnswer and SignInFailed limit the
 * waiting. When no step is left to try, GiveUp stops the routines and offers the way to the logo.
 */
#include "lobby/login/login_ui.h"

#include "app/asset_servers.h"
#include "app/game_define.h"
#include "app/log_tracer.h"
#include "app/patient_log_in.h"
#include "app/player_prefs_manager.h"
#include "app/scene_manager.h"
#include "app/server.h"
#include "app/update_info_define.h"
#include "app/version.h"
#include "assets/bundle_loader.h"
#include "assets/season_bg_manager.h"
#include "avatar/model/player_info.h"
#include "core/popups/ok_popup.h"
#include "core/rules/custom_function_files.h"
#include "core/rules/custom_function_scenes.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/sound/sound_manager.h"
#include "core/sound/sync_manager.h"
#include "core/tables/table_manager.h"
#include "core/waiting/long_wait.h"
#include "core/waiting/waits.h"
#include "core/widgets/particle_manager.h"
#include "events/event_hub.h"
#include "lobby/login/login_warning_window.h"
#include "lobby/options/option_manager.h"
#include "net/link/network_manager.h"
#include "net/login/google_login.h"
#include "net/login/net_component_server_list.h"
#include "net/login/net_scenario_connect_game_server.h"
#include "net/login/net_scenario_connect_login_server.h"
#include "platform/device/chance.h"
#include "platform/device/culture.h"
#include "platform/device/device.h"
#include "platform/device/files.h"
#include "platform/device/settings.h"
#include "platform/scene/log.h"
#include "platform/template/templates.h"
#include "platform/ui/label.h"
#include "platform/ui/panel.h"
#include "room/emotes/emotion_manager.h"
#include "social/friends/msn_manager.h"
#include "social/mail/mail_manager.h"
#include "social/ranking/ranking_manager.h"

REFLECT(LoginUI, Component,
        FIELDS(PopupLogin, GoogleButton, GameCenterButton, FacebookButton, GuestButton, SignInApple, Button3Pos,
               Button2Pos, m_isFacebook, m_waiting, m_patience),
        METHODS(Google, Facebook, Guest, GameCenter, SignInAppleLogin, Submit, NoAnswer, SignInFailed))

constinit Ref<LoginUI> LoginUI::m_Inst;

static constexpr const char* LOGIN_TYPE_KEY = "LoginType";
static constexpr const char* GUEST_KEY = "UniqueIdentifier";

void LoginUI::OnCreate() {
    m_Inst = this;
    m_Label = Object().FindChild("UpdateBarLabel")->GetInChildren<Label>(true);
    m_VerLabel = Object().FindChild("VerLabel")->Get<Label>();
    m_VerLabel->SetText(Version::m_Version);
    m_DownloadBar = Object().FindChild("GaugePanel")->Get<Panel>();
    m_TotalDownloadBar = Object().FindChild("TotalGaugePanel")->Get<Panel>();
    auto [color, shadow] = SeasonBGManager::GetSeasonTextColor();
    for (const Ref<Label>& label : {m_Label, m_VerLabel}) {
        label->SetColor(color);
        label->SetEffect(Label::Effect::Shadow, shadow);
    }
    // Must come before the first text is asked for: SetLabel with an id and GiveUp both read this
    // table.
    Object().Add<LoginText>().Init();
    // Looked up by name first, so that opening this screen again doesn't add a second tracer while
    // the first still exists.
    if (!Scene::Find("Log Tracer")) SceneManager::Inst()->m_LogTracer = Scene::Create("Log Tracer").Add<LogTracer>();
    m_isFaceBookActive = m_isFacebook;
    PopupLogin->SetActive(false);
}

void LoginUI::OnStart() {
    auto place = [](const Ref<SceneObject>& button, const Ref<SceneObject>& spot) {
        button->SetLocalPosition(spot->LocalPosition());
    };
    place(FacebookButton, Button3Pos[0]);
    place(GoogleButton, Button2Pos[0]);
    // The same spot as Google's button. The two don't overlap because the loop below hides this
    // one.
    place(GameCenterButton, Button2Pos[0]);
    place(GuestButton, Button2Pos[1]);
    for (const auto& button : {GameCenterButton, FacebookButton, SignInApple}) button->SetActive(false);
    if (!Settings::Has(LOGIN_TYPE_KEY)) Settings::SetInt(LOGIN_TYPE_KEY, 0);
    PlayerInfo::Inst()->m_LoginType = LOGIN_TYPE(Settings::GetInt(LOGIN_TYPE_KEY));

    EventHub::OnServerList.Add(this, &LoginUI::LoadedServer);
    m_NetLogin = Object().Add<NetScenario_ConnectLoginServer>();
    m_NetLogin->SuccessCallback.Add(this, &LoginUI::Success);
    m_NetLogin->FailureCallbackResult.Add(this, &LoginUI::Failure);
    m_GameServer = Object().Add<NetScenario_ConnectGameServer>();
    m_GameServer->SuccessCallback.Add(this, &LoginUI::StopAwaiting);
    m_GameServer->FailureCallback.Add(this, &LoginUI::GameServerFailed);
    m_DownURL = MakeRequest<NetComponent_DownloadServer>();
    m_DownURL->SuccessCallback.Add(this, &LoginUI::RecvURL);
    m_DownURL->FailureCallback.Add(this, &LoginUI::NoAnswer);
}

void LoginUI::OnDestroy() {
    // The two scenarios are components of this object, but the download request is held by a
    // shared pointer and is let go here.
    m_DownURL.reset();
}

// ---- What the player sees of it

static void ShowBar(Panel& bar, float fraction) {
    // The bar is uncovered by shifting its clip area: 0 gives -1280, 0.25 gives -960 and 1 gives
    // 0. Fractions outside 0 to 1 are clamped, so the area never moves beyond its ends.
    bar.SetClipOffset({std::clamp(fraction, 0.f, 1.f) * 1280 - 1280, 0});
}

void LoginUI::SetLabel(const std::string& text) {
    m_Label->SetText(text);
}

void LoginUI::SetLabel(const std::string& text, float fraction) {
    SetLabel(text);
    ShowBar(*m_DownloadBar, fraction);
}

void LoginUI::SetTotalCount(int count) {
    // A count of 0 leaves the bar where it stands; another count sets it back to empty.
    if (count != 0) Down(0);
}

void LoginUI::Down(float totalProgress) {
    ShowBar(*m_TotalDownloadBar, totalProgress);
}

// ---- Servers that fail

// After a maintenance thousands come at once, and whoever is sent back adds to the rush.
void LoginUI::AwaitServer() {
    // Cancels the pending call first, so that a new wait gets its full time and isn't cut short by
    // the timer of the last one.
    StopAwaiting();
    CallLater("NoAnswer", m_longestAnswer);
}

void LoginUI::StopAwaiting() {
    CancelCalls("NoAnswer");
}

// Ends a wait that took too long, and is also the failure callback of the download request. If the
// game server scenario had an attempt to give up, GameServerFailed has already chosen the next
// step, and a popup from here would come on top of it.
void LoginUI::NoAnswer() {
    m_longestAnswer = 25;  // from the next game server, if there is one; in a rush it may take 20
    NetworkManager::Inst()->Disconnect();
    if (m_GameServer->GiveUp()) return;  // GameServerFailed has heard it
    GiveUp(LoginTextEnum::Network_Slowness);
}

// The routines are stopped as well; otherwise LoadingObj could go on to connect, and ShowWaiting
// could bring back its signs, behind the popup. Touches are let through again so that the popup
// can be answered.
void LoginUI::GiveUp(LoginTextEnum reason) {
    StopAwaiting();
    StopRoutines();
    m_noTouch.End();
    m_waiting->SetActive(false);
    UIManager::Inst()->Popup_OK(LoginText::GetText(reason), 0, 150, [] { CustomFunction::GotoLogo(); });
}

// ---- The sign-in

void LoginUI::Init() {
    auto goOn = [this] {
        SetLabel(LoginTextEnum::Login_ReadyToCaching, 0);
        LoginPopup();
    };
    // On a mobile network the player has to agree before anything goes on, and a no closes the
    // app. A local network goes straight on by the same path.
    switch (Device::Network()) {
        case Reachability::None:
            return GiveUp(LoginTextEnum::Network_Slowness);
        case Reachability::Mobile:
            UIManager::Inst()->Popup_YesOrNo(LoginText::GetText(LoginTextEnum::Wifi_Warning),
                                             {this, [goOn](bool isYes) { isYes ? goOn() : Device::Quit(); }});
            return;
        case Reachability::Local:
            return goOn();
    }
}

void LoginUI::LoginPopup() {
    SetLabel(LoginTextEnum::Login_Str01, 0.2f);
    PlayerInfo::Inst()->m_LoginType = LOGIN_TYPE(Settings::GetInt(LOGIN_TYPE_KEY));
    // Success stores the type, so a player who has logged in before skips the buttons and goes
    // straight to the terms.
    if (PlayerInfo::Inst()->m_LoginType != LOGIN_TYPE::NONE)
        Contract();
    else
        PopupLogin->SetActive(true);
}

// The player chooses anew.
void LoginUI::ShowSignIn() {
    // The object of the last try has to go before ConfirmContract makes another one.
    if (m_LoginPlatform) Scene::Destroy(m_LoginPlatform.Get());
    m_noTouch.End();
    PopupLogin->SetActive(true);
}

void LoginUI::Google() {
    PlayerInfo::Inst()->m_LoginType = LOGIN_TYPE::GOOGLE;
    Contract();
}

void LoginUI::Facebook() {
    PlayerInfo::Inst()->m_LoginType = LOGIN_TYPE::FACEBOOK;
    Contract();
}

void LoginUI::Guest() {
    auto answered = [this](bool isYes) {
        if (!isYes) return;
        // Set only after a yes: a no leaves the choice open and the buttons in place.
        PlayerInfo::Inst()->m_LoginType = LOGIN_TYPE::GUEST;
        Contract();
    };
    UIManager::Inst()->Popup_YesOrNo(LoginText::GetText(LoginTextEnum::Guest_Notice), {this, answered});
}

void LoginUI::Submit() {
    LoginStart();
}

// ---- The terms

void LoginUI::ContractClosed() {
    ShowSignIn();
}

void LoginUI::Contract() {
    // An ID that can't be read counts as -1. It is stored and compared like any other, so the
    // player is still asked once and not at every start.
    iContractID = Culture::ParseInt(Files::ReadBuiltin("TermsOFUse/ContrackID.txt").value_or("")).value_or(-1);
    // A stored 3 against a current 4 shows the terms again; an equal number goes on without a
    // popup.
    if (Settings::Has("Contract") && Settings::GetInt("Contract") == iContractID) return ConfirmContract();
    if (PopupContract) Scene::Destroy(PopupContract.Get());
    PopupContract = Templates::Create("Prefab/ContractPopup", &Object());
}

void LoginUI::ConfirmContract() {
    // Contract also comes here when the terms were accepted earlier. Then the same number is
    // written again, and there may be no popup to destroy.
    Settings::SetInt("Contract", iContractID);
    m_noTouch = Busy::NoTouch();
    if (PopupContract) Scene::Destroy(PopupContract.Get());
    PopupLogin->SetActive(false);
    SetLabel(LoginTextEnum::Login_Str01, 0.4f);
    switch (PlayerInfo::Inst()->m_LoginType) {
        case LOGIN_TYPE::GUEST:
            return LoginStart();
        case LOGIN_TYPE::GOOGLE: {
            // Taking the handler off before adding it keeps a single registration when the player
            // tries again, so one answer can't start two log-ins.
            EventHub::OnLoginPlatform.Remove(this, &LoginUI::LoginPlatform);
            EventHub::OnLoginPlatform.Add(this, &LoginUI::LoginPlatform);
            m_LoginPlatform = Scene::Create("LoginPlatform");
            GoogleLogin& service = m_LoginPlatform->Add<GoogleLogin>();
            SetLabel(LoginTextEnum::Login_Str01, 0.5f);
            // The game stands still while the service asks the player, so this only counts when it has lost its way.
            CallLater("SignInFailed", 30);
            // The handler and the timer are set before the service starts, so an answer that comes
            // at once is still heard and cancels the timer.
            service.Initialize();
            service.Login();
            return;
        }
        default:
            // Types other than guest and Google end here, and the player gets the buttons back.
            Log::Error("This device can't sign in by {}", EnumName(PlayerInfo::Inst()->m_LoginType));
            return ShowSignIn();
    }
}

// ---- The log-in server

void LoginUI::LoginPlatform(bool isSuccess) {
    // Hears both the service's answer and, through SignInFailed, the timer. Whichever comes first
    // removes the handler and the timer, so the other can't act a second time.
    EventHub::OnLoginPlatform.Remove(this, &LoginUI::LoginPlatform);
    CancelCalls("SignInFailed");
    if (isSuccess) {
        SetLabel(LoginTextEnum::Login_Str01, 0.6f);
        return LoginStart();
    }
    SetLabel(LoginTextEnum::Login_Error01, 0);
    ShowSignIn();
}

// The account of a player without one lives and dies with this.
static std::string GuestIdentifier() {
    if (!Settings::Has(GUEST_KEY)) {
        // Made once from the device's ID and the clock; later calls return the stored value. It is
        // saved for good before the server hears of it, since a lost identifier means a lost
        // account.
        Settings::SetString(GUEST_KEY, Device::UniqueId() + std::to_string(DateTime::Now().Ticks()));
        Settings::SaveForGood();
    }
    return Settings::GetString(GUEST_KEY);
}

// The account may open again at a later start, so only the player may give it up.
void LoginUI::OfferNewGuest() {
    auto answered = [this](bool isYes) {
        if (!isYes) return ShowSignIn();
        // With the key gone, GuestIdentifier makes a new one during LoginStart, and with it a new
        // account.
        Settings::Delete(GUEST_KEY);
        LoginStart();
    };
    UIManager::Inst()->Popup_YesOrNo(LoginText::GetText(LoginTextEnum::Guest_Unreadable), {this, answered});
}

// Several paths meet here, among them the retry after a maintenance, so the platform and the
// identifier are worked out from m_LoginType each time.
void LoginUI::LoginStart() {
    SetLabel(LoginTextEnum::Login_Str01, 0.7f);
    PlayerInfo& player = *PlayerInfo::Inst();
    player.m_LoginPlatform = CustomFunction::GetAccountCompany(player.m_LoginType);
    if (player.m_LoginPlatform.empty()) {
        Log::Error("Nobody logs in by {}", EnumName(player.m_LoginType));
        return ShowSignIn();
    }
    bool isGuest = player.m_LoginType == LOGIN_TYPE::GUEST;
    // Asked before GuestIdentifier is called, so that a locked identifier leads to a question and
    // not to a log-in with whatever could be read.
    if (isGuest && Settings::IsLocked(GUEST_KEY)) return OfferNewGuest();
    // A guest is known by the identifier alone and goes without mail and unique string; other
    // types go without the identifier.
    player.m_UDID = isGuest ? GuestIdentifier() : "";
    if (isGuest) player.m_Email = player.m_UniqueStr = "";
    m_waiting->SetActive(true);
    LogInPatiently(m_NetLogin, float(LONGEST_ANSWER));
}

void LoginUI::Success() {
    // Stored only now that the server has accepted it, so a choice that failed isn't repeated at
    // the next start.
    Settings::SetInt(LOGIN_TYPE_KEY, int(PlayerInfo::Inst()->m_LoginType));
    if (m_LoginPlatform) Scene::Destroy(m_LoginPlatform.Get());
    SetLabel(LoginTextEnum::Login_Str01, 1);
    m_noTouch.End();
    UpdateInfoCheckResult();
}

void LoginUI::Failure(int result) {
    constexpr int MAINTENANCE = 11, NOT_SIGNED_IN = 12;
    m_noTouch.End();
    m_waiting->SetActive(false);
    if (result == MAINTENANCE) {
        Ref<LoginWarningWindow> window = LoginWarningWindow::Open();
        // Init hides the retry button and SetText makes the window visible, so OfferRetry has to
        // follow Init. The account fields stay as they are, because the retry runs LoginStart with
        // the same choice.
        window->Init(int(LoginWarningWindow::Layout::Notice));
        window->SetText(m_NetLogin->Notice());
        window->OfferRetry({this, &LoginUI::LoginStart});
        return;
    }
    // Only the popup depends on the scene; the account is forgotten in either case.
    if (SceneManager::NowScene() == SCENE::LOGIN) {
        auto text = result == NOT_SIGNED_IN ? LoginTextEnum::FB_NotLogin : LoginTextEnum::Login_Error01;
        UIManager::Inst()->Popup_OK(LoginText::GetText(text));
    }
    // Without the stored type the next start shows the buttons. GUEST_KEY isn't touched, so a
    // guest who chooses the same way again comes back to the same account.
    Settings::Delete(LOGIN_TYPE_KEY);
    PlayerInfo& player = *PlayerInfo::Inst();
    player.m_UDID = player.m_Email = player.m_UniqueStr = player.m_LoginPlatform = "";
    player.m_LoginType = LOGIN_TYPE::NONE;
    ShowSignIn();
}

// ---- The content

void LoginUI::ResetTables() {
    CustomFunction::ResetTable();
    PlayerInfo::Inst()->ResourcesFullDownload = true;
}

void LoginUI::UpdateInfoCheckResult() {
    using Type = UpdateInfoDefine::ServerType;
    // Asks a question whose answer never stops the log-in: act runs first, so that its settings
    // are in place, and StartDownURL follows on yes and no alike.
    auto ask = [this](const char* question, std::function<void(bool)> act) {
        auto answered = [this, act](bool isYes) {
            act(isYes);
            StartDownURL();
        };
        UIManager::Inst()->Popup_YesOrNo(question, {this, answered});
    };
    if (UpdateInfoDefine::TYPE == Type::RC) {
        return ask("리소스를 전부 다운로드 받으시겠습니까?", [this](bool isYes) {
            if (isYes)
                ResetTables();
            else
                PlayerInfo::Inst()->ResourcesFullDownload = false;
        });
    }
    // The options screen has asked for everything.
    if (PlayerPrefsManager::GetAllDownload()) {
        // Cleared as soon as it is read, so the wish holds for one log-in.
        PlayerPrefsManager::SetAllDownload(false);
        ResetTables();
    }
    if (!CustomFunction::IsDevServer()) return StartDownURL();
    ask("테이블을 초기화 하시겠습니까?", [](bool isYes) {
        if (isYes) CustomFunction::ResetTable();
    });
}

void LoginUI::StartDownURL() {
    m_DownURL->OnEvent();
}

void LoginUI::RecvURL() {
    SetLabel(LoginTextEnum::Login_Str02, 0);
    if (!TakeAssetServers(m_DownURL->URL)) return GiveUp(LoginTextEnum::Network_Slowness);
    SetLabel(LoginTextEnum::Login_Str03, 0.1f);
    // Both routines run side by side and aren't awaited here. This one only watches the bars that
    // the other moves.
    ShowWaiting();
    LoadingObj();
    Server::Inst()->InitServer();
}

// It ends with the log-in screen, or with its hopes.
Routine LoginUI::ShowWaiting() {
    constexpr double PATIENCE = 5;
    auto bars = [this] { return std::pair(m_DownloadBar->ClipOffset().x, m_TotalDownloadBar->ClipOffset().x); };
    m_waiting->SetActive(true);
    while (true) {
        // Each round notes where both bars stand and waits up to five seconds for a change. Bars
        // that stay at -960 and -1280 bring up m_patience; a move after two seconds ends the round
        // early and hides it.
        auto before = bars();
        bool hasMoved = co_await Within(PATIENCE, [&] { return bars() != before; });
        // While a question is open the wait is for the player, so the word of patience stays away.
        m_patience->SetActive(!hasMoved && !UIManager::Inst()->IsAsking());
    }
}

template <class T>
static T& MakeManager(const char* name) {
    return Scene::Create(name).Add<T>();
}

Routine LoginUI::LoadingObj() {
    SetLabel(LoginTextEnum::Login_Str04, 0);
    co_await BundleLoader::Inst()->InitBundleLoader();

    // One that already exists is kept together with its tables.
    if (!Scene::Find("TableManager")) MakeManager<TableManager>("TableManager").SetTableManagerData();
    UIManager::Inst()->LoadTable();
    ParticleManager::Inst()->LoadTable();
    co_await NextFrame();
    for (UITYPE type : {UITYPE::MAIL_ALERT, UITYPE::MAIL_SYSTEM, UITYPE::MAIL_POPUP})
        co_await LoadScreen(type, ScreenLife::Lasting);
    MakeManager<OptionManager>("OptiongManager");
    MakeManager<SoundManager>("SoundManager");
    MakeManager<MSNManager>("MSNManager");
    MakeManager<MailManager>("MailManager");
    MakeManager<EmotionManager>("EmotionManager");
    MakeManager<RankingManager>("RankingManager");
    MakeManager<SyncManager>("SyncManager");

    Ref<SoundManager> sound = SoundManager::Inst();
    sound->LoadDefaultSound();
    // The count is of sounds still to load, so the fraction is what is left: 30 of 40 gives 0.75.
    // With none to load the loop is skipped, which also keeps the division from meeting a zero.
    for (int all = sound->DefaultSoundCount(); sound->DefaultSoundCount() > 0; co_await NextFrame())
        SetLabel("사운트 이펙트 로딩 중", float(sound->DefaultSoundCount()) / float(all));
    // The time limit starts only here, so slow loading above doesn't count as a silent server. If
    // the list arrived in the meantime, the wait ends at once.
    AwaitServer();
    co_await Until([this] { return m_isLoadedServer; });
    StopAwaiting();
    SetServerInfo();
    DownComplete();
}

// ---- The game server

void LoginUI::LoadedServer(const Servers& servers) {
    // Only keeps the list. It may come while LoadingObj is still busy, and the choice is made when
    // that routine is ready for it.
    m_ServerInfo = servers;
    m_isLoadedServer = true;
}

// The first server with room; when all are full, the first one.
void LoginUI::SetServerInfo() {
    int users = 0;
    for (const auto& [uid, server] : m_ServerInfo) users += server->UserCount;
    int level = PlayerInfo::Inst()->m_Level;
    // Novice servers come into question only when the users of all servers together reach the
    // limit and the level lies from 1 to NoviceLevel; a level of 0 doesn't qualify.
    bool isNovice = users >= GameDefine::NoviceServerLimit && level >= 1 && level <= GameDefine::NoviceLevel;
    // Stays like this when the list is empty or each server in it is skipped; the callers take it
    // as having nowhere to go.
    m_ServerUID = NO_SERVER;
    for (const auto& [uid, server] : m_ServerInfo) {
        if (server->Type == ServerType::Novice && !isNovice) continue;
        if (m_silentServers.contains(uid)) continue;
        bool hasRoom = server->UserCount < GameDefine::Maximum_ServerUser;
        // Say 1 and 2 are full and 3 has room: 1 is taken for want of better, 2 changes nothing,
        // and 3 replaces it and ends the loop. If 3 were full too, 1 would remain.
        if (hasRoom || m_ServerUID == NO_SERVER) m_ServerUID = uid;
        if (hasRoom) break;
    }
}

void LoginUI::DownComplete() {
    if (!Server::Inst()->GetServer(m_ServerUID)) return GiveUp(LoginTextEnum::Now_ServerCheck);
    ShowBar(*m_DownloadBar, 1);
    ReconnectGameServer();
}

void LoginUI::ReconnectGameServer() {
    SetLabel(LoginTextEnum::Login_Str03, 0.3f);
    // Started before Connect, so that a failure reported at once finds the timer and cancels it.
    AwaitServer();
    m_GameServer->Connect(Server::Inst()->GetServer(m_ServerUID), this, false);
}

void LoginUI::GameServerFailed() {
    StopAwaiting();
    // A warning window knows the way on.
    if (Scene::FindFirst<LoginWarningWindow>()) return;
    constexpr int TOO_OLD = 4;
    int result = m_GameServer->ConnectResult();
    // Only silence leads to another server; a refusal with a code ends the attempt. Each silent
    // server is left out of the next choice, so with two in the list there are at most two tries
    // before GiveUp.
    if (result == Outcome::NO_ANSWER) {
        // One that is down may still be listed, and keeps nobody from the others.
        m_silentServers.insert(m_ServerUID);
        SetServerInfo();
        if (m_ServerUID != NO_SERVER) return ReconnectGameServer();
    }
    GiveUp(result == Outcome::NO_ANSWER ? LoginTextEnum::Network_Slowness
           : result == TOO_OLD          ? LoginTextEnum::Version_Error
                                        : LoginTextEnum::UnKnown_Error);
}

void LoginUI::RestrictSuccess() {
    m_GameServer->RestrictSuccess();
}

void LoginUI::GotoMaket() {
    UIManager::Inst()->Popup_OK(LoginText::GetText(LoginTextEnum::NewBundle), 0, 150,
                                [] { Device::OpenAddress(LoginText::GetText(LoginTextEnum::Market_Android)); });
    // Changes the popup that was just opened, so it has to come after Popup_OK.
    UIManager::Inst()->GetOkPopup()->SetCommitButton();
}
