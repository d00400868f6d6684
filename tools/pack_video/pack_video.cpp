/*
 * Reads the pictures and the sound that the command line names, brings every picture to JPEG, and
 * has VideoClip join them into one film. Pictures keep the order of the arguments. The exit code
 * is 2 for wrong usage and 1 when reading, decoding, packing or writing fails.
 */
#include "platform/device/files.h"
#include "platform/video/video_clip.h"

// Packs pictures and a sound into a film that the client plays:
//   pack_video logo.clip 30 logo.ogg frames/*.jpg
// Pictures may be PNG too; "-" stands for no sound.
int main(int count, char** values) {
    if (count < 5) {
        fmt::print(stderr, "usage: {} FILM PICTURES_PER_SECOND SOUND|- PICTURE...\n", values[0]);
        return 2;
    }
    try {
        auto read = [](const char* path) {
            auto bytes = Files::ReadBytes(path);
            if (!bytes) throw std::runtime_error(fmt::format("{} can't be read", path));
            return std::move(*bytes);
        };
        std::vector<std::vector<uint8_t>> pictures;
        for (int i = 4; i < count; ++i) {
            std::vector<uint8_t> bytes = read(values[i]);
            // JPEG data begins with the bytes FF D8. Such a picture goes in as it is, which spares
            // it a second lossy compression; others are decoded and compressed at quality 85.
            bool isJpeg = bytes.size() > 2 && bytes[0] == 0xFF && bytes[1] == 0xD8;
            pictures.push_back(isJpeg ? std::move(bytes) : Image::Decode(bytes, values[i]).ToJpeg(85));
        }
        // Stays empty when the argument is "-", which is how Pack learns that there is no sound.
        std::vector<uint8_t> sound;
        if (std::string_view(values[3]) != "-") sound = read(values[3]);
        std::vector<uint8_t> film = VideoClip::Pack(float(std::atof(values[2])), pictures, sound);
        if (!Files::Write(values[1], film)) return 1;
        fmt::print("{}: {} pictures, {} bytes\n", values[1], pictures.size(), film.size());
    } catch (const std::exception& error) {
        fmt::print(stderr, "{}\n", error.what());
        return 1;
    }
}
