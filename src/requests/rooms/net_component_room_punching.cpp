/*
 * Sends one of two prepared requests about a punching room and hands what comes back to
 * ResultCallback or Result. Both exchanges use the same packet types and differ only in kind, so
 * the address of the chosen one is what tells the start a guess from a plain question. Preparing
 * replaces the earlier request, and a start with nothing prepared sends nothing.
 */
#include "requests/rooms/net_component_room_punching.h"

static constexpr Exchange PUNCHING_PRIZE{PacketType::CS_REQ_ROOMPUNCHING, PacketType::SC_ANS_ROOMPUNCHING,
                                         NetComponent_RoomPunching::INFORMATION};
static constexpr Exchange PUNCHING_GUESS{PacketType::CS_REQ_ROOMPUNCHING, PacketType::SC_ANS_ROOMPUNCHING,
                                         NetComponent_RoomPunching::CHALLENGE};

NetComponent_RoomPunching::NetComponent_RoomPunching() {
    m_PacketListner.AddPacketProc(PacketType::SC_ANS_ROOMPUNCHING, this, &NetComponent_RoomPunching::RecvPunching);
}

void NetComponent_RoomPunching::RequestEventInformation(int room) {
    m_prepared = &PUNCHING_PRIZE;
    m_packet = PUNCHING_PRIZE.Request(uint32_t(room));
}

void NetComponent_RoomPunching::RequestEventChallenge(int room, const std::string& code) {
    m_prepared = &PUNCHING_GUESS;
    m_packet = PUNCHING_GUESS.Request(uint32_t(room), FixedText{code, 20});
}

void NetComponent_RoomPunching::OnComponent() {
    if (!m_prepared) return;
    Reply reply = AskWith(*m_prepared, m_packet);
    if (m_prepared == &PUNCHING_GUESS) reply.Costs();
    reply.Then(this, [this](Outcome& outcome) {
        // Answers come in through RecvPunching, so only their absence has to end the wait here.
        if (!outcome.IsAnswered()) Complete = m_hasFailed = true;
    });
}

void NetComponent_RoomPunching::RecvPunching(Packet& packet) {
    uint8_t kind = packet.ReadAsByte();
    // News of somebody else's luck ends no wait.
    if (kind == OPENED) return ResultCallback(kind, packet);
    Result(kind, packet);
}
