/*
 * Measures the explorer modes: the frame time of a running match, with or without taps on the
 * gauge, and what ten fights leave behind. Both hand a callback to GameCosts, which runs it before
 * a frame or once in a game.
 */
#include "core/rules/game_mode.h"
#include "game_costs.h"
#include "modes/hit_time/tap_gauge.h"
#include "platform/scene/scene.h"
#include "server/explorer/explorer_fight.h"
#include "support/explorer_match.h"

namespace {

// Six dancers, the boss and the whole screen, in a hit time with 30 taps a second or without one.
void Frames(benchmark::State& state, bool isHitTime) {
    ExplorerMatch match(GAMEMODE::EXPLORER_CLASSIC);
    constexpr float LONG = 1000;
    if (isHitTime) match.match->OnHitTime(LONG, {});
    Ref<TapGauge> gauge = Scene::FindFirst<TapGauge>();
    GameCosts::MeasureFrames(state, match.bench, [&](size_t frame) {
        if (isHitTime && frame % 2 == 0) gauge->Tap();
    });
}
BENCHMARK_CAPTURE(Frames, ExplorersDance, false)->Unit(benchmark::kMillisecond)->Iterations(5);
BENCHMARK_CAPTURE(Frames, ExplorersTap, true)->Unit(benchmark::kMillisecond)->Iterations(5);

void TenExplorerFights(benchmark::State& state, GAMEMODE mode) {
    // MeasureTenGames calls this after the first ping and before the song, in each game. The cast
    // throws if the mode's server game is no ExplorerFight.
    GameCosts::MeasureTenGames(
        state, mode, [](SongWorld& world) { dynamic_cast<Local::ExplorerFight&>(world.Game()).bossLife = 5'000; });
}
BENCHMARK_CAPTURE(TenExplorerFights, Zare, GAMEMODE::EXPLORER_CLASSIC)->Unit(benchmark::kMillisecond)->Iterations(10);
BENCHMARK_CAPTURE(TenExplorerFights, Ruzizoz, GAMEMODE::EXPLORER_RUZIZOZ_BUBBLE)
    ->Unit(benchmark::kMillisecond)
    ->Iterations(10);

}  // namespace
