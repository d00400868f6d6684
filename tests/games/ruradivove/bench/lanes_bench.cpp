#include <benchmark/benchmark.h>
#include <malloc.h>

#include "core/screens/ui_type.h"
#include "core/sound/music_records.h"
#include "data/tables/binary_data_reader.h"
#include "games/ruradivove/lane/lane_keynote_controller.h"
#include "support/run_bench.h"

// The song with the most notes a second.
static int DensestSong() {
    SampleWorld::LoadTables();
    int densest = 0;
    float most = 0;
    for (const auto& [id, song] : BinaryDataReader::dicMusicInfo_TableBubble) {
        if (id == 0 || !song->BaseInfo()) continue;
        float density = float(song->m_Level) * float(song->m_BPM);
        if (density > most) most = density, densest = id;
    }
    return densest;
}

// Half a minute of a game whose player hits every note, without the drawing: 0.05 ms a frame, with all that the
// platform does for it. At most 0.3 ms may be the game's own.
static void LaneFrames(benchmark::State& state, UITYPE type) {
    constexpr int SECONDS = 30, FRAMES = SECONDS * 60;
    static const int s_song = DensestSong();
    RunBench world(type, 10, s_song);
    if (!world.Open()) return state.SkipWithError("there is no game");
    for (auto _ : state) {
        float end = Thumbs::Game()->CurrentMusicTime() + SECONDS;
        world.thumbs.Play(Thumbs::Perfect, [&] { return !Thumbs::Game() || Thumbs::Game()->CurrentMusicTime() > end; });
    }
    state.counters["perFrame"] = benchmark::Counter(FRAMES, benchmark::Counter::kIsRate | benchmark::Counter::kInvert);
}
BENCHMARK_CAPTURE(LaneFrames, Raid, UITYPE::BEAT_RUNNER_INGAME_PORTRAIT)->Iterations(1)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(LaneFrames, Duel, UITYPE::BEAT_RUNNER_INGAME_VERSUSAI)->Iterations(1)->Unit(benchmark::kMillisecond);

// What ten more games leave behind: at most 1 MB.
static void LaneGames(benchmark::State& state, UITYPE type) {
    RunBench world(type);
    auto play = [&] {
        world.Choose(RunBench::SONG);
        world.Open();
        world.thumbs.Play(Thumbs::Perfect, [] { return Thumbs::Game()->CurrentMusicTime() > 8; });
        Thumbs::Game()->GotoNextScene();
        world.bench.StepSeconds(1);
        return double(mallinfo2().uordblks) / (1 << 20);
    };
    for (auto _ : state) {
        double first = play(), last = 0;
        for (int i = 0; i < 10; ++i) last = play();
        state.counters["MB"] = last - first;
    }
}
BENCHMARK_CAPTURE(LaneGames, Raid, UITYPE::BEAT_RUNNER_INGAME_PORTRAIT)->Iterations(1)->Unit(benchmark::kSecond);
BENCHMARK_CAPTURE(LaneGames, Duel, UITYPE::BEAT_RUNNER_INGAME_VERSUSAI)->Iterations(1)->Unit(benchmark::kSecond);
