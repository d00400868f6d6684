#include "shop/crafting/smelting.h"

#include <gtest/gtest.h>

// Frames of 0 s show the pace alone: how far each one gets, and how long a picture of the hammering stands.
TEST(Smelting, TheHotterItIsTheFasterItGoes) {
    struct Case {
        int taps;
        float speed, interval;
    };
    for (auto [taps, speed, interval] :
         {Case{0, 0, 0.1f}, Case{2, 0, 0.1f}, Case{3, 0.01f, 0.09f}, Case{5, 0.01f, 0.09f}, Case{6, 0.03f, 0.08f},
          Case{10, 0.06f, 0.07f}, Case{20, 0.25f, 0.03f}, Case{21, 0.3f, 0.02f}, Case{90, 0.3f, 0.02f}}) {
        Smelting smelting;
        for (int i = 0; i < taps; ++i) smelting.Tap();
        smelting.Advance(0);
        EXPECT_NEAR(smelting.Part() * 180, speed, 1e-4) << taps;
        EXPECT_FLOAT_EQ(smelting.HitInterval(), interval) << taps;
    }
}

// 400, 399, ... a frame, until the taps have stopped for 0.7 s: then 150 - 50 - 1, and 51 less with each frame.
TEST(Smelting, ItCoolsDownWithoutTaps) {
    Smelting smelting;
    for (int i = 0; i < 30; ++i) smelting.Tap();
    smelting.Advance(0.6f);
    EXPECT_FLOAT_EQ(smelting.HitInterval(), 0.02f);
    for (auto [score, interval] : {std::pair(100, 0.09f), {49, 0.1f}, {0, 0.1f}}) {
        smelting.Advance(0.2f);
        EXPECT_FLOAT_EQ(smelting.HitInterval(), interval) << score;
    }
}

TEST(Smelting, ItHasThreeStagesAndAnEnd) {
    Smelting smelting;
    std::vector<int> changes;
    for (int second = 1, stage = 0; second <= 200; ++second) {
        smelting.Advance(1);
        if (std::exchange(stage, smelting.Stage()) != smelting.Stage()) changes.push_back(second);
    }
    EXPECT_EQ(changes, (std::vector{40, 140, 180}));
    EXPECT_TRUE(smelting.IsComplete());
}
