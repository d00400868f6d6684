/*
 * Sends the wanted team as one byte and changes nothing locally; the room's state is told only
 * when the server's notice arrives with a user and a team.
 */
#include "requests/rooms/net_component_change_team.h"

#include "room/state/waitingroom_state.h"

static constexpr Exchange CHANGE_TEAM{PacketType::CS_REQ_TEAM, PacketType::SC_NOTIFY_TEAM};

NetComponent_ChangeTeam::NetComponent_ChangeTeam() {
    m_PacketListner.AddPacketProc(PacketType::SC_NOTIFY_TEAM, this, &NetComponent_ChangeTeam::RecvTeam);
}

void NetComponent_ChangeTeam::ChangeTeam(TEAM team) {
    CHANGE_TEAM.Request(uint8_t(team)).Send();
}

void NetComponent_ChangeTeam::RecvTeam(Packet& packet) {
    uint32_t uid = packet.ReadAsUInt32();
    TEAM team = TEAM(packet.ReadAsByte());
    // A team byte outside the enum, or a notice without a waiting room state, is dropped.
    if (Waitingroom_State::Inst() && IsDeclared(team)) Waitingroom_State::Inst()->NotifyChangeTeam(team, uid);
}
