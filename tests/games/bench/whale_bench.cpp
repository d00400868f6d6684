#include <benchmark/benchmark.h>
#include <malloc.h>

#include <numeric>

#include "assets/bundle_data_manager.h"
#include "games/party/suika/whale/collision_detector.h"
#include "games/party/suika/whale_world.h"

namespace {

// Six players, and a box full of animals that are pushed all the time. They are of the last kind, which never merges.
void FullBox(benchmark::State& state) {
    WhaleWorld world({.computers = 5});
    world.Begin();
    std::vector<Ref<Body2D>> bodies;
    for (int i = 0; i < 60; ++i) {
        Ref<CollisionDetector> animal = world.Put(11, {float(i % 8) * 50 - 175, 30 + 46 * float(i / 8)});
        animal->Object().SetLocalScale(glm::vec3(0.19f));
        bodies.push_back(animal->Object().Get<Body2D>());
    }
    world.bench.StepSeconds(1);
    // A busy machine holds up any frame, but not the same one each time.
    std::vector<double> shortest(150, 1000);
    for (auto _ : state) {
        for (size_t i = 0; i < shortest.size(); ++i) {
            bodies[i % bodies.size()]->AddImpulse({0, 4});
            auto before = std::chrono::steady_clock::now();
            world.bench.Step();
            std::chrono::duration<double, std::milli> took = std::chrono::steady_clock::now() - before;
            shortest[i] = std::min(shortest[i], took.count());
        }
    }
    if (WhaleWorld::Board().isSink()) state.SkipWithError("the box has overflowed");
    state.counters["ms_a_frame_limit_1"] = std::reduce(shortest.begin(), shortest.end()) / double(shortest.size());
}
BENCHMARK(FullBox)->Unit(benchmark::kMillisecond)->Iterations(5);

// What ten games leave behind: no object, no bundle, and at most 2 MB.
void TenMergeGames(benchmark::State& state) {
    WhaleWorld world({.computers = 3}, SongWorld::Start::Later);
    auto play = [&] {
        world.Launch();
        world.WaitForSong();
        world.Begin();
        for (int i = 0; i < 10; ++i) world.Put(1 + i % 5, {float(i % 5) * 80 - 160, 100 + 100 * float(i / 5)});
        world.bench.StepSeconds(2);
        for (int step = 2; step <= 11; ++step) world.Whales().Rise(world.Computer(0), step);
        world.WaitForResult();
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
BENCHMARK(TenMergeGames)->Unit(benchmark::kMillisecond)->Iterations(10);

}  // namespace
