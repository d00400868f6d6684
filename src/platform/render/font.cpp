/*
 * Turns text into placed glyphs and glyphs into pixels. HarfBuzz shapes a text into glyph numbers
 * with offsets and advances in fractions of the font size; FreeType draws a glyph's outline when
 * the cache is first asked for it at some size and style. The fonts share one sheet of coverage
 * bytes, kept in memory and copied to a texture while there is a window. The sheet doubles up to
 * its largest size and then starts over under a new version, after which places taken from it
 * earlier no longer hold.
 */
#include "platform/render/font.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_OUTLINE_H
#include <hb-ot.h>
#include <hb.h>

#include "platform/device/files.h"
#include "platform/render/window.h"

struct Font::Face {
    // Both libraries read these bytes in place, so they must neither move nor change while the
    // face lives. The destructor's body runs before this member is freed, which keeps them valid
    // until both have let go.
    std::vector<uint8_t> file;
    FT_Face face = nullptr;
    hb_font_t* shaper = nullptr;
    hb_buffer_t* buffer = nullptr;
    float unitsPerSize = 1000;
    float pixelSize = 0;  // the one that is set

    // Also runs when the font's constructor throws; the HarfBuzz calls accept the null pointers
    // that are left then.
    ~Face() {
        hb_buffer_destroy(buffer);
        hb_font_destroy(shaper);
        if (face) FT_Done_Face(face);
    }
};

static FT_Library FontLibrary() {
    // If this throws, the static stays unset and the next font tries again. The library is never
    // shut down, so fonts held by statics can still close their faces at exit.
    static FT_Library library = [] {
        FT_Library made = nullptr;
        if (FT_Init_FreeType(&made)) throw std::runtime_error("the font library doesn't start");
        return made;
    }();
    return library;
}

Font::Font(std::string name, std::vector<uint8_t> file) : m_face(std::make_unique<Face>()), m_name(std::move(name)) {
    static uint16_t s_count = 0;
    // Fills the top 16 bits of a glyph's key in the cache. Unlike an address, it doesn't pass from
    // a font that is gone to the next one made.
    m_number = ++s_count;
    Face& own = *m_face;
    own.file = std::move(file);
    if (FT_New_Memory_Face(FontLibrary(), own.file.data(), FT_Long(own.file.size()), 0, &own.face) ||
        !FT_IS_SCALABLE(own.face))
        throw std::runtime_error(fmt::format("font \"{}\" is damaged", m_name));
    hb_blob_t* blob = hb_blob_create(reinterpret_cast<const char*>(own.file.data()), unsigned(own.file.size()),
                                     HB_MEMORY_MODE_READONLY, nullptr, nullptr);
    hb_face_t* face = hb_face_create(blob, 0);
    own.shaper = hb_font_create(face);
    // HarfBuzz scales a new font to its units per em, so advances, offsets and extents come in
    // these units: with 1000 of them an advance of 550 becomes 0.55.
    own.unitsPerSize = float(hb_face_get_upem(face));
    own.buffer = hb_buffer_create();
    // The shaper holds its own reference to the face, and the face one to the blob.
    hb_face_destroy(face);
    hb_blob_destroy(blob);
    FindLetters();
}

void Font::FindLetters() {
    hb_font_t* shaper = m_face->shaper;
    hb_set_t* letters = hb_set_create();
    hb_face_collect_unicodes(hb_font_get_face(shaper), letters);
    // Korean fonts draw a won sign in the backslash's place.
    auto shapeOf = [shaper](hb_codepoint_t letter) {
        hb_codepoint_t glyph = 0;
        hb_glyph_extents_t area{};
        // A letter that is missing leaves all zeros. If both are missing they compare equal, and
        // deleting an absent letter changes nothing.
        if (hb_font_get_nominal_glyph(shaper, letter, &glyph)) hb_font_get_glyph_extents(shaper, glyph, &area);
        return std::array{area.x_bearing, area.y_bearing, area.width, area.height};
    };
    constexpr hb_codepoint_t BACKSLASH = '\\', WON = 0x20A9;
    if (shapeOf(BACKSLASH) == shapeOf(WON)) hb_set_del(letters, BACKSLASH);
    // Starting from the invalid value yields the smallest letter first, then the others in rising
    // order. U+AC00 is 44032, so it sets bit 0 of word 688.
    for (hb_codepoint_t letter = HB_SET_VALUE_INVALID; hb_set_next(letters, &letter);) {
        if (letter / 64 >= m_letters.size()) m_letters.resize(letter / 64 + 1);
        m_letters[letter / 64] |= uint64_t(1) << (letter % 64);
    }
    hb_set_destroy(letters);
}

