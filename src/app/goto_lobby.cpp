/*
 * Brings the player back in two coroutines. LoginServerProcess logs in at the log-in server and
 * refreshes the content servers; Goto then clears the screen and the stage, logs in at the game
 * server and loads the lobby. The network callbacks mostly just set flags, which the coroutines
 * wait for with a time limit, so silence is handled like a refusal.
 */
#include "app/goto_lobby.h"

#include "app/asset_servers.h"
#include "app/patient_log_in.h"
#include "app/scene_manager.h"
#include "app/server.h"
#include "avatar/model/player_info.h"
#include "core/rules/custom_function_scenes.h"
#include "core/screens/ui_manager.h"
#include "core/stage/stage_loader.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "core/waiting/long_wait.h"
#include "core/waiting/waits.h"
#include "events/event_hub.h"
#include "net/link/network_manager.h"
#include "net/login/net_component_server_list.h"
#include "net/login/net_scenario_connect_game_server.h"
#include "net/login/net_scenario_connect_login_server.h"
#include "platform/scene/scene.h"

REFLECT(GotoLobby, Component)

Routine GotoLobby::LoginServerProcess() {
    constexpr float PATIENCE = 30;
    // A game that is given up comes here with its link. Ending that is no loss to be shown.
    if (NetworkManager::Inst()->IsConnected()) NetworkManager::Inst()->Disconnect();
    // A child object holds the scenario, so it can be removed by name once the log-in is through.
    SceneObject& object = Scene::Create("NetScenario_ConnectLoginServer", Object());
    auto& scenario = object.Add<NetScenario_ConnectLoginServer>();
    scenario.SuccessCallback.Add(this, &GotoLobby::LoginSeverSuccess);
    // A reported failure goes to the logo at once and doesn't wait for PATIENCE to run out.
    scenario.FailureCallbackResult.Add(this, +[](int) { CustomFunction::GotoLogo(); });
    LogInPatiently(scenario, PATIENCE);
    if (!co_await Within(PATIENCE, [this] { return isConnectingLoginServer; })) co_return CustomFunction::GotoLogo();
    Scene::Destroy(Object().FindChild("NetScenario_ConnectLoginServer"));
    // Content servers may have moved since the client's start. If nobody says so, the old ones will do.
    auto addresses = MakeRequest<NetComponent_DownloadServer>();
    Awaitable<bool> answer = addresses->WaitComplete();
    // The order matters: the outcome is read only when the answer has come within the limit.
    if (co_await Within(Reply::LIMIT, answer.isOver) && answer.outcome()) TakeAssetServers(addresses->URL);
    Goto();
}

void GotoLobby::CheckUpdateInfo(bool isSuccess) {
    if (isSuccess) Goto();
}

void GotoLobby::LeaveEverything() {
    EventHub::GotoLobby_Func();
    // Makes LobbySceneCtrl::SceneProgress take the long way of a first visit, which fetches
    // everything again.
    if (PlayerInfo::Inst()) PlayerInfo::Inst()->m_isInit = false;
    // LobbySceneCtrl::LeaveRoomBehind reads and clears this; it then destroys the temporary lists
    // instead of clearing them.
    SceneManager::Inst()->IsDisconneted = true;
    UIManager::Inst()->CloseSlideMenu();
    UIManager::Inst()->LoadingWall();
}

Routine GotoLobby::Goto() {
    LeaveEverything();
    if (UIManager::Inst()->UILoading()) co_await NextFrame();
    StageLoader::Inst()->DestroyStage();

    auto logIn = MakeRequest<NetComponent_ConnectGameServer>();
    logIn->SuccessCallback.Add(this, &GotoLobby::Continue);
    logIn->FailureCallback.Add(this, &GotoLobby::FailureServerLogin);
    logIn->SetServerInfo(Server::Inst()->m_NowServer);
    logIn->OnEvent();
    // Either flag ends the wait. If neither comes in time, m_Continue is still false and the
    // player gets the message about the lost link.
    co_await Within(LONGEST_ANSWER, [this] { return m_Continue || FailConnect; });

    if (m_Continue) {
        Server::Inst()->m_RoomNum = -1;
        // Runs before the result is looked at, so also when the character is gone and the way
        // leads to the logo.
        m_callBack();
        constexpr int NO_CHARACTER = 2;  // another device has deleted it
        if (logIn->Result() == NO_CHARACTER) co_return CustomFunction::GotoLogo();
        SceneManager::Inst()->LoadScene(SCENE::LOBBY, true, false);
    } else {
        UIManager::Inst()->Popup_OK(TextManager::GetText(TextEnum::Network_Diconnect), 4, 10000,
                                    CustomFunction::GotoLogo);
    }
    End();
}

void GotoLobby::End() {
    UIManager::IngamePlaying = false;
    Scene::Destroy(Object());
}
