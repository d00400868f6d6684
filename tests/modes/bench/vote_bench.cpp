/*
 * Measures the frames and the whole games of two vote modes, each in both styles, with GameCosts
 * doing the timing.
 */
#include "core/rules/game_mode.h"
#include "game_costs.h"

namespace {

// Six dancers, with the song and the servers.
void VoteGameFrames(benchmark::State& state, GAMEMODE mode) {
    SongWorld world({.computers = 5, .mode = mode, .choose = [](Local::RoomOptions& room) { room.song = 4; }});
    world.DanceTo(9);
    GameCosts::MeasureFrames(state, world.bench, [](size_t) {});
}

void TenVoteGames(benchmark::State& state, GAMEMODE mode) {
    GameCosts::MeasureTenGames(state, mode);
}

// One use registers both benchmarks under the same name, with 5 and 10 rounds. The last semicolon
// is part of the macro, so the uses stand without one.
#define VOTE_GAME(name, mode)                                                                              \
    BENCHMARK_CAPTURE(VoteGameFrames, name, GAMEMODE::mode)->Unit(benchmark::kMillisecond)->Iterations(5); \
    BENCHMARK_CAPTURE(TenVoteGames, name, GAMEMODE::mode)->Unit(benchmark::kMillisecond)->Iterations(10);
VOTE_GAME(MeetingClassic, MEETING_CLASSIC)
VOTE_GAME(MeetingBubble, MEETING_BUBBLE)
VOTE_GAME(TitleClassic, TITLE_CLASSIC)
VOTE_GAME(TitleBubble, TITLE_BUBBLE)

}  // namespace
