#pragma once
#include "lobby/rooms/room_info.h"
#include "requests/rooms/room_journey.h"

// Logs in to the server of a listed room, enters its lobby and then the room, as a spectator if need be.
class NetScenario_EnterAnotherServerRoom : public RoomJourney {
    COMPONENT(NetScenario_EnterAnotherServerRoom)
public:
    // How far it has come, or failed to. A failed log-in is a failure without a result.
    static constexpr int LOBBY = 1, ROOM = 2;

    // False, after a message, when that server is unknown or full: nothing has happened then, and nothing is reported.
    bool SetConnect(const RoomInfo& room, const std::string& password, bool changeScene);

private:
    Routine Go(std::shared_ptr<ServerInfo> server, RoomInfo room, std::string password, bool changeScene);
    void EnterFromLobby(const RoomInfo& room, const std::string& password, bool changeScene);
    void RoomEntered() { CallSuccess(ROOM); }
    void RoomRefused() { CallFailure(ROOM); }

    Routine m_going;
};
