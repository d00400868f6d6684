#include <benchmark/benchmark.h>

#include "games/party/suika/whale/collision_detector.h"
#include "games/party/suika/whale_world.h"
#include "support/costs.h"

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
    Costs::Frames frames(150);
    for (auto _ : state)
        frames.Run(world.bench, [&](size_t frame) { bodies[frame % bodies.size()]->AddImpulse({0, 4}); });
    if (WhaleWorld::Board().isSink()) state.SkipWithError("the box has overflowed");
    state.counters["ms_a_frame_limit_1"] = frames.Mean();
}
BENCHMARK(FullBox)->Unit(benchmark::kMillisecond)->Iterations(5);

// What ten games leave behind: no object, no bundle, and at most 2 MB.
void TenMergeGames(benchmark::State& state) {
    WhaleWorld world({.computers = 3}, SongWorld::Start::Later);
    Costs::MeasureLeftovers(state, world, [&] {
        world.Launch();
        world.WaitForSong();
        world.Begin();
        for (int i = 0; i < 10; ++i) world.Put(1 + i % 5, {float(i % 5) * 80 - 160, 100 + 100 * float(i / 5)});
        world.bench.StepSeconds(2);
        for (int step = 2; step <= 11; ++step) world.Whales().Rise(world.Computer(0), step);
        world.WaitForResult();
    });
}
BENCHMARK(TenMergeGames)->Unit(benchmark::kMillisecond)->Iterations(10);

}  // namespace
