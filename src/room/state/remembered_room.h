#pragma once
#include "net/link/packet_listener.h"
#include "platform/scene/singleton.h"

// What the client remembers of a room while the player is away in a game or the shop.
class WaitingRoomState : public Singleton<WaitingRoomState> {
    COMPONENT(WaitingRoomState)
public:
    void OnCreate() override;

    // Since becoming master, the player has sent the room back to the usual stage: the premium room was somebody
    // else's.
    bool bMasterWaitingRoomSetting = false;
    uint32_t iWaitingroomID = 0;     // the item of the premium room on show; 0 for the usual room
    bool runsWithoutPlayer = false;  // its game has begun while the player was in the shop

private:
    void HearStart(Packet& notice);
    void HearReady(Packet& notice);

    PacketListener m_notices;
};
