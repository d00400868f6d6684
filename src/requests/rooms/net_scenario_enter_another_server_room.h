#pragma once
#include "lobby/rooms/room_info.h"
#include "requests/rooms/room_journey.h"

enum class TextEnum : int;

// Logs in to the server of a listed room, enters its lobby and then the room, as a spectator if need be.
class NetScenario_EnterAnotherServerRoom : public RoomJourney {
    COMPONENT(NetScenario_EnterAnotherServerRoom)
public:
    // How far it has come, or failed to. A failed log-in is a failure without a result.
    static constexpr int LOBBY = 1, ROOM = 2;

    // False, after a message, when that server is unknown or full: nothing has happened then, and nothing is reported.
    bool SetConnect(const RoomInfo& room, const std::string& password, bool changeScene);
    std::optional<TextEnum> Refusal() const { return m_refusal; }  // why the ROOM was closed to the player, if known

private:
    Routine Go(std::shared_ptr<ServerInfo> server, RoomInfo room, std::string password, bool changeScene);
    void EnterFromLobby(const RoomInfo& room, const std::string& password, bool changeScene);
    void RoomEntered() { CallSuccess(ROOM); }
    void RoomRefused();

    Routine m_going;
    std::optional<TextEnum> m_refusal;
};
