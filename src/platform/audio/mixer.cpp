/*
 * Mixes voices into a float stereo buffer through an OpenAL loopback device, which moves on only
 * while Render runs. Callers change plain fields of a voice under the mixer's one mutex. Render
 * holds the same mutex and works in stretches: Update carries the fields to the voice's OpenAL
 * source and refills its queue, the device renders, and Settle reads back how far the source got.
 * A stopped voice is first faded, then released.
 */
#define AL_ALEXT_PROTOTYPES
#include "platform/audio/mixer.h"

#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>

#include "platform/scene/entity.h"

namespace {

// Four pieces of 85 ms cover the longest stretch rendered at once, also at several times the normal speed.
constexpr size_t PIECE_FRAMES = 4096;
constexpr size_t PIECES = 4;
// At pitch 8 a stretch of 1024 frames uses up 8192 frames of a 48 kHz sound, which is two of the
// four pieces.
constexpr size_t RENDER_FRAMES = 1024;
// A sound that is cut short would click. The library glides to a new volume within one stretch, and this is 8 ms.
constexpr size_t FADE_FRAMES = 384;
// Enough to look back on for the largest spectrum.
constexpr size_t HEARD_PIECES = 5;
constexpr float MAX_PITCH = 8;

}  // namespace

Voice::Voice(std::shared_ptr<const SoundData> sound) : m_sound(std::move(sound)), m_reader(m_sound->Read()) {}

void Voice::SetVolume(float volume) {
    std::lock_guard lock(Mixer::Get().m_mutex);
    m_volume = std::max(0.0f, volume);
}

void Voice::SetPitch(float pitch) {
    std::lock_guard lock(Mixer::Get().m_mutex);
    m_pitch = std::clamp(pitch, 0.0f, MAX_PITCH);
}

void Voice::SetRepeats(int repeats) {
    std::lock_guard lock(Mixer::Get().m_mutex);
    if (repeats == m_repeats) return;
    m_repeats = repeats;
    m_isFresh = true;  // what is queued may have started over already
}

void Voice::SetPaused(bool isPaused) {
    std::lock_guard lock(Mixer::Get().m_mutex);
    m_isPaused = isPaused;
}

void Voice::Seek(uint32_t frame) {
    std::lock_guard lock(Mixer::Get().m_mutex);
    // The end itself is a valid place: the reader has nothing to give there, so the voice starts
    // over if it has repeats left, or is done after the next stretch.
    m_place = std::min(frame, m_sound->FrameCount());
    m_isFresh = true;
}

void Voice::Stop() {
    std::lock_guard lock(Mixer::Get().m_mutex);
    // Only a mark. The next Render that isn't paused fades the source and removes the voice.
    m_isDone = true;
}

// Settle moves the place on, so it stands still between two calls of Render. After a Seek it names
// the target at once.
uint32_t Voice::Place() const {
    std::lock_guard lock(Mixer::Get().m_mutex);
    return m_place;
}

bool Voice::IsDone() const {
    std::lock_guard lock(Mixer::Get().m_mutex);
    return m_isDone;
}

void Voice::CopyHeard(std::span<SoundData::Frame> into) const {
    std::lock_guard lock(Mixer::Get().m_mutex);
    // Filled from the back. For 2048 frames with m_offset at 500, the last 500 come from the piece
    // that plays now and the 1548 before them from the end of the newest heard piece.
    size_t left = into.size();
    auto copy = [&](std::span<const SoundData::Frame> frames) {
        size_t count = std::min(left, frames.size());
        std::copy(frames.end() - ptrdiff_t(count), frames.end(), into.begin() + ptrdiff_t(left - count));
        left -= count;
    };
    if (!m_queued.empty()) copy(std::span(m_queued.front().frames).first(m_offset));
    for (size_t i = m_heard.size(); i-- > 0;) copy(m_heard[i].frames);
    std::fill_n(into.begin(), left, SoundData::Frame{});
}

