/*
 * Checks a modular power function and the key agreement built on it. The test plays the server
 * with a fixed exponent, and both ends must reach the same key from what the other one sent.
 */
#include "net/link/secure_key.h"

#include <gtest/gtest.h>

#include "platform/device/digest.h"

namespace {

TEST(SecureKey, RaisesToPowers) {
    struct Case {
        int64_t x, y, N, result;
    };
    // 3037000500 squared is just above 2^63 and wraps to -9223372036709301616, which leaves
    // -709301616 after division by 4000000000.
    for (const Case& c :
         {Case{2, 10, 1000, 24}, Case{7, 1, 5, 2}, Case{8, 6, 23, 13}, Case{5, 6, 23, 8}, Case{0, 5, 7, 0},
          Case{-2, 3, 7, -1},
          // Products beyond 64 bits wrap as two's complement, and the remainder keeps their sign.
          Case{0x7FFFFFFFFFFFFFFE, 2, 0x7FFFFFFFFFFFFFFF, 4}, Case{3037000500, 2, 4000000000, -709301616}})
        EXPECT_EQ(XpowYmodN(c.x, c.y, c.N), c.result) << c.x << "^" << c.y << " mod " << c.N;
}

TEST(SecureKey, BothEndsComputeTheSameKey) {
    // Remainders stay below 2^31 here, so no product of two of them wraps.
    constexpr int64_t generator = 5, modulus = 2147483647, serverExponent = 1234567;
    SecureKey client;
    std::set<int64_t> keys;
    for (int i = 0; i < 20; ++i) {
        std::optional<int64_t> interim = client.CreateInterimKey(generator, modulus);
        ASSERT_TRUE(interim);
        int64_t key = client.CreateSecureKey(XpowYmodN(generator, serverExponent, modulus));
        EXPECT_EQ(key, XpowYmodN(*interim, serverExponent, modulus));
        keys.insert(key);
        uint8_t bytes[8];
        std::memcpy(bytes, &key, 8);
        EXPECT_EQ(client.GetSecurityHash(), Digest::Md5(bytes));
    }
    EXPECT_GT(keys.size(), 15u);  // a fresh exponent each time
}

TEST(SecureKey, RefusesAGroupWithoutKeys) {
    // Modulus 1 has 0 as its only remainder, so there is nothing to choose a key from.
    for (int64_t modulus : {1, 0, -1, -23}) EXPECT_FALSE(SecureKey().CreateInterimKey(5, modulus));
}

}  // namespace
