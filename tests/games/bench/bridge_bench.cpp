/*
 * Measures the bridge game: frames in dense traffic, what ten short games leave behind, and the
 * bare planning of 200 vehicles. The crowd is made by hand, by starting the same round three times
 * on the client's traffic manager while the server's game is taken away. The planning benchmark
 * needs no world at all, only rules and a random generator.
 */
#include <benchmark/benchmark.h>

#include "core/rules/game_mode.h"
#include "games/bridge/traffic/rudeva_bridge_transport_manager.h"
#include "games/bridge/traffic/vehicles.h"
#include "server/bridge/bridge_game.h"
#include "support/costs.h"

namespace {

constexpr TrafficOrder RUSH_HOUR{RudevaBridge_QuestionType::Color, 4, 1000, 100, 10, 1};

// Six players in their views, and a hundred vehicles or more, with the servers.
void CrowdedFrames(benchmark::State& state) {
    SongWorld world({.computers = 5, .mode = GAMEMODE::QUIZ_RUDEVABRIDGE});
    world.Room().game = nullptr;  // it would begin rounds of its own
    world.bench.StepSeconds(8);
    Ref<RudevaBridge_TransportManager> traffic = Scene::FindFirst<RudevaBridge_TransportManager>();
    size_t fewest = 1000;
    Costs::Frames frames;
    for (auto _ : state) {
        // Each pass starts from cleared traffic, so the vehicles of earlier passes don't pile up
        // in the count.
        traffic->Reset();
        traffic->SettingRoundTransport(RUSH_HOUR);
        for (int i = 0; i < 3; ++i) traffic->RoundStart();  // three times as dense as the ways allow
        world.bench.StepSeconds(8);
        frames.Run(world.bench);
        auto bodies = Scene::FindAll<RudevaBridge_TransportController>();
        // Only vehicles at x = -100 or beyond count towards the crowd; the others are dropped from
        // the list, not from the scene.
        std::erase_if(bodies, [](const auto& body) { return body->Object().Position().x < -100; });
        // Keeps the emptiest pass: with 130, 104 and 121 vehicles the counter says 104, so one
        // thin pass can't hide behind the others.
        fewest = std::min(fewest, bodies.size());
    }
    state.counters["ms_a_frame_limit_0.6"] = frames.Mean();
    state.counters["vehicles"] = double(fewest);
}
BENCHMARK(CrowdedFrames)->Unit(benchmark::kMillisecond)->Iterations(5);

// Ten games, of one round each, leave no object and no bundle behind.
void TenGames(benchmark::State& state) {
    SongWorld world({.computers = 5, .mode = GAMEMODE::QUIZ_RUDEVABRIDGE}, SongWorld::Start::Later);
    Costs::MeasureLeftovers(state, world, [&] {
        world.Launch();
        // The game exists only after Launch, and the limit has to be set before its rounds go by.
        // The cast to a reference throws if the room holds another kind of game.
        dynamic_cast<Local::BridgeGame&>(*world.Room().game).mostRounds = 1;
        world.WaitForSong();
        world.WaitForResult();
    });
}
BENCHMARK(TenGames)->Unit(benchmark::kMillisecond)->Iterations(10);

// It may take 1 ms.
void PlanOf200Vehicles(benchmark::State& state) {
    using enum TransportType;
    const TrafficRules rules{.kinds = {{Car, 40, 1, 0.1f, 0.2f, {{10, 1}, {10, 1}, {10, 1.3f}, {10, 1.3f}}},
                                       {Subway, 25, 1.3f, 0.2f, 0.3f, {{10, 1}, {10, 1}}},
                                       {Helicopter, 20, 0.9f, 0.2f, 0.4f, {{11, 1}, {11, 1}, {11, 1}, {11, 1}}},
                                       {Boat, 15, 0.6f, 0.1f, 0.4f, {{5, 1}, {5, 1}}}}};
    // A fixed seed, so that separate runs start from the same random numbers and their times can
    // be compared.
    SubtractiveRandom random(1);
    for (auto _ : state)
        benchmark::DoNotOptimize(PlanTraffic({RudevaBridge_QuestionType::Object, 4, 200, 40, 60, 1}, rules, random));
}
BENCHMARK(PlanOf200Vehicles)->Unit(benchmark::kMillisecond);

}  // namespace
