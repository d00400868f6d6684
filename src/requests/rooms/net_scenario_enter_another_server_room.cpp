/*
 * Takes the player to a room on a listed server in one routine: change of server, log-in check,
 * refresh of the time, entry to the lobby, and last a NetScenario_EnterRoom that does the rest.
 * Success can be reported twice, first for LOBBY and then for ROOM, so listeners have to look at
 * the result. SetConnect refuses a second journey while one is running.
 */
#include "requests/rooms/net_scenario_enter_another_server_room.h"

#include "app/server.h"
#include "avatar/model/player_info.h"
#include "core/rules/custom_function_scenes.h"
#include "core/screens/ui_manager.h"
#include "core/texts/text_enum.h"
#include "core/time/time_manager.h"
#include "requests/feedback.h"
#include "requests/rooms/net_scenario_enter_room.h"

REFLECT(NetScenario_EnterAnotherServerRoom, RoomJourney)

bool NetScenario_EnterAnotherServerRoom::SetConnect(const RoomInfo& room, const std::string& password,
                                                    bool changeScene) {
    if (m_going.IsRunning()) return false;
    std::shared_ptr<ServerInfo> server = Server::Inst()->GetServer(room.m_ServerID);
    if (!server) {
        Feedback::Message(TextEnum::Together_NotLoginUser);
        return false;
    }
    if (server->UserCount >= FULL_SERVER) {
        UIManager::Inst()->Popup_OK(TextEnum::Server_Full);
        return false;
    }
    m_going = Go(server, room, password, changeScene);
    return true;
}

// The room and the password are copies, since the routine goes on after SetConnect has returned
// and its references may be gone.
Routine NetScenario_EnterAnotherServerRoom::Go(std::shared_ptr<ServerInfo> server, RoomInfo room, std::string password,
                                               bool changeScene) {
    // Between the servers there is none that another scene could ask.
    Busy busy = Busy::SpinnerAndNoTouch();
    co_await ChangeServer(server);
    if (!IsLoggedIn()) {
        CallFailure();
        co_return TellAndRestart(TextEnum::NetworkError_Restart);
    }
    TimeManager::ReloadTime();
    // When this is true, the journey ends here with no report of its own.
    if (MakeCharacterIfNone()) co_return;
    co_await CustomFunction::IUpdateServerAndEnterRoom(Object());
    if (!co_await EnterLobby()) {
        CallFailure(LOBBY);
        co_return TellAndRestart(TextEnum::NetworkError_Restart);
    }
    PlayerInfo::Inst()->m_isEnterRoom = true;
    CallSuccess(LOBBY);
    EnterFromLobby(room, password, changeScene);
}

void NetScenario_EnterAnotherServerRoom::EnterFromLobby(const RoomInfo& room, const std::string& password,
                                                        bool changeScene) {
    std::optional<ENTER_TYPE> role = room.FreeRole();
    if (!role) {
        // Set before the failure is called, because listeners may read Refusal at once.
        m_refusal = TextEnum::Popup_Room_Error_Full;
        return CallFailure(ROOM);
    }
    auto& entry = Object().Add<NetScenario_EnterRoom>();
    // The callbacks are attached before SetRoom starts the entry, so that no outcome is missed.
    entry.SuccessCallback.Add(this, &NetScenario_EnterAnotherServerRoom::RoomEntered);
    entry.FailureCallback.Add(this, &NetScenario_EnterAnotherServerRoom::RoomRefused);
    entry.SetRoom(room.m_RoomID, password, *role, changeScene, true);
}

void NetScenario_EnterAnotherServerRoom::RoomRefused() {
    m_refusal = Object().Get<NetScenario_EnterRoom>()->Refusal();
    CallFailure(ROOM);
}
