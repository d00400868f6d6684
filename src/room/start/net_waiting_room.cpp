/*
 * Passes the room's ready and go commands to one request object, which is made in OnCreate and let
 * go in OnDestroy.
 */
#include "room/start/net_waiting_room.h"

#include "events/event_hub.h"
#include "requests/rooms/net_component_ready.h"

REFLECT(Net_WaitingRoom, Component)

void Net_WaitingRoom::OnCreate() {
    m_Ready = MakeRequest<NetComponent_Ready>();
}

Reply Net_WaitingRoom::Ready(bool isReady) {
    return m_Ready->Ready(isReady);
}

void Net_WaitingRoom::Go() {
    m_Ready->Go();
}

void Net_WaitingRoom::TakeStartBack() {
    m_Ready->Reset();
    EventHub::Go(false);
}
