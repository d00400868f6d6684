/*
 * Writes a line of text into an Image with FreeType. The glyphs are looked up once, measured, made
 * smaller if the line is too wide, then drawn one by one and blended over the picture. The
 * typeface is kept per thread because an FT_Face holds the current size and glyph, which two
 * writers would overwrite for each other.
 */
#include "packer/lettering.h"

#include <ft2build.h>
#include FT_FREETYPE_H

#include "platform/device/files.h"
#include "platform/device/text.h"
#include "platform/scene/entity.h"

namespace {

// One for each thread that writes.
struct Typeface {
    // FreeType reads from these bytes without copying them, so they have to live as long as the
    // face.
    std::vector<uint8_t> file;
    FT_Library library = nullptr;
    FT_Face face = nullptr;

    Typeface() {
        std::string path = Files::BuiltinFolder() + "/fonts/NanumGothic.ttf";
        file = Files::ReadBytes(path).value_or(std::vector<uint8_t>());
        if (FT_Init_FreeType(&library) || FT_New_Memory_Face(library, file.data(), FT_Long(file.size()), 0, &face))
            throw Error("can't read " + path);
    }
    ~Typeface() {
        // The face goes first, since FT_Done_FreeType also frees the faces that are left in the
        // library.
        FT_Done_Face(face);
        FT_Done_FreeType(library);
    }
};

}  // namespace

void WriteText(Image& picture, const std::string& text, glm::vec2 center, float size, const Color& color, float width) {
    thread_local Typeface typeface;
    FT_Face face = typeface.face;
    std::vector<uint32_t> glyphs;
    for (char32_t letter : Text::ToUtf32(text)) glyphs.push_back(FT_Get_Char_Index(face, letter));
    auto measure = [&] {
        // Sizes and advances are in 64ths: a size of 20 is passed as 1280, and at 72 dpi a point
        // is a pixel.
        FT_Set_Char_Size(face, 0, FT_F26Dot6(size * 64), 72, 72);
        float length = 0;
        for (uint32_t glyph : glyphs)
            if (!FT_Load_Glyph(face, glyph, FT_LOAD_NO_HINTING)) length += float(face->glyph->advance.x) / 64;
        return length;
    };
    float length = measure();
    if (length > width) {
        size *= width / length;
        // A line of 200 at size 40 with a width of 100 gets size 20. Measuring again also sets the
        // new size on the face, which the drawing below relies on.
        length = measure();
    }
    float x = center.x - length / 2, y = center.y - size * 0.35f;
    for (uint32_t glyph : glyphs) {
        if (FT_Load_Glyph(face, glyph, FT_LOAD_NO_HINTING | FT_LOAD_RENDER)) continue;
        const FT_GlyphSlot slot = face->glyph;
        for (int v = 0; v < int(slot->bitmap.rows); ++v)
            for (int u = 0; u < int(slot->bitmap.width); ++u) {
                // Bitmap rows run downward from bitmap_top above the baseline, while the picture's
                // rows run upward, so v is subtracted.
                int px = int(std::lround(x)) + slot->bitmap_left + u,
                    py = int(std::lround(y)) + slot->bitmap_top - 1 - v;
                if (px < 0 || py < 0 || px >= picture.width || py >= picture.height) continue;
                float cover = float(slot->bitmap.buffer[v * slot->bitmap.pitch + u]) / 255 * color.a;
                Color below = picture.Get(px, py);
                // Half cover over a pixel of alpha 0.5 gives 0.5 + 0.5 * 0.5 = 0.75, of which the
                // text's colour has two thirds.
                float alpha = cover + below.a * (1 - cover);
                if (alpha > 0) picture.Set(px, py, Mix(below, color, cover / alpha).WithAlpha(alpha));
            }
        x += float(slot->advance.x) / 64;
    }
}
