#pragma once

#include "platform/render/named_assets.h"
#include "platform/render/texture.h"

// A typeface. Texts are shaped once, in fractions of the font size, and drawn from one shared texture of glyphs at any
// size. Bold and italic are made from the one regular face.
class Font {
public:
    enum Style : uint8_t { REGULAR = 0, BOLD = 1, ITALIC = 2 };

    // Throws an error that names the font when its file is damaged.
    Font(std::string name, std::vector<uint8_t> file);
    ~Font();
    Font(const Font&) = delete;

    // What labels without a font of their own use; the language decides.
    static std::shared_ptr<Font> Default();
    static void SetDefault(std::shared_ptr<Font> font);
    static uint32_t DefaultVersion();  // changes with the default

    const std::string& Name() const { return m_name; }
    bool Has(char32_t character) const {
        return character < m_letters.size() * 64 && m_letters[character / 64] >> (character % 64) & 1;
    }

    // What else a text is drawn from where its own font lacks a letter: players write in their own script, whatever
    // the language is. The first one has the Latin letters with all their accents.
    static constexpr size_t HELPERS = 5;
    static const Font& Helper(size_t number);
    // Whether a text of this font shows the letter, by itself or with their help.
    bool CanDraw(char32_t character) const;

    struct ShapedGlyph {
        uint32_t glyph;
        uint32_t cluster;  // index of the first character that it belongs to
        glm::vec2 offset;
        float advance;
    };
    // In the order of the characters, also where these run from right to left.
    void Shape(std::u32string_view text, std::vector<ShapedGlyph>& glyphs) const;

private:
    friend class GlyphCache;
    struct Face;
    void FindLetters();
    bool StandsInAnotherLine(uint32_t glyph, int raised) const;

    std::unique_ptr<Face> m_face;
    std::vector<uint64_t> m_letters;  // a bit for each
    std::string m_name;
    uint16_t m_number;  // among all fonts ever made
};

ASSET(Font)

// The texture that all text is drawn from. It grows as texts need new glyphs; when it can't grow any more it starts
// afresh, and whoever drew from it draws again.
class GlyphCache {
public:
    struct Glyph {
        float x, y, width, height;  // on the texture, in pixels; width 0: nothing to draw, as for a space
        float left, top;            // from the pen's place on the base line to the upper left corner, in pixels
    };
    // Pixel sizes are kept in quarters; PixelSize gives the one that is really used.
    static float PixelSize(float wanted);
    static const Glyph& Get(const Font& font, uint32_t glyph, float pixelSize, uint8_t style);
    // A patch of full coverage, for lines below and through text.
    static Rect SolidPatch();

    static const std::shared_ptr<Texture>& Picture();  // none while there is no window
    static uint32_t Version();                         // changes when everything starts afresh
};
