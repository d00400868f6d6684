/*
 * Measures the round trip to the server and, in a separate component, reports a ping and passes on
 * the start time that comes back. PingCheck starts a chain in which Ping sends an echo and
 * RecvPing stores its time and calls Ping again, until seven samples are there.
 */
#include "net/session/net_component_ping.h"

#include <numeric>

#include "app/player_prefs_manager.h"
#include "events/event_hub.h"
#include "platform/scene/time.h"

NetComponent_Ping::NetComponent_Ping() {
    m_PacketListner.AddPacketProc(PacketType::CS_REQ_PING, this, &NetComponent_Ping::RecvPing);
}

void NetComponent_Ping::PingCheck() {
    m_samples.clear();
    Ping();
}

void NetComponent_Ping::Ping() {
    constexpr size_t count = 7;
    if (m_samples.size() < count) {
        m_sendTime = Time::RealSinceStart();
        Packet(PacketType::CS_REQ_PING, false).Send();
        return;
    }
    // Whole-number division drops the fraction: a sum of 355 gives 50.
    ping = std::accumulate(m_samples.begin(), m_samples.end(), 0) / int(count);
    m_CheckComplete = true;
}

void NetComponent_Ping::RecvPing(Packet&) {
    if (m_samples.size() == 7) return;
    // Seconds become whole milliseconds: 0.0427 s is stored as 42.
    m_samples.push_back(int((Time::RealSinceStart() - m_sendTime) * 1000));
    Ping();
}

NetComponent_Latency::NetComponent_Latency() {
    m_PacketListner.AddPacketProc(PacketType::SC_NOTIFY_LATENCY, this, &NetComponent_Latency::RecvLatency);
}

void NetComponent_Latency::Latency(int ping) {
    Packet packet(PacketType::CS_REQ_LATENCY, true);
    packet.Write<uint32_t>(uint32_t(ping));
    packet.Send();
}

void NetComponent_Latency::RecvLatency(Packet& packet) {
    std::string startTime = packet.ReadAsString(60);
    PlayerPrefsManager::SetLantacyedStartTime(startTime);
    EventHub::NotifyLatency(startTime);
}
