#pragma once

// x to the power y, modulo N, for y of at least 1 and N of at least 2. Products wrap at 64 bits, as the servers' do.
int64_t XpowYmodN(int64_t x, int64_t y, int64_t N);

// The client's half of a key agreement: the server names the group and speaks first.
class SecureKey {
public:
    // The client's public value for a fresh private exponent; none for a group that cannot carry an agreement.
    std::optional<int64_t> CreateInterimKey(int64_t generator, int64_t modulus);
    int64_t CreateSecureKey(int64_t recvInterimKey);

    int64_t Key() const { return m_key; }
    const std::array<uint8_t, 16>& GetSecurityHash() const { return m_hash; }  // MD5 of the key's eight bytes

private:
    int64_t m_exponent = 1;
    int64_t m_modulus = 2;
    int64_t m_key = 0;
    std::array<uint8_t, 16> m_hash{};
};
