/*
 * Opens and closes the OK popup a thousand times an iteration and fails if the heap then holds
 * over 1024 bytes more than before.
 */
#include <benchmark/benchmark.h>
#include <malloc.h>

#include "core/popups/ok_popup.h"
#include "core/screens/ui_manager.h"
#include "events/event_hub.h"
#include "support/game_bench.h"

static void OpenAndCloseTheOkPopup(GameBench& world) {
    UIManager::Inst()->Popup_OK("A text of some length, as players get it", 0, 150, [] {});
    world.bench.Step();
    if (!UIManager::Inst()->IsPopupOpen()) throw Error("the popup doesn't open");
    EventHub::ClosePopup();
    world.bench.Step();
}

// Memory is where it was before.
static void OkPopup1000Times(benchmark::State& state) {
    GameBench world;
    // These rounds come before the first measurement, so that what is allocated once and kept
    // doesn't count as left behind.
    for (int i = 0; i < 100; ++i) OpenAndCloseTheOkPopup(world);
    size_t before = mallinfo2().uordblks;
    for (auto _ : state)
        for (int i = 0; i < 1000; ++i) OpenAndCloseTheOkPopup(world);
    if (UIManager::Inst()->GetOkPopup()->Object().IsActive()) state.SkipWithError("the popup doesn't close");
    // The sizes are unsigned: without the conversion, a heap that shrank would give a huge number.
    double left = double(mallinfo2().uordblks) - double(before);
    state.counters["bytes_left"] = left;
    if (left > 1024) state.SkipWithError("opening and closing the popup leaves memory behind");
}
BENCHMARK(OkPopup1000Times)->Unit(benchmark::kMillisecond)->Iterations(3);
