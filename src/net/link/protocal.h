#pragma once
#include "net/link/packet_type.h"

// How one type of message travels. Only the cipher level matters to the link: bodies of any length are accepted.
struct ProtocalInfo {
    std::string Name;
    uint16_t Type = 0;
    uint16_t Size = 0;
    bool FixedSize = false;
    int SecureLevel = 0;
};

// The link's map from message type to the way it travels.
class Protocal {
public:
    // Null for a type that was never registered: it travels as it is.
    const ProtocalInfo* operator[](PacketType type) const;
    void Register(ProtocalInfo info);
    void RegisterAll();

private:
    std::unordered_map<uint16_t, ProtocalInfo> m_protocals;
};