Font::~Font() = default;

struct DefaultFont {
    std::shared_ptr<Font> font;
    uint32_t version = 1;
};
static DefaultFont& TheDefaultFont() {
    static DefaultFont font;
    return font;
}

std::shared_ptr<Font> Font::Default() {
    auto& font = TheDefaultFont().font;
    // Loading the fallback here doesn't raise the version; only SetDefault does. After SetDefault
    // with null, the next call comes here again.
    if (!font) font = LoadAsset<Font>("NanumGothic");
    return font;
}

void Font::SetDefault(std::shared_ptr<Font> font) {
    TheDefaultFont().font = std::move(font);
    ++TheDefaultFont().version;
}

uint32_t Font::DefaultVersion() {
    return TheDefaultFont().version;
}

const Font& Font::Helper(size_t number) {
    static constexpr const char* NAMES[HELPERS] = {"NotoSans", "NanumGothic", "NotoSansThai", "NotoSansArabic",
                                                   "NotoEmoji"};
    static std::shared_ptr<Font> fonts[HELPERS];
    // The number must be below HELPERS. A helper is loaded when first asked for and then stays
    // until the program ends.
    std::shared_ptr<Font>& font = fonts[number];
    if (!font) font = LoadAsset<Font>(NAMES[number]);
    return *font;
}

bool Font::CanDraw(char32_t character) const {
    if (Has(character)) return true;
    // A character that no font has makes this load all the helpers.
    for (size_t i = 0; i < HELPERS; ++i)
        if (Helper(i).Has(character)) return true;
    return false;
}

void Font::Shape(std::u32string_view text, std::vector<ShapedGlyph>& glyphs) const {
    hb_buffer_t* buffer = m_face->buffer;
    hb_buffer_clear_contents(buffer);
    // A base letter and its accents get one common cluster, and cluster numbers run steadily in
    // one direction.
    hb_buffer_set_cluster_level(buffer, HB_BUFFER_CLUSTER_LEVEL_MONOTONE_GRAPHEMES);
    hb_buffer_add_utf32(buffer, reinterpret_cast<const uint32_t*>(text.data()), int(text.size()), 0, int(text.size()));
    // Script and direction are guessed once for the whole buffer, so a text should be a single run
    // of one script.
    hb_buffer_guess_segment_properties(buffer);
    hb_shape(m_face->shaper, buffer, nullptr, 0);
    unsigned count = 0;
    const hb_glyph_info_t* infos = hb_buffer_get_glyph_infos(buffer, &count);
    const hb_glyph_position_t* places = hb_buffer_get_glyph_positions(buffer, &count);
    float scale = 1 / m_face->unitsPerSize;
    size_t first = glyphs.size();
    for (unsigned i = 0; i < count; ++i) {
        // Only glyphs without an advance can be left out, so dropping one doesn't move the others.
        if (places[i].x_advance == 0 && StandsInAnotherLine(infos[i].codepoint, places[i].y_offset)) continue;
        glyphs.push_back({infos[i].codepoint,
                          infos[i].cluster,
                          {float(places[i].x_offset) * scale, float(places[i].y_offset) * scale},
                          float(places[i].x_advance) * scale});
    }
    // HarfBuzz returns such a run from left to right as seen, with falling clusters: 2, 1, 1, 0
    // becomes 0, 1, 1, 2. Glyphs that the caller had before this call aren't touched.
    if (hb_buffer_get_direction(buffer) == HB_DIRECTION_RTL)
        std::ranges::stable_sort(glyphs.begin() + ptrdiff_t(first), glyphs.end(), {}, &ShapedGlyph::cluster);
}

