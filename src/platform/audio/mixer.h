#pragma once

#include "platform/audio/sound_data.h"

// One sounding of a sound: a music, or one stroke of an effect. Whoever started it may steer it; an effect that nobody
// holds plays to its end.
class Voice {
public:
    static constexpr int ENDLESS = -1;

    void SetVolume(float volume);
    void SetPitch(float pitch);
    void SetRepeats(int repeats);  // how often it starts over: 0 plays once, ENDLESS loops
    void SetPaused(bool isPaused);
    void Seek(uint32_t frame);
    void Stop();

    uint32_t Place() const;  // the frame that is heard now
    bool IsDone() const;
    const SoundData& Sound() const { return *m_sound; }
    // The frames heard last, the newest at the end; silence where there were none yet.
    void CopyHeard(std::span<SoundData::Frame> into) const;

private:
    friend class Mixer;

    struct Piece {
        uint32_t buffer = 0;
        uint32_t start = 0;  // frame of the sound that it begins with
        std::vector<SoundData::Frame> frames;
    };

    explicit Voice(std::shared_ptr<const SoundData> sound);
    void Update();  // hands the device what it needs for the next frames
    void Fill();
    void DropQueue();
    void Settle();  // notes what was heard
    void Release();

    std::shared_ptr<const SoundData> m_sound;
    std::unique_ptr<SoundData::Reader> m_reader;
    float m_volume = 1, m_pitch = 1;
    int m_repeats = 0;
    bool m_isPaused = false;
    bool m_isDone = false;
    bool m_isReadOut = false;  // everything up to the end has been queued
    bool m_isFresh = true;     // a seek or change that makes the queue useless
    uint32_t m_place = 0;
    uint32_t m_offset = 0;  // heard frames of the first queued piece
    uint32_t m_source = 0;
    std::vector<uint32_t> m_freeBuffers;
    std::deque<Piece> m_heard, m_queued;
};

// Everything that sounds is mixed here, and only by Render: whoever plays the result calls it for the next frames. So
// a test hears exactly what a loudspeaker gets, and a command is heard with the next period.
class Mixer {
public:
    static constexpr int RATE = 48000;
    static constexpr int MAX_VOICES = 64;

    static Mixer& Get();

    struct Start {
        float volume = 1, pitch = 1;
        int repeats = 0;
        uint32_t frame = 0;
        bool isPaused = false;
    };
    std::shared_ptr<Voice> Play(std::shared_ptr<const SoundData> sound, const Start& start);

    void SetVolume(float volume);
    float Volume() const;
    // While paused nothing moves on.
    void SetPaused(bool isPaused);
    bool IsPaused() const;

    // Mixes the next frames, left and right in turn.
    void Render(std::span<float> samples);
    void StopAll();
    void Close();  // at the program's end: from then on there is silence

private:
    friend class Voice;

    Mixer();
    void Limit(std::span<float> samples);

    mutable std::mutex m_mutex;
    std::vector<std::shared_ptr<Voice>> m_voices;
    float m_volume = 1;
    float m_limit = 1;  // what the mix is multiplied by, so that many sounds at once don't distort
    bool m_isPaused = false;
    void* m_device = nullptr;
    void* m_context = nullptr;
};
