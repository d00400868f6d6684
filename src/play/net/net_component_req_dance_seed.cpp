/*
 * Sends the room's seed and passes on the one that comes back, to the game's own taker or else to
 * the shared generator.
 */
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
    m_seed = packet.ReadAsInt32();
    HandOver();
}

// Whoever loads slowly finds the room's seed already there, and it may come only once.
void NetComponent_ReqDanceSeed::Take(Callback<void(int)> take) {
    m_take = std::move(take);
    // A seed that came before the taker has already gone to the shared generator; it's handed over
    // again here.
    if (std::exchange(m_isSeed, false)) HandOver();
}

void NetComponent_ReqDanceSeed::HandOver() {
    if (m_take)
        m_take(m_seed);
    else
        Chance::SetSeed(m_seed);
    m_isSeed = true;
}
