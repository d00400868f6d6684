#include <benchmark/benchmark.h>

#include "core/rules/game_mode.h"
#include "modes/fighter/hud/dance_fighter_dummy_player.h"
#include "platform/scene/scene.h"
#include "play/stage/dancers/char_manager_ingame.h"
#include "support/stage_bench.h"

namespace {

// Six doubles are dressed at once, while a duel's dancers stand on the stage: how long that delays a frame. Players
// dress only their own.
void SixDoubles(benchmark::State& state) {
    StageBench stage({.mode = GAMEMODE::DANCE_FIGHTER_CLASSIC, .slots = {0, 1, 2, 3, 4, 5}});
    SceneObject& panel = *Scene::Find("DANCEFIGHTER_UI")->FindChild("TagRed");
    // A busy machine holds up any frame, but not the same one each time.
    std::vector<double> shortest(60, 1000);
    for (auto _ : state) {
        std::vector<Ref<SceneObject>> panels;
        for (size_t i = 0; i < 6; ++i) panels.push_back(Scene::Copy(panel, panel.Parent()));
        for (const Ref<SceneObject>& copy : panels) copy->SetActive(true);
        for (size_t i = 0; i < panels.size(); ++i)
            panels[i]->GetInChildren<DanceFighter_DummyPlayer>()->Init(*stage.dancers->Info()[i]);
        for (double& frame : shortest) {
            auto before = std::chrono::steady_clock::now();
            stage.bench.Step();
            std::chrono::duration<double, std::milli> took = std::chrono::steady_clock::now() - before;
            frame = std::min(frame, took.count());
        }
        for (const Ref<SceneObject>& copy : panels) Scene::Destroy(copy);
        stage.bench.Step();
    }
    state.counters["longest_ms_limit_5"] = std::ranges::max(shortest);
}
BENCHMARK(SixDoubles)->Unit(benchmark::kMillisecond)->Iterations(5);

}  // namespace
