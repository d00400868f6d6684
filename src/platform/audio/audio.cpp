/*
 * Decides what draws samples from the Mixer: SDL's callback for the speaker, FollowClock for the
 * clock, or the caller of Pull. The state of the one open output is in g_audio. Open closes the
 * former output first, and CurrentOutput opens one if there is none.
 */
#include "platform/audio/audio.h"

#include <SDL2/SDL.h>

#include "platform/audio/mixer.h"
#include "platform/scene/frame_loop.h"
#include "platform/scene/log.h"
#include "platform/scene/time.h"

namespace {

struct AudioOutput {
    // The device goes first, because its callback renders from the Mixer.
    ~AudioOutput() {
        Audio::Close();
        if (followsFrames) Mixer::Get().Close();
    }

    Audio::Configuration configuration;
    std::optional<Audio::Output> output;
    SDL_AudioDeviceID device = 0;
    double clockRest = 0;        // the part of a sound's frame that the clock is ahead
    bool followsFrames = false;  // true from the first output on
};
AudioOutput g_audio;

// By the frames' own time: while the system keeps the client off the screen, sounds stand still, as on a device.
void FollowClock() {
    // Once joined to the frame loop this runs under every output, so it has to leave the others
    // alone.
    if (g_audio.output != Audio::Output::Clock) return;
    // If the time comes to 735.6 frames, 735 are rendered and 0.6 is carried over, so that
    // rounding doesn't make the sounds drift.
    g_audio.clockRest += double(Time::UnscaledDelta()) * Mixer::RATE;
    auto frames = size_t(g_audio.clockRest);
    g_audio.clockRest -= double(frames);
    static std::vector<float> unheard(4096 * 2);
    // A long delay is rendered in pieces that fit the buffer: 10,000 frames go as 4096, 4096 and
    // 1808.
    for (size_t count; frames; frames -= count) {
        count = std::min<size_t>(frames, 4096);
        Mixer::Get().Render(std::span(unheard).first(count * 2));
    }
}

bool OpenSpeaker() {
    if (SDL_InitSubSystem(SDL_INIT_AUDIO) != 0) return false;
    SDL_AudioSpec wanted{};
    wanted.freq = Mixer::RATE;
    wanted.format = AUDIO_F32SYS;
    wanted.channels = 2;
    wanted.samples = uint16_t(g_audio.configuration.bufferSize);
    // Runs on SDL's audio thread. The size is in bytes: 256 stereo frames are 2048 bytes, or 512
    // floats.
    wanted.callback = [](void*, uint8_t* bytes, int size) {
        Mixer::Get().Render({reinterpret_cast<float*>(bytes), size_t(size) / sizeof(float)});
    };
    g_audio.device = SDL_OpenAudioDevice(nullptr, 0, &wanted, nullptr, 0);
    if (!g_audio.device) {
        // Close quits the subsystem only when there is a device, so a failed opening must undo its
        // own start.
        SDL_QuitSubSystem(SDL_INIT_AUDIO);
        return false;
    }
    // SDL opens a device paused.
    SDL_PauseAudioDevice(g_audio.device, 0);
    return true;
}

}  // namespace

void Audio::Open(Output output) {
    Close();
    Mixer::Get();
    if (output == Output::Speaker && !OpenSpeaker()) {
        Log::Warning("There is no sound device ({}): sounds go on unheard", SDL_GetError());
        output = Output::Clock;
    }
    g_audio.output = output;
    g_audio.clockRest = 0;
    // Joined once only, or the clock would advance several times a frame.
    if (!g_audio.followsFrames) Engine::Join(Engine::Phase::BeforeFrame, FollowClock);
    g_audio.followsFrames = true;
}

void Audio::Close() {
    if (g_audio.device) {
        SDL_CloseAudioDevice(g_audio.device);
        SDL_QuitSubSystem(SDL_INIT_AUDIO);
    }
    g_audio.device = 0;
    g_audio.output.reset();
}

Audio::Output Audio::CurrentOutput() {
    if (!g_audio.output) Open(Time::IsManual() ? Output::Clock : Output::Speaker);
    return *g_audio.output;
}

const Audio::Configuration& Audio::GetConfiguration() {
    return g_audio.configuration;
}

void Audio::Reset(const Configuration& configuration) {
    g_audio.configuration.bufferSize = std::clamp(configuration.bufferSize, 64, 16384);
    // The buffer size takes effect only on opening. A speaker that fell back is stored as Clock
    // and reopens as that.
    if (g_audio.output) Open(*g_audio.output);
}

void Audio::SetVolume(float volume) {
    Mixer::Get().SetVolume(volume);
}
float Audio::Volume() {
    return Mixer::Get().Volume();
}
void Audio::SetPaused(bool isPaused) {
    Mixer::Get().SetPaused(isPaused);
}
bool Audio::IsPaused() {
    return Mixer::Get().IsPaused();
}

std::vector<float> Audio::Pull(size_t frames) {
    std::vector<float> samples(frames * 2);
    Mixer::Get().Render(samples);
    return samples;
}
