#include "core/rules/game_mode.h"
#include "game_costs.h"

namespace {

// Six skaters with the song and the servers: their missions, or the break with its moves, its light and its stamps.
void FigureFrames(benchmark::State& state, double playLength) {
    SongWorld world(
        {.computers = 5, .mode = GAMEMODE::FIGURE_CLASSIC, .choose = [](Local::RoomOptions& room) { room.song = 19; }});
    world.DanceTo(playLength);
    GameCosts::MeasureFrames(state, world.bench, [](size_t) {});
}
BENCHMARK_CAPTURE(FigureFrames, Missions, 9)->Unit(benchmark::kMillisecond)->Iterations(5);
BENCHMARK_CAPTURE(FigureFrames, Break, 36)->Unit(benchmark::kMillisecond)->Iterations(5);

void TenFigureGames(benchmark::State& state) {
    GameCosts::MeasureTenGames(state, GAMEMODE::FIGURE_CLASSIC);
}
BENCHMARK(TenFigureGames)->Unit(benchmark::kMillisecond)->Iterations(10);

}  // namespace
