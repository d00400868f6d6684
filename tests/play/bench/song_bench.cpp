/*
 * Measures what a song costs, in processor time a frame, driver calls and memory, for one game
 * mode at a time. Each benchmark builds a SongWorld from SixDancers(), lets a dancer or the world
 * play through it and reports its figures as counters. The limits stand in the counters' names and
 * are not enforced here. SongFrames plays whole songs without asking for drawing, SongFramesDrawn
 * times single frames with drawing switched on, and SongMemoryAfter20Songs keeps one world for all
 * its songs and compares the last with the first.
 */
#include <benchmark/benchmark.h>
#include <malloc.h>

#include <numeric>

#include "assets/bundle_data_manager.h"
#include "core/rules/game_mode.h"
#include "core/sound/sound_manager.h"
#include "platform/scene/frame_loop.h"
#include "platform/scene/scene.h"
#include "play/loop/play_loop.h"
#include "play/row/mode_room.h"
#include "support/driver_calls.h"
#include "support/song_world.h"

namespace {

constexpr uint32_t DENSEST_SONG = 10, SHORTEST_SONG = 4;  // in both styles

SongWorld::Options SixDancers(GAMEMODE mode, uint32_t song) {
    // Five computers and the player make six. The lambda below takes song by value, because it is
    // called after this function has returned.
    int computers = ModeRoom::Of(mode).hasNpcs ? 2 : 5;  // the others are DJs
    return {.computers = computers, .mode = mode, .choose = [song](Local::RoomOptions& room) { room.song = song; }};
}

// Of this thread's processor time, so that a busy machine doesn't count.
double ThreadMilliseconds() {
    // Counts only while this thread runs, so waiting and the work of other threads are left out. 2
    // s and 500000000 ns give 2000 + 500 = 2500 ms.
    timespec now;
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &now);
    return double(now.tv_sec) * 1e3 + double(now.tv_nsec) / 1e6;
}

// From the first note to the last. The servers and the dancer's eyes are in these figures too.
std::vector<double> FramesOfASong(GAMEMODE mode) {
    SongWorld world(SixDancers(mode, DENSEST_SONG));
    Ref<PlayLoop> loop = Scene::FindFirst<PlayLoop>();
    // Leaves out the last two seconds of the music, as the DanceUntil() below leaves out the first
    // two. The world must stand before this and the loop are looked up, since it starts the song.
    double end = SoundManager::Inst()->GetBGMLength() - 2;
    Dancer dancer(world.bench);
    dancer.DanceUntil([&] { return loop->PlayLength() > 2; });
    std::vector<double> frames;
    while (loop->PlayLength() < end) {
        double before = ThreadMilliseconds();
        dancer.Step();
        frames.push_back(ThreadMilliseconds() - before);
    }
    return frames;
}