// Accents can be piled up without end.
bool Font::StandsInAnotherLine(uint32_t glyph, int raised) const {
    constexpr float HIGHEST = 1.2f, LOWEST = -0.45f;  // of the font size, from the base line
    hb_glyph_extents_t area{};
    if (!hb_font_get_glyph_extents(m_face->shaper, glyph, &area)) return false;
    // The height is negative, as extents run downwards. With 1000 units, a bearing of 700, a
    // height of -200 and a raise of 600 give a top of 1300, above the limit of 1200.
    float top = float(raised + area.y_bearing), bottom = top + float(area.height);
    return top > HIGHEST * m_face->unitsPerSize || bottom < LOWEST * m_face->unitsPerSize;
}

template <>
std::shared_ptr<Font> LoadAsset<Font>(const std::string& name) {
    if (std::shared_ptr<Font> font = NamedAssets<Font>::Find(name)) return font;
    std::optional<std::vector<uint8_t>> file = Files::ReadBytes(Files::BuiltinFolder() + "/fonts/" + name + ".ttf");
    if (!file) throw std::runtime_error(fmt::format("there is no font \"{}\"", name));
    auto font = std::make_shared<Font>(name, std::move(*file));
    NamedAssets<Font>::Add(name, font);
    return font;
}

namespace {

struct GlyphSheet {
    static constexpr int FIRST_SIZE = 512, LAST_SIZE = 4096;

    std::unordered_map<uint64_t, GlyphCache::Glyph> glyphs;
    // Kept, because a sheet that grows is sent to the device again.
    std::vector<uint8_t> pixels;
    int width = 0, height = 0;
    int x = 0, y = 0, row = 0;  // where the next glyph goes
    uint32_t version = 0;
    std::shared_ptr<Texture> texture;

    // A sheet that was in use keeps its size. Clearing the glyphs ends every reference that Get
    // has handed out.
    void Start() {
        ++version;
        glyphs.clear();
        if (!width) width = height = FIRST_SIZE;
        pixels.assign(size_t(width) * size_t(height), 0);
        // The patch of full coverage takes the first corner.
        for (int v = 0; v < 4; ++v) std::memset(&pixels[size_t(v) * size_t(width)], 255, 4);
        x = 5, y = 0, row = 5;
        SendAll();
    }
    void SendAll() {
        if (!texture || !texture->IsAlive()) return;
        texture->UpdateCoverage(pixels.data(), 0, 0, width, height);
    }
    void Grow() {
        // The width doubles first, then the height: 512 x 512, 1024 x 512, 1024 x 1024. Glyphs
        // keep their pixel places, so the version stays.
        int newWidth = width <= height ? width * 2 : width, newHeight = width <= height ? height : height * 2;
        std::vector<uint8_t> grown(size_t(newWidth) * size_t(newHeight), 0);
        for (int v = 0; v < height; ++v)
            std::memcpy(&grown[size_t(v) * size_t(newWidth)], &pixels[size_t(v) * size_t(width)], size_t(width));
        // To the right of what is there, rows begin anew; the old part stays as full as it is.
        if (newWidth > width)
            left = width, x = width, y = 0, row = 0;
        else
            left = 0, x = 0, y = height, row = 0;
        width = newWidth, height = newHeight;
        pixels.swap(grown);
        if (texture && texture->IsAlive()) texture->Grow(width, height);
        SendAll();
    }
    int left = 0;  // where rows begin

    // Room for a glyph with a free pixel on each side.
    glm::ivec2 Place(int w, int h) {
        for (;;) {
            // At width 512 with x at 500, a glyph 20 wide would need 521, so a new row begins
            // above the tallest glyph of this one.
            if (x + w + 1 > width) x = left, y += row, row = 0;
            if (x + w + 1 <= width && y + h + 1 <= height) break;
            // The loop ends only when the glyph fits, so it must be smaller than an empty sheet of
            // the last size.
            if (width >= LAST_SIZE && height >= LAST_SIZE) {
                left = 0;
                Start();
            } else {
                Grow();
            }
        }
        glm::ivec2 place(x, y);
        x += w + 1;
        row = std::max(row, h + 1);
        return place;
    }
};

GlyphSheet& TheSheet() {
    static GlyphSheet sheet;
    if (!sheet.width) sheet.Start();
    return sheet;
}

}  // namespace

