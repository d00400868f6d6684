#include <benchmark/benchmark.h>

#include <fstream>

#include "support/login_world.h"
#include "platform/scene/frame_loop.h"

static double ResidentMegabytes() {
    std::ifstream status("/proc/self/status");
    for (std::string line; std::getline(status, line);)
        if (line.starts_with("VmRSS:")) return std::atof(line.c_str() + 6) / 1024;
    return 0;
}

// One frame of the log-in screen, without the picture that the graphics driver makes of it.
static void LoginScreenFrame(benchmark::State& state) {
    LoginWorld world;
    world.Start();
    if (!world.Shows("Play as a guest")) return state.SkipWithError("there is no log-in screen");
    for (auto _ : state) Engine::Step(1.0 / 60);
    state.counters["MB"] = ResidentMegabytes();
}
BENCHMARK(LoginScreenFrame)->Unit(benchmark::kMicrosecond);