void Voice::Update() {
    if (!m_source) {
        alGenSources(1, &m_source);
        // OpenAL can run out of sources. The voice then ends unheard, and Release finds nothing to
        // free.
        if (!m_source) {
            m_isDone = true;
            return;
        }
        // Sounds are placed by their own two sides, not in space: what is packed is what is heard.
        alSourcei(m_source, AL_DIRECT_CHANNELS_SOFT, AL_TRUE);
        m_freeBuffers.resize(PIECES);
        alGenBuffers(PIECES, m_freeBuffers.data());
    }
    // A new voice is fresh too, so its first update takes the reader to the starting frame. After
    // a change of repeats m_place is still the frame heard last, so the sound goes on from there
    // while everything behind it is read anew.
    if (m_isFresh) {
        DropQueue();
        m_heard.clear();
        m_reader->Seek(m_place);
        m_isReadOut = m_isFresh = false;
    }
    Fill();
    alSourcef(m_source, AL_GAIN, m_volume);
    alSourcef(m_source, AL_PITCH, m_pitch);
    // Any state but playing leads to alSourcePlay: it starts a new source, resumes a paused one
    // and restarts one whose queue ran dry.
    ALint state = 0;
    alGetSourcei(m_source, AL_SOURCE_STATE, &state);
    if (m_isPaused) {
        if (state == AL_PLAYING) alSourcePause(m_source);
    } else if (state != AL_PLAYING && !m_queued.empty()) {
        alSourcePlay(m_source);
    }
}

void Voice::Fill() {
    while (!m_freeBuffers.empty() && !m_isReadOut) {
        uint32_t total = m_sound->FrameCount();
        Piece piece;
        // Each piece begins where the last queued one ends, wrapped at the sound's end. A looping
        // sound of 10000 frames gives pieces that start at 0, 4096, 8192 and 2288, the third of
        // them running across the seam.
        piece.start = m_queued.empty() ? m_place % total
                                       : uint32_t((m_queued.back().start + m_queued.back().frames.size()) % total);
        piece.frames.resize(PIECE_FRAMES);
        size_t count = 0;
        bool hasStartedOver = false;
        while (count < PIECE_FRAMES) {
            if (size_t read = m_reader->Read(std::span(piece.frames).subspan(count))) {
                count += read;
                hasStartedOver = false;
                continue;
            }
            // A stream that gives nothing from its start either is over, however often it should repeat.
            if (m_repeats == 0 || hasStartedOver) {
                m_isReadOut = true;
                break;
            }
            // ENDLESS is negative, so it is never counted down to 0.
            if (m_repeats > 0) --m_repeats;
            m_reader->Seek(0);
            hasStartedOver = true;
        }
        if (!count) break;
        piece.frames.resize(count);
        piece.buffer = m_freeBuffers.back();
        m_freeBuffers.pop_back();
        // OpenAL copies the samples. The piece keeps its own, because CopyHeard returns them and
        // Settle counts by their number.
        alBufferData(piece.buffer, AL_FORMAT_STEREO16, piece.frames.data(), ALsizei(count * sizeof(SoundData::Frame)),
                     m_sound->Rate());
        alSourceQueueBuffers(m_source, 1, &piece.buffer);
        m_queued.push_back(std::move(piece));
    }
}

void Voice::DropQueue() {
    // The order matters: OpenAL refuses to take the buffers from a source that is playing. Setting
    // buffer 0 then detaches the whole queue at once.
    alSourceStop(m_source);
    alSourcei(m_source, AL_BUFFER, 0);
    for (Piece& piece : m_queued) m_freeBuffers.push_back(piece.buffer);
    m_queued.clear();
    m_offset = 0;
}

