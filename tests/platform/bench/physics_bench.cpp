/*
 * Measures the physics with 100 shapes at a time: moving triggers, a heap that is kept awake, and
 * rays against three kinds of collider. Each run clears the scene before and after, so no bodies
 * are left for the next. Those that step the engine also use the manual clock and put the real one
 * back.
 */
#include <benchmark/benchmark.h>

#include "platform/physics/physics.h"
#include "platform/physics/physics2d.h"
#include "platform/scene/frame_loop.h"
#include "platform/scene/scene.h"
#include "platform/scene/time.h"

// 100 bodies with triggers that the game moves in every step, about a third of them in touch with another.
static void StepOf100TriggerBodies(benchmark::State& state) {
    Engine::Clear();
    Time::UseManualClock(0);
    std::vector<SceneObject*> objects;
    for (int i = 0; i < 100; ++i) {
        SceneObject& object = Scene::Create("shot");
        object.Add<CircleCollider2D>().SetTrigger(true);
        object.Add<Body2D>().SetType(BodyType2D::Kinematic);
        objects.push_back(&object);
    }
    float time = 0;
    for (auto _ : state) {
        time += 0.02f;
        for (size_t i = 0; i < objects.size(); ++i)
            objects[i]->SetPosition({float(i % 10) * 1.6f + std::sin(time + float(i)) * 0.4f, float(i / 10) * 1.6f, 0});
        Engine::Step(0.02);
    }
    Engine::Clear();
    Time::UseRealClock();
}
BENCHMARK(StepOf100TriggerBodies)->Unit(benchmark::kMicrosecond);

// 100 animals that lie in a box.
static void StepOf100RestlessBodies(benchmark::State& state) {
    Engine::Clear();
    Time::UseManualClock(0);
    for (int side = 0; side < 3; ++side) {
        SceneObject& wall = Scene::Create("wall");
        // The floor's top is at y = 0 and the inner faces of the walls at x = -5 and 5, so nothing
        // can roll away.
        wall.SetPosition(side == 0 ? glm::vec3(0, -1, 0) : glm::vec3(side == 1 ? -6 : 6, 10, 0));
        wall.Add<BoxCollider2D>().SetSize(side == 0 ? glm::vec2(12, 2) : glm::vec2(2, 22));
    }
    std::vector<Body2D*> bodies;
    for (int i = 0; i < 100; ++i) {
        SceneObject& object = Scene::Create("animal");
        // Rows of nine. As nine is odd, the shift of 0.1 alternates from row to row too, and no
        // body starts exactly above another.
        object.SetPosition({float(i % 9) - 4 + float(i % 2) * 0.1f, float(i / 9) + 0.5f, 0});
        object.Add<CircleCollider2D>();
        bodies.push_back(&object.Add<Body2D>());
    }
    for (auto _ : state) {
        // Without this the heap could come to rest and sleep, and the steps would measure nothing.
        bodies[0]->WakeUp();
        Engine::Step(0.02);
    }
    Engine::Clear();
    Time::UseRealClock();
}
BENCHMARK(StepOf100RestlessBodies)->Unit(benchmark::kMicrosecond);

template <class T>
static void RayAgainst100(benchmark::State& state) {
    Engine::Clear();
    for (int i = 0; i < 100; ++i) {
        SceneObject& object = Scene::Create("shape");
        object.SetPosition({float(i % 10) - 4.5f, float(i / 10) - 4.5f, float(i % 7)});
        object.SetEuler({float(i), float(i * 7), 0});
        object.Add<T>();
    }
    // One ray before the loop, so that work done only for the first cast stays out of the time.
    Physics::RayCast({{0.1f, 0.1f, -10}, {0, 0, 1}});
    float x = -5;
    for (auto _ : state) {
        // Moves the start from -5 to 5 in about 1000 steps and begins again, so hits and misses
        // across the whole grid are averaged.
        x = x > 5 ? -5 : x + 0.01f;
        benchmark::DoNotOptimize(Physics::RayCast({{x, x, -10}, {0.1f, 0, 1}}));
    }
    Engine::Clear();
}
BENCHMARK(RayAgainst100<BoxCollider>)->Unit(benchmark::kMicrosecond);
BENCHMARK(RayAgainst100<CapsuleCollider>)->Unit(benchmark::kMicrosecond);
BENCHMARK(RayAgainst100<SphereCollider>)->Unit(benchmark::kMicrosecond);
