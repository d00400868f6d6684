/*
 * Takes a client from its start to a usable lobby, and back there after restarts or a change of
 * server. The constructor makes the account on the servers, writes the matching device settings
 * and runs `prepare` before the client starts. It then ends in `GoToLobby`, as do both restarts
 * and `ChangeServer`; that method steps frames until the lobby accepts touches.
 */
#include "support/lobby_world.h"

#include "app/login_type.h"
#include "app/player_prefs_manager.h"
#include "app/scene_manager.h"
#include "app/server.h"
#include "avatar/model/player_info.h"
#include "core/screens/touch_ctrl.h"
#include "core/time/time_manager.h"
#include "net/link/network_manager.h"
#include "net/session/net_scenario_change_server.h"
#include "platform/device/culture.h"
#include "platform/device/date_time.h"
#include "platform/device/files.h"
#include "platform/device/settings.h"
#include "platform/scene/scene.h"
#include "platform/scene/time.h"

// What the device of a guest holds who has played before.
static void RememberGuest(const std::string& identity) {
    PlayerPrefsManager::ProtectSecrets();
    Settings::SetInt("LoginType", int(LOGIN_TYPE::GUEST));
    Settings::SetString("UniqueIdentifier", identity);
    Settings::SetInt("Contract", Culture::ParseInt(Files::ReadBuiltin("TermsOFUse/ContrackID.txt").value()).value());
    Settings::SaveForGood();
}

static bool IsLobbyReady() {
    // The scene alone is not enough: it can be the lobby while loading goes on or touches are
    // still blocked.
    return SceneManager::NowScene() == SCENE::LOBBY && !SceneManager::Inst()->Loading() && TouchCtrl::IsOpen();
}

LobbyWorld::LobbyWorld(const Options& options) : LoginWorld(options.screen), m_isNew(options.isNew) {
    GameAccount& account = servers.AddAccount("phone-1", options.name, options.gender);
    account.level = options.level;
    m_uid = account.uid;
    RememberGuest(account.identity);
    if (options.prepare) options.prepare(*this);
    Start();
    GoToLobby();
}

void LobbyWorld::RestartClient() {
    Kill();
    Start();
    GoToLobby();
}

void LobbyWorld::RestartServers() {
    Kill();
    servers.Restart();
    Start();
    GoToLobby();
}

// Of whoever has logged in: a second process plays an account of another world's servers.
void LobbyWorld::SpareGreetings() {
    // Without a logged-in player, or with one whose uid is 0, the uid of this world's own account
    // is used.
    uint32_t uid = PlayerInfo::Inst() && PlayerInfo::Inst()->m_UID != 0 ? PlayerInfo::Inst()->m_UID : m_uid;
    Settings::SetInt(fmt::format("Tutorial{}", uid), 1);
    // The day comes from the servers' clock, which `PassMidnight` moves, not from the computer's.
    Settings::SetInt(fmt::format("{}AttendanceDay", uid), DateTime::FromTicks(servers.Now()).DayOfYear());
}

void LobbyWorld::ChangeServer(uint32_t number) {
    if (Server::Inst()->m_NowServer->UID == number) return;
    SceneObject& way = Scene::Create("Change Server");
    NetworkManager::Inst()->EnterLobby(false);
    Server::Inst()->m_isChangeServer = true;
    way.Add<NetScenario_ChangeServer>().Connect(Server::Inst()->GetServer(number));
    // Without this wait `GoToLobby` could take the old lobby for the new one and return at once.
    if (!bench.StepUntil([number] { return Server::Inst()->m_NowServer->UID == number; }))
        throw Error(fmt::format("the player doesn't get to server {}", number));
    GoToLobby();
}

void LobbyWorld::PassMidnight() {
    DateTime now = DateTime::FromTicks(servers.Now());
    // At 23:00:00 this adds 3600 - 4 = 3596 seconds, leaving four before midnight; the ten stepped
    // below end about six after it.
    servers.Rules.clockAhead += (now.Date().AddDays(1) - now).TotalSeconds() - 4;
    TimeManager::ReloadTime();
    bench.StepSeconds(10);
}

void LobbyWorld::GoToLobby() {
    if (!m_isNew) SpareGreetings();
    const double limit = Time::RealSinceStart() + 120;
    while (!IsLobbyReady() || bench.Shows("LoadingScene")) {
        if (Time::RealSinceStart() > limit) {
            bench.SavePicture("not_in_the_lobby");
            throw Error("the player doesn't get into the lobby: see run/not_in_the_lobby.png");
        }
        // Repeated on the login scene, because log-in may bring a uid other than the one the
        // settings were first written for.
        if (!m_isNew && SceneManager::NowScene() == SCENE::LOGIN) SpareGreetings();
        bool asksToDownload = SceneManager::NowScene() == SCENE::LOGIN && bench.Shows("Popup_YesOrNo/Yes");
        if (asksToDownload) Touch("Popup_YesOrNo/Yes");
        bench.Step();
    }
}
