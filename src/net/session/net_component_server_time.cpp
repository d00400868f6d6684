/*
 * Notes the local time of the request, reads seven integers from the answer and hands them to
 * OnServerTime with an estimate of the delay.
 */
#include "net/session/net_component_server_time.h"

#include "platform/scene/time.h"

NetComponent_GetServerTime::NetComponent_GetServerTime() {
    m_PacketListner.AddPacketProc(PacketType::SC_ANS_STANDARDTIME, this, &NetComponent_GetServerTime::RecvTime);
}

void NetComponent_GetServerTime::OnComponent() {
    m_Time = Time::RealSinceStart();
    Packet(PacketType::CS_REQ_STANDARDTIME, true).Send();
}

void NetComponent_GetServerTime::RecvTime(Packet& packet) {
    int parts[7];
    for (int& part : parts) part = packet.ReadAsInt32();
    // A round trip of 0.5 s counts as 0.25 s one way, which is 2,500,000 ticks.
    int64_t revise = int64_t((Time::RealSinceStart() - m_Time) / 2 * 1e7);
    OnServerTime(parts[0], parts[1], parts[2], parts[3], parts[4], parts[5], parts[6], revise);
}
