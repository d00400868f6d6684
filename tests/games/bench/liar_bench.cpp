#include <benchmark/benchmark.h>
#include <malloc.h>

#include <numeric>

#include "assets/bundle_data_manager.h"
#include "support/liar_world.h"

namespace {

// Six players with their portraits, while everybody votes, with the servers.
void LiarVote(benchmark::State& state) {
    LiarWorld world({.computers = 5});
    world.Server().voteSeconds = 180;
    LiarWorld::Play(
        world, [&] { return world.Server().phase == LiarWorld::Game::Phase::Voting; }, 200);
    world.bench.StepSeconds(4);
    // A busy machine holds up any frame, but not the same one each time.
    std::vector<double> shortest(150, 1000);
    for (auto _ : state) {
        for (double& fastest : shortest) {
            auto before = std::chrono::steady_clock::now();
            world.bench.Step();
            std::chrono::duration<double, std::milli> took = std::chrono::steady_clock::now() - before;
            fastest = std::min(fastest, took.count());
        }
    }
    if (!world.bench.Shows("LIAR_UI/Popup/Vote")) state.SkipWithError("the vote was over before the end");
    state.counters["ms_a_frame_limit_0.5"] = std::reduce(shortest.begin(), shortest.end()) / double(shortest.size());
}
BENCHMARK(LiarVote)->Unit(benchmark::kMillisecond)->Iterations(5);

// What ten games of a round leave behind: no object, no bundle, and at most 2 MB.
void TenLiarGames(benchmark::State& state) {
    LiarWorld world({}, SongWorld::Start::Later);
    auto play = [&] {
        world.Launch();
        world.WaitForSong();
        world.Server().lastRound = 1;
        LiarWorld::Play(world, SongWorld::ShowsResult, 200);
        world.CloseResult();
        world.bench.StepSeconds(5);
        world.servers.Game.Forget();
        return std::array{double(Scene::FindAll<Component>(true).size()),
                          double(BundleDataManager::Inst()->BundleCount()), double(mallinfo2().uordblks) / (1 << 20)};
    };
    play();
    auto first = play(), last = first;
    for (auto _ : state) last = play();
    state.counters["more_components"] = last[0] - first[0];
    state.counters["more_bundles"] = last[1] - first[1];
    state.counters["more_MB_limit_2"] = last[2] - first[2];
}
BENCHMARK(TenLiarGames)->Unit(benchmark::kMillisecond)->Iterations(10);

}  // namespace
