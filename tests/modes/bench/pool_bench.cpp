#include "core/rules/game_mode.h"
#include "events/event_hub.h"
#include "game_costs.h"
#include "modes/pool_party/pool_player.h"

namespace {

// Six at the edge, with the song and the servers; or all of them tremble beside their sirens while one falls after the
// other.
void PoolFrames(benchmark::State& state, bool isInDanger) {
    SongWorld world({.computers = 5, .mode = GAMEMODE::DANGEROUS_POOL_CLASSIC, .choose = [](Local::RoomOptions& room) {
                         room.song = 4;
                     }});
    world.DanceTo(9);
    std::vector<PoolPlayer> players(6, {.mission = 1, .state = PoolState::IN_DANGER});
    GameCosts::MeasureFrames(state, world.bench, [&](size_t frame) {
        if (!isInDanger || frame % 50 != 0) return;
        EventHub::RecvScorePoolParty(players);
        if (frame < 250) players[5 - frame / 50].state = PoolState::FALLEN;  // the player stands to the end
    });
}
BENCHMARK_CAPTURE(PoolFrames, Dancing, false)->Unit(benchmark::kMillisecond)->Iterations(5);
BENCHMARK_CAPTURE(PoolFrames, Falling, true)->Unit(benchmark::kMillisecond)->Iterations(5);

void TenPoolParties(benchmark::State& state, GAMEMODE mode) {
    GameCosts::MeasureTenGames(state, mode);
}
BENCHMARK_CAPTURE(TenPoolParties, Classic, GAMEMODE::DANGEROUS_POOL_CLASSIC)
    ->Unit(benchmark::kMillisecond)
    ->Iterations(10);
BENCHMARK_CAPTURE(TenPoolParties, Winter, GAMEMODE::WINTER_SURVIVAL_BUBBLE)
    ->Unit(benchmark::kMillisecond)
    ->Iterations(10);

}  // namespace
