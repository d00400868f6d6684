#include <benchmark/benchmark.h>

#include "core/sound/sound_manager.h"
#include "platform/audio/audio.h"
#include "platform/audio/audio_clip.h"
#include "platform/audio/mixer.h"
#include "platform/audio/sound_data.h"
#include "platform/scene/frame_loop.h"
#include "platform/scene/scene.h"
#include "support/temp_folder.h"

// From the command that starts a music until its first sounds are mixed, on an output that asks for sound in real time
// as a loudspeaker does. One period is the most that it may take, and the
// time in which that one is mixed.
static void MusicStart(benchmark::State& state) {
    setenv("SDL_AUDIODRIVER", "dummy", 1);
    TempFolder folder;
    Audio::Open(Audio::Output::Speaker);
    if (Audio::CurrentOutput() != Audio::Output::Speaker) return state.SkipWithError("no output in real time");
    std::vector<SoundData::Frame> frames(30 * 44100);
    for (size_t i = 0; i < frames.size(); ++i) frames[i].left = int16_t(i * 37 % 20011);
    auto clip = std::make_shared<AudioClip>("song", SoundWriter::ToVorbis(frames, 44100));
    SoundManager& sound = Scene::Create("SoundManager").Add<SoundManager>();

    double worst = 0;
    int pause = 0;
    for (auto _ : state) {
        std::this_thread::sleep_for(std::chrono::microseconds(pause = (pause + 7919) % 20000));
        auto start = std::chrono::steady_clock::now();
        sound.PlayBGM(clip);
        while (sound.PlayTime() == 0) std::this_thread::sleep_for(std::chrono::microseconds(50));
        double seconds = std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
        state.SetIterationTime(seconds);
        worst = std::max(worst, seconds);
        sound.StopBGM();
    }
    state.counters["worst_ms"] = worst * 1000;
    state.counters["period_ms"] = Audio::GetConfiguration().bufferSize * 1000.0 / Mixer::RATE;
    Engine::Clear();
    Audio::Close();
}
BENCHMARK(MusicStart)->UseManualTime()->Unit(benchmark::kMillisecond)->Iterations(200);
