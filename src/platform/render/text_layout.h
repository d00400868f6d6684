#pragma once

#include "platform/render/batch.h"
#include "platform/render/font.h"

enum class TextAlignment { Left, Center, Right, Justified };

struct TextStyle {
    std::shared_ptr<Font> font;
    float size = 20;  // a line's height, without its spacing
    uint8_t style = Font::REGULAR;
    glm::vec2 spacing{0, 0};  // after each character, and after each line
    TextAlignment alignment = TextAlignment::Left;
    // Marks in the text itself:
    //   [rrggbb] or [rrggbbaa] colour, until [-]; within [c] ... [/c] it isn't mixed with the label's own colour
    //   [b] bold, [i] italic, [u] underlined, [s] struck through, [sub] and [sup] small and low or high, until [/b] ...
    //   [url=target] ... [/url] a link
    // Any other bracket is text.
    bool hasMarkup = true;
};

// Lengths in units; 0 means no limit.
struct TextLimits {
    float width = 0;  // longer lines are broken
    float height = 0;
    int lines = 0;
    bool breaksAnywhere = false;  // each line is filled to its end, also within a word
};

// What a laid out text looks like, besides where its characters are.
struct TextLook {
    Color color;
    bool hasGradient = false;  // from each line's top to its bottom
    Color gradientTop, gradientBottom{0.7f, 0.7f, 0.7f, 1};
    enum class Effect { None, Shadow, Outline, Outline8 } effect = Effect::None;
    Color effectColor{0, 0, 0, 1};
    glm::vec2 effectDistance{1, 1};
};

// A text broken into lines, with every character's place. Its space begins at the upper left corner of the first line;
// y runs upward, so the lines lie below 0. Places in the text are byte offsets, those of characters.
class TextLayout {
public:
    void Set(const std::string& text, const TextStyle& style, const TextLimits& limits);

    glm::vec2 Size() const { return m_size; }  // the longest line; all lines with their spacing
    int LineCount() const { return int(m_lines.size()); }
    bool FitsAll() const { return m_fitsAll; }  // false: lines were left out, or something is wider than allowed
    size_t VisibleEnd() const;                  // the first byte that was left out
    size_t LineEnd(int line) const;             // the first byte after its characters

    // Adds its quads, with the first line's upper left corner at `origin`. `width` is what lines are aligned in, and
    // `unitsPerPixel` how large a pixel of the screen is.
    void Draw(QuadList& quads, glm::vec2 origin, float width, float unitsPerPixel, const TextLook& look) const;

    // The character under or nearest to a point; past a line's middle of a character it is the next one.
    size_t OffsetAt(glm::vec2 point, float width) const;
    // The character one line further down (or up) below (above) the one at `offset`.
    size_t OffsetBeside(size_t offset, bool isDown, float width) const;
    // The target of the link under a point; empty when there is none.
    std::string LinkAt(glm::vec2 point, float width) const;
    // A caret of the line's height before the character at `offset`, without width.
    Rect Caret(size_t offset, float width) const;
    // The areas, one a line, of the characters from `from` up to `to`.
    std::vector<Rect> Selection(size_t from, size_t to, float width) const;

private:
    struct Look {  // of a stretch of text, from its marks
        uint32_t color = ~0u;
        uint8_t style = 0;
        bool isUnderlined = false, isStruck = false, ignoresTint = false;
        int8_t shift = 0;  // 1 above, -1 below the line, both smaller
        int16_t link = -1;
        bool operator==(const Look&) const = default;
    };
    struct Character {
        char32_t code;
        uint32_t offset;  // in the text
        uint16_t look;
        bool mayBreak = false;  // a line may begin here
        float advance = 0;      // in units; 0 for what joins the character before
        float x = 0;            // in its line, from the line's left end
    };
    struct Glyph {
        uint16_t number;
        uint16_t font;  // 0 is the text's own, the others are its helpers
        uint32_t character;
        glm::vec2 offset;  // from the character's place, in units
    };
    struct Line {
        uint32_t first, last;  // characters, without the last
        uint32_t firstGlyph, lastGlyph;
        float width;
        float stretch;  // added to each blank of a justified line
    };

    void Read(const std::string& text, const TextStyle& style);
    void Shape();
    const Font& FontOf(size_t number) const { return number ? Font::Helper(number - 1) : *m_style.font; }
    void FindFonts(std::u32string_view run);
    void PlaceInLine(uint32_t first, uint32_t last);
    void FindBreaks();
    void Wrap(const TextLimits& limits);
    float LineHeight() const { return m_style.size + m_style.spacing.y; }
    float LineStart(const Line& line, float width) const;
    size_t LineAt(size_t offset) const;
    uint32_t NearestCharacter(const Line& line, float x) const;
    size_t OffsetOf(uint32_t character) const {
        return character < m_characters.size() ? m_characters[character].offset : m_textSize;
    }

    TextStyle m_style;
    size_t m_textSize = 0;
    std::vector<Character> m_characters;
    std::vector<Look> m_looks;
    std::vector<std::string> m_links;
    std::vector<Glyph> m_glyphs;
    std::vector<Line> m_lines;
    glm::vec2 m_size{0, 0};
    bool m_fitsAll = true;
    bool m_runsBothWays = false;
};
