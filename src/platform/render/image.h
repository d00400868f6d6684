#pragma once

#include "platform/scene/shapes.h"

// How the bytes of a raw picture are laid out. Packed kinds hold their first channel in the highest bits.
enum class PixelFormat { RGBA32, RGB24, ARGB32, RGB565, RGBA4444, Alpha8 };

// A picture in memory: red, green, blue, alpha, a byte each. Rows run upward from the lower left corner, like every
// other coordinate here; files hold them the other way round, which reading and writing see to.
struct Image {
    int width = 0, height = 0;
    std::vector<uint8_t> pixels;

    Image() = default;
    Image(int width, int height, Color fill = {0, 0, 0, 0});

    // A PNG or JPEG file's bytes. Throws an error that names the picture when they are damaged.
    static Image Decode(std::span<const uint8_t> bytes, const std::string& name);
    static Image Load(const std::string& path);
    // Raw pixels, lowest row first. Throws when there are fewer bytes than the size asks for.
    static Image FromRaw(PixelFormat format, int width, int height, std::span<const uint8_t> bytes,
                         const std::string& name);

    std::vector<uint8_t> ToPng() const;
    std::vector<uint8_t> ToJpeg(int quality = 75) const;
    void SavePng(const std::string& path) const;  // throws when the file can't be written

    bool IsEmpty() const { return pixels.empty(); }
    uint8_t* At(int x, int y) { return &pixels[(size_t(y) * width + x) * 4]; }
    const uint8_t* At(int x, int y) const { return &pixels[(size_t(y) * width + x) * 4]; }
    Color Get(int x, int y) const;
    void Set(int x, int y, const Color& color);
    void Fill(int x, int y, int width, int height, const Color& color);  // cut to the picture
    Image Part(int x, int y, int width, int height) const;
    Image Scaled(int width, int height) const;
    // Gives invisible pixels beside visible ones their colour: drawn at another size, edges mix with them and would get
    // a dark rim. Not for pictures whose alpha means something else.
    void SpreadColors();
};

// A colour as four bytes in memory order: red, green, blue, alpha.
inline uint32_t PackColor(const Color& c) {
    auto byte = [](float v) { return uint32_t(std::clamp(v, 0.f, 1.f) * 255.f + 0.5f); };
    return byte(c.r) | byte(c.g) << 8 | byte(c.b) << 16 | byte(c.a) << 24;
}
