#pragma once
#include "net/request/exchange.h"
#include "platform/device/text.h"

// What the messages of friends, chat and mail have in common.
namespace SocialWire {

constexpr int NAME_BYTES = 60;
constexpr double PATIENCE = 10;  // seconds for an answer

// Phone keyboards add a blank to what they suggest, and no name has one at its ends.
inline FixedText Name(std::string_view name) {
    return {Text::Trim(name), NAME_BYTES};
}

inline std::string ReadName(Packet& packet) {
    return packet.ReadAsString(NAME_BYTES);
}

// No longer than what is left, whatever its count says.
inline std::string ReadCountedText(Packet& packet) {
    int size = 2 * packet.ReadAsUInt16();
    return packet.ReadAsString(std::min(size, packet.Left()));
}

}  // namespace SocialWire
