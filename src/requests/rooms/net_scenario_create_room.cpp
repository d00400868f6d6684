/*
 * Leaves the present room, asks for a new one and, when that is refused, brings the player back to
 * the lobby. A new call stops the routine that is under way. The strings are passed by value,
 * because the routine outlives the caller's references.
 */
#include "requests/rooms/net_scenario_create_room.h"

#include "app/server.h"
#include "avatar/model/player_info.h"
#include "core/texts/text_enum.h"
#include "core/waiting/waits.h"
#include "requests/rooms/net_component_create_room.h"

REFLECT(NetScenario_CreateRoom, RoomJourney)

void NetScenario_CreateRoom::CreateRoom(const std::string& name, const std::string& password, GAMEMODE mode) {
    m_creating.Stop();
    m_creating = Create(name, password, mode);
}

Routine NetScenario_CreateRoom::Create(std::string name, std::string password, GAMEMODE mode) {
    Server::Inst()->m_RoomName = name;
    Server::Inst()->m_RoomPassword = password;
    Busy busy = Busy::SpinnerAndNoTouch();
    if (!co_await LeaveRoom()) co_return CallFailure(NOT_LEFT);

    m_Create = MakeRequest<NetComponent_CreateRoom>();
    m_Create->SetRoom(name, password, mode);
    bool isCreated = co_await m_Create->WaitComplete();
    busy.End();
    if (isCreated) {
        CallSuccess();
        PlayerInfo::Inst()->m_isEnterRoom = true;
        co_return;
    }
    CallFailure(NOT_CREATED);
    // With the link lost there is no lobby to go back to from here, so neither message nor entry
    // is tried.
    if (m_Create->Result == Outcome::LINK_LOST) co_return;
    co_await TellAndWait(TextEnum::Popup_Room_Error_CreateRoom);
    busy = Busy::SpinnerAndNoTouch();
    if (!co_await EnterLobby() && EntryResult() != Outcome::LINK_LOST)
        TellAndRestart(TextEnum::EnterRoom_Error_ToLobby);
}
