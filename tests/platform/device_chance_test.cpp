/*
 * Pins down the random sequences: fixed values for given seeds, how many raw values each draw uses
 * up, and the limits of each range. Two generators with one seed are compared after different
 * draws, which shows whether both have advanced equally far. The seeded Chance must repeat its
 * numbers when the seed is set again.
 */
#include "platform/device/chance.h"

#include <gtest/gtest.h>

TEST(SubtractiveRandom, DrawsTheSharedSequences) {
    struct {
        int32_t seed;
        std::vector<int32_t> below100;
    } cases[] = {
        {0, {72, 81, 76, 55, 20}},
        {1, {24, 11, 46, 77, 65}},
        {12345, {6, 7, 77, 51, 79}},
    };
    for (const auto& item : cases) {
        SubtractiveRandom random(item.seed);
        for (int32_t expected : item.below100) EXPECT_EQ(random.Next(0, 100), expected) << item.seed;
    }
    // The sign of a seed does not matter. The lowest int has no positive counterpart and counts as
    // the highest one.
    SubtractiveRandom plus(5), minus(-5), lowest(-2147483647 - 1), highest(2147483647);
    for (int i = 0; i < 100; ++i) EXPECT_EQ(plus.Next(), minus.Next());
    for (int i = 0; i < 100; ++i) EXPECT_EQ(lowest.Next(), highest.Next());
}

TEST(SubtractiveRandom, EveryDrawAdvancesTheSequence) {
    SubtractiveRandom a(9), b(9);
    // An empty range can only give 3, yet it uses up a raw value, as does the range of one. So b
    // has to draw twice to keep up.
    EXPECT_EQ(a.Next(3, 3), 3);
    EXPECT_EQ(a.Next(0, 1), 0);
    b.Next();
    b.NextDouble();
    EXPECT_EQ(a.Next(), b.Next());
    // A range beyond 31 bits takes two raw values.
    int32_t wide = a.Next(-2147483647 - 1, 2147483647);
    // The first value gives the size and the second the sign: an even second value makes the first
    // negative. The sum below then spreads the result over the wide range.
    int32_t first = b.Next(), second = b.Next();
    if (second % 2 == 0) first = -first;
    EXPECT_EQ(wide, int32_t(int64_t((first + 2147483646.0) / 4294967293.0 * 4294967295.0) - 2147483648));
    EXPECT_EQ(a.Next(), b.Next());
    EXPECT_THROW(a.Next(-1), std::out_of_range);
    EXPECT_THROW(a.Next(2, 1), std::out_of_range);
}

TEST(Chance, ASeedGivesTheSameSequenceEverywhere) {
    Chance::SetSeed(42);
    EXPECT_EQ(Chance::Seed(), 42);
    std::vector<int> drawn;
    for (int i = 0; i < 5; ++i) drawn.push_back(Chance::Int(0, 1000));
    EXPECT_EQ(drawn, (std::vector<int>{824, 872, 942, 901, 968}));
    Chance::Cosmetic().Int(0, 5);
    Chance::SetSeed(42);
    EXPECT_EQ(Chance::Int(0, 1000), drawn[0]);
}

TEST(Chance, DrawsStayInTheirRangesAndReachAllOfThem) {
    for (int seed : {0, 1, -1}) {
        ChanceSequence sequence(seed);
        std::array<int, 6> counts{};
        float least = 1, most = 0;
        for (int i = 0; i < 60'000; ++i) {
            // Int leaves out its upper end, so -3 to 2 are six values with about 10,000 draws
            // each. A value outside would make at() throw.
            ++counts.at(size_t(sequence.Int(-3, 3) + 3));
            float value = sequence.Float(0, 1);
            least = std::min(least, value);
            most = std::max(most, value);
        }
        for (int count : counts) EXPECT_NEAR(count, 10'000, 500);
        EXPECT_GE(least, 0);
        EXPECT_LT(least, 0.001f);
        EXPECT_LE(most, 1);
        EXPECT_GT(most, 0.999f);
        EXPECT_EQ(sequence.Int(4, 4), 4);
        int wide = sequence.Int(-2147483647 - 1, 2147483647);
        EXPECT_LT(wide, 2147483647);
    }
}
