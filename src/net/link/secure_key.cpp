#include "net/link/secure_key.h"

#include "platform/device/digest.h"

namespace {

// Products beyond 64 bits wrap around, which is only defined for unsigned numbers; the remainder is a signed one.
int64_t MultiplyModN(int64_t x, int64_t y, int64_t N) {
    return int64_t(uint64_t(x) * uint64_t(y)) % N;
}

// From 1 to 2^31 - 1: with an exponent of 0 anybody would know the key.
int64_t RandomExponent() {
    uint32_t exponent = 0;
    while (exponent == 0) {
        std::vector<uint8_t> bytes = Digest::RandomBytes(sizeof exponent);
        std::memcpy(&exponent, bytes.data(), sizeof exponent);
        exponent &= 0x7FFFFFFF;
    }
    return exponent;
}

}  // namespace

int64_t XpowYmodN(int64_t x, int64_t y, int64_t N) {
    if (y == 1) return x % N;
    int64_t half = XpowYmodN(x, y / 2, N);
    int64_t square = MultiplyModN(half, half, N);
    return y % 2 == 0 ? square : MultiplyModN(x, square, N);
}

std::optional<int64_t> SecureKey::CreateInterimKey(int64_t generator, int64_t modulus) {
    if (modulus < 2) return std::nullopt;
    m_exponent = RandomExponent();
    m_modulus = modulus;
    return XpowYmodN(generator, m_exponent, modulus);
}

int64_t SecureKey::CreateSecureKey(int64_t recvInterimKey) {
    m_key = XpowYmodN(recvInterimKey, m_exponent, m_modulus);
    uint8_t bytes[sizeof m_key];
    std::memcpy(bytes, &m_key, sizeof m_key);
    m_hash = Digest::Md5(bytes);
    return m_key;
}
