/*
 * Runs a classic song without any presses and checks that the first and last mission reports fall
 * within 0.025 s of a kick in the mixed sound.
 */
#include <gtest/gtest.h>

#include "classic_bench.h"
#include "support/drum_ear.h"

TEST(ClassicBeat, TheFirstAndTheLastMissionFallOnTheMixedSoundsDrum) {
    DrumEar ear;
    ClassicBench world;
    WatchedLoop& loop = world.Create();
    world.NameStart(1);
    std::vector<double> judgedAt;  // a mission is judged on a beat
    while (!loop.HasEnded() && ear.Now() < 80) {
        ear.Step(world.bench);
        // New reports get the present time; earlier entries keep theirs.
        judgedAt.resize(loop.reports.size(), ear.Now());
    }
    ASSERT_EQ(judgedAt.size(), 7u);
    for (double time : {judgedAt.front(), judgedAt.back()}) EXPECT_NEAR(ear.KickNear(time), time, 0.025);
}
