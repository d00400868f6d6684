#pragma once
#include "net/request/event_component.h"

// Asks where a player is.
class NetComponent_Together : public EventComponent_SuccessOrFailure {
public:
    std::string m_TagetName;  // whom to look for; used up by the request

    std::string Name;
    uint32_t Server_UID = 0;
    int RoomNum = 0;
    bool IsAnswered = false;

private:
    void OnComponent() override;
    void Answered(Outcome& outcome);
};
