#pragma once
#include "net/request/event_component.h"

enum class GAMEMODE : int;

// Opens a room with the player as its master. The room before must have been left.
class NetComponent_CreateRoom : public EventComponent_SuccessOrFailure {
public:
    void SetRoom(const std::string& name, const std::string& password, GAMEMODE mode);  // blanks are no password
    int Result = 0;

private:
    void OnComponent() override;
    void Created(Packet& rest);

    std::string m_RoomName, m_Password;
    GAMEMODE m_gameMode{};
};
