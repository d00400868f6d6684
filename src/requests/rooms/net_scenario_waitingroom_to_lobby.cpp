/*
 * Hands a leave to the request object and acts on its two callbacks. Success runs through Left,
 * which reports it and changes the scene; a refusal reports failure and leaves the player where
 * they are.
 */
#include "requests/rooms/net_scenario_waitingroom_to_lobby.h"

#include "app/scene_manager.h"
#include "core/stage/stage_loader.h"
#include "requests/rooms/net_component_leave_room.h"

REFLECT(NetScenario_WaitingroomToLobby, NetScenario)

void NetScenario_WaitingroomToLobby::OnCreate() {
    m_Leave = MakeRequest<NetComponent_LeaveRoom>();
    m_Leave->SuccessCallback.Add(this, &NetScenario_WaitingroomToLobby::Left);
    m_Leave->FailureCallback.Add(this, &NetScenario_WaitingroomToLobby::Refused);
}

void NetScenario_WaitingroomToLobby::Leave() {
    m_Leave->OnEvent();
}

void NetScenario_WaitingroomToLobby::WaitForRecvLeaveRoom() {
    m_Leave->WaitForRecvLeaveRoom();
}

void NetScenario_WaitingroomToLobby::ExcuteGotoLobby() {
    m_Leave->ExcuteGotoLobby();
}

void NetScenario_WaitingroomToLobby::Left() {
    // Listeners hear of the success before this method asks for the lobby and destroys the stage.
    CallSuccess();
    SceneManager::Inst()->LoadScene(SCENE::LOBBY, true, false);
    StageLoader::Inst()->DestroyStage();
}
