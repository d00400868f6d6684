#include <benchmark/benchmark.h>
#include <malloc.h>

#include "diag/play_log.h"
#include "platform/scene/frame_loop.h"

// Taken in every frame of a game that somebody looks into.
static void SampleAFrame(benchmark::State& state) {
    Engine::Clear();
    LogAnalysis::InGameStart();
    Engine::Step(0.016);
    LogAnalysis::CInGameInfo::FramesPerSecond::Update();
    size_t before = mallinfo2().uordblks;
    for (auto _ : state) LogAnalysis::CInGameInfo::FramesPerSecond::Update();
    if (mallinfo2().uordblks != before) state.SkipWithError("it has allocated");
    Engine::Clear();
}
BENCHMARK(SampleAFrame);
