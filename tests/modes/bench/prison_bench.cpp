/*
 * Measures the frame time of a running prison game, with or without taps on the bomb, and the cost
 * of ten games in both styles. The frames come from a world with servers and five computers, not
 * from a bare stage, so their work is part of what is measured.
 */
#include "core/rules/game_mode.h"
#include "game_costs.h"
#include "modes/explorer/prison/hud/bomb_parts.h"
#include "modes/explorer/prison/hud/explorer_zodarazo_ui_manager.h"
#include "platform/scene/scene.h"

namespace {

// Six dancers, the jailer with his bomb and the whole screen, with the song and the servers; or 30 taps a second hold
// the bomb back.
void PrisonFrames(benchmark::State& state, bool isTapping) {
    SongWorld world({.computers = 5,
                     .mode = GAMEMODE::EXPLORER_ZODARAZO_BUBBLE,
                     .choose = [](Local::RoomOptions& room) { room.song = 4; }});
    world.DanceTo(9);
    if (isTapping) {
        Ref<ExplorerZodaRazo_UIManager> screen = Scene::FindFirst<ExplorerZodaRazo_UIManager>();
        // These calls go straight to the screen, without a message from the server, so that the
        // hit time has begun before the frames are measured.
        screen->OnSquare(-1);
        screen->OnHitTime(1000);
    }
    // Found once before the frames, so that the search costs them nothing.
    Ref<ExplorerZodaRazo_BombUI> bomb = Scene::FindFirst<ExplorerZodaRazo_BombUI>(true);
    GameCosts::MeasureFrames(state, world.bench, [&](size_t frame) {
        if (isTapping && frame % 2 == 0) bomb->OnClick();
    });
}
BENCHMARK_CAPTURE(PrisonFrames, Dancing, false)->Unit(benchmark::kMillisecond)->Iterations(5);
BENCHMARK_CAPTURE(PrisonFrames, Tapping, true)->Unit(benchmark::kMillisecond)->Iterations(5);

void TenPrisonBreaks(benchmark::State& state, GAMEMODE mode) {
    GameCosts::MeasureTenGames(state, mode);
}
BENCHMARK_CAPTURE(TenPrisonBreaks, Classic, GAMEMODE::EXPLORER_ZODARAZO_CLASSIC)
    ->Unit(benchmark::kMillisecond)
    ->Iterations(10);
BENCHMARK_CAPTURE(TenPrisonBreaks, Bubble, GAMEMODE::EXPLORER_ZODARAZO_BUBBLE)
    ->Unit(benchmark::kMillisecond)
    ->Iterations(10);

}  // namespace
