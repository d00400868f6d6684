#pragma once

class Packet;

// One RC4 stream. It runs on from message to message, and from connection to connection, until it is keyed again.
class ARCFour {
public:
    explicit ARCFour(std::span<const uint8_t> key) { Init(key); }
    void Init(std::span<const uint8_t> key);
    uint8_t GetNextKeyStream();
    void Encrypt(std::span<uint8_t> data);  // and deciphers
private:
    uint32_t m_x = 0, m_y = 0;
    std::array<uint8_t, 256> m_state;
};

// What happens to a message's body on its way, by the cipher level of its type.
namespace Secure {

constexpr int Plain = -1;
constexpr int Rotated = 0;
constexpr int Enciphered = 1;  // with RC4, and a pad whose length the stream tells

void Encryption(int level, Packet& packet, ARCFour& stream);
void Decryption(int level, Packet& packet, ARCFour& stream);

}  // namespace Secure
