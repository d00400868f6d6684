/*
 * Opens and closes the blueprint windows again and again and reports how much more heap is in use
 * after the last round than after the first. Only the counter matters here; the time includes the
 * fixed waits.
 */
#include <benchmark/benchmark.h>
#include <malloc.h>

#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "server/items/belongings.h"
#include "support/lobby_world.h"

// Twenty rounds through the blueprints' windows leave less than 2 MB behind.
static void TwentyLooksAtBlueprints(benchmark::State& state) {
    LobbyWorld world({.prepare = [](LobbyWorld& world) {
        for (uint32_t blueprint = 1; blueprint <= 7; ++blueprint)
            world.Own<Local::Belongings>().Add(Local::ThingKind::BLUEPRINT, blueprint);
    }});
    auto look = [&] {
        world.Touch("BlueprintButton");
        for (const char* name : {"Striped Shirt Blueprint", "Music Bag Blueprint"}) {
            world.Touch(name);
            world.Shows("What you need");
            world.bench.StepSeconds(1);
            world.bench.PressKey(Key::Escape);
            world.bench.StepSeconds(1);
        }
        world.bench.PressKey(Key::Escape);
        world.bench.StepUntil([] { return !UIManager::Inst()->Loaded(UITYPE::BLUEPRINT_MANAGER); });
        world.bench.StepSeconds(1);
        // The messages the server has recorded would otherwise grow with each round and count as
        // memory left behind.
        world.servers.Game.Forget();
        return double(mallinfo2().uordblks) / (1 << 20);
    };
    // The first round is the baseline, so what is loaded once and kept isn't counted.
    double first = look(), last = first;
    for (auto _ : state) last = look();
    state.counters["more MB"] = last - first;
}
BENCHMARK(TwentyLooksAtBlueprints)->Iterations(20)->Unit(benchmark::kMillisecond);
