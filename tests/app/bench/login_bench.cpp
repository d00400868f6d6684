#include <benchmark/benchmark.h>

#include <fstream>

#include "platform/scene/frame_loop.h"
#include "support/lobby_world.h"

static double ResidentMegabytes() {
    std::ifstream status("/proc/self/status");
    for (std::string line; std::getline(status, line);)
        if (line.starts_with("VmRSS:")) return std::atof(line.c_str() + 6) / 1024;
    return 0;
}

// One frame of the log-in screen: first without, then with drawing it. The graphics driver works on threads of its own,
// so the processor's time is nearly all ours.
static void LoginScreenFrame(benchmark::State& state) {
    LoginWorld world;
    world.Start();
    if (!world.Shows("Play as a guest")) return state.SkipWithError("there is no log-in screen");
    Engine::SetDrawing(state.range(0));
    for (auto _ : state) world.bench.Step();
    state.counters["MB"] = ResidentMegabytes();
}
BENCHMARK(LoginScreenFrame)->Arg(false)->Arg(true)->Unit(benchmark::kMicrosecond);

// What every walk pays before its first touch: well under a second.
static void WayIntoTheLobby(benchmark::State& state) {
    for (auto _ : state) LobbyWorld world;
}
BENCHMARK(WayIntoTheLobby)->Unit(benchmark::kMillisecond)->UseRealTime();
