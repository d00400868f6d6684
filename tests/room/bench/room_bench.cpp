/*
 * Measures a room with six avatars: the time of a busy frame, the slowest frame while somebody
 * enters, and the objects and memory that repeated visits leave behind. Each benchmark lets the
 * room run for five seconds before its loop, so that loading isn't counted. The numbers of
 * iterations are fixed, as the third result depends on how many visits there were.
 */
#include <benchmark/benchmark.h>
#include <malloc.h>

#include "app/scene_manager.h"
#include "platform/scene/frame_loop.h"
#include "room/users/user_info_room.h"
#include "support/room_world.h"

static double MillisecondsOf(const std::function<void()>& work) {
    auto start = std::chrono::steady_clock::now();
    work();
    return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count();
}

// Six avatars that walk and talk, without the drawing: 0.5 ms.
static void BusyRoomFrame(benchmark::State& state) {
    RoomWorld world({.computers = 5});
    world.bench.StepSeconds(5);
    int frame = 0;
    for (auto _ : state) {
        // Every 60 frames all turn round: way is -1 at frame 0, 1 at frame 60 and -1 again at 120.
        // The 1800 iterations hold 30 such turns.
        if (frame % 60 == 0) {
            float way = frame % 120 ? 1 : -1;
            for (Local::Member* member : world.Room().Players()) {
                world.Room().Say(*member, "Let's dance all night!");
                if (member->IsComputer()) world.Room().Move(*member, {{0, 0}, {way, 0}, world.servers.Now()});
            }
            glm::vec2 stick = world.bench.PlaceOf("Joystick/Out");
            // Pressed once and never released, so the later moves swing a stick that is still
            // held.
            if (frame == 0) world.bench.Press(stick);
            world.bench.Move(stick + glm::vec2(40 * way, 0));
        }
        ++frame;
        world.bench.Step();
    }
}
BENCHMARK(BusyRoomFrame)->Iterations(1800)->Unit(benchmark::kMicrosecond);

// The longest frame while a player comes in whose clothes are on the device: 4 ms.
static void PlayerEnters(benchmark::State& state) {
    RoomWorld world({.computers = 5});
    world.bench.StepSeconds(5);
    for (auto _ : state) {
        // One leaves before one is added, so each iteration starts with five computer players
        // again.
        world.servers.Get<Local::Rooms>().Leave(world.Computer(4).account);
        world.bench.StepSeconds(1);
        world.AddComputer();
        double longest = 0;
        for (int frame = 0; frame < 120; ++frame)
            longest = std::max(longest, MillisecondsOf([&] { world.bench.Step(); }));
        // Manual time is given in seconds: a longest frame of 4 ms is passed on as 0.004.
        state.SetIterationTime(longest / 1000);
    }
}
BENCHMARK(PlayerEnters)->Iterations(10)->UseManualTime()->Unit(benchmark::kMillisecond);

// Counts the object itself too: one with two childless children gives 3.
static size_t ObjectsBelow(const SceneObject& object) {
    size_t count = 1;
    for (size_t i = 0; i < object.ChildCount(); ++i) count += ObjectsBelow(object.Child(i));
    return count;
}

// What 20 visits leave behind beyond the first: no object, and less than 2 MB.
static void TwentyVisits(benchmark::State& state) {
    RoomWorld world({.computers = 5});
    auto leave = [&] {
        world.bench.StepSeconds(5);
        world.Touch("ExitButton");
        world.Touch("Yes");
        world.bench.StepUntil(
            [] { return SceneManager::NowScene() == SCENE::LOBBY && !SceneManager::Inst()->Loading(); }, 30);
        world.bench.StepSeconds(5);
        world.servers.Game.Forget();
        size_t objects = 0;
        for (Ref<SceneObject> root : Scene::Roots()) objects += ObjectsBelow(*root);
        // uordblks is the number of heap bytes in use; 3,145,728 of them give 3 MB.
        return std::pair(double(objects), double(mallinfo2().uordblks) / (1 << 20));
    };
    // The first visit is the base line, so what is loaded once and kept doesn't count as growth.
    // With the 19 iterations that makes 20 visits.
    auto first = leave(), last = first;
    for (auto _ : state) {
        world.EnterRoom({.computers = 5});
        last = leave();
    }
    state.counters["more objects"] = last.first - first.first;
    state.counters["more MB"] = last.second - first.second;
}
BENCHMARK(TwentyVisits)->Iterations(19)->Unit(benchmark::kMillisecond);
