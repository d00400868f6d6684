/*
 * Reports the end of a story to the server and hands its result to the GameScore callback. Results
 * of other game modes are ignored.
 */
#include "games/ruradivove/net/net_component_ruradivove.h"

#include "core/rules/game_mode.h"

NetComponent_RuraDivove::NetComponent_RuraDivove() {
    m_PacketListner.AddPacketProc(PacketType::SC_NOTIFY_GAMERESULT, this, &NetComponent_RuraDivove::RecvResult);
}

void NetComponent_RuraDivove::ReqGameScore(bool success, int score) {
    constexpr uint8_t SCORE = 1;
    Packet packet(PacketType::CS_REQ_GAMEMODE, true);
    packet.Write(uint16_t(GAMEMODE::QVE_STORY));
    packet.Write(SCORE);
    // Failure travels as 2, not 0; RecvResult likewise takes only 1 as success.
    packet.Write(uint8_t(success ? 1 : 2));
    packet.Write(uint32_t(score));
    packet.Send();
}

void NetComponent_RuraDivove::RecvResult(Packet& packet) {
    constexpr int NAME_BYTES = 60;
    if (GAMEMODE(packet.ReadAsUInt16()) != GAMEMODE::QVE_STORY) return;
    bool success = packet.ReadAsByte() == 1;
    int score = int(packet.ReadAsUInt32());
    uint32_t firstUserUID = packet.ReadAsUInt32();
    std::string firstUser = packet.ReadAsString(NAME_BYTES);
    uint32_t bestUserUID = packet.ReadAsUInt32();
    // Just one read may stand inside the call, because arguments have no fixed order of
    // evaluation. The fields before it are read into variables to keep the packet's order.
    GameScore(success, score, firstUserUID, firstUser, bestUserUID, packet.ReadAsString(NAME_BYTES));
}
