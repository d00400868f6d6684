#pragma once
#include "net/request/event_component.h"

enum class TEAM : int;

// Asks for a team, and tells the room's state of everybody's changes. A refusal is silent.
class NetComponent_ChangeTeam : public EventComponent_SuccessOrFailure {
public:
    NetComponent_ChangeTeam();
    void ChangeTeam(TEAM team);

private:
    void RecvTeam(Packet& packet);
};
