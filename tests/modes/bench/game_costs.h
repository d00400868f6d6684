#pragma once

#include <benchmark/benchmark.h>

#include <functional>

#include "support/song_world.h"

// What whole games of a mode cost.
namespace GameCosts {
// A frame, `before` which something may happen.
void MeasureFrames(benchmark::State& state, Bench& bench, const std::function<void(size_t frame)>& before);

// Ten games leave at most 5 MB behind. From the start notice to the first ping it takes at most 1500 ms, with all files
// on the device and the servers in it too.
void MeasureTenGames(benchmark::State& state, GAMEMODE mode, const std::function<void(SongWorld&)>& prepare = {});
}  // namespace GameCosts
