#include <gtest/gtest.h>

#include <numeric>

#include "classic_bench.h"
#include "platform/audio/audio.h"

namespace {

constexpr int MIX_RATE = 48000;

// Where the deep tones rise most within a fifth of a second of `about`: the kick drum.
double KickNear(const std::vector<float>& deep, double about) {
    constexpr int SPAN = MIX_RATE / 40;
    auto power = [&](int from) { return std::inner_product(&deep[from], &deep[from + SPAN], &deep[from], 0.0); };
    double best = 0, bestRise = 0;
    for (double time = about - 0.2; time < about + 0.2; time += 0.001) {
        int sample = int(time * MIX_RATE);
        if (double rise = power(sample) - power(sample - SPAN); rise > bestRise) best = time, bestRise = rise;
    }
    return best;
}

TEST(ClassicBeat, TheFirstAndTheLastMissionFallOnTheMixedSoundsDrum) {
    Audio::Open(Audio::Output::Manual);
    std::vector<float> deep;
    std::vector<double> judgedAt;  // seconds of the mix; a mission is judged on a beat
    {
        ClassicBench world;
        WatchedLoop& loop = world.Create();
        world.NameStart(1);
        float level = 0;
        while (!loop.HasEnded() && deep.size() < 80 * MIX_RATE) {
            std::vector<float> mix = Audio::Pull(MIX_RATE / 60);
            for (size_t i = 0; i < mix.size(); i += 2) deep.push_back(level += (mix[i] - level) * 0.03f);
            world.bench.Step();
            judgedAt.resize(loop.reports.size(), double(deep.size()) / MIX_RATE);
        }
    }
    Audio::Close();
    ASSERT_EQ(judgedAt.size(), 7u);
    for (double time : {judgedAt.front(), judgedAt.back()}) EXPECT_NEAR(KickNear(deep, time), time, 0.025);
}

}  // namespace
