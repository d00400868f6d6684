#pragma once
#include "requests/rooms/room_journey.h"

// Takes the guest of a ranking match to the master's server. It succeeds when the player is logged in there.
class NetScenario_LadderServer : public RoomJourney {
    COMPONENT(NetScenario_LadderServer)
public:
    Routine Go(std::shared_ptr<ServerInfo> server);
};
