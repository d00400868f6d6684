/*
 * Measures what the mixer costs: rendering a period with five voices, starting a long packed song,
 * and analysing a spectrum. The two mixer runs open the Manual output, so sound is rendered only
 * when the benchmark calls for it. Clips are built before the timed loops and kept until the
 * output is closed.
 */
#include <benchmark/benchmark.h>

#include "platform/audio/audio.h"
#include "platform/audio/audio_clip.h"
#include "platform/audio/mixer.h"
#include "platform/audio/spectrum.h"

static std::vector<SoundData::Frame> BenchNotes(double seconds) {
    std::vector<SoundData::Frame> frames(size_t(seconds * Mixer::RATE));
    for (size_t i = 0; i < frames.size(); ++i)
        frames[i].left = frames[i].right =
            int16_t(9000 * std::sin(double(i) * 0.05) + 9000 * std::sin(double(i) * 0.0091));
    return frames;
}

// A packed music and four effects: one period of 1024 frames lasts 21,333 µs.
static void PeriodOfMusicAndEffects(benchmark::State& state) {
    Audio::Open(Audio::Output::Manual);
    AudioClip music("music", SoundWriter::ToVorbis(BenchNotes(20), Mixer::RATE));
    AudioClip effect("effect", SoundWriter::ToWav(BenchNotes(1), Mixer::RATE));
    // Endless, so that all five voices are still there however many periods are timed.
    Mixer::Get().Play(music.Sound(), {.repeats = Voice::ENDLESS});
    for (int i = 0; i < 4; ++i) Mixer::Get().Play(effect.Sound(), {.volume = 0.3f, .repeats = Voice::ENDLESS});
    std::vector<float> samples(1024 * 2);
    for (auto _ : state) Mixer::Get().Render(samples);
    Mixer::Get().StopAll();
    Audio::Close();
}
BENCHMARK(PeriodOfMusicAndEffects)->Unit(benchmark::kMicrosecond);

// What the frame that starts a song of three minutes pays.
static void StartOfPackedMusic(benchmark::State& state) {
    Audio::Open(Audio::Output::Manual);
    AudioClip music("music", SoundWriter::ToVorbis(BenchNotes(180), Mixer::RATE));
    for (auto _ : state) {
        // Only Play and Stop are timed. The pull between two starts is kept out of the time and
        // lets the mixer work off the stopped voice.
        Mixer::Get().Play(music.Sound(), {})->Stop();
        state.PauseTiming();
        Audio::Pull(16);
        state.ResumeTiming();
    }
    Audio::Close();
}
BENCHMARK(StartOfPackedMusic)->Unit(benchmark::kMicrosecond)->Iterations(200);

static void SpectrumOf512Bands(benchmark::State& state) {
    std::vector<float> samples(1024, 0.5f), bands(512);
    for (auto _ : state) Spectrum::Analyse(samples, bands, Spectrum::Window::Blackman);
}
BENCHMARK(SpectrumOf512Bands)->Unit(benchmark::kMicrosecond);
