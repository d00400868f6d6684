#include "requests/net_component_player_lookup.h"

#include "avatar/model/player_info.h"

// Both messages serve other requests too, told apart by their first byte.
static constexpr uint8_t LOOKUP = 3;

NetComponent_ReqUID::NetComponent_ReqUID() {
    m_PacketListner.AddPacketProc(PacketType::SC_ANS_CHARACTERINFORMATION, this, &NetComponent_ReqUID::RecvUID);
}

void NetComponent_ReqUID::OnComponent() {
    Packet packet(PacketType::CS_REQ_CHARACTERINFORMATION, true);
    packet.Write(LOOKUP);
    packet.Write(m_Name, 60);
    packet.Send();
}

void NetComponent_ReqUID::RecvUID(Packet& packet) {
    if (packet.ReadAsByte() != LOOKUP) return;
    int result = packet.ReadAsByte();
    if (result == 1) {
        UID = packet.ReadAsUInt32();
        Success();
    } else if (result == 2) {
        UID = 0;
        Failure();
    }
}

NetComponent_ReqUserFamInfo::NetComponent_ReqUserFamInfo() {
    m_PacketListner.AddPacketProc(PacketType::SC_ANS_GUILD2, this, &NetComponent_ReqUserFamInfo::RecvFamInfo);
}

void NetComponent_ReqUserFamInfo::OnComponent() {
    Packet packet(PacketType::CS_REQ_GUILD2, true);
    packet.Write(LOOKUP);
    packet.Send();
}

void NetComponent_ReqUserFamInfo::RecvFamInfo(Packet& packet) {
    if (packet.ReadAsByte() != LOOKUP) return;
    Result = packet.ReadAsByte();
    if (Result == 2) return Failure();
    PlayerInfo& player = *PlayerInfo::Inst();
    player.m_IsFam = packet.ReadAsBoolean();
    player.m_FamUID = packet.ReadAsUInt32();
    player.m_FamName = packet.ReadAsString(60);
    Success();
}
