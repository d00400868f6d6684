#include "play/net/net_component_req_dance_seed.h"

#include "platform/device/chance.h"

NetComponent_ReqDanceSeed::NetComponent_ReqDanceSeed() {
    m_PacketListner.AddPacketProc(PacketType::SC_NOTIFY_DANCESEED, this, &NetComponent_ReqDanceSeed::RecvSeed);
}

void NetComponent_ReqDanceSeed::SendSeed(int seed) {
    Packet packet(PacketType::CS_REQ_DANCESEED, true);
    packet.Write<int32_t>(seed);
    packet.Send();
}

void NetComponent_ReqDanceSeed::RecvSeed(Packet& packet) {
    int seed = packet.ReadAsInt32();
    if (callback)
        callback(seed);
    else
        Chance::SetSeed(seed);
    m_isSeed = true;
}
