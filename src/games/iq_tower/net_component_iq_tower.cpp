/*
 * Both requests use the same pair of packet types and differ in their third value, 1 or 2;
 * ReqSelect also writes its text into the packet.
 */
#include "games/iq_tower/net_component_iq_tower.h"

namespace {
constexpr Exchange CHALLENGE{PacketType::CS_REQ_IQTOWER, PacketType::SC_ANS_IQTOWER, 1, Exchange::Results::None};
constexpr Exchange SELECT{PacketType::CS_REQ_IQTOWER, PacketType::SC_ANS_IQTOWER, 2, Exchange::Results::None};
}  // namespace

Reply NetComponent_IQTower::ReqChallenge() {
    return Ask(CHALLENGE).Costs();
}

Reply NetComponent_IQTower::ReqSelect(const std::string& str) {
    Packet packet = SELECT.Request();
    packet.Write(str);
    return AskWith(SELECT, packet).Costs();  // it decides what the challenge has paid for
}
