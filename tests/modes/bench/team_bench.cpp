/*
 * Measures how long the handlers of a mission's judgement take, in team games and in a show. A
 * round sends the events with the clock running, then lets the stage step with the clock stopped,
 * so what the frame itself does is not counted. The stage lives through all 300 rounds, and values
 * that change from turn to turn keep the boards busy.
 */
#include <benchmark/benchmark.h>

#include "core/rules/game_mode.h"
#include "events/event_hub.h"
#include "modes/show/hud/smtb_ui.h"
#include "modes/team/judged_player.h"
#include "support/stage_bench.h"

namespace {

std::vector<JudgedPlayer> SixPlayers() {
    std::vector<JudgedPlayer> players;
    for (uint8_t slot = 0; slot < 6; ++slot)
        players.push_back(
            {.slot = slot, .mission = 1, .score = 20, .judge = MISSION_JUDGE::COOL, .combo = 20, .isJudged = true});
    return players;
}

// What a mission's judgement costs in the frame in which it comes: boards, ranks, grades over the heads.
void SixPlayersAreJudged(benchmark::State& state, GAMEMODE mode) {
    StageBench stage({.mode = mode, .slots = {0, 1, 2, 3, 4, 5}});
    std::vector<JudgedPlayer> players = SixPlayers();
    uint32_t turn = 0;
    for (auto _ : state) {
        ++turn;
        // The remainder shuffles the ranks: turn 1 adds 0, 1, 2, 3, 4, 5 and turn 3 adds 0, 3, 6,
        // 2, 5, 1. In turn 7 it is 0 for all, which makes a tie.
        for (JudgedPlayer& player : players) player.score = 1000 * turn + player.slot * turn % 7;
        EventHub::RecvTeamScore_TS(false, {int(turn), 5, 1, 0, 3, 4});
        EventHub::RecvScore_TS(false, players);
        state.PauseTiming();
        stage.bench.Step();
        state.ResumeTiming();
    }
}
BENCHMARK_CAPTURE(SixPlayersAreJudged, limit_200us_Classic, GAMEMODE::TEAM_CLASSIC)
    ->Unit(benchmark::kMicrosecond)
    ->Iterations(300);
BENCHMARK_CAPTURE(SixPlayersAreJudged, limit_200us_Bubble, GAMEMODE::TEAM_BUBBLE)
    ->Unit(benchmark::kMicrosecond)
    ->Iterations(300);

void SixPlayersOfAShowAreJudged(benchmark::State& state) {
    using enum TEAM;
    StageBench stage({.mode = GAMEMODE::SMTB_CLASSIC,
                      .slots = {0, 1, 2, 3, 4, 5},
                      .teams = {TEAM_A, TEAM_B, TEAM_C, TEAM_A, TEAM_B, TEAM_C}});
    SMTB_UI::Find()->Init(128);
    const std::vector<JudgedPlayer> players = SixPlayers();
    int turn = 0;
    for (auto _ : state) {
        ++turn;
        // The winner goes round 1, 2, 3, 0, while the players' scores stay the same in all turns.
        EventHub::RecvWinTeam_SMTB(TEAM(turn % 4), 10);
        EventHub::RecvScoreBoardData_SMTB(turn, 2 * turn, 5, turn % 7, turn % 5, turn % 3);
        EventHub::RecvPersonalScore_SMTB(players);
        EventHub::RecvTotalBeat_SMTB(turn);
        state.PauseTiming();
        stage.bench.Step();
        state.ResumeTiming();
    }
}
BENCHMARK(SixPlayersOfAShowAreJudged)
    ->Name("SixPlayersOfAShowAreJudged/limit_200us")
    ->Unit(benchmark::kMicrosecond)
    ->Iterations(300);

}  // namespace
