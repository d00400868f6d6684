#include "requests/net_component_rename.h"

static constexpr uint8_t RENAME_FAM = 26;  // one of many requests about fams

NetComponent_PenaltyNickname::NetComponent_PenaltyNickname() {
    m_PacketListner.AddPacketProc(PacketType::SC_ANS_PENALTYNICKNAME, this,
                                  &NetComponent_PenaltyNickname::RecvPenaltyNickname);
}

void NetComponent_PenaltyNickname::ReqPenaltyNickname(const std::string& nickName) {
    Packet packet(PacketType::CS_REQ_PENALTYNICKNAME, true);
    packet.Write(nickName, 60);
    packet.Send();
}

void NetComponent_PenaltyNickname::RecvPenaltyNickname(Packet& packet) {
    packet.BeginRead();
    int result = packet.ReadAsByte();
    if (result == 1)
        Success();
    else
        FailureCallbackResult(result);
}

NetComponent_PenaltyFamname::NetComponent_PenaltyFamname() {
    m_PacketListner.AddPacketProc(PacketType::SC_ANS_GUILD, this, &NetComponent_PenaltyFamname::RecvPenaltyFamname);
}

void NetComponent_PenaltyFamname::ReqPenaltyFamname(const std::string& famName) {
    Packet packet(PacketType::CS_REQ_GUILD, true);
    packet.Write(RENAME_FAM);
    packet.Write(famName, 60);
    packet.Send();
}

void NetComponent_PenaltyFamname::RecvPenaltyFamname(Packet& packet) {
    packet.BeginRead();
    if (packet.ReadAsByte() != RENAME_FAM) return;
    int result = packet.ReadAsByte();
    if (result == 1)
        Success();
    else
        FailureCallbackResult(result);
}
