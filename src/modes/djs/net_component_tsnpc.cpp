/*
 * Asks for the DJ list and keeps the ids. RecvList fills npcID before it settles the reply that
 * Req handed out, so the ids are there when the waiter goes on.
 */
#include "modes/djs/net_component_tsnpc.h"

#include "core/waiting/long_wait.h"

static constexpr uint8_t DJ_LIST = 1;

NetComponent_TSNPC::NetComponent_TSNPC() {
    m_PacketListner.AddPacketProc(PacketType::SC_ANS_GAMEMODE, this, &NetComponent_TSNPC::RecvList);
}

Reply NetComponent_TSNPC::Req(GAMEMODE mode) {
    Packet packet(PacketType::CS_REQ_GAMEMODE, true);
    packet.Write(uint16_t(mode));
    packet.Write(DJ_LIST);
    packet.Send();
    return m_reply = Expect().Limit(LONGEST_ANSWER).Quiet();
}

void NetComponent_TSNPC::RecvList(Packet& packet) {
    // An answer nobody waits for leaves the ids as they are.
    if (!m_reply.IsWaiting()) return;
    packet.ReadAsUInt16();
    bool hasList = packet.ReadAsByte() == DJ_LIST && packet.Left() > 0;
    // A count of 3 with only 8 bytes behind it gives two ids.
    if (hasList)
        for (int left = packet.ReadAsByte(); left > 0 && packet.Left() >= 4; --left)
            npcID.push_back(packet.ReadAsInt32());
    m_reply.Settle(hasList, hasList);
}
