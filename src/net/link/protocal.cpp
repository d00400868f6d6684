/*
 * Sorts the message types into cipher levels and keeps the result in a map that the link can ask
 * by type. RegisterAll walks the reflected enum, and a type for which LevelOf gives nothing stays
 * out of the map, so its lookup gives null.
 */
#include "net/link/protocal.h"

#include "net/link/secure.h"

namespace {

// None for the few types that the servers send and expect without a registered level.
std::optional<int> LevelOf(PacketType type) {
    switch (type) {
        case PacketType::NONE:
        case PacketType::SC_NOTIFY_NETWORKKEYERR:
        case PacketType::SC_BROADCAST_NOTICE:
        case PacketType::CS_REQ_CHALLENGE:
        case PacketType::SC_ANS_CHALLENGE:
            return std::nullopt;
        case PacketType::CS_REQ_UPDATEINFO:
        case PacketType::SC_ANS_UPDATEINFO:
            return Secure::Plain;
        case PacketType::CS_REQ_KEY:
        case PacketType::SC_ANS_INTERIMKEY:
        case PacketType::CS_REQ_INTERIMKEY:
        case PacketType::SC_ANS_KEY:
            return Secure::Rotated;  // they agree the key that everything else is enciphered with
        // A type added to the enum is enciphered unless it is listed above.
        default:
            return Secure::Enciphered;
    }
}

}  // namespace

const ProtocalInfo* Protocal::operator[](PacketType type) const {
    auto found = m_protocals.find(uint16_t(type));
    // The pointer stays good while other types are registered, as an unordered_map does not move
    // its elements.
    return found == m_protocals.end() ? nullptr : &found->second;
}

void Protocal::Register(ProtocalInfo info) {
    m_protocals[info.Type] = std::move(info);
}

void Protocal::RegisterAll() {
    for (const EnumEntry& entry : EnumInfoOf(PacketType{}).entries)
        if (std::optional<int> level = LevelOf(PacketType(entry.value)))
            Register({.Name = entry.name, .Type = uint16_t(entry.value), .SecureLevel = *level});
}
