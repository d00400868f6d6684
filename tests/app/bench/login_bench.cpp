#include <benchmark/benchmark.h>

#include <fstream>

#include "net/link/network_manager.h"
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

// From the game server's log-in to a lobby that takes touches, with the cache warm: at most 0.3 s and 250 MB. The
// servers' share is counted too.
static void LobbyBuildUp(benchmark::State& state) {
    LobbyWorld world;
    for (auto _ : state) {
        state.PauseTiming();
        world.Kill();
        world.Start();
        world.bench.StepUntil([] { return NetworkManager::Inst() && NetworkManager::Inst()->m_isConnectGameServer; },
                              60);
        state.ResumeTiming();
        world.GoToLobby();
    }
    Engine::SetDrawing(true);
    world.bench.Step(2);
    state.counters["MB"] = ResidentMegabytes();
}
BENCHMARK(LobbyBuildUp)->Unit(benchmark::kMillisecond)->Iterations(5);

// What every walk pays before its first touch: well under a second.
static void WayIntoTheLobby(benchmark::State& state) {
    for (auto _ : state) LobbyWorld world;
}
BENCHMARK(WayIntoTheLobby)->Unit(benchmark::kMillisecond)->UseRealTime();
