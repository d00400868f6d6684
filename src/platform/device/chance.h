#pragma once

// A seeded sequence of numbers that is the same on every device: all players of a room draw the same dances from it.
class ChanceSequence {
public:
    explicit ChanceSequence(int seed) { SetSeed(seed); }

    // Starts the sequence again from its beginning.
    void SetSeed(int seed);
    // The seed set last.
    int Seed() const { return m_seed; }

    uint32_t Next();
    // In [from, to); `from` when there is nothing to choose.
    int Int(int from, int to);
    // In [from, to].
    float Float(float from, float to);
    // In [0, 1].
    float Value() { return Float(0, 1); }

private:
    int m_seed = 0;
    std::array<uint32_t, 4> m_state;
};

// The one sequence of the game that songs seed. Whatever only decorates draws from Cosmetic(), or the players of a room
// would fall out of step.
namespace Chance {

ChanceSequence& Shared();
ChanceSequence& Cosmetic();

inline void SetSeed(int seed) {
    Shared().SetSeed(seed);
}
inline int Seed() {
    return Shared().Seed();
}
inline int Int(int from, int to) {
    return Shared().Int(from, to);
}
inline float Float(float from, float to) {
    return Shared().Float(from, to);
}
inline float Value() {
    return Shared().Value();
}

}  // namespace Chance

// The subtractive generator that the quiz and board games share between their players: every client must draw exactly
// these numbers, rounding included.
class SubtractiveRandom {
public:
    // Not shared with anybody.
    SubtractiveRandom();
    explicit SubtractiveRandom(int32_t seed);

    // In [0, 2147483646].
    int32_t Next() { return Sample(); }
    // In [0, to). Throws std::out_of_range below 0.
    int32_t Next(int32_t to);
    // In [from, to), `from` when they are equal. Throws std::out_of_range when they are the wrong way round.
    int32_t Next(int32_t from, int32_t to);
    // In [0, 1).
    double NextDouble();

private:
    int32_t Sample();

    std::array<int32_t, 56> m_table{};
    int m_first = 0;
    int m_second = 21;
};
