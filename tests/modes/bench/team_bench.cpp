#include <benchmark/benchmark.h>

#include "events/event_hub.h"
#include "modes/show/hud/smtb_ui.h"
#include "support/stage_bench.h"

namespace {

// What a mission's judgement costs in the frame in which it comes: boards, ranks, grades over the heads.
void SixPlayersAreJudged(benchmark::State& state, GAMEMODE mode) {
    StageBench stage({.mode = mode, .slots = {0, 1, 2, 3, 4, 5}});
    const std::vector<uint8_t> slots{0, 1, 2, 3, 4, 5};
    const std::vector<MISSION_JUDGE> grades(6, MISSION_JUDGE::COOL);
    const std::vector<bool> none(6), all(6, true);
    std::vector<uint32_t> scores(6), missions(6, 1), combos(6, 20);
    uint32_t turn = 0;
    for (auto _ : state) {
        ++turn;
        for (size_t i = 0; i < 6; ++i) scores[i] = 1000 * turn + uint32_t(i * turn) % 7;
        EventHub::RecvTeamScore_TS(false, {int(turn), 5, 1, 0, 3, 4});
        EventHub::RecvScore_TS(false, 6, missions, scores, slots, grades, combos, none, all);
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
    const std::vector<int> slots{0, 1, 2, 3, 4, 5}, numbers(6, 20);
    const std::vector<MISSION_JUDGE> grades(6, MISSION_JUDGE::COOL);
    int turn = 0;
    for (auto _ : state) {
        ++turn;
        EventHub::RecvWinTeam_SMTB(TEAM(turn % 4), 10);
        EventHub::RecvScoreBoardData_SMTB(turn, 2 * turn, 5, turn % 7, turn % 5, turn % 3);
        EventHub::RecvPersonalScore_SMTB(slots, std::vector<uint32_t>(6, 1), numbers, grades, numbers,
                                         std::vector<bool>(6, true));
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
