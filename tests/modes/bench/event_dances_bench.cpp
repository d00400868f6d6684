/*
 * Measures the frame times of two modes while dancers fall, and what ten games of three modes
 * leave behind and how long they take to start. The measuring itself is done by GameCosts; here
 * are the modes and the events between frames.
 */
#include "core/rules/game_mode.h"
#include "events/event_hub.h"
#include "game_costs.h"
#include "support/stage_bench.h"

namespace {

// Six dancers and the villain, while one after the other falls.
void FallingFrames(benchmark::State& state, GAMEMODE mode) {
    StageBench stage({.mode = mode, .slots = {0, 1, 2, 3, 4, 5}});
    GameCosts::MeasureFrames(state, stage.bench, [&](size_t frame) {
        // Frames 30, 90 and 150 name 1, 2 and 3, so there is one event in 60 frames and 0 is never
        // named.
        if (frame % 60 == 30) EventHub::Zombie(int(frame / 60) + 1, true);
    });
}
BENCHMARK_CAPTURE(FallingFrames, FrozenWorld, GAMEMODE::FROZEN_WORLD_CLASSIC)
    ->Unit(benchmark::kMillisecond)
    ->Iterations(5);
BENCHMARK_CAPTURE(FallingFrames, Zombies, GAMEMODE::ZOMBIE_CLASSIC)->Unit(benchmark::kMillisecond)->Iterations(5);

void TenGames(benchmark::State& state, GAMEMODE mode) {
    GameCosts::MeasureTenGames(state, mode);
}
BENCHMARK_CAPTURE(TenGames, FrozenWorldClassic, GAMEMODE::FROZEN_WORLD_CLASSIC)
    ->Unit(benchmark::kMillisecond)
    ->Iterations(10);
BENCHMARK_CAPTURE(TenGames, FrozenWorldBubble, GAMEMODE::FROZEN_WORLD_BUBBLE)
    ->Unit(benchmark::kMillisecond)
    ->Iterations(10);
BENCHMARK_CAPTURE(TenGames, Moles, GAMEMODE::MOLE_CLASSIC)->Unit(benchmark::kMillisecond)->Iterations(10);

}  // namespace
