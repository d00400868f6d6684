#include <benchmark/benchmark.h>
#include <malloc.h>

#include <numeric>

#include "modes/hit_time/tap_gauge.h"
#include "platform/scene/scene.h"
#include "server/explorer/explorer_fight.h"
#include "support/explorer_match.h"
#include "support/song_world.h"

namespace {

// Six dancers, the boss and the whole screen, in a hit time with 30 taps a second or without one.
void Frames(benchmark::State& state, bool isHitTime) {
    ExplorerMatch match(GAMEMODE::EXPLORER_CLASSIC);
    constexpr float LONG = 1000;
    if (isHitTime) match.match->OnHitTime(LONG, {});
    Ref<TapGauge> gauge = Scene::FindFirst<TapGauge>();
    // A busy machine holds up any frame, but not the same one each time.
    std::vector<double> shortest(300, 1000);
    for (auto _ : state) {
        for (size_t i = 0; i < shortest.size(); ++i) {
            auto before = std::chrono::steady_clock::now();
            if (isHitTime && i % 2 == 0) gauge->Tap();
            match.bench.Step();
            std::chrono::duration<double, std::milli> took = std::chrono::steady_clock::now() - before;
            shortest[i] = std::min(shortest[i], took.count());
        }
    }
    state.counters["ms_a_frame_limit_1"] = std::reduce(shortest.begin(), shortest.end()) / double(shortest.size());
}
BENCHMARK_CAPTURE(Frames, ExplorersDance, false)->Unit(benchmark::kMillisecond)->Iterations(5);
BENCHMARK_CAPTURE(Frames, ExplorersTap, true)->Unit(benchmark::kMillisecond)->Iterations(5);

// Ten fights leave at most 5 MB behind. From the start notice to the first ping it takes at most 1500 ms, with all
// files on the device and the servers in it too.
void TenExplorerFights(benchmark::State& state, GAMEMODE mode) {
    constexpr uint16_t PING = 354;
    SongWorld world({.computers = 5, .mode = mode, .choose = [](Local::RoomOptions& room) { room.song = 4; }},
                    SongWorld::Start::Later);
    double toPing = 1e9;
    auto fight = [&] {
        auto before = std::chrono::steady_clock::now();
        world.Launch();
        world.bench.StepUntil([&] { return !world.servers.Game.Received(PING).empty(); }, 30);
        std::chrono::duration<double, std::milli> took = std::chrono::steady_clock::now() - before;
        toPing = std::min(toPing, took.count());
        dynamic_cast<Local::ExplorerFight&>(world.Game()).bossLife = 5'000;
        world.WaitForSong();
        world.DanceToResult();
        world.CloseResult();
        world.bench.StepSeconds(5);
        world.servers.Game.Forget();
        return double(mallinfo2().uordblks) / (1 << 20);
    };
    fight();
    double first = fight(), last = first;
    for (auto _ : state) last = fight();
    state.counters["more_MB_limit_5"] = last - first;
    state.counters["ms_to_ping_limit_1500"] = toPing;
}
BENCHMARK_CAPTURE(TenExplorerFights, Zare, GAMEMODE::EXPLORER_CLASSIC)->Unit(benchmark::kMillisecond)->Iterations(10);
BENCHMARK_CAPTURE(TenExplorerFights, Ruzizoz, GAMEMODE::EXPLORER_RUZIZOZ_BUBBLE)
    ->Unit(benchmark::kMillisecond)
    ->Iterations(10);

}  // namespace