void Voice::Settle() {
    // The device moves only in alcRenderSamplesSOFT, so these three values belong to the same
    // moment. The offset counts from the start of the queue, played pieces included: at 5000 with
    // one piece of 4096 processed, 904 remain as the offset into the next. A stopped source has no
    // offset to share out.
    ALint state = 0, processed = 0, offset = 0;
    alGetSourcei(m_source, AL_SOURCE_STATE, &state);
    alGetSourcei(m_source, AL_SAMPLE_OFFSET, &offset);
    alGetSourcei(m_source, AL_BUFFERS_PROCESSED, &processed);
    if (state == AL_STOPPED) offset = 0;
    for (; processed > 0 && !m_queued.empty(); --processed) {
        Piece piece = std::move(m_queued.front());
        m_queued.pop_front();
        alSourceUnqueueBuffers(m_source, 1, &piece.buffer);
        m_freeBuffers.push_back(piece.buffer);
        if (state != AL_STOPPED) offset -= ALint(piece.frames.size());
        m_heard.push_back(std::move(piece));
        if (m_heard.size() > HEARD_PIECES) m_heard.pop_front();
    }
    m_offset = uint32_t(std::max(0, offset));
    if (!m_queued.empty()) {
        m_place = (m_queued.front().start + m_offset) % m_sound->FrameCount();
        return;
    }
    if (!m_heard.empty())
        m_place = uint32_t(m_heard.back().start + m_heard.back().frames.size()) % m_sound->FrameCount();
    // An empty queue alone isn't the end: if the reader has more, the next Fill goes on.
    if (m_isReadOut) m_isDone = true;
}

Mixer& Mixer::Get() {
    // Never destroyed: components that end with the program still speak to it.
    static Mixer& mixer = *new Mixer;
    return mixer;
}

Mixer::Mixer() {
    // The mix goes to memory, and the platform's sound output fetches it from there. This library's own output could
    // not change its period while the program runs.
    m_device = alcLoopbackOpenDeviceSOFT(nullptr);
    // Pairs of a key and its value, closed by 0. The library's own limiter is off because Limit
    // does that work.
    const ALCint format[] = {ALC_FORMAT_CHANNELS_SOFT,
                             ALC_STEREO_SOFT,
                             ALC_FORMAT_TYPE_SOFT,
                             ALC_FLOAT_SOFT,
                             ALC_FREQUENCY,
                             RATE,
                             ALC_HRTF_SOFT,
                             ALC_FALSE,
                             ALC_OUTPUT_LIMITER_SOFT,
                             ALC_FALSE,
                             0};
    m_context = m_device ? alcCreateContext(static_cast<ALCdevice*>(m_device), format) : nullptr;
    if (!m_context || !alcMakeContextCurrent(static_cast<ALCcontext*>(m_context)))
        throw Error("The sound mixer can't be set up");
}

std::shared_ptr<Voice> Mixer::Play(std::shared_ptr<const SoundData> sound, const Start& start) {
    std::shared_ptr<Voice> voice(new Voice(std::move(sound)));
    voice->m_volume = std::max(0.0f, start.volume);
    voice->m_pitch = std::clamp(start.pitch, 0.0f, MAX_PITCH);
    voice->m_repeats = start.repeats;
    voice->m_place = std::min(start.frame, voice->m_sound->FrameCount());
    voice->m_isPaused = start.isPaused;
    // Nobody else knows the voice before it is in the list, so the fields above need no lock.
    std::lock_guard lock(m_mutex);
    // A count of 1 means that only the mixer holds the voice. Voices held elsewhere are spared, so
    // the list can outgrow MAX_VOICES, and the one that is ended stays in it until Render removes
    // it.
    if (m_voices.size() >= MAX_VOICES) {
        // The oldest effect makes room: nobody misses it among so many.
        auto oldest = std::find_if(m_voices.begin(), m_voices.end(),
                                   [](const auto& other) { return other.use_count() == 1 && !other->m_isDone; });
        if (oldest != m_voices.end()) (*oldest)->m_isDone = true;
    }
    m_voices.push_back(voice);
    return voice;
}

