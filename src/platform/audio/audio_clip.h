#pragma once

#include <future>

#include "platform/render/named_assets.h"

class SoundData;

// A sound that sources play: music stays packed and is decoded while it plays, effects are decoded ahead.
class AudioClip {
public:
    // From the bytes of an Ogg Vorbis or WAV file; throws an error that names the clip.
    AudioClip(std::string name, std::vector<uint8_t> bytes);

    const std::string& Name() const { return m_name; }
    float Length() const;  // seconds
    // Being decoded in the background. Playing it all the same waits for the rest.
    bool IsLoading() const;
    bool IsCompressed() const;
    std::shared_ptr<const SoundData> Sound() const;

private:
    std::string m_name;
    std::shared_ptr<const SoundData> m_packed;
    std::shared_future<std::shared_ptr<const SoundData>> m_decoded;
};
ASSET(AudioClip)
