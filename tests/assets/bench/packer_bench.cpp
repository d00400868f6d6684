/*
 * Times the content packer on the whole content, once into an empty folder and once over its own
 * earlier result.
 */
#include <benchmark/benchmark.h>

#include "packer/content_packer.h"
#include "support/temp_folder.h"

// At most 15 s on eight cores.
static void PackTheWholeWorld(benchmark::State& state) {
    for (auto _ : state) {
        TempFolder folder;
        ContentPacker("content", folder.File("served")).Pack();
    }
}
BENCHMARK(PackTheWholeWorld)->Unit(benchmark::kSecond)->UseRealTime()->Iterations(1)->Repetitions(1);

// At most 0.5 s.
static void PackWhenNothingHasChanged(benchmark::State& state) {
    TempFolder folder;
    // Packs once outside the timed loop, so that the rounds find everything already done.
    ContentPacker("content", folder.File("served")).Pack();
    for (auto _ : state) ContentPacker("content", folder.File("served")).Pack();
}
BENCHMARK(PackWhenNothingHasChanged)->Unit(benchmark::kMillisecond)->UseRealTime()->Iterations(10)->Repetitions(1);
