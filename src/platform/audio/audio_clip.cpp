/*
 * Holds a sound as it was packed and, for short compressed ones, also a decoded form made in the
 * background. Sound hands out the decoded form if one was started, and the packed one otherwise.
 */
#include "platform/audio/audio_clip.h"

#include "platform/audio/sound_data.h"
#include "platform/device/files.h"
#include "platform/scene/entity.h"
#include "platform/scene/time.h"

namespace {
// Longer sounds would take more memory decoded than their quick start is worth.
constexpr float LONGEST_DECODED_CLIP = 10;
}  // namespace

AudioClip::AudioClip(std::string name, std::vector<uint8_t> bytes)
    : m_name(std::move(name)), m_packed(SoundData::Parse(m_name, std::move(bytes))) {
    // The task shares ownership of the packed data and doesn't touch the clip itself.
    if (m_packed->IsCompressed() && m_packed->Length() <= LONGEST_DECODED_CLIP)
        m_decoded = std::async(std::launch::async, [packed = m_packed] { return packed->Decode(); });
}

float AudioClip::Length() const {
    return m_packed->Length();
}

bool AudioClip::IsLoading() const {
    if (Time::IsManual()) return false;  // on a test's clock, work takes no time: Sound waits for it
    // Without a decode the future is not valid and must not be waited on; the wait of zero only
    // asks.
    return m_decoded.valid() && m_decoded.wait_for(std::chrono::seconds(0)) != std::future_status::ready;
}

bool AudioClip::IsCompressed() const {
    return m_packed->IsCompressed();
}

std::shared_ptr<const SoundData> AudioClip::Sound() const {
    // Blocks until the decode is done, and throws again what it threw.
    return m_decoded.valid() ? m_decoded.get() : m_packed;
}

template <>
std::shared_ptr<AudioClip> LoadAsset<AudioClip>(const std::string& name) {
    if (auto known = NamedAssets<AudioClip>::Find(name)) return known;
    // The bare name comes first, so a name that already has its ending is found too.
    for (const char* ending : {"", ".ogg", ".wav"})
        if (auto bytes = Files::ReadBytes(Files::BuiltinFolder() + "/" + name + ending))
            return std::make_shared<AudioClip>(name, std::move(*bytes));
    throw Error(fmt::format("There is no sound \"{}\"", name));
}
