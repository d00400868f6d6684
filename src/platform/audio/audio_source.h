#pragma once

#include "platform/audio/spectrum.h"
#include "platform/scene/component.h"

class AudioClip;
class Voice;

// Plays one clip that can be steered, and any number of effects over it.
class AudioSource : public Component {
    COMPONENT(AudioSource)
public:
    const std::shared_ptr<AudioClip>& Clip() const { return m_clip; }
    void SetClip(std::shared_ptr<AudioClip> clip);  // another clip ends the one that plays
    float Volume() const { return m_volume; }
    void SetVolume(float volume);  // 0 to 1; also for the effects that play
    void SetMuted(bool isMuted);
    bool IsLooping() const { return m_loops; }
    void SetLoop(bool loops);
    float Pitch() const { return m_pitch; }
    void SetPitch(float pitch);
    // Seconds into the clip. Set before playing, it says where the clip starts.
    float Time() const;
    void SetTime(float seconds);

    void Play();  // from the start, or on from where it was paused
    void Pause();
    void UnPause();
    void Stop();
    void PlayOnce(const std::shared_ptr<AudioClip>& clip, float volumeScale = 1);  // over whatever plays
    bool IsPlaying() const;  // the clip or an effect; not while paused

    // The strength of equal bands up to half the clip's rate, as just heard, whatever the volume. Channel 0 is the
    // left one. Silence while nothing plays.
    void GetSpectrumData(std::span<float> bands, int channel, Spectrum::Window window) const;

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    struct Effect {
        std::shared_ptr<Voice> voice;
        float scale;
    };
    float HeardVolume() const { return m_isMuted ? 0 : m_volume; }
    void ApplyVolume();
    bool HasVoice() const;

    std::shared_ptr<AudioClip> m_clip;
    float m_volume = 1;
    float m_pitch = 1;
    bool m_loops = false;
    bool m_isMuted = false;
    bool m_playsAtOnce = false;  // when it becomes active

    std::shared_ptr<Voice> m_voice;
    std::vector<Effect> m_effects;
    bool m_isPaused = false;
    float m_startTime = 0;
};
