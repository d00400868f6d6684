/*
 * Enciphers a connection's messages with RC4, one stream for each direction, and agrees on a new
 * key by a Diffie-Hellman exchange. A session's LinkState starts both streams with the built-in
 * key; message 903 draws the server's secret, and 905 derives the shared key and restarts both
 * streams. Both ends must draw equally many bytes from a stream, so no message may be skipped or
 * deciphered twice.
 */
#include "server/link/link_cipher.h"

#include <openssl/evp.h>

#include <random>

#include "server/link/local_server.h"

namespace {

// One direction of one connection.
struct CipherStream {
    std::array<uint8_t, 256> box;
    uint8_t i = 0, j = 0;

    CipherStream() { Key(std::stoull(INITIAL_LINK_KEY, nullptr, 16), true); }
    // The eight key bytes repeat over the 256 steps of the shuffle. With the low byte first,
    // 0x0102 gives 2, 1 and six zeros; with the high byte first, six zeros, 1 and 2.
    void Key(uint64_t key, bool isHighByteFirst) {
        uint8_t bytes[8];
        for (int n = 0; n < 8; ++n) bytes[n] = uint8_t(key >> 8 * (isHighByteFirst ? 7 - n : n));
        for (int n = 0; n < 256; ++n) box[size_t(n)] = uint8_t(n);
        i = j = 0;
        for (int n = 0, m = 0; n < 256; ++n) {
            m = (m + box[size_t(n)] + bytes[n & 7]) & 255;
            std::swap(box[size_t(n)], box[size_t(m)]);
        }
    }
    uint8_t Next() {
        j = uint8_t(j + box[++i]);
        std::swap(box[i], box[j]);
        return box[uint8_t(box[i] + box[j])];
    }
};

struct LinkState {
    CipherStream in, out;
    uint64_t secret = 0, modulus = 0;
};

bool IsKeyMessage(uint16_t type) {
    return type >= 903 && type <= 906;
}
// These pass unchanged and draw nothing from either stream.
bool IsPlainMessage(uint16_t type) {
    return type == 109 || type == 110 || type == 201 || type == 202 || type == 404 || type == 405;
}

// Squares and multiplies: for 5 to the 3rd modulo 7, the result is 5, then 5 * 4 % 7 = 6. Products
// of two 64-bit remainders need 128 bits.
uint64_t PowerModulo(uint64_t base, uint64_t exponent, uint64_t modulus) {
    unsigned __int128 result = 1, square = base % modulus;
    for (; exponent; exponent >>= 1, square = square * square % modulus)
        if (exponent & 1) result = result * square % modulus;
    return uint64_t(result);
}

std::vector<uint8_t> Md5Of(uint64_t key) {
    std::vector<uint8_t> digest(16);
    EVP_Digest(&key, sizeof key, digest.data(), nullptr, EVP_md5(), nullptr);
    return digest;
}

}  // namespace

uint64_t NewSecretKey() {
    static std::mt19937_64 random(std::random_device{}());
    return random() | 1;
}

void SpeakCipher(LocalServer& server, const KeyAgreement& terms) {
    server.SetCipher(
        [](ServerSession& session, uint16_t type, std::vector<uint8_t>& body) {
            if (IsPlainMessage(type)) return;
            if (IsKeyMessage(type)) {
                // Undoes the rotation of the outgoing side: 0x81 goes out as 0x06, and 0x06 comes
                // in as 0x81.
                for (uint8_t& byte : body) byte = uint8_t(byte >> 2 | byte << 6);
                return;
            }
            CipherStream& stream = session.Data<LinkState>().in;
            // The stream's first byte sets how many zero bytes end the message, 0 to 7: a 200
            // means 6. If they don't decipher to zero, the exception ends the connection.
            size_t pad = stream.Next() / 32;
            for (uint8_t& byte : body) byte ^= stream.Next();
            if (pad > body.size()) throw std::runtime_error("a message is shorter than its pad");
            for (size_t n = body.size() - pad; n < body.size(); ++n)
                if (body[n] != 0) throw std::runtime_error("the client's cipher is out of step");
            body.resize(body.size() - pad);
        },
        [](ServerSession& session, uint16_t type, std::vector<uint8_t>& body) {
            if (IsPlainMessage(type)) return;
            if (IsKeyMessage(type)) {
                for (uint8_t& byte : body) byte = uint8_t(byte << 2 | byte >> 6);
                return;
            }
            CipherStream& stream = session.Data<LinkState>().out;
            body.resize(body.size() + stream.Next() / 32);
            for (uint8_t& byte : body) byte ^= stream.Next();
        });

    server.On(903, [&terms](ServerSession& session, BodyReader) {
        LinkState& link = session.Data<LinkState>();
        link.secret = NewSecretKey() % 1000000 + 2;
        link.modulus = uint64_t(terms.modulus);
        int64_t ownValue = terms.modulus > 1 ? int64_t(PowerModulo(5, link.secret, link.modulus)) : 1;
        session.Send(904, BodyWriter().I64(5).I64(terms.modulus).I64(ownValue));
    });
    server.On(905, [&terms](ServerSession& session, BodyReader body) {
        LinkState& link = session.Data<LinkState>();
        uint64_t key = PowerModulo(body.U64(), link.secret, link.modulus);
        std::span<const uint8_t> digest = body.Raw(16);
        bool isAgreed = std::ranges::equal(digest, Md5Of(key)) && !terms.refusesKeys;
        // The answer 906 is a key message and draws nothing from the streams, so the new key first
        // serves the next enciphered message in each direction.
        link.in.Key(key, false);
        link.out.Key(key, false);
        session.Send(906, BodyWriter().Bool(isAgreed));
    });
}
