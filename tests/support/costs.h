#pragma once
#include <benchmark/benchmark.h>
#include <malloc.h>

#include <numeric>

#include "assets/bundle_data_manager.h"
#include "platform/scene/scene.h"
#include "support/song_world.h"

// For the benchmarks of whole games. Only they are linked with the library that measures, so this is all in the header.
namespace Costs {

using Clock = std::chrono::steady_clock;
using Milliseconds = std::chrono::duration<double, std::milli>;

// The mean of so many frames, `before` which something may happen. A busy machine holds up any frame, but not the same
// one each time: of each the shortest run counts.
class Frames {
public:
    explicit Frames(size_t count = 300) : m_shortest(count, 1000) {}
    void Run(Bench& bench, const std::function<void(size_t frame)>& before = [](size_t) {}) {
        for (size_t i = 0; i < m_shortest.size(); ++i) {
            auto start = Clock::now();
            before(i);
            bench.Step();
            m_shortest[i] = std::min(m_shortest[i], Milliseconds(Clock::now() - start).count());
        }
    }
    double Mean() const { return std::reduce(m_shortest.begin(), m_shortest.end()) / double(m_shortest.size()); }

private:
    std::vector<double> m_shortest;
};

// What further games leave behind when they have ended in their room: no component and no bundle.
inline void MeasureLeftovers(benchmark::State& state, SongWorld& world, const std::function<void()>& play) {
    auto count = [&] {
        play();
        world.CloseResult();
        world.bench.StepSeconds(5);
        world.servers.Game.Forget();
        return std::array{double(Scene::FindAll<Component>(true).size()),
                          double(BundleDataManager::Inst()->BundleCount()), double(mallinfo2().uordblks) / (1 << 20)};
    };
    count();
    auto first = count(), last = first;
    for (auto _ : state) last = count();
    state.counters["more_components"] = last[0] - first[0];
    state.counters["more_bundles"] = last[1] - first[1];
    state.counters["more_MB_limit_2"] = last[2] - first[2];
}

}  // namespace Costs
