/*
 * Measures two costs of the boss fight and reports them as counters: the mean frame time during a
 * hit time, and what ten whole games add to components, bundles and memory. The first drives a
 * bare stage through the screen's own calls, the second a world with servers and computers. The
 * limits stand in the counters' names; nothing here compares them.
 */
#include <benchmark/benchmark.h>
#include <malloc.h>

#include <numeric>

#include "assets/bundle_data_manager.h"
#include "core/rules/game_mode.h"
#include "events/event_hub.h"
#include "modes/boss_fight/hud/defeat_monster_ui_manager.h"
#include "modes/hit_time/tap_gauge.h"
#include "platform/scene/scene.h"
#include "server/boss_fight/boss_fight.h"
#include "support/song_world.h"
#include "support/stage_bench.h"

namespace {

// A hit time with six dancers, in which somebody taps 50 times a second.
void TappedFrames(benchmark::State& state) {
    StageBench stage({.mode = GAMEMODE::MONSTER_CLASSIC, .slots = {0, 1, 2, 3, 4, 5}});
    EventHub::InitializeMonsterLife(1'000'000);
    Ref<DefeatMonster_UIManager> screen = DefeatMonster_UIManager::Find();
    screen->Initialize();
    screen->StartIntro({});
    stage.bench.StepSeconds(6);
    constexpr float LONG = 1000;
    screen->StartHitTime(LONG, {});
    Ref<TapGauge> gauge = Scene::FindFirst<TapGauge>();
    // A busy machine holds up any frame, but not the same one each time.
    std::vector<double> shortest(300, 1000);
    for (auto _ : state) {
        for (size_t i = 0; i < shortest.size(); ++i) {
            auto before = std::chrono::steady_clock::now();
            // Five frames of six tap, which at 60 frames a second makes 50 taps.
            if (i % 6 != 0) gauge->Tap();
            stage.bench.Step();
            std::chrono::duration<double, std::milli> took = std::chrono::steady_clock::now() - before;
            // Frame i keeps its fastest time of the five rounds: 0.5, 4 and 0.4 ms leave 0.4, so a
            // single hold-up doesn't reach the mean.
            shortest[i] = std::min(shortest[i], took.count());
        }
    }
    state.counters["ms_a_frame_limit_0.6"] = std::reduce(shortest.begin(), shortest.end()) / double(shortest.size());
}
BENCHMARK(TappedFrames)->Unit(benchmark::kMillisecond)->Iterations(5);

// What ten games leave behind: no object, no bundle, and at most 2 MB.
void TenFights(benchmark::State& state, GAMEMODE mode) {
    SongWorld world({.computers = 3, .mode = mode}, SongWorld::Start::Later);
    auto fight = [&] {
        world.Launch();
        auto& game = dynamic_cast<Local::BossFight&>(world.Game());
        // The life is set before the song starts. The cast throws if the server runs another kind
        // of game.
        game.bossLife = game.fullLife = 40'000;
        world.WaitForSong();
        world.DanceToResult();
        world.CloseResult();
        world.bench.StepSeconds(5);
        world.servers.Game.Forget();
        return std::array{double(Scene::FindAll<Component>(true).size()),
                          double(BundleDataManager::Inst()->BundleCount()), double(mallinfo2().uordblks) / (1 << 20)};
    };
    // The first fight isn't counted, because things loaded once and kept would look like a leak.
    // The second is the base, and the last of ten more is compared with it.
    fight();
    auto first = fight(), last = first;
    for (auto _ : state) last = fight();
    state.counters["more_components"] = last[0] - first[0];
    state.counters["more_bundles"] = last[1] - first[1];
    state.counters["more_MB_limit_2"] = last[2] - first[2];
}
BENCHMARK_CAPTURE(TenFights, Classic, GAMEMODE::MONSTER_CLASSIC)->Unit(benchmark::kMillisecond)->Iterations(10);
BENCHMARK_CAPTURE(TenFights, Bubble, GAMEMODE::MONSTER_BUBBLE)->Unit(benchmark::kMillisecond)->Iterations(10);

}  // namespace
