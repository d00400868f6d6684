/*
 * Measures frames with a crowd of cats in the team jelly cat mode. Events set up the game and send
 * out cats and balloons, while two crowds made by hand are moved and tested against each other
 * before the stage takes its step. The crowds live through all rounds; the events come anew at the
 * start of a round.
 */
#include <benchmark/benchmark.h>

#include <numeric>

#include "core/rules/game_mode.h"
#include "core/screens/ui_type.h"
#include "events/event_hub.h"
#include "modes/jelly_cat/field/jell_cat_play_panel.h"
#include "modes/jelly_cat/field/jelly_cat_units.h"
#include "modes/jelly_cat/jelly_cat_records.h"
#include "modes/jelly_cat_types.h"
#include "platform/scene/scene.h"
#include "support/stage_bench.h"

namespace {

using Cats = std::vector<Ref<JellyCat_Cat>>;

// Fills in what the messages have in common: two towers, and the users in slots 0 and 3 with 100
// cats each. The caller chooses the derived type, and thereby the kind of message.
std::shared_ptr<JellyCatStanding> Standing(std::shared_ptr<JellyCatStanding> standing) {
    standing->towers = {{{500, 4}, {500, 4}}};
    for (uint32_t slot : {0, 3}) standing->users.push_back({.slot = slot, .sussecs = true, .jellyCat = 100});
    return standing;
}

// They take so long that no two of them meet.
Cats Crowd(TEAM team) {
    constexpr float SLOWLY = 10000;
    Ref<JellyCat_Cat> model = Scene::FindFirst<JellyCat_Cat>();
    Cats cats;
    float from = team == TEAM::TEAM_A ? -490.f : 490.f;
    for (int i = 0; i < 100; ++i) {
        cats.push_back(Scene::Copy(model->Object(), model->Object().Parent()).Get<JellyCat_Cat>());
        // The starts run from 20/120 to 119/120 of the way out: about -82 to -486 for team A, and
        // the same on the positive side for team B. So the crowds begin apart.
        cats.back()->Start(team, 1, i + 1, from * float(i + 20) / 120, 0, SLOWLY);
    }
    return cats;
}

void Move(const Cats& cats, const Cats& others) {
    for (const Ref<JellyCat_Cat>& cat : cats) {
        cat->Run();
        auto meets = [&](const Ref<JellyCat_Cat>& other) { return cat->IsCrash(*other); };
        // One call of Move makes 100 times 100 tests. Without DoNotOptimize the compiler could
        // drop the unused count.
        benchmark::DoNotOptimize(std::ranges::count_if(others, meets));
    }
}

// 200 cats are on their way among six dancers, while as many more and ten balloons set out.
void CatsAndBalloons(benchmark::State& state) {
    StageBench stage({.mode = GAMEMODE::TEAM_JELLY_CAT_CLASSIC, .slots = {0, 1, 2, 3, 4, 5}});
    stage.Load({UITYPE::JELLY_CAT_MODE_UI});
    EventHub::RecvJellyCat(Standing(std::make_shared<JellyCatNetDataInit>()));
    EventHub::RecvJellyCatEvent(JELLYCAT_MODESTATE::STARTGAME);
    auto release = [] { EventHub::RecvJellyCat(Standing(std::make_shared<JellyCatNetDatajudge>())); };
    release();
    stage.bench.Step(2);
    Cats red = Crowd(TEAM::TEAM_A), blue = Crowd(TEAM::TEAM_B);

    // A busy machine holds up any frame, but not the same one each time.
    std::vector<double> shortest(360, 1000);
    for (auto _ : state) {
        for (TEAM team : {TEAM::TEAM_A, TEAM::TEAM_B}) {
            auto fire = std::make_shared<JellyCatNetDataFire>();
            std::tie(fire->team, fire->count) = std::pair(team, 5);
            EventHub::RecvJellyCat(fire);
        }
        release();
        for (double& frame : shortest) {
            auto before = std::chrono::steady_clock::now();
            Move(red, blue);
            Move(blue, red);
            stage.bench.Step();
            std::chrono::duration<double, std::milli> took = std::chrono::steady_clock::now() - before;
            frame = std::min(frame, took.count());
        }
    }
    state.counters["ms_a_frame"] = std::reduce(shortest.begin(), shortest.end()) / double(shortest.size());
    // A peak must come in all five rounds to show here, since a frame's fastest time was kept.
    state.counters["longest_ms_limit_1"] = std::ranges::max(shortest);
}
BENCHMARK(CatsAndBalloons)->Unit(benchmark::kMillisecond)->Iterations(5);

}  // namespace
