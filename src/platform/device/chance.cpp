/*
 * Draws repeatable random numbers from two kinds of generator. ChanceSequence keeps four 32-bit
 * words that SetSeed fills and Next moves on by one word per draw; Int and Float each use up one
 * draw, so the same seed and the same order of calls give the same results. Chance hands out two
 * such sequences, each seeded from random bytes at its first use. SubtractiveRandom works apart
 * from them on a table of 55 numbers and takes only its default seed from the cosmetic sequence.
 */
#include "platform/device/chance.h"

#include "platform/device/digest.h"

static int UnpredictableSeed() {
    int seed = 0;
    std::memcpy(&seed, Digest::RandomBytes(sizeof seed).data(), sizeof seed);
    return seed;
}

void ChanceSequence::SetSeed(int seed) {
    m_seed = seed;
    // Neighbouring seeds are common (0, 1, 2), so they are spread before the sequence starts from them.
    uint32_t spread = uint32_t(seed);
    // Each mixing step can be undone, so the four different values of `spread` give four different
    // words, even for seed 0.
    for (uint32_t& part : m_state) {
        spread += 0x9E3779B9;
        uint32_t mixed = (spread ^ spread >> 16) * 0x85EBCA6B;
        mixed = (mixed ^ mixed >> 13) * 0xC2B2AE35;
        part = mixed ^ mixed >> 16;
    }
    // A state of zeros only would never leave zero.
    m_state[0] |= 1;
}

uint32_t ChanceSequence::Next() {
    uint32_t mixed = m_state[0] ^ m_state[0] << 11;
    mixed ^= mixed >> 8;
    // After the shift m_state[2] holds the word that was last, which is the previous result; the
    // new one takes the place at the end.
    std::shift_left(m_state.begin(), m_state.end(), 1);
    m_state[3] = m_state[2] ^ m_state[2] >> 19 ^ mixed;
    return m_state[3];
}

int ChanceSequence::Int(int from, int to) {
    // A draw is taken even without a choice: whether there is one may differ between the players' clients.
    uint64_t draw = Next();
    if (to <= from) return from;
    // Two ints can lie up to 4294967295 apart, hence 64 bits. The upper half of the product is the
    // share of the range: in Int(0, 10) a draw of 2147483648 gives 5.
    uint64_t range = uint64_t(int64_t(to) - from);
    return int(from + int64_t(draw * range >> 32));
}

float ChanceSequence::Float(float from, float to) {
    // A float holds 24 bits exactly. Dividing by 16777215 lets the part reach 1, so `to` itself
    // can come out.
    float part = float(Next() >> 8) / float((1 << 24) - 1);
    return from + (to - from) * part;
}

ChanceSequence& Chance::Shared() {
    static ChanceSequence sequence(UnpredictableSeed());
    return sequence;
}

ChanceSequence& Chance::Cosmetic() {
    static ChanceSequence sequence(UnpredictableSeed());
    return sequence;
}

// The seeding runs over the range of 32 bits for some seeds and relies on wrapping round.
static int32_t WrappedDifference(int32_t a, int32_t b) {
    return int32_t(uint32_t(a) - uint32_t(b));
}

static constexpr int32_t g_modulus = 2147483647;

SubtractiveRandom::SubtractiveRandom() : SubtractiveRandom(int32_t(Chance::Cosmetic().Next())) {}

SubtractiveRandom::SubtractiveRandom(int32_t seed) {
    // The smallest int has no positive counterpart, so the largest stands in for it. A seed and
    // its negative give the same table.
    int32_t last = 161803398 - (seed == std::numeric_limits<int32_t>::min() ? g_modulus : std::abs(seed));
    m_table[55] = last;
    int32_t next = 1;
    for (int i = 1; i < 55; ++i) {
        // Steps of 21 round 55 places reach each of 1 to 54 once: 21, 42, 8, 29 and so on. Place
        // 55 is set above, and place 0 stays unused.
        int32_t& entry = m_table[21 * i % 55];
        entry = next;
        next = WrappedDifference(last, next);
        if (next < 0) next += g_modulus;
        last = entry;
    }
    for (int round = 0; round < 4; ++round) {
        for (int i = 1; i < 56; ++i) {
            m_table[i] = WrappedDifference(m_table[i], m_table[1 + (i + 30) % 55]);
            if (m_table[i] < 0) m_table[i] += g_modulus;
        }
    }
}

int32_t SubtractiveRandom::Sample() {
    if (++m_first >= 56) m_first = 1;
    if (++m_second >= 56) m_second = 1;
    int32_t result = WrappedDifference(m_table[m_first], m_table[m_second]);
    // The largest int as a result would bring NextDouble up to 1.
    if (result == g_modulus) --result;
    if (result < 0) result += g_modulus;
    return m_table[m_first] = result;
}

double SubtractiveRandom::NextDouble() {
    return Sample() * (1.0 / g_modulus);
}

int32_t SubtractiveRandom::Next(int32_t to) {
    if (to < 0) throw std::out_of_range("a random number below a negative limit");
    return int32_t(NextDouble() * to);
}

int32_t SubtractiveRandom::Next(int32_t from, int32_t to) {
    if (from > to) throw std::out_of_range("a random number from an empty range");
    int64_t range = int64_t(to) - from;
    if (range <= g_modulus) return int32_t(NextDouble() * double(range)) + from;
    // The span is wider than one sample. The second sample only picks the sign, so `first` runs
    // from -2147483646 to 2147483646 and `part` from 0 to just below 1.
    int32_t first = Sample();
    if (Sample() % 2 == 0) first = -first;
    double part = (first + 2147483646.0) / 4294967293.0;
    return int32_t(int64_t(part * double(range)) + from);
}
