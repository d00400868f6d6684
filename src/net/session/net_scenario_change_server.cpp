/*
 * Changes servers as a chain of callbacks: Connect sends the log-out, its answer schedules
 * LoginConnect, and the result of the log-in picks the next scene. A TimeOut call guards each of
 * the two waits. Success and failure both pass through EndConnect, which makes the object ready
 * for another change.
 */
#include "net/session/net_scenario_change_server.h"

#include "app/scene_manager.h"
#include "core/rules/custom_function_scenes.h"
#include "core/screens/ui_manager.h"
#include "core/texts/text_enum.h"
#include "core/time/time_manager.h"
#include "core/waiting/long_wait.h"
#include "events/event_hub.h"
#include "net/login/net_scenario_connect_game_server.h"
#include "net/session/net_component_disconnect.h"

REFLECT(NetScenario_ChangeServer, NetScenario, METHODS(LoginConnect, TimeOut))

void NetScenario_ChangeServer::OnDestroy() {
    // Both requests hold callbacks into this object, so they are given up with it.
    m_Disconnect.reset();
    m_Connect.reset();
}

void NetScenario_ChangeServer::Connect(std::shared_ptr<ServerInfo> info) {
    // Whoever left the list of servers now would stay behind without any.
    m_busy = Busy::SpinnerAndNoTouch();
    // Kept in a member because LoginConnect needs it only after the log-out and the pause.
    m_Info = std::move(info);
    m_Disconnect = MakeRequest<NetComponent_Disconnect>();
    m_Disconnect->NextCallback.Add(this, &NetScenario_ChangeServer::DisconnectSuccess);
    m_Disconnect->OnEvent();
    CancelCalls("TimeOut");
    CallLater("TimeOut", float(LONGEST_ANSWER));
}

// One of the two servers does not answer.
void NetScenario_ChangeServer::TimeOut() {
    // Still set only if the log-out went unanswered; EndConnect drops the log-in request.
    m_Disconnect.reset();
    FailureConnect();
}

void NetScenario_ChangeServer::DisconnectSuccess() {
    CancelCalls("TimeOut");
    m_Disconnect.reset();
    // m_Complete is false from here until EndConnect, so another log-out answer in between
    // schedules no second log-in.
    if (std::exchange(m_Complete, false)) CallLater("LoginConnect", 2);
}

void NetScenario_ChangeServer::LoginConnect() {
    if (!m_Connect) {
        m_Connect = MakeRequest<NetComponent_ConnectGameServer>();
        m_Connect->SuccessCallback.Add(this, &NetScenario_ChangeServer::SuccessConnect);
        m_Connect->FailureCallback.Add(this, &NetScenario_ChangeServer::FailureConnect);
    }
    m_Connect->SetServerInfo(m_Info);
    m_Connect->OnEvent();
    CallLater("TimeOut", float(LONGEST_ANSWER));
}

void NetScenario_ChangeServer::SuccessConnect() {
    TimeManager::ReloadTime();
    // The result has to be read before EndConnect resets m_Connect. A result other than 1 or 2
    // loads no scene.
    if (m_Connect->Result() == 2) {
        if (SceneManager::Inst()) SceneManager::Inst()->LoadScene(SCENE::SELECTGENDER, false, false);
    } else if (m_Connect->Result() == 1) {
        if (SceneManager::Inst()) SceneManager::Inst()->LoadScene(SCENE::LOBBY, true, false);
    }
    EndConnect();
}

void NetScenario_ChangeServer::FailureConnect() {
    EndConnect();
    CallFailure();
    if (UIManager::Inst()) UIManager::Inst()->Popup_OK(TextEnum::NetworkError_Restart);
    // Removing first keeps a single registration after repeated failures. GotoLogo removes it
    // again, so that later popups don't lead to the logo.
    EventHub::OnSquence_PopupOK.Remove(this, &NetScenario_ChangeServer::GotoLogo);
    EventHub::OnSquence_PopupOK.Add(this, &NetScenario_ChangeServer::GotoLogo);
}

void NetScenario_ChangeServer::EndConnect() {
    CancelCalls("TimeOut");
    m_Connect.reset();
    m_Complete = true;
    m_busy.End();
}

void NetScenario_ChangeServer::GotoLogo() {
    EventHub::OnSquence_PopupOK.Remove(this, &NetScenario_ChangeServer::GotoLogo);
    CustomFunction::GotoLogo();
}
