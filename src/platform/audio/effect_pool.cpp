/*
 * Keeps clips under numeric ids and plays them through the shared mixer on a limited number of
 * streams. Files and streams draw their ids from one counter, so no number stands for both, and 0
 * stays free to mean failure. A stream that has ended stays listed until the next Play clears it
 * out.
 */
#include "platform/audio/effect_pool.h"

#include "platform/audio/audio.h"
#include "platform/audio/audio_clip.h"
#include "platform/audio/mixer.h"
#include "platform/scene/entity.h"
#include "platform/scene/log.h"

EffectPool::EffectPool(int streamCount) : m_streamCount(size_t(std::max(1, streamCount))) {}

EffectPool::~EffectPool() {
    for (Stream& stream : m_streams) stream.voice->Stop();
}

int EffectPool::Load(const std::string& path) {
    try {
        auto clip = LoadAsset<AudioClip>(path);
        m_files[++m_lastId] = std::move(clip);
        return m_lastId;
    } catch (const Error& error) {
        Log::Error("{}", error.what());
        return 0;
    }
}

void EffectPool::Unload(int file) {
    for (Stream& stream : m_streams)
        if (stream.file == file) stream.voice->Stop();
    m_files.erase(file);
}

int EffectPool::Play(int file, float volume, int priority, int repeats, float rate) {
    auto found = m_files.find(file);
    if (found == m_files.end()) return 0;
    // Ended streams go first, so that they neither take up a place nor get chosen as the least
    // important.
    std::erase_if(m_streams, [](const Stream& stream) { return stream.voice->IsDone(); });
    if (m_streams.size() >= m_streamCount) {
        // The first of equals is found, and new streams are appended: with priorities 2, 1, 1 a
        // new 1 ends the middle one, while a new 0 is refused.
        auto least = std::ranges::min_element(m_streams, {}, &Stream::priority);
        if (least->priority > priority) return 0;
        least->voice->Stop();
        m_streams.erase(least);
    }
    Audio::CurrentOutput();
    auto voice = Mixer::Get().Play(found->second->Sound(), {.volume = volume, .pitch = rate, .repeats = repeats});
    m_streams.push_back({++m_lastId, file, priority, std::move(voice)});
    return m_lastId;
}

void EffectPool::Stop(int stream) {
    for (Stream& playing : m_streams)
        if (playing.id == stream) playing.voice->Stop();
}
