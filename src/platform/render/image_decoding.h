#pragma once

#include "platform/render/image.h"

// What Image::Decode stands on. Both decoders throw an error that says what is wrong with the bytes.
namespace ImageDecoding {

// A picture larger than any phone's textures is damaged or hostile: a file of a few kilobytes can ask for gigabytes.
constexpr int64_t LONGEST_SIDE = 16384, MOST_PIXELS = 8192 * 4096;
inline bool IsUsableSize(int64_t width, int64_t height) {
    return width > 0 && height > 0 && width <= LONGEST_SIDE && height <= LONGEST_SIDE && width * height <= MOST_PIXELS;
}

Image Png(std::span<const uint8_t> bytes);
Image Jpeg(std::span<const uint8_t> bytes);

}  // namespace ImageDecoding
