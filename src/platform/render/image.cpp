/*
 * Holds pictures as four bytes a pixel, in the order red, green, blue, alpha, and converts them
 * from and to files and raw pixel data. Rows run from the bottom up in memory, so the encoders are
 * given a flipped copy. Scaled and Part make new pictures, while Set, Fill and SpreadColors change
 * the picture in place. Input that can't be read or is too short ends in an exception that names
 * the picture.
 */
#include "platform/render/image.h"

#include <fstream>

#include "platform/render/image_decoding.h"

#define STB_IMAGE_WRITE_STATIC
#define STB_IMAGE_WRITE_IMPLEMENTATION
#define STBI_WRITE_NO_STDIO
#define STB_IMAGE_RESIZE_STATIC
#define STB_IMAGE_RESIZE_IMPLEMENTATION
#pragma clang diagnostic push
#pragma clang diagnostic ignored "-Wunused-function"
#pragma clang diagnostic ignored "-Wsign-compare"
#include <stb/stb_image_resize.h>
#include <stb/stb_image_write.h>
#pragma clang diagnostic pop
#undef STB_IMAGE_WRITE_IMPLEMENTATION
#undef STB_IMAGE_RESIZE_IMPLEMENTATION

static void AppendPictureBytes(void* target, void* data, int size) {
    auto* bytes = static_cast<std::vector<uint8_t>*>(target);
    // The encoder hands over its output in pieces, so each is added at the end.
    bytes->insert(bytes->end(), static_cast<uint8_t*>(data), static_cast<uint8_t*>(data) + size);
}

// Rows from the top, as files hold them.
static std::vector<uint8_t> TopDownRows(const Image& image) {
    std::vector<uint8_t> rows(image.pixels.size());
    size_t stride = size_t(image.width) * 4;
    for (int y = 0; y < image.height; ++y)
        std::memcpy(&rows[(image.height - 1 - y) * stride], &image.pixels[y * stride], stride);
    return rows;
}

Image::Image(int w, int h, Color fill) : width(w), height(h), pixels(size_t(w) * h * 4) {
    uint32_t packed = PackColor(fill);
    // The pixels begin as zeros, so transparent black needs no filling.
    if (packed) Fill(0, 0, w, h, fill);
}

Image Image::Decode(std::span<const uint8_t> bytes, const std::string& name) {
    try {
        // JPEG files begin with the byte 0xFF. Everything else, empty input too, goes to the PNG
        // decoder.
        bool isJpeg = !bytes.empty() && bytes[0] == 0xFF;
        return isJpeg ? ImageDecoding::Jpeg(bytes) : ImageDecoding::Png(bytes);
    } catch (const std::runtime_error& error) {
        throw std::runtime_error(fmt::format("picture \"{}\" is damaged: {}", name, error.what()));
    }
}

Image Image::Load(const std::string& path) {
    std::ifstream file(path, std::ios::binary);
    if (!file) throw std::runtime_error(fmt::format("picture \"{}\" can't be read", path));
    std::vector<uint8_t> bytes((std::istreambuf_iterator<char>(file)), {});
    return Decode(bytes, path);
}

Image Image::FromRaw(PixelFormat format, int w, int h, std::span<const uint8_t> bytes, const std::string& name) {
    // Bytes a pixel, indexed by the format, so the order must follow the enum's.
    static constexpr int sizes[] = {4, 3, 4, 2, 2, 1};
    size_t size = sizes[int(format)];
    // Checked before the picture is made, so a bad size allocates nothing. Bytes beyond the needed
    // ones are ignored.
    if (!ImageDecoding::IsUsableSize(w, h) || bytes.size() < size * w * h)
        throw std::runtime_error(
            fmt::format("picture \"{}\" has {} bytes, too few for {} x {}", name, bytes.size(), w, h));
    Image image(w, h);
    const uint8_t* from = bytes.data();
    uint8_t* to = image.pixels.data();
    for (size_t count = size_t(w) * h; count; --count, from += size, to += 4) {
        // The low byte comes first: 0x00, 0xF8 is 0xF800, which as RGB565 is pure red.
        uint16_t packed = size == 2 ? uint16_t(from[0] | from[1] << 8) : 0;
        switch (format) {
            case PixelFormat::RGBA32:
                std::memcpy(to, from, 4);
                break;
            case PixelFormat::RGB24:
                to[0] = from[0], to[1] = from[1], to[2] = from[2], to[3] = 255;
                break;
            case PixelFormat::ARGB32:
                to[0] = from[1], to[1] = from[2], to[2] = from[3], to[3] = from[0];
                break;
            case PixelFormat::RGB565:
                // Stretches 5 and 6 bits to the full range: 31 becomes 255, and 16 becomes 131.
                to[0] = uint8_t((packed >> 11) * 255 / 31), to[1] = uint8_t((packed >> 5 & 63) * 255 / 63);
                to[2] = uint8_t((packed & 31) * 255 / 31), to[3] = 255;
                break;
            case PixelFormat::RGBA4444:
                // Four bits times 17 reach the full range evenly: 8 becomes 136, 15 becomes 255.
                to[0] = uint8_t((packed >> 12) * 17), to[1] = uint8_t((packed >> 8 & 15) * 17);
                to[2] = uint8_t((packed >> 4 & 15) * 17), to[3] = uint8_t((packed & 15) * 17);
                break;
            case PixelFormat::Alpha8:
                to[0] = to[1] = to[2] = 255, to[3] = from[0];
                break;
        }
    }
    return image;
}

