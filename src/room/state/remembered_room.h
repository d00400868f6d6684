#pragma once
#include "platform/scene/singleton.h"

// What the client remembers of a room while the player is away in a game or the shop.
class WaitingRoomState : public Singleton<WaitingRoomState> {
    COMPONENT(WaitingRoomState)
public:
    // Since becoming master, the player has sent the room back to the usual stage: the premium room was somebody
    // else's.
    bool bMasterWaitingRoomSetting = false;
    uint32_t iWaitingroomID = 0;  // the item of the premium room on show; 0 for the usual room
};
