/*
 * The first answer of the matching kind uses up the callback stored by Await, even if its result
 * is a failure. Answers before Await are passed over.
 */
#include "requests/late_success.h"

LateSuccess::LateSuccess(const Exchange& exchange) : m_exchange(exchange) {
    m_PacketListner.AddPacketProc(exchange.answer, this, &LateSuccess::Hear);
}

void LateSuccess::Await(std::function<void()> tell) {
    m_tell = std::move(tell);
}

void LateSuccess::Hear(Packet& packet) {
    constexpr int SUCCESS = 1;
    if (!m_tell || IsAnswer()) return;
    if (m_exchange.kind != Exchange::NO_KIND && packet.ReadAsByte() != m_exchange.kind) return;
    auto tell = std::exchange(m_tell, nullptr);
    if (packet.ReadAsByte() == SUCCESS) tell();
}
