/*
 * Runs the key agreement as a chain of packets: OnComponent asks, RecvKey derives the key from the
 * server's three numbers and answers with its own value and a hash, and RecvResult turns the
 * verdict into Success or Failure.
 */
#include "net/link/net_component_security_key.h"

#include "net/link/net_client.h"
#include "platform/scene/log.h"

NetComponent_SecurityKey::NetComponent_SecurityKey(NetClient& link) : m_link(link) {
    m_PacketListner.AddPacketProc(PacketType::SC_ANS_INTERIMKEY, this, &NetComponent_SecurityKey::RecvKey);
    m_PacketListner.AddPacketProc(PacketType::SC_ANS_KEY, this, &NetComponent_SecurityKey::RecvResult);
}

void NetComponent_SecurityKey::OnComponent() {
    Packet(PacketType::CS_REQ_KEY, false).Send();
}

void NetComponent_SecurityKey::RecvKey(Packet& packet) {
    int64_t generator = packet.ReadAsInt64();
    int64_t modulus = packet.ReadAsInt64();
    int64_t serverValue = packet.ReadAsInt64();
    std::optional<int64_t> ownValue = m_link.SecureKey.CreateInterimKey(generator, modulus);
    if (!ownValue) {
        Log::Warning("The server offers a group that cannot carry a key agreement");
        return Failure();
    }
    m_link.SecureKey.CreateSecureKey(serverValue);
    // Send only queues the answer and the link enciphers it when it writes, so the answer already
    // falls under the new key.
    m_link.ARCFourInit();

    Packet answer(PacketType::CS_REQ_INTERIMKEY, false);
    answer.Write(*ownValue);
    answer.Write(m_link.SecureKey.GetSecurityHash());
    answer.Send();
}

void NetComponent_SecurityKey::RecvResult(Packet& packet) {
    if (packet.ReadAsBoolean())
        Success();
    else
        Failure();
}