std::vector<uint8_t> Image::ToPng() const {
    std::vector<uint8_t> bytes;
    stbi_write_png_to_func(&AppendPictureBytes, &bytes, width, height, 4, TopDownRows(*this).data(), width * 4);
    return bytes;
}

std::vector<uint8_t> Image::ToJpeg(int quality) const {
    std::vector<uint8_t> bytes;
    // The JPEG writer ignores alpha, so transparent pixels show whatever color they hold.
    stbi_write_jpg_to_func(&AppendPictureBytes, &bytes, width, height, 4, TopDownRows(*this).data(), quality);
    return bytes;
}

void Image::SavePng(const std::string& path) const {
    std::vector<uint8_t> bytes = ToPng();
    std::ofstream file(path, std::ios::binary);
    file.write(reinterpret_cast<const char*>(bytes.data()), std::streamsize(bytes.size()));
    // A stream that failed to open or to write stays failed, so this one check covers every step.
    if (!file.flush()) throw std::runtime_error(fmt::format("picture \"{}\" can't be written", path));
}

Color Image::Get(int x, int y) const {
    const uint8_t* p = At(x, y);
    return {p[0] / 255.f, p[1] / 255.f, p[2] / 255.f, p[3] / 255.f};
}

void Image::Set(int x, int y, const Color& color) {
    uint32_t packed = PackColor(color);
    std::memcpy(At(x, y), &packed, 4);
}

void Image::Fill(int x, int y, int w, int h, const Color& color) {
    uint32_t packed = PackColor(color);
    // The right edge is found before x is raised to 0: x = -2 with w = 5 fills columns 0 to 2. An
    // area wholly outside fills nothing.
    int right = std::min(x + w, width), top = std::min(y + h, height);
    x = std::max(x, 0);
    for (int row = std::max(y, 0); row < top; ++row)
        for (int column = x; column < right; ++column) std::memcpy(At(column, row), &packed, 4);
}

Image Image::Part(int x, int y, int w, int h) const {
    if (x < 0 || y < 0 || w < 0 || h < 0 || x + w > width || y + h > height)
        throw std::runtime_error("the part asked for lies outside the picture");
    Image part(w, h);
    // An empty part is allowed; without the test of w, At would be asked for pixels that don't
    // exist.
    for (int row = 0; row < h && w; ++row) std::memcpy(part.At(0, row), At(x, y + row), size_t(w) * 4);
    return part;
}

Image Image::Scaled(int w, int h) const {
    Image scaled(w, h);
    // Channel 3 is named as alpha, so colors are weighted by it and hidden ones don't bleed into
    // edges. The linear setting averages the bytes as they are, without gamma conversion.
    if (!stbir_resize_uint8_generic(pixels.data(), width, height, 0, scaled.pixels.data(), w, h, 0, 4, 3, 0,
                                    STBIR_EDGE_CLAMP, STBIR_FILTER_DEFAULT, STBIR_COLORSPACE_LINEAR, nullptr))
        throw std::runtime_error(fmt::format("a picture can't be scaled to {} x {}", w, h));
    return scaled;
}

// Gives fully transparent pixels the color of their visible neighbors, so that smoothed sampling
// at an edge mixes in no stray color. Only pixels of alpha 0 are written, and these weigh nothing
// in the sums, so working in place doesn't affect later pixels. The color spreads by one pixel.
void Image::SpreadColors() {
    for (int y = 0; y < height; ++y) {
        for (int x = 0; x < width; ++x) {
            uint8_t* pixel = At(x, y);
            if (pixel[3]) continue;
            int sum[3] = {0, 0, 0}, weight = 0;
            for (int v = std::max(y - 1, 0); v <= std::min(y + 1, height - 1); ++v) {
                for (int u = std::max(x - 1, 0); u <= std::min(x + 1, width - 1); ++u) {
                    const uint8_t* beside = At(u, v);
                    for (int i = 0; i < 3; ++i) sum[i] += beside[i] * beside[3];
                    weight += beside[3];
                }
            }
            // Red 200 at alpha 255 and red 100 at alpha 51 give 56100 / 306 = 183. Without visible
            // neighbors the weight is 0 and the pixel keeps its color.
            for (int i = 0; weight && i < 3; ++i) pixel[i] = uint8_t(sum[i] / weight);
        }
    }
}
