/*
 * Keeps a chain of procedures per message type and hands an arriving message to the chain of its
 * type. The connection manager, if there is one, learns when a chain is made or forgotten.
 */
#include "net/link/packet_listener.h"

#include "app/game_define.h"
#include "net/link/network_manager.h"

Event<void(Packet&)>& PacketListener::ChainOf(PacketType type) {
    auto [chain, isNew] = m_packetProc.try_emplace(type);
    if (isNew && NetworkManager::Inst()) NetworkManager::Inst()->AddListener(type, *this);
    return chain->second;
}

void PacketListener::Forget(PacketType type) {
    m_packetProc.erase(type);
    if (NetworkManager::Inst()) NetworkManager::Inst()->RemoveListener(type, *this);
}

void PacketListener::ProcessPacket(const Packet& packet) {
    GameDefine::PrePacket = packet.Type();
    auto chain = m_packetProc.find(packet.Type());
    if (chain == m_packetProc.end()) return;
    // The copy's type reads NONE, so the type must come from the original.
    Packet copy = packet.GetPacket();
    chain->second(copy);
}
