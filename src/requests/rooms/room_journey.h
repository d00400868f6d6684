#pragma once
#include "net/request/net_scenario.h"
#include "room/room_types.h"

class NetComponent_ConnectGameServer;
class NetComponent_Disconnect;
class NetComponent_EnterRoom;
class NetComponent_LeaveRoom;
enum class GAMEMODE : int;
struct ServerInfo;

// The steps of every way from one room to another, for a routine to string together:
//   if (co_await LeaveRoom() && co_await Enter(7, "", ENTER_TYPE::PLAYER)) OpenRoomScene();
// Between leaving and entering the player is nowhere, so a journey belongs on an object that stays active till its end.
class RoomJourney : public NetScenario {
    COMPONENT(RoomJourney)
public:
    static constexpr int FULL_SERVER = 250;  // users

    Awaitable<bool> LeaveRoom();
    Awaitable<bool> Enter(int room, const std::string& password, ENTER_TYPE type, bool tellsRefusal = true);
    Awaitable<bool> EnterLobby();
    int EntryResult() const;

    // Another game server: out, in, and then CustomFunction::IUpdateServerAndEnterRoom. The player is in no room there.
    Awaitable<bool> LogOut();
    Awaitable<bool> LogIn(std::shared_ptr<ServerInfo> server);
    Routine ChangeServer(std::shared_ptr<ServerInfo> server);  // out, a pause for the old server to let go, and in
    bool IsLoggedIn() const;
    bool MakeCharacterIfNone();  // after a log-in: whether the journey ends in the making of one

    static void OpenRoomScene(bool isQuizSurvival = false);
    // The last way on: a popup, and the game starts again when it is closed.
    static void TellAndRestart(TextEnum text);

private:
    Request<NetComponent_LeaveRoom> m_Leave;
    Request<NetComponent_EnterRoom> m_Enter;
    Request<NetComponent_Disconnect> m_Disconnect;
    Request<NetComponent_ConnectGameServer> m_Connect;
};
