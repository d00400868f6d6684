/*
 * Measures what it costs to raise one event with ten handlers, each on an object of its own.
 */
#include <benchmark/benchmark.h>

#include "events/event_hub.h"
#include "platform/scene/frame_loop.h"
#include "platform/scene/scene.h"

// Each raise adds 10 x 1200 = 12000 here, which gives the handlers a result that cannot be
// optimised away.
static int64_t g_benchSum;

class BenchListener : public Component {
    COMPONENT(BenchListener)
public:
    void Hear(uint32_t, uint32_t score, int, MISSION_JUDGE, int, uint32_t) { g_benchSum += score; }
};
REFLECT(BenchListener, Component)

// A score report with ten listeners, the most that a game has.
static void RaiseWithTenHandlers(benchmark::State& state) {
    Engine::Clear();
    // Hub and listeners are made before the timed loop, so only the raise is measured.
    Scene::Create("EventHub").Add<EventHub>();
    for (int i = 0; i < 10; ++i)
        EventHub::OnRecvScore.Add(&Scene::Create("listener").Add<BenchListener>(), &BenchListener::Hear);
    for (auto _ : state) EventHub::RecvScore(3, 1200, 2, MISSION_JUDGE{}, 0, 14);
    benchmark::DoNotOptimize(g_benchSum);
    Engine::Clear();
}
BENCHMARK(RaiseWithTenHandlers);