void Voice::Release() {
    if (!m_source) return;
    // Comes first because OpenAL doesn't delete a buffer that a source still uses. It also brings
    // all buffers together in m_freeBuffers.
    DropQueue();
    alDeleteSources(1, &m_source);
    alDeleteBuffers(ALsizei(m_freeBuffers.size()), m_freeBuffers.data());
    m_freeBuffers.clear();
    m_source = 0;
}

void Mixer::Render(std::span<float> samples) {
    std::lock_guard lock(m_mutex);
    if (m_isPaused || !m_device) {
        std::fill(samples.begin(), samples.end(), 0.0f);
        return;
    }
    alListenerf(AL_GAIN, m_volume);
    // Short stretches let Update refill the queues in between. 4800 frames become four stretches
    // of 1024 and one of 704; if a voice was stopped, the first has 384, followed by four of 1024
    // and one of 320.
    while (!samples.empty()) {
        size_t longest = RENDER_FRAMES;
        for (auto& voice : m_voices) {
            if (!voice->m_isDone) {
                voice->Update();
            } else if (voice->m_source) {
                alSourcef(voice->m_source, AL_GAIN, 0);
                longest = FADE_FRAMES;
            }
        }
        std::span<float> stretch = samples.first(std::min(samples.size(), longest * 2));
        alcRenderSamplesSOFT(static_cast<ALCdevice*>(m_device), stretch.data(), ALCsizei(stretch.size() / 2));
        Limit(stretch);
        std::erase_if(m_voices, [](const std::shared_ptr<Voice>& voice) {
            // Taken before Settle, so a voice that reaches its end in this stretch is released
            // after the next one.
            bool isOver = voice->m_isDone;
            isOver ? voice->Release() : voice->Settle();
            return isOver;
        });
        samples = samples.subspan(stretch.size());
    }
}

// A peak is lowered at once, and the mix comes back to its loudness slowly enough that nobody hears it move.
void Mixer::Limit(std::span<float> samples) {
    constexpr float RECOVERY = 1.f / (0.3f * RATE);
    if (m_limit == 1 && std::ranges::all_of(samples, [](float sample) { return std::abs(sample) <= 1; })) return;
    for (size_t i = 0; i + 1 < samples.size(); i += 2) {
        float peak = std::max(std::abs(samples[i]), std::abs(samples[i + 1]));
        // Both sides share one factor, which keeps the balance between them. A peak of 2 lowers it
        // to 0.5 at once; then it gains 1/14400 a frame and is back at 1 after 7200 frames, or
        // 0.15 seconds. The 1e-3 keeps silence from dividing by 0.
        m_limit = std::min({1.f, m_limit + RECOVERY, 1 / std::max(peak, 1e-3f)});
        samples[i] *= m_limit;
        samples[i + 1] *= m_limit;
    }
}

void Mixer::StopAll() {
    std::lock_guard lock(m_mutex);
    for (auto& voice : m_voices) voice->m_isDone = true;
}

void Mixer::Close() {
    std::lock_guard lock(m_mutex);
    // A context must not be current when it is destroyed. The null device then makes Render give
    // silence.
    alcMakeContextCurrent(nullptr);
    alcDestroyContext(static_cast<ALCcontext*>(m_context));
    alcCloseDevice(static_cast<ALCdevice*>(m_device));
    m_context = m_device = nullptr;
}

void Mixer::SetVolume(float volume) {
    std::lock_guard lock(m_mutex);
    m_volume = std::max(0.0f, volume);
}

float Mixer::Volume() const {
    std::lock_guard lock(m_mutex);
    return m_volume;
}

void Mixer::SetPaused(bool isPaused) {
    std::lock_guard lock(m_mutex);
    m_isPaused = isPaused;
}

bool Mixer::IsPaused() const {
    std::lock_guard lock(m_mutex);
    return m_isPaused;
}