float GlyphCache::PixelSize(float wanted) {
    // Beyond this a glyph is drawn enlarged: a few huge letters would fill the texture.
    return std::clamp(std::round(wanted * 4) / 4, 1.f, 160.f);
}

const GlyphCache::Glyph& GlyphCache::Get(const Font& font, uint32_t number, float pixelSize, uint8_t style) {
    GlyphSheet& sheet = TheSheet();
    // From the top: 16 bits of font, 8 of style, 16 of size in quarters, 24 of glyph. Size 13.25
    // is stored as 53, and 13.3 would be too, so sizes should come from PixelSize.
    uint64_t key = uint64_t(font.m_number) << 48 | uint64_t(style) << 40 | uint64_t(pixelSize * 4) << 24 | number;
    auto found = sheet.glyphs.find(key);
    if (found != sheet.glyphs.end()) return found->second;

    Font::Face& own = *font.m_face;
    if (own.pixelSize != pixelSize) {
        // Sizes are in 64ths of a point, and at 72 dots per inch a point is a pixel: 13.25 becomes
        // 848.
        FT_Set_Char_Size(own.face, 0, FT_F26Dot6(pixelSize * 64), 72, 72);
        own.pixelSize = pixelSize;
    }
    Glyph glyph{};
    if (!FT_Load_Glyph(own.face, number, FT_LOAD_NO_BITMAP | FT_LOAD_TARGET_LIGHT | FT_LOAD_FORCE_AUTOHINT)) {
        FT_Outline& outline = own.face->glyph->outline;
        if (style & Font::BOLD) FT_Outline_Embolden(&outline, FT_Pos(pixelSize * 64 / 20));
        if (style & Font::ITALIC) {
            // In 16.16 fixed point, 0x3600 is about 0.21: a point 100 above the base line moves 21
            // to the right.
            FT_Matrix lean{0x10000, 0x3600, 0, 0x10000};
            FT_Outline_Transform(&outline, &lean);
        }
        FT_Render_Glyph(own.face->glyph, FT_RENDER_MODE_NORMAL);
        const FT_Bitmap& bitmap = own.face->glyph->bitmap;
        int width = int(bitmap.width), height = int(bitmap.rows);
        if (width && height) {
            // This may grow the sheet or start it afresh, so its width and pixels are read only
            // afterwards.
            glm::ivec2 place = sheet.Place(width, height);
            std::vector<uint8_t> rows(size_t(width) * size_t(height));
            // Bitmaps come from the top.
            for (int v = 0; v < height; ++v) {
                uint8_t* row = &rows[size_t(v) * size_t(width)];
                std::memcpy(row, bitmap.buffer + (height - 1 - v) * bitmap.pitch, size_t(width));
                std::memcpy(&sheet.pixels[size_t(place.y + v) * size_t(sheet.width) + size_t(place.x)], row,
                            size_t(width));
            }
            if (sheet.texture && sheet.texture->IsAlive())
                sheet.texture->UpdateCoverage(rows.data(), place.x, place.y, width, height);
            glyph = {float(place.x),
                     float(place.y),
                     float(width),
                     float(height),
                     float(own.face->glyph->bitmap_left),
                     float(own.face->glyph->bitmap_top)};
        }
    }
    // Stored after Place, which may empty the map. A glyph that fails to load is stored as empty
    // too and isn't tried again.
    return sheet.glyphs[key] = glyph;
}

Rect GlyphCache::SolidPatch() {
    // It lies inside the 4 x 4 patch with 1.5 pixels to spare, so smoothed sampling still reads
    // full coverage.
    return {1.5f, 1.5f, 1, 1};
}

const std::shared_ptr<Texture>& GlyphCache::Picture() {
    GlyphSheet& sheet = TheSheet();
    if (!Window::Current()) {
        // Only the texture goes; the pixels in memory fill the next one, and glyph places stay
        // valid.
        sheet.texture = nullptr;
    } else if (!sheet.texture || !sheet.texture->IsAlive()) {
        sheet.texture = std::make_shared<Texture>("glyphs", sheet.width, sheet.height, Texture::Kind::Coverage);
        sheet.SendAll();
    }
    return sheet.texture;
}

uint32_t GlyphCache::Version() {
    return TheSheet().version;
}
