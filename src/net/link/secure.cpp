/*
 * Enciphers and deciphers message bodies in place, by level. Both ends must draw the same number
 * of bytes from their streams for every message, or all later ones become unreadable.
 */
#include "net/link/secure.h"

#include "net/link/packet.h"

void ARCFour::Init(std::span<const uint8_t> key) {
    m_x = m_y = 0;
    for (int i = 0; i < 256; ++i) m_state[size_t(i)] = uint8_t(i);
    uint8_t j = 0;
    for (size_t i = 0; i < 256; ++i) {
        // The key repeats over the 256 steps and must not be empty, as its size is the divisor.
        j = uint8_t(j + m_state[i] + key[i % key.size()]);
        std::swap(m_state[i], m_state[j]);
    }
}

uint8_t ARCFour::GetNextKeyStream() {
    uint8_t byte = 0;
    Encrypt({&byte, 1});
    return byte;
}

void ARCFour::Encrypt(std::span<uint8_t> data) {
    uint32_t x = m_x, y = m_y;
    uint8_t* state = m_state.data();
    for (uint8_t& byte : data) {
        x = (x + 1) & 255;
        uint8_t a = state[x];
        y = (y + a) & 255;
        uint8_t b = state[y];
        state[x] = b;
        state[y] = a;
        byte ^= state[uint8_t(a + b)];
    }
    m_x = x;
    m_y = y;
}

namespace Secure {

void Encryption(int level, Packet& packet, ARCFour& stream) {
    if (level == Rotated) {
        for (uint8_t& byte : packet.Body()) byte = std::rotl(byte, 2);
    } else if (level == Enciphered) {
        // The top three bits give a pad of 0 to 7 bytes: 0xB3 gives 5.
        int pad = stream.GetNextKeyStream() >> 5;
        packet.Resize(packet.Size() + pad);
        stream.Encrypt(packet.Body());
    }
}

void Decryption(int level, Packet& packet, ARCFour& stream) {
    if (level == Rotated) {
        for (uint8_t& byte : packet.Body()) byte = std::rotr(byte, 2);
    } else if (level == Enciphered) {
        int pad = stream.GetNextKeyStream() >> 5;
        // The pad is deciphered before it is cut off, so that the stream moves past it as the
        // sender's did.
        stream.Encrypt(packet.Body());
        if (packet.Size() < pad) throw PacketError("A message is shorter than its pad: the link is out of step");
        packet.Resize(packet.Size() - pad);
    }
    packet.Refresh();
}

}  // namespace Secure
