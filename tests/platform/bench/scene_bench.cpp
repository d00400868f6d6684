/*
 * Measures the scene's two frequent costs: a frame with many callbacks and routines, and copying a
 * tree of objects. Both use one small component that does next to nothing, so the time is that of
 * the engine around it.
 */
#include <benchmark/benchmark.h>

#include "platform/scene/frame_loop.h"
#include "platform/scene/scene.h"
#include "platform/scene/time.h"

class BenchCounter : public Component {
    COMPONENT(BenchCounter)
public:
    void OnFrame() override { count += 1; }
    // Never returns by itself; it gives up control once a frame and lasts until its component is
    // cleared away.
    Routine Work() {
        for (;;) {
            count += 1;
            co_await NextFrame();
        }
    }
    int count = 0;
    Ref<SceneObject> target;
    std::string text;
};
REFLECT(BenchCounter, Component, FIELDS(count, target, text))

// 5,000 components with a per-frame callback and 1,000 routines that go on each frame.
static void FrameOfComponentsAndRoutines(benchmark::State& state) {
    Engine::Clear();
    for (int i = 0; i < 5000; ++i) {
        BenchCounter& counter = Scene::Create("counter").Add<BenchCounter>();
        if (i < 1000) counter.Work();
    }
    // The first frame is not timed, so the loop sees only frames of a scene already running.
    Engine::Step();
    for (auto _ : state) Engine::Step();
    Engine::Clear();
}
BENCHMARK(FrameOfComponentsAndRoutines)->Unit(benchmark::kMicrosecond);

static void CopyTemplateOf300Objects(benchmark::State& state) {
    Engine::Clear();
    SceneObject& root = Scene::CreateTemplate("root");
    for (int i = 1; i < 300; ++i) {
        SceneObject& child =
            Scene::CreateTemplate("child", i % 10 && root.ChildCount() ? &root.Child(root.ChildCount() - 1) : &root);

        // Each component points back to the root, so a copy has 299 references within the tree to
        // deal with.
        child.Add<BenchCounter>().target = root;
    }
    for (auto _ : state) {
        Scene::Destroy(&Scene::Copy(root));
        state.PauseTiming();
        // Clears away the destroyed copy outside the time, so that copies do not pile up from
        // round to round.
        Engine::Step();
        state.ResumeTiming();
    }
    Scene::DeleteTemplate(root);
    Engine::Clear();
}
BENCHMARK(CopyTemplateOf300Objects)->Unit(benchmark::kMicrosecond);
