#include <benchmark/benchmark.h>

#include "core/rules/game_mode.h"
#include "support/song_world.h"

namespace {

// From the start notice to the first ping, with six dancers whose files are on the device. The servers are in it too.
void StartNoticeToPing(benchmark::State& state, GAMEMODE mode) {
    constexpr uint16_t PING = 354;
    SongWorld world({.computers = 5, .mode = mode, .choose = [](Local::RoomOptions& room) { room.song = 4; }});
    for (auto _ : state) {
        state.PauseTiming();
        world.WaitForResult();
        world.CloseResult();
        size_t pings = world.servers.Game.Received(PING).size();
        state.ResumeTiming();

        world.Launch();
        world.bench.StepUntil([&] { return world.servers.Game.Received(PING).size() > pings; });
    }
    state.SetLabel("limit: 500 ms");
}
BENCHMARK_CAPTURE(StartNoticeToPing, Classic, GAMEMODE::INDIVIDUAL_CLASSIC)
    ->Unit(benchmark::kMillisecond)
    ->Iterations(3);
BENCHMARK_CAPTURE(StartNoticeToPing, Bubble, GAMEMODE::INDIVIDUAL_BUBBLE)->Unit(benchmark::kMillisecond)->Iterations(3);

}  // namespace
