#pragma once

#include "platform/render/image.h"
#include "platform/render/named_assets.h"

class AudioClip;

// A short film: pictures of one size, packed one by one as JPEG, and their sound.
class VideoClip {
public:
    // From a packed file's bytes; throws an error that names the clip when they are damaged.
    VideoClip(std::string name, std::vector<uint8_t> bytes);
    // The file for these JPEG pictures; without a sound it is silent. Throws when a picture is damaged or of another
    // size.
    static std::vector<uint8_t> Pack(float picturesPerSecond, const std::vector<std::vector<uint8_t>>& pictures,
                                     std::span<const uint8_t> sound);

    const std::string& Name() const { return m_name; }
    float Length() const { return float(m_pictures.size()) / m_rate; }  // seconds
    int Width() const { return m_width; }
    int Height() const { return m_height; }
    size_t PictureAt(float seconds) const;
    Image Picture(size_t index) const;
    const std::shared_ptr<AudioClip>& Sound() const { return m_sound; }  // null when silent

private:
    std::string m_name;
    std::vector<uint8_t> m_bytes;
    std::vector<std::span<const uint8_t>> m_pictures;
    std::shared_ptr<AudioClip> m_sound;
    int m_width = 0, m_height = 0;
    float m_rate = 1;
};
ASSET(VideoClip)
