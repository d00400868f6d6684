#include <benchmark/benchmark.h>

#include "events/event_hub.h"
#include "modes/jelly_cat/jelly_cat_records.h"
#include "modes/jelly_cat_types.h"
#include "support/song_world.h"
#include "support/stage_bench.h"

namespace {

std::shared_ptr<JellyCatStanding> Standing(std::shared_ptr<JellyCatStanding> standing) {
    standing->towers = {{{500, 4}, {500, 4}}};
    for (uint32_t slot : {0, 3}) standing->users.push_back({.slot = slot, .sussecs = true, .jellyCat = 100});
    return standing;
}

// The frames of a mission after which 200 cats and 10 balloons set out, among six dancers.
void CatsAndBalloons(benchmark::State& state) {
    StageBench stage({.mode = GAMEMODE::TEAM_JELLY_CAT_CLASSIC, .slots = {0, 1, 2, 3, 4, 5}});
    stage.Load({UITYPE::JELLY_CAT_MODE_UI});
    EventHub::RecvJellyCat(Standing(std::make_shared<JellyCatNetDataInit>()));
    EventHub::RecvJellyCatEvent(JELLYCAT_MODESTATE::STARTGAME);
    double longest = 0, sum = 0;
    int frames = 0;
    for (auto _ : state) {
        for (TEAM team : {TEAM::TEAM_A, TEAM::TEAM_B}) {
            auto fire = std::make_shared<JellyCatNetDataFire>();
            std::tie(fire->team, fire->count) = std::pair(team, 5);
            EventHub::RecvJellyCat(fire);
        }
        EventHub::RecvJellyCat(Standing(std::make_shared<JellyCatNetDatajudge>()));
        for (int frame = 0; frame < 360; ++frame, ++frames) {
            auto before = std::chrono::steady_clock::now();
            stage.bench.Step();
            std::chrono::duration<double, std::milli> took = std::chrono::steady_clock::now() - before;
            longest = std::max(longest, took.count());
            sum += took.count();
        }
    }
    state.counters["ms_a_frame_limit_1"] = sum / frames;
    state.counters["longest_ms"] = longest;
}
BENCHMARK(CatsAndBalloons)->Unit(benchmark::kMillisecond)->Iterations(5);

}  // namespace
