// Both libraries report an error by a long jump. So what needs a destructor is a member of the decoder, never a
// variable of the function that they jump to.
#include "platform/render/image_decoding.h"

#include <png.h>

#include <csetjmp>
#include <cstdio>

// In this order, and after <cstdio>.
#include <jpeglib.h>

#include <jerror.h>

namespace {

Image EmptyImage(uint32_t width, uint32_t height) {
    if (!ImageDecoding::IsUsableSize(width, height))
        throw std::runtime_error(fmt::format("{} x {} pixels are more than any picture has", width, height));
    return Image(int(width), int(height));
}

class PngDecoder {
public:
    explicit PngDecoder(std::span<const uint8_t> bytes) : m_rest(bytes) {
        m_png = png_create_read_struct(PNG_LIBPNG_VER_STRING, this, &Fail, [](png_structp, png_const_charp) {});
        m_info = png_create_info_struct(m_png);
    }
    PngDecoder(const PngDecoder&) = delete;
    ~PngDecoder() { png_destroy_read_struct(&m_png, &m_info, nullptr); }

    Image Decode() {
        if (!m_info) throw std::bad_alloc();
        if (setjmp(png_jmpbuf(m_png))) throw std::runtime_error(m_failure);
        png_set_read_fn(m_png, this, &Take);
        // Texts and colour profiles are of no use here, and are packed: they could unpack to any size.
        png_set_keep_unknown_chunks(m_png, PNG_HANDLE_CHUNK_NEVER, nullptr, -1);
        png_read_info(m_png, m_info);
        m_image = EmptyImage(png_get_image_width(m_png, m_info), png_get_image_height(m_png, m_info));

        png_set_expand(m_png);
        png_set_strip_16(m_png);
        png_set_gray_to_rgb(m_png);
        png_set_add_alpha(m_png, 0xFF, PNG_FILLER_AFTER);
        int passes = png_set_interlace_handling(m_png);
        png_read_update_info(m_png, m_info);
        if (png_get_rowbytes(m_png, m_info) != size_t(m_image.width) * 4) png_error(m_png, "its colours are unknown");
        for (int pass = 0; pass < passes; ++pass)
            for (int y = m_image.height - 1; y >= 0; --y) png_read_row(m_png, m_image.At(0, y), nullptr);
        return std::move(m_image);
    }

private:
    static void Take(png_structp png, png_bytep to, size_t count) {
        std::span<const uint8_t>& rest = static_cast<PngDecoder*>(png_get_io_ptr(png))->m_rest;
        if (count > rest.size()) png_error(png, "it ends too early");
        std::copy_n(rest.begin(), count, to);
        rest = rest.subspan(count);
    }
    static void Fail(png_structp png, png_const_charp text) {
        static_cast<PngDecoder*>(png_get_error_ptr(png))->m_failure = text;
        png_longjmp(png, 1);
    }

    std::span<const uint8_t> m_rest;
    std::string m_failure;
    Image m_image;
    png_structp m_png = nullptr;
    png_infop m_info = nullptr;
};

class JpegDecoder {
public:
    explicit JpegDecoder(std::span<const uint8_t> bytes) : m_bytes(bytes) {
        m_jpeg.err = jpeg_std_error(&m_errors);
        m_jpeg.client_data = this;
        m_errors.error_exit = &Fail;
        m_errors.emit_message = &Warn;
        m_progress.progress_monitor = &CountScans;
    }
    JpegDecoder(const JpegDecoder&) = delete;
    ~JpegDecoder() { jpeg_destroy_decompress(&m_jpeg); }

    Image Decode() {
        if (setjmp(m_wayOut)) throw std::runtime_error(m_failure);
        jpeg_create_decompress(&m_jpeg);
        m_jpeg.progress = &m_progress;
        jpeg_mem_src(&m_jpeg, m_bytes.data(), m_bytes.size());
        jpeg_read_header(&m_jpeg, TRUE);
        m_image = EmptyImage(m_jpeg.image_width, m_jpeg.image_height);

        bool isForPrint = m_jpeg.num_components == 4;
        m_jpeg.out_color_space = isForPrint ? JCS_CMYK : JCS_EXT_RGBA;
        jpeg_start_decompress(&m_jpeg);
        for (int y = m_image.height - 1; y >= 0; --y) {
            JSAMPROW row = m_image.At(0, y);
            jpeg_read_scanlines(&m_jpeg, &row, 1);
        }
        if (isForPrint) TurnInksToLight();
        return std::move(m_image);
    }

private:
    // Files hold how much light each of the four inks lets through.
    void TurnInksToLight() {
        for (size_t i = 0; i < m_image.pixels.size(); i += 4) {
            uint8_t* pixel = &m_image.pixels[i];
            for (int channel = 0; channel < 3; ++channel) pixel[channel] = uint8_t(pixel[channel] * pixel[3] / 255);
            pixel[3] = 255;
        }
    }

    static JpegDecoder& Of(j_common_ptr jpeg) { return *static_cast<JpegDecoder*>(jpeg->client_data); }
    [[noreturn]] void GiveUp(const char* text) {
        m_failure = text;
        std::longjmp(m_wayOut, 1);
    }
    static void Fail(j_common_ptr jpeg) {
        char text[JMSG_LENGTH_MAX];
        jpeg->err->format_message(jpeg, text);
        Of(jpeg).GiveUp(text);
    }
    // Stray bytes do no harm, but the library would fill the rest of a file that was cut off with grey.
    static void Warn(j_common_ptr jpeg, int level) {
        if (level < 0 && jpeg->err->msg_code == JWRN_JPEG_EOF) Fail(jpeg);
    }
    // Each scan takes a few bytes in the file, and a walk over the whole picture.
    static void CountScans(j_common_ptr jpeg) {
        constexpr int MOST_SCANS = 100;
        if (Of(jpeg).m_jpeg.input_scan_number > MOST_SCANS) Of(jpeg).GiveUp("it has more scans than any picture");
    }

    std::span<const uint8_t> m_bytes;
    std::string m_failure;
    Image m_image;
    jpeg_decompress_struct m_jpeg{};
    jpeg_error_mgr m_errors{};
    jpeg_progress_mgr m_progress{};
    std::jmp_buf m_wayOut;
};

}  // namespace

Image ImageDecoding::Png(std::span<const uint8_t> bytes) {
    return PngDecoder(bytes).Decode();
}

Image ImageDecoding::Jpeg(std::span<const uint8_t> bytes) {
    return JpegDecoder(bytes).Decode();
}