void SongFrames(benchmark::State& state, GAMEMODE mode) {
    // A busy machine holds up any frame, but not the same one in each song.
    std::vector<double> shortest;
    for (auto _ : state) {
        std::vector<double> frames = FramesOfASong(mode);
        if (shortest.empty()) shortest = frames;
        // Keeps the shortest time that each frame number has had in any song. A frame that took
        // 0.5, 2.9 and 0.4 ms counts as 0.4, so a chance delay vanishes and a frame that is slow
        // each time remains. The transform stops at the shorter list, so surplus frames keep their
        // earlier value.
        std::ranges::transform(shortest, frames, shortest.begin(), std::ranges::min);
    }
    state.counters["ms_a_frame_limit_0.6"] = std::reduce(shortest.begin(), shortest.end()) / double(shortest.size());
    state.counters["longest_ms_limit_3"] = std::ranges::max(shortest);
}
BENCHMARK_CAPTURE(SongFrames, Classic, GAMEMODE::INDIVIDUAL_CLASSIC)->Unit(benchmark::kMillisecond)->Iterations(3);
BENCHMARK_CAPTURE(SongFrames, Bubble, GAMEMODE::INDIVIDUAL_BUBBLE)->Unit(benchmark::kMillisecond)->Iterations(3);
BENCHMARK_CAPTURE(SongFrames, TeamClassic, GAMEMODE::TEAM_CLASSIC)->Unit(benchmark::kMillisecond)->Iterations(3);
BENCHMARK_CAPTURE(SongFrames, TeamBubble, GAMEMODE::TEAM_BUBBLE)->Unit(benchmark::kMillisecond)->Iterations(3);
BENCHMARK_CAPTURE(SongFrames, BombClassic, GAMEMODE::BOMB_CLASSIC)->Unit(benchmark::kMillisecond)->Iterations(3);
BENCHMARK_CAPTURE(SongFrames, BombBubble, GAMEMODE::BOMB_BUBBLE)->Unit(benchmark::kMillisecond)->Iterations(3);
BENCHMARK_CAPTURE(SongFrames, DjClassic, GAMEMODE::TEAM_NPC_CLASSIC2)->Unit(benchmark::kMillisecond)->Iterations(3);
BENCHMARK_CAPTURE(SongFrames, DjBubble, GAMEMODE::TEAM_NPC_BUBBLE2)->Unit(benchmark::kMillisecond)->Iterations(3);
BENCHMARK_CAPTURE(SongFrames, ShowClassic, GAMEMODE::SMTB_CLASSIC)->Unit(benchmark::kMillisecond)->Iterations(3);
BENCHMARK_CAPTURE(SongFrames, ShowBubble, GAMEMODE::SMTB_BUBBLE)->Unit(benchmark::kMillisecond)->Iterations(3);
BENCHMARK_CAPTURE(SongFrames, FighterClassic, GAMEMODE::DANCE_FIGHTER_CLASSIC)
    ->Unit(benchmark::kMillisecond)
    ->Iterations(3);
BENCHMARK_CAPTURE(SongFrames, FighterBubble, GAMEMODE::DANCE_FIGHTER_BUBBLE)
    ->Unit(benchmark::kMillisecond)
    ->Iterations(3);

void SongFramesDrawn(benchmark::State& state, GAMEMODE mode) {
    SongWorld world(SixDancers(mode, DENSEST_SONG));
    Dancer dancer(world.bench);
    dancer.DanceFor(6);
    // Only now, after six seconds of dancing, so that the measured frames come from the middle of
    // a song.
    Engine::SetDrawing(true);
    dancer.Step();  // the first picture hands over all that is in it
    int mostCalls = 0;
    for (auto _ : state) {
        int calls = 0;
        // Adds up the calls of all names within one step. The Read() below is outside the counted
        // part, and the counter reports the costliest frame, not the average.
        for (const auto& [name, count] : DriverCalls([&] { dancer.Step(); })) calls += count;
        mostCalls = std::max(mostCalls, calls);
        benchmark::DoNotOptimize(Window::Current()->Read());  // waits until all is drawn
    }
    state.counters["driver_calls_a_frame_limit_600"] = mostCalls;
    // A rate divides by the measured time, which is wall time because the benchmarks below ask for
    // UseRealTime(). Waiting for the picture therefore counts.
    state.counters["frames_a_second"] = benchmark::Counter(double(state.iterations()), benchmark::Counter::kIsRate);
}
BENCHMARK_CAPTURE(SongFramesDrawn, Classic, GAMEMODE::INDIVIDUAL_CLASSIC)
    ->Unit(benchmark::kMillisecond)
    ->Iterations(120)
    ->UseRealTime();
BENCHMARK_CAPTURE(SongFramesDrawn, Bubble, GAMEMODE::INDIVIDUAL_BUBBLE)
    ->Unit(benchmark::kMillisecond)
    ->Iterations(120)
    ->UseRealTime();

