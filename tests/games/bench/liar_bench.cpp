#include <benchmark/benchmark.h>

#include "support/costs.h"
#include "support/liar_world.h"

namespace {

// Six players with their portraits, while everybody votes, with the servers.
void LiarVote(benchmark::State& state) {
    LiarWorld world({.computers = 5});
    world.Server().voteSeconds = 180;
    LiarWorld::Play(world, [&] { return world.Server().phase == LiarWorld::Game::Phase::Voting; }, 200);
    world.bench.StepSeconds(4);
    Costs::Frames frames(150);
    for (auto _ : state) frames.Run(world.bench);
    if (!world.bench.Shows("LIAR_UI/Popup/Vote")) state.SkipWithError("the vote was over before the end");
    state.counters["ms_a_frame_limit_0.5"] = frames.Mean();
}
BENCHMARK(LiarVote)->Unit(benchmark::kMillisecond)->Iterations(5);

// What ten games of a round leave behind: no object, no bundle, and at most 2 MB.
void TenLiarGames(benchmark::State& state) {
    LiarWorld world({}, SongWorld::Start::Later);
    Costs::MeasureLeftovers(state, world, [&] {
        world.Launch();
        world.WaitForSong();
        world.Server().lastRound = 1;
        LiarWorld::Play(world, SongWorld::ShowsResult, 200);
    });
}
BENCHMARK(TenLiarGames)->Unit(benchmark::kMillisecond)->Iterations(10);

}  // namespace
