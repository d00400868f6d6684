#include "room/state/remembered_room.h"

#include "room/start/net_waiting_room.h"

REFLECT(WaitingRoomState, Component)

void WaitingRoomState::OnCreate() {
    m_notices.AddPacketProc(PacketType::SC_NOTIFY_START, this, &WaitingRoomState::HearStart);
    m_notices.AddPacketProc(PacketType::SC_NOTIFY_READY, this, &WaitingRoomState::HearReady);
}

// Where the room is built up, the player goes along.
void WaitingRoomState::HearStart(Packet&) {
    runsWithoutPlayer = !Scene::FindFirst<Net_WaitingRoom>();
}

// Nobody is ready any more when the game is over, and nobody can change it before.
void WaitingRoomState::HearReady(Packet& notice) {
    notice.ReadAsUInt32();
    if (notice.ReadAsByte() != 1) runsWithoutPlayer = false;
}