void SongMemoryAfter20Songs(benchmark::State& state, GAMEMODE mode) {
    // Start::Later leaves the first launch to dance(), so that all songs go through the same
    // steps.
    SongWorld world(SixDancers(mode, SHORTEST_SONG), SongWorld::Start::Later);
    auto dance = [&] {
        world.Launch();
        world.DanceToResult();
        world.CloseResult();
        // The word struct is needed because the function of the same name hides the type. uordblks
        // is what is in use in the heap, hblkhd what was mapped separately for large blocks;
        // without the second, growth in big buffers would go unseen.
        struct mallinfo2 heap = mallinfo2();
        return std::array{double(heap.uordblks + heap.hblkhd) / (1 << 20),
                          double(BundleDataManager::Inst()->BundleCount()),
                          double(Scene::FindAll<Component>(true).size())};
    };
    // The first song fills what is loaded once and kept, so it is the base and not part of the
    // growth. With the 19 iterations it makes 20 songs.
    auto first = dance(), last = first;
    for (auto _ : state) last = dance();
    state.counters["MB_grown_limit_2"] = last[0] - first[0];
    state.counters["bundles_grown"] = last[1] - first[1];
    state.counters["components_grown"] = last[2] - first[2];
}
BENCHMARK_CAPTURE(SongMemoryAfter20Songs, Classic, GAMEMODE::INDIVIDUAL_CLASSIC)
    ->Unit(benchmark::kMillisecond)
    ->Iterations(19);
BENCHMARK_CAPTURE(SongMemoryAfter20Songs, Bubble, GAMEMODE::INDIVIDUAL_BUBBLE)
    ->Unit(benchmark::kMillisecond)
    ->Iterations(19);
BENCHMARK_CAPTURE(SongMemoryAfter20Songs, TeamClassic, GAMEMODE::TEAM_CLASSIC)
    ->Unit(benchmark::kMillisecond)
    ->Iterations(19);
BENCHMARK_CAPTURE(SongMemoryAfter20Songs, TeamBubble, GAMEMODE::TEAM_BUBBLE)
    ->Unit(benchmark::kMillisecond)
    ->Iterations(19);
BENCHMARK_CAPTURE(SongMemoryAfter20Songs, BombClassic, GAMEMODE::BOMB_CLASSIC)
    ->Unit(benchmark::kMillisecond)
    ->Iterations(19);
BENCHMARK_CAPTURE(SongMemoryAfter20Songs, BombBubble, GAMEMODE::BOMB_BUBBLE)
    ->Unit(benchmark::kMillisecond)
    ->Iterations(19);
BENCHMARK_CAPTURE(SongMemoryAfter20Songs, JellyCatClassic, GAMEMODE::TEAM_JELLY_CAT_CLASSIC)
    ->Unit(benchmark::kMillisecond)
    ->Iterations(19);
BENCHMARK_CAPTURE(SongMemoryAfter20Songs, JellyCatBubble, GAMEMODE::TEAM_JELLY_CAT_BUBBLE)
    ->Unit(benchmark::kMillisecond)
    ->Iterations(19);
BENCHMARK_CAPTURE(SongMemoryAfter20Songs, DjClassic, GAMEMODE::TEAM_NPC_CLASSIC2)
    ->Unit(benchmark::kMillisecond)
    ->Iterations(19);
BENCHMARK_CAPTURE(SongMemoryAfter20Songs, DjBubble, GAMEMODE::TEAM_NPC_BUBBLE2)
    ->Unit(benchmark::kMillisecond)
    ->Iterations(19);
BENCHMARK_CAPTURE(SongMemoryAfter20Songs, ShowClassic, GAMEMODE::SMTB_CLASSIC)
    ->Unit(benchmark::kMillisecond)
    ->Iterations(19);
BENCHMARK_CAPTURE(SongMemoryAfter20Songs, ShowBubble, GAMEMODE::SMTB_BUBBLE)
    ->Unit(benchmark::kMillisecond)
    ->Iterations(19);
BENCHMARK_CAPTURE(SongMemoryAfter20Songs, FighterClassic, GAMEMODE::DANCE_FIGHTER_CLASSIC)
    ->Unit(benchmark::kMillisecond)
    ->Iterations(19);
BENCHMARK_CAPTURE(SongMemoryAfter20Songs, FighterBubble, GAMEMODE::DANCE_FIGHTER_BUBBLE)
    ->Unit(benchmark::kMillisecond)
    ->Iterations(19);

}  // namespace
