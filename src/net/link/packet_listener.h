#pragma once
#include "events/event.h"
#include "net/link/packet.h"

// Who hears which types of message. Each request component has one; the connection manager only refers to it, so
// it stops hearing when it ends. It hears nothing of types that it asked for before there was a connection manager.
class PacketListener : public Entity {
public:
    template <class Owner, class Class>
    void AddPacketProc(PacketType type, Owner* owner, void (Class::*procedure)(Packet&)) {
        ChainOf(type).Add(owner, procedure);
    }
    template <class Owner, class Class>
    void RemovePacketProc(PacketType type, Owner* owner, void (Class::*procedure)(Packet&)) {
        auto chain = m_packetProc.find(type);
        if (chain == m_packetProc.end()) return;
        chain->second.Remove(owner, procedure);
        if (chain->second.IsEmpty()) Forget(type);
    }
    // The procedures of one type read on from each other in one copy of the message.
    void ProcessPacket(const Packet& packet);
    void Dispose() { m_packetProc.clear(); }

private:
    Event<void(Packet&)>& ChainOf(PacketType type);
    void Forget(PacketType type);

    std::map<PacketType, Event<void(Packet&)>> m_packetProc;
};
