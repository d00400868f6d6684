/*
 * Sends a request for the explorer mode level whenever the component's event is started, and
 * reports the value from the answer.
 */
#include "requests/rooms/net_component_command_room.h"

static constexpr Exchange MODE_LEVEL{PacketType::CS_REQ_COMMANDROOM, PacketType::SC_ANS_COMMANDROOM,
                                     NetComponent_CommandRoom::ExplorerModeLevel};

NetComponent_CommandRoom::NetComponent_CommandRoom() {
    m_PacketListner.AddPacketProc(PacketType::SC_ANS_COMMANDROOM, this, &NetComponent_CommandRoom::RecvCommand);
}

void NetComponent_CommandRoom::OnComponent() {
    MODE_LEVEL.Request().Send();
}

void NetComponent_CommandRoom::RecvCommand(Packet& packet) {
    // The order of the tests is the order of the bytes: type, then result, and the value only when
    // both fit.
    if (packet.ReadAsByte() == ExplorerModeLevel && packet.ReadAsByte() == 1)
        Success(ExplorerModeLevel, packet.ReadAsInt32());
}
