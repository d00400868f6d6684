/*
 * Reads and writes films packed into a single block of bytes: header, picture sizes, pictures,
 * sound. The constructor checks the block and cuts it into spans without decoding pictures;
 * Picture decodes one each time it is asked. Pack builds such a block and passes it through the
 * constructor before handing it out, so both sides must agree on the layout. Errors are thrown,
 * with the film's name or the picture's number.
 */
#include "platform/video/video_clip.h"

#include <zlib.h>

#include "platform/audio/audio_clip.h"
#include "platform/device/files.h"
#include "platform/scene/entity.h"

namespace {

constexpr char VIDEO_MARK[4] = {'C', 'L', 'I', 'P'};

// Stands first in the file, in this device's byte order, which all phones share. The pictures' sizes follow, then the
// pictures, then the sound.
struct VideoHeader {
    char mark[4];
    uint32_t checksum;  // of all that follows it
    uint32_t width, height;
    float rate;
    uint32_t pictureCount;
    uint32_t soundSize;
};

uint32_t ChecksumVideo(std::span<const uint8_t> file) {
    // Starts behind the mark and the checksum itself, which can't cover its own value. The file
    // must be at least a header long, or the subtraction would wrap around.
    size_t start = offsetof(VideoHeader, width);
    return uint32_t(crc32_z(0, file.data() + start, file.size() - start));
}

}  // namespace

VideoClip::VideoClip(std::string name, std::vector<uint8_t> bytes)
    : m_name(std::move(name)), m_bytes(std::move(bytes)) {
    auto refuse = [this](const char* why) {
        throw Error(fmt::format("The film \"{}\" can't be used: {}", m_name, why));
    };
    VideoHeader header;
    if (m_bytes.size() < sizeof header) refuse("it is too short");
    // Copied out because the bytes needn't be aligned for a header.
    std::memcpy(&header, m_bytes.data(), sizeof header);
    if (std::memcmp(header.mark, VIDEO_MARK, sizeof VIDEO_MARK)) refuse("it is no packed film");
    if (header.checksum != ChecksumVideo(m_bytes)) refuse("it is damaged");

    m_width = int(header.width);
    m_height = int(header.height);
    m_rate = header.rate;
    // Written as a negation so that a rate that is not a number is refused too. PictureAt and
    // Length rely on at least one picture and a rate above 0.
    if (!(m_rate > 0) || !header.pictureCount) refuse("it holds no pictures");
    // The parts taken from here are views into m_bytes, which therefore must not change while
    // m_pictures is in use.
    std::span<const uint8_t> rest = std::span<const uint8_t>(m_bytes).subspan(sizeof header);
    auto take = [&](size_t size) {
        // A matching checksum says nothing about whether the sizes add up, so every part is
        // measured against what is left.
        if (size > rest.size()) refuse("its parts are longer than the whole");
        auto part = rest.first(size);
        rest = rest.subspan(size);
        return part;
    };
    auto sizes = take(size_t(header.pictureCount) * sizeof(uint32_t));
    for (size_t i = 0; i < header.pictureCount; ++i) {
        uint32_t size;
        std::memcpy(&size, sizes.data() + i * sizeof size, sizeof size);
        m_pictures.push_back(take(size));
    }
    auto sound = take(header.soundSize);
    // The sound gets its own copy of the bytes; an empty part leaves m_sound null.
    if (!sound.empty()) m_sound = std::make_shared<AudioClip>(m_name, std::vector(sound.begin(), sound.end()));
}

std::vector<uint8_t> VideoClip::Pack(float picturesPerSecond, const std::vector<std::vector<uint8_t>>& pictures,
                                     std::span<const uint8_t> sound) {
    VideoHeader header{};
    std::memcpy(header.mark, VIDEO_MARK, sizeof VIDEO_MARK);
    header.rate = picturesPerSecond;
    header.pictureCount = uint32_t(pictures.size());
    header.soundSize = uint32_t(sound.size());
    // Room for the header, which is filled in last, once the picture size and the checksum are
    // known.
    std::vector<uint8_t> bytes(sizeof header);
    for (const auto& picture : pictures) {
        uint32_t size = uint32_t(picture.size());
        auto* place = reinterpret_cast<const uint8_t*>(&size);
        bytes.insert(bytes.end(), place, place + sizeof size);
    }
    for (size_t i = 0; i < pictures.size(); ++i) {
        // Decoded only to measure it and to show that it can be read; the bytes are stored as they
        // came.
        Image image = Image::Decode(pictures[i], fmt::format("picture {}", i + 1));
        if (i == 0) header.width = uint32_t(image.width), header.height = uint32_t(image.height);
        if (uint32_t(image.width) != header.width || uint32_t(image.height) != header.height)
            throw Error(fmt::format("Picture {} measures {} x {}, the first one {} x {}", i + 1, image.width,
                                    image.height, header.width, header.height));
        bytes.insert(bytes.end(), pictures[i].begin(), pictures[i].end());
    }
    bytes.insert(bytes.end(), sound.begin(), sound.end());
    // The header goes in twice: the checksum covers its later fields, so they have to be in place
    // before it is computed.
    std::memcpy(bytes.data(), &header, sizeof header);
    header.checksum = ChecksumVideo(bytes);
    std::memcpy(bytes.data(), &header, sizeof header);
    // This also turns away a film without pictures or with a rate of 0, which nothing above
    // checks.
    VideoClip("new", bytes);  // what was packed can be played
    return bytes;
}

size_t VideoClip::PictureAt(float seconds) const {
    // At 25 pictures a second, 1.5 s gives 37.5 and so index 37. Times before the start give the
    // first picture, times past the end the last.
    return std::min(m_pictures.size() - 1, size_t(std::max(0.0f, seconds * m_rate)));
}

Image VideoClip::Picture(size_t index) const {
    // An index past the end throws. Messages count pictures from 1.
    Image image = Image::Decode(m_pictures.at(index), fmt::format("{}, picture {}", m_name, index + 1));
    // The constructor doesn't decode the pictures, so a wrong size only shows here.
    if (image.width != m_width || image.height != m_height)
        throw Error(fmt::format("Picture {} of the film \"{}\" has another size than the film", index + 1, m_name));
    return image;
}

template <>
std::shared_ptr<VideoClip> LoadAsset<VideoClip>(const std::string& name) {
    // A clip already known by this name is shared instead of being read again. A missing file
    // throws and never gives null.
    if (auto known = NamedAssets<VideoClip>::Find(name)) return known;
    auto bytes = Files::ReadBytes(Files::BuiltinPath(name + ".clip"));
    if (!bytes) throw Error(fmt::format("There is no film \"{}\"", name));
    return std::make_shared<VideoClip>(name, std::move(*bytes));
}
