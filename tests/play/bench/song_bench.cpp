#include <benchmark/benchmark.h>
#include <malloc.h>

#include "play/classic/ingame_manager_classic.h"
#include "support/song_world.h"

namespace {

constexpr uint32_t DENSEST_CLASSIC_SONG = 10, SHORTEST_CLASSIC_SONG = 4;

SongWorld::Options SixClassicDancers(uint32_t song) {
    return {.computers = 5, .mode = GAMEMODE::INDIVIDUAL_CLASSIC, .choose = [song](Local::RoomOptions& room) {
                room.song = song;
            }};
}

// Of this thread's processor time, so that a busy machine doesn't count.
double ThreadMilliseconds() {
    timespec now;
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &now);
    return double(now.tv_sec) * 1e3 + double(now.tv_nsec) / 1e6;
}

// From the first note to the last. The servers and the dancer's eyes are in these figures too.
void ClassicFrames(benchmark::State& state) {
    SongWorld world(SixClassicDancers(DENSEST_CLASSIC_SONG));
    Ref<InGameManager_Classic> loop = Scene::FindFirst<InGameManager_Classic>();
    const Keynote_Classic& chart = *loop->PatternManager().m_Keynote;
    Dancer dancer(world.bench);
    dancer.DanceUntil([&] { return loop->PlayLength() > chart.StartDelay - 0.2; });
    double longest = 0, sum = 0;
    int frames = 0;
    for (auto _ : state)
        for (; loop->PlayLength() < chart.Second - 2; ++frames) {
            double before = ThreadMilliseconds();
            dancer.Step();
            double length = ThreadMilliseconds() - before;
            sum += length;
            longest = std::max(longest, length);
        }
    state.counters["ms_a_frame_limit_0.6"] = sum / frames;
    state.counters["longest_ms_limit_3"] = longest;
}
BENCHMARK(ClassicFrames)->Unit(benchmark::kMillisecond)->Iterations(1);

void ClassicFramesDrawn(benchmark::State& state) {
    SongWorld world(SixClassicDancers(DENSEST_CLASSIC_SONG));
    Dancer dancer(world.bench);
    dancer.DanceFor(6);
    for (auto _ : state) {
        dancer.Step();
        benchmark::DoNotOptimize(world.bench.Picture());
    }
    state.counters["frames_a_second"] = benchmark::Counter(double(state.iterations()), benchmark::Counter::kIsRate);
}
BENCHMARK(ClassicFramesDrawn)->Unit(benchmark::kMillisecond)->Iterations(120)->UseRealTime();

void ClassicMemoryAfter20Songs(benchmark::State& state) {
    SongWorld world(SixClassicDancers(SHORTEST_CLASSIC_SONG), SongWorld::Start::Later);
    auto dance = [&] {
        world.Launch();
        world.DanceToResult();
        world.CloseResult();
        struct mallinfo2 heap = mallinfo2();
        return double(heap.uordblks + heap.hblkhd) / (1 << 20);
    };
    double first = dance(), last = first;
    for (auto _ : state) last = dance();
    state.counters["MB_grown_limit_2"] = last - first;
}
BENCHMARK(ClassicMemoryAfter20Songs)->Unit(benchmark::kMillisecond)->Iterations(19);

}  // namespace
