#pragma once
#include "requests/rooms/room_journey.h"

class NetComponent_CreateRoom;

// Leaves the room and opens a new one, whose scene the caller loads. After a refusal it goes back to the lobby.
class NetScenario_CreateRoom : public RoomJourney {
    COMPONENT(NetScenario_CreateRoom)
public:
    static constexpr int NOT_LEFT = 0, NOT_CREATED = 1;  // its failures

    void CreateRoom(const std::string& name, const std::string& password, GAMEMODE mode);

private:
    Routine Create(std::string name, std::string password, GAMEMODE mode);

    Request<NetComponent_CreateRoom> m_Create;
    Routine m_creating;
};
