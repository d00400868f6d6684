/*
 * Plays sounds through voices of the Mixer. m_voice belongs to the clip and is what Play, SetTime
 * and SetLoop steer, while m_effects holds the overlapping voices that PlayOnce starts. Volume,
 * pitch, pausing and stopping reach both kinds, and disabling the component stops them all.
 */
#include "platform/audio/audio_source.h"

#include "platform/audio/audio.h"
#include "platform/audio/audio_clip.h"
#include "platform/audio/mixer.h"
#include "platform/scene/log.h"
#include "platform/scene/scene_object.h"

REFLECT(AudioSource, Component, FIELDS(m_clip, m_volume, m_pitch, m_loops, m_isMuted, m_playsAtOnce),
        METHODS(Play, Pause, UnPause, Stop))

bool AudioSource::HasVoice() const {
    // A voice that has run to its end stays in m_voice until it is replaced or reset, so the
    // pointer alone proves nothing.
    return m_voice && !m_voice->IsDone();
}

void AudioSource::SetClip(std::shared_ptr<AudioClip> clip) {
    if (clip == m_clip) return;
    // Only the clip's own voice ends here; effects play on.
    if (m_voice) m_voice->Stop();
    m_voice.reset();
    m_startTime = 0;
    m_clip = std::move(clip);
}

void AudioSource::ApplyVolume() {
    if (m_voice) m_voice->SetVolume(HeardVolume());
    // Each effect keeps its scale so that the product can be formed anew: a heard volume of 0.5
    // and a scale of 0.4 give 0.2.
    for (Effect& effect : m_effects) effect.voice->SetVolume(HeardVolume() * effect.scale);
}

void AudioSource::SetVolume(float volume) {
    m_volume = std::clamp(volume, 0.0f, 1.0f);
    ApplyVolume();
}

void AudioSource::SetMuted(bool isMuted) {
    m_isMuted = isMuted;
    ApplyVolume();
}

void AudioSource::SetLoop(bool loops) {
    m_loops = loops;
    if (m_voice) m_voice->SetRepeats(loops ? Voice::ENDLESS : 0);
}

void AudioSource::SetPitch(float pitch) {
    m_pitch = pitch;
    if (m_voice) m_voice->SetPitch(pitch);
    for (Effect& effect : m_effects) effect.voice->SetPitch(pitch);
}

float AudioSource::Time() const {
    // Without a voice this is the place at which the next Play will begin.
    if (!HasVoice()) return m_startTime;
    return float(double(m_voice->Place()) / m_voice->Sound().Rate());
}

void AudioSource::SetTime(float seconds) {
    if (!m_clip) return;
    seconds = std::clamp(seconds, 0.0f, m_clip->Length());
    // Voices count in frames: 1.5 s at a rate of 44,100 is frame 66,150. With no voice, the time
    // waits in m_startTime for Play.
    if (HasVoice())
        m_voice->Seek(uint32_t(std::lround(double(seconds) * m_voice->Sound().Rate())));
    else
        m_startTime = seconds;
}

void AudioSource::Play() {
    if (!m_clip) return;
    if (!IsActive()) {
        Log::Warning("{} is not active and can't play {}", Object().Path(), m_clip->Name());
        return;
    }
    // A paused voice resumes where it was; one that is already sounding is started afresh below.
    if (m_isPaused && HasVoice()) return UnPause();
    if (m_voice) m_voice->Stop();
    // Called for its effect: it opens an output if none is open.
    Audio::CurrentOutput();
    // This may wait for the decode to finish.
    auto sound = m_clip->Sound();
    m_voice = Mixer::Get().Play(sound, {.volume = HeardVolume(),
                                        .pitch = m_pitch,
                                        .repeats = m_loops ? Voice::ENDLESS : 0,
                                        .frame = uint32_t(std::lround(double(m_startTime) * sound->Rate()))});
    // The start time serves one Play only.
    m_startTime = 0;
    m_isPaused = false;
}

void AudioSource::Pause() {
    m_isPaused = true;
    if (m_voice) m_voice->SetPaused(true);
    for (Effect& effect : m_effects) effect.voice->SetPaused(true);
}

void AudioSource::UnPause() {
    m_isPaused = false;
    if (m_voice) m_voice->SetPaused(false);
    for (Effect& effect : m_effects) effect.voice->SetPaused(false);
}

void AudioSource::Stop() {
    if (m_voice) m_voice->Stop();
    for (Effect& effect : m_effects) effect.voice->Stop();
    m_voice.reset();
    m_effects.clear();
    m_isPaused = false;
    m_startTime = 0;
}

void AudioSource::PlayOnce(const std::shared_ptr<AudioClip>& clip, float volumeScale) {
    if (!clip || !IsActive()) return;
    Audio::CurrentOutput();
    // Finished effects are cleared out only here and in Stop, so other methods may meet voices
    // that are done.
    std::erase_if(m_effects, [](const Effect& effect) { return effect.voice->IsDone(); });
    m_effects.push_back(
        {Mixer::Get().Play(clip->Sound(), {.volume = HeardVolume() * volumeScale, .pitch = m_pitch}), volumeScale});
}

bool AudioSource::IsPlaying() const {
    if (m_isPaused) return false;
    return HasVoice() || std::ranges::any_of(m_effects, [](const Effect& effect) { return !effect.voice->IsDone(); });
}

void AudioSource::GetSpectrumData(std::span<float> bands, int channel, Spectrum::Window window) const {
    if (m_isPaused || !HasVoice()) {
        std::ranges::fill(bands, 0.0f);
        return;
    }
    // Two samples are needed for each band: 64 bands take 128 frames.
    std::vector<SoundData::Frame> frames(bands.size() * 2);
    m_voice->CopyHeard(frames);
    std::vector<float> samples(frames.size());
    // Scales 16-bit samples to between -1 and 1, so 16384 becomes 0.5. Any channel but 0 means the
    // right one.
    for (size_t i = 0; i < frames.size(); ++i)
        samples[i] = float(channel == 0 ? frames[i].left : frames[i].right) / 32768;
    Spectrum::Analyse(samples, bands, window);
}

void AudioSource::OnEnable() {
    // Applies every time the component is enabled, and from the beginning, since OnDisable has
    // stopped it.
    if (m_playsAtOnce) Play();
}

void AudioSource::OnDisable() {
    Stop();
}
