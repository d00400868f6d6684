/*
 * Turns UTF-8 text, with tags in brackets if wanted, into placed glyphs and lines, draws them as
 * quads and answers questions about carets, selections and links. Set runs Read, Shape and Wrap in
 * this order, each building on what the one before left: characters with their looks, then glyphs
 * and advances, then lines. Characters stay in reading order and remember their byte offset in the
 * source, which is how points and offsets are matched. The y axis runs up, so lines lie at ever
 * lower y below the origin. Some working buffers are static and shared by all layouts, so two
 * threads must not call Set at the same time.
 */
#include "platform/render/text_layout.h"

#include <thai/thwbrk.h>

namespace {

// Where letters stand in a line, as fractions of the font size: capitals and Korean syllables are then centred in it.
constexpr float BASE_LINE = 0.86f;
// At font size 20 a raised letter is 13 units in size and stands 7.6 above the base line, a
// lowered one 2.4 below it.
constexpr float SMALL = 0.65f, RAISED = 0.38f, LOWERED = -0.12f;  // for [sup] and [sub]

// Decodes one UTF-8 character and moves `at` behind it. A malformed sequence gives U+FFFD and
// moves by a single byte, so reading recovers at the next good one.
char32_t ReadCharacter(const std::string& text, size_t& at) {
    // Zero past the end is no continuation byte, so a sequence cut off by the end counts as
    // malformed.
    auto byte = [&](size_t i) { return i < text.size() ? uint8_t(text[i]) : uint8_t(0); };
    uint8_t first = byte(at);
    int more = first < 0x80 ? 0 : first >= 0xF0 && first < 0xF8 ? 3 : first >= 0xE0 ? 2 : first >= 0xC2 ? 1 : -1;
    if (first >= 0xF8) more = -1;
    // The mask keeps the payload of the first byte: 5 bits with one byte to follow, 4 with two, 3
    // with three. E2 82 AC starts with 2, becomes 0x82 and then 0x20AC.
    char32_t code = more <= 0 ? first : first & (0x3F >> more);
    for (int i = 1; i <= more; ++i) {
        if ((byte(at + size_t(i)) & 0xC0) != 0x80) more = -1;
        code = code << 6 | (byte(at + size_t(i)) & 0x3F);
    }
    // Setting `more` to -1 also ends the loop above, so every kind of bad sequence arrives here.
    if (more < 0 || code > 0x10FFFF) {
        ++at;
        return 0xFFFD;
    }
    at += size_t(more) + 1;
    return code;
}

// Takes RRGGBB or RRGGBBAA in either case; without the last pair the colour is opaque. Anything
// else gives nothing, and the tag is then tried as another kind.
std::optional<uint32_t> ReadHexColor(std::string_view digits) {
    if (digits.size() != 6 && digits.size() != 8) return std::nullopt;
    uint32_t value = 0;
    for (char c : digits) {
        int digit = c >= '0' && c <= '9' ? c - '0' : (c | 32) >= 'a' && (c | 32) <= 'f' ? (c | 32) - 'a' + 10 : -1;
        if (digit < 0) return std::nullopt;
        value = value << 4 | uint32_t(digit);
    }
    if (digits.size() == 6) value = value << 8 | 255;
    // Red has to be in the lowest byte, as Multiply expects: "ff8000" is 0xFF8000FF here and
    // leaves as 0xFF0080FF.
    return __builtin_bswap32(value);
}

bool IsThai(char32_t c) {
    return c >= 0x0E00 && c < 0x0E80;
}
// Scripts whose lines may break between any two characters.
bool IsEastern(char32_t c) {
    return (c >= 0x1100 && c < 0x1200) || (c >= 0x2E80 && c < 0xD7B0) || (c >= 0xF900 && c < 0xFB00) ||
           (c >= 0xFF00 && c < 0xFFEF) || (c >= 0x20000 && c < 0x40000);
}
bool IsDigit(char32_t c) {
    // The two later ranges are the Arabic digits. They lie inside the range that RunsToTheLeft
    // tests, which is why it excludes digits.
    return (c >= '0' && c <= '9') || (c >= 0x0660 && c < 0x066A) || (c >= 0x06F0 && c < 0x06FA);
}
// As in "1,234", "12:30" and "1/2", which are one number each.
bool JoinsDigits(char32_t c) {
    return c == ',' || c == '.' || c == ':' || c == '/';
}
// Of Hebrew and Arabic. Their numbers run to the right.
bool RunsToTheLeft(char32_t c) {
    bool isOfThem = (c >= 0x0590 && c < 0x0900) || (c >= 0xFB1D && c < 0xFE00) || (c >= 0xFE70 && c < 0xFEFF);
    return isOfThem && !IsDigit(c);
}
// Blanks, digits and ASCII punctuation run neither way by these two tests, so PlaceInLine lets
// them go with the words around them.
bool RunsToTheRight(char32_t c) {
    bool isLetter = (c | 32) >= 'a' && (c | 32) <= 'z';
    return isLetter || (((c >= 0xC0 && c < 0x2000) || c >= 0x2E80) && !RunsToTheLeft(c) && !IsDigit(c));
}

bool IsAccent(char32_t c) {
    return (c >= 0x0300 && c < 0x0370) || (c >= 0x1AB0 && c < 0x1B00) || (c >= 0x1DC0 && c < 0x1E00) ||
           (c >= 0x20D0 && c < 0x2100);
}
bool IsLatin(char32_t c) {
    return c < 0x0250 || (c >= 0x0300 && c < 0x0370) || (c >= 0x1E00 && c < 0x1F00);
}
// Joiners, marks of direction, and what asks for a coloured or a plain emoji.
bool IsInvisible(char32_t c) {
    return (c >= 0x200B && c < 0x2010) || (c >= 0x202A && c < 0x202F) || (c >= 0x2060 && c < 0x2070) ||
           (c >= 0xFE00 && c < 0xFE10) || c == 0xFEFF;
}
// Invisible characters count as known to any font, so a joiner can't force a change of font.
bool HasAll(const Font& font, std::u32string_view text) {
    return std::ranges::all_of(text, [&](char32_t c) { return font.Has(c) || IsInvisible(c); });
}

bool MayNotBeginALine(char32_t c) {
    return std::u32string_view(U",.!?:;)]}>'\"%~…、。，．！？：；）］｝〕〉》」』】ー").find(c) !=
           std::u32string_view::npos;
}
bool MayNotEndALine(char32_t c) {
    return std::u32string_view(U"([{<（［｛〔〈《「『【").find(c) != std::u32string_view::npos;
}

// Opening the list is tried once, on first use; the result, null or not, is kept from then on.
ThBrk* ThaiWords() {
    static ThBrk* words = th_brk_new(nullptr);  // none without its word list: lines then break between syllables
    return words;
}

uint32_t Multiply(uint32_t a, const Color& b) {
    auto part = [&](int shift, float factor) {
        return uint32_t(float(a >> shift & 255) * std::clamp(factor, 0.f, 1.f) + 0.5f) << shift;
    };
    return part(0, b.r) | part(8, b.g) | part(16, b.b) | part(24, b.a);
}

}  // namespace

// Starts afresh each time, even when only the limits differ. The text itself isn't kept, only its
// length and the offsets into it, so the caller must use later answers with the same text. At
// least one line exists afterwards, which the query methods count on.
void TextLayout::Set(const std::string& text, const TextStyle& style, const TextLimits& limits) {
    m_style = style;
    if (!m_style.font) m_style.font = Font::Default();
    m_textSize = text.size();
    m_runsBothWays = false;
    m_characters.clear();
    m_looks.clear();
    m_links.clear();
    m_glyphs.clear();
    m_lines.clear();
    Read(text, style);
    Shape();
    Wrap(limits);
}

// Every character stores the index of the look in force when it was read. The first look is added
// before any character, so that index is valid from the start.
void TextLayout::Read(const std::string& text, const TextStyle& style) {
    Look look{.style = style.style};
    std::vector<uint32_t> colors;
    m_looks.push_back(look);
    bool wantsTrueColors = false;
    // Applies one tag, given without its brackets. False means it isn't a known tag, and the
    // caller then keeps the bracket as ordinary text.
    auto mark = [&](std::string_view tag) {
        Look before = look;
        if (tag == "-") {
            // Colours nest: in "[ff0000]a[00ff00]b[-]c" the c is red again. A closing tag with no
            // colour open is swallowed without effect.
            if (!colors.empty()) colors.pop_back();
            look.color = colors.empty() ? ~0u : colors.back();
        } else if (auto color = ReadHexColor(tag)) {
            colors.push_back(*color);
            look.color = *color;
        } else if (tag.starts_with("url=")) {
            // The index the link is about to get in the next line.
            look.link = int16_t(m_links.size());
            m_links.emplace_back(tag.substr(4));
        } else {
            bool isOn = !tag.starts_with("/");
            if (!isOn) tag.remove_prefix(1);
            auto style = [&](uint8_t bit) { look.style = uint8_t(isOn ? look.style | bit : look.style & ~bit); };
            if (tag == "b")
                style(Font::BOLD);
            else if (tag == "i")
                style(Font::ITALIC);
            else if (tag == "u")
                look.isUnderlined = isOn;
            else if (tag == "s")
                look.isStruck = isOn;
            else if (tag == "c")
                wantsTrueColors = isOn;
            else if (tag == "sub")
                look.shift = isOn ? -1 : 0;
            else if (tag == "sup")
                look.shift = isOn ? 1 : 0;
            else if (tag == "url" && !isOn)
                look.link = -1;
            else
                return false;
        }
        // True colours need an open colour; text without one still takes the tint.
        look.ignoresTint = wantsTrueColors && !colors.empty();
        // A tag that changes nothing, such as a second [b], adds no look. Shape and Draw group
        // characters by these, so fewer looks mean longer stretches.
        if (!(look == before)) m_looks.push_back(look);
        return true;
    };

    for (size_t at = 0, end = 0; at < text.size();) {
        if (style.hasMarkup && text[at] == '[') {
            // The closing bracket found once serves until reading has passed it; if there is none,
            // no further search is made. In "[x [b]" the first bracket fails as a tag and stays
            // text, and the second uses the same end and turns on bold.
            if (end <= at) end = text.find(']', at);  // not again for each of many brackets
            if (end != text.npos && mark(std::string_view(text).substr(at + 1, end - at - 1))) {
                at = end + 1;
                continue;
            }
        }
        // Counts bytes of the source with its tags, so carets and selections fit the text as it
        // was given.
        uint32_t offset = uint32_t(at);
        char32_t code = ReadCharacter(text, at);
        // Dropping it makes "\r\n" a single line break.
        if (code == '\r') continue;
        if (code == '\t') code = ' ';
        if (RunsToTheLeft(code)) m_runsBothWays = true;
        m_characters.push_back({code, offset, uint16_t(m_looks.size() - 1)});
    }
}

static std::vector<uint8_t> s_fonts;  // of a run's characters

// One font for the whole run if there is one, so that a line of one script looks and measures as it always does. Else
// each letter has the first font that knows it.
void TextLayout::FindFonts(std::u32string_view run) {
    // Numbers for FontOf, in the order in which fonts are tried. The loop below covers 0 to 3, so
    // Arabic and emoji are reached only letter by letter.
    constexpr uint8_t OWN = 0, LATIN = 1, ARABIC = 4, EMOJI = 5;
    // Not those of Arabic, whose words are shaped apart from others, and of emoji with their wide blanks.
    for (uint8_t font = OWN; font < ARABIC; ++font)
        if (HasAll(FontOf(font), run)) return s_fonts.assign(run.size(), font);

    const Font& own = FontOf(OWN);
    // A word with an accent that only one font has is written in that font, and so are those beside it.
    bool isLatin = std::ranges::any_of(run, [&](char32_t c) { return IsLatin(c) && c != '\\' && !own.Has(c); });
    // Finds a font for a letter together with its accents. When none has them all it returns
    // `otherwise`: the style's own font for a new letter, the font used so far for an accent.
    auto find = [&](std::u32string_view letter, uint8_t otherwise) {
        if (isLatin && HasAll(FontOf(LATIN), letter)) return LATIN;
        for (uint8_t font = OWN; font <= EMOJI; ++font)
            if (HasAll(FontOf(font), letter)) return font;
        return otherwise;
    };
    s_fonts.clear();
    size_t letter = 0;  // what accents and joiners belong to
    for (size_t i = 0; i < run.size(); ++i) {
        // An accent at the very start has nothing to belong to and is treated as a letter.
        bool isPart = i > 0 && (IsAccent(run[i]) || IsInvisible(run[i]));
        if (!isPart) letter = i;
        bool isKnown = isPart && HasAll(FontOf(s_fonts.back()), run.substr(i, 1));
        uint8_t before = isPart ? s_fonts.back() : OWN;
        // If the letter's font lacks the accent, a font is sought that has both.
        s_fonts.push_back(isKnown ? before : find(run.substr(letter, i + 1 - letter), before));
        // The whole letter moves to the font just chosen. Otherwise an accent would be shaped
        // apart from its letter and couldn't be placed on it.
        if (isPart) std::fill(s_fonts.begin() + ptrdiff_t(letter), s_fonts.end(), s_fonts.back());
    }
}

// Cuts the text into runs without line breaks or changes of size, and each run into pieces of one
// font. Each piece is shaped as a whole, so that its letters can join. Glyphs are stored with
// offsets from their character, which lets PlaceInLine move characters later without touching
// glyphs.
void TextLayout::Shape() {
    static std::u32string run;
    static std::vector<Font::ShapedGlyph> shaped;
    for (size_t first = 0; first < m_characters.size();) {
        if (m_characters[first].code == '\n') {
            ++first;
            continue;
        }
        // Colours and underlines don't keep letters from joining; a change of size does.
        int8_t shift = m_looks[m_characters[first].look].shift;
        // The first character matches its own shift, so each run takes at least one and the loop
        // moves on.
        size_t last = first;
        run.clear();
        while (last < m_characters.size() && m_characters[last].code != '\n' &&
               m_looks[m_characters[last].look].shift == shift)
            run += m_characters[last++].code;
        FindFonts(run);
        float size = m_style.size * (shift ? SMALL : 1);
        for (size_t from = 0, to = 0; from < run.size(); from = to) {
            uint8_t font = s_fonts[from];
            while (to < run.size() && s_fonts[to] == font) ++to;
            shaped.clear();
            FontOf(font).Shape(std::u32string_view(run).substr(from, to - from), shaped);
            for (const Font::ShapedGlyph& glyph : shaped) {
                // The cluster counts from the start of the piece: with a run at 10, a piece at 3
                // and cluster 2 this is character 15.
                uint32_t number = uint32_t(first + from) + glyph.cluster;
                Character& character = m_characters[number];
                m_glyphs.push_back(
                    {uint16_t(glyph.glyph), font, number, glm::vec2(character.advance, 0) + glyph.offset * size});
                // Several glyphs of one character follow each other and add up here. Characters
                // merged into another's glyph get nothing, and a width of zero later means that no
                // line may break before them.
                character.advance += glyph.advance * size;
            }
        }
        for (size_t i = first; i < last; ++i) {
            Character& character = m_characters[i];
            // Accents and merged letters get no spacing, or gaps would open inside what is seen as
            // one letter.
            if (character.advance <= 0) continue;
            character.advance += m_style.spacing.x;
            // Bold letters take a little more room: one unit at size 24.
            if (m_looks[character.look].style & Font::BOLD) character.advance += size / 24;
        }
        first = last;
    }
}

// From left to right, but for words of scripts that run to the left: these stand in reverse, and so do the blanks and
// numbers between them.
void TextLayout::PlaceInLine(uint32_t first, uint32_t last) {
    float x = 0;
    auto place = [&](uint32_t i) {
        m_characters[i].x = x;
        x += m_characters[i].advance;
    };
    for (uint32_t i = first; i < last;) {
        // Texts without such scripts skip everything below.
        if (!m_runsBothWays || !RunsToTheLeft(m_characters[i].code)) {
            place(i++);
            continue;
        }
        uint32_t end = i + 1;
        // The stretch reaches to the last letter that runs to the left before one that runs to the
        // right. Blanks and numbers after that letter stay outside and are placed normally.
        for (uint32_t k = end; k < last && !RunsToTheRight(m_characters[k].code); ++k)
            if (RunsToTheLeft(m_characters[k].code)) end = k + 1;
        auto isDigit = [&](uint32_t k) { return k > i && k < end && IsDigit(m_characters[k].code); };
        // A comma or colon belongs to a number only between two digits. The first character of the
        // stretch is a letter, so looking one back stays inside it.
        auto isInNumber = [&](uint32_t k) {
            return isDigit(k) || (JoinsDigits(m_characters[k].code) && isDigit(k - 1) && isDigit(k + 1));
        };
        // Goes through the stretch from its end, but puts each number down as one block in reading
        // order. With letters A and B, "A 12 B" is placed as B, blank, 1, 2, blank, A.
        for (uint32_t k = end; k > i;) {
            uint32_t from = k;  // of a number, or of one letter
            while (from > i && isInNumber(from - 1)) --from;
            if (from == k) --from;
            for (uint32_t part = from; part < k; ++part) place(part);
            k = from;
        }
        i = end;
    }
}

// Marks characters that a new line may begin with. Wrap calls it only once a line turns out too
// long, and then measures that line again.
void TextLayout::FindBreaks() {
    for (size_t i = 1; i < m_characters.size(); ++i) {
        Character& next = m_characters[i];
        char32_t before = m_characters[i - 1].code, after = next.code;
        // No break inside a joined letter or before its accent. None before a blank either, so
        // blanks stay at the end of the upper line, where Wrap leaves them out of its width.
        if (next.advance <= 0 || after == ' ') continue;
        // The order matters: after a blank a line may begin even with punctuation, while the next
        // rule holds back breaks between eastern characters. A hyphen allows a break only after
        // something above '9' in code, so "well-known" can part but "3-4" and " -5" can't.
        if (before == ' ')
            next.mayBreak = true;
        else if (MayNotBeginALine(after) || MayNotEndALine(before))
            continue;
        else if (IsEastern(before) || IsEastern(after))
            next.mayBreak = true;
        else if (before == '-' && i > 1 && m_characters[i - 2].code > '9')
            next.mayBreak = true;
    }
    // Thai is written without blanks: its words are found by a list.
    static std::vector<thwchar_t> words;
    static std::vector<int> places;
    for (size_t first = 0; first < m_characters.size(); ++first) {
        if (!IsThai(m_characters[first].code)) continue;
        words.clear();
        size_t last = first;
        while (last < m_characters.size() && IsThai(m_characters[last].code))
            words.push_back(thwchar_t(m_characters[last++].code));
        // The library reads up to a zero.
        words.push_back(0);
        places.resize(words.size());
        int count = ThaiWords() ? th_brk_wc_find_breaks(ThaiWords(), words.data(), places.data(), places.size()) : 0;
        for (int i = 0; i < count; ++i) {
            // Places count from the start of this Thai stretch: 5 in a stretch that begins at 12
            // is character 17.
            size_t place = first + size_t(places[size_t(i)]);
            if (place < last && m_characters[place].advance > 0) m_characters[place].mayBreak = true;
        }
        // The loop's own step then skips one more, which is known not to be Thai.
        first = last;
    }
}

// Fills lines one after the other and records whether everything fitted. Limits of zero or less
// mean no limit.
void TextLayout::Wrap(const TextLimits& limits) {
    m_size = {0, 0};
    m_fitsAll = true;
    // Of the two limits the smaller counts, but one line is kept however low the height. With a
    // line height of 24 and spacing 4, a height of 68 gives 72.01 / 24, so 3 lines; the small
    // addition guards against rounding.
    size_t mostLines = limits.lines > 0 ? size_t(limits.lines) : std::numeric_limits<size_t>::max();
    if (limits.height > 0)
        // The last line needs no spacing below it.
        mostLines =
            std::min(mostLines, size_t(std::max((limits.height + m_style.spacing.y + 0.01f) / LineHeight(), 1.f)));
    // The slack lets a text fit into exactly the width that was measured for it.
    float most = limits.width > 0 ? limits.width + 0.01f : std::numeric_limits<float>::max();

    bool hasBreaks = false;
    // Moves on through all glyphs as lines are added, so lines must be ended in order. It also
    // relies on the glyphs of earlier characters coming first.
    uint32_t glyph = 0;
    // Adds a line of the characters from `first` up to but not including `last`. `isBroken` tells
    // that the paragraph goes on in the next line.
    auto end = [&](uint32_t first, uint32_t last, bool isBroken) {
        // Blanks at a line's end don't count in its width.
        uint32_t shown = last;
        if (isBroken)
            while (shown > first && m_characters[shown - 1].code == ' ') --shown;
        PlaceInLine(first, last);
        float width = 0;
        int blanks = 0;
        for (uint32_t i = first; i < shown; ++i) {
            width += m_characters[i].advance;
            if (m_characters[i].code == ' ') ++blanks;
        }
        uint32_t firstGlyph = glyph;
        while (glyph < m_glyphs.size() && m_glyphs[glyph].character < last) ++glyph;
        // Shares the free room among the blanks: a width of 88 in 100 with 3 blanks gives 4 each.
        // The last line of a paragraph isn't broken and keeps its natural width.
        float stretch = m_style.alignment == TextAlignment::Justified && isBroken && blanks && limits.width > 0
                            ? std::max(limits.width - width, 0.f) / float(blanks)
                            : 0;
        m_lines.push_back({first, last, firstGlyph, glyph, width, stretch});
        m_size.x = std::max(m_size.x, width);
    };

    uint32_t count = uint32_t(m_characters.size()), first = 0;
    for (;;) {
        bool isLast = m_lines.size() + 1 >= mostLines;
        // While `lastBreak` equals `first`, no place to break has been found in this line.
        uint32_t i = first, lastBreak = first;
        float width = 0;
        while (i < count && m_characters[i].code != '\n') {
            const Character& character = m_characters[i];
            // Blanks may run past the limit. The first character is taken whatever its width, so
            // each line moves forward and the loop ends.
            if (character.code != ' ' && width + character.advance > most && i > first) break;
            width += character.advance;
            ++i;
            if (i < count && hasBreaks && m_characters[i].mayBreak) lastBreak = i;
        }
        if (i == count || m_characters[i].code == '\n') {
            // A single character can be too wide for the limit without ever causing a break, so it
            // is noticed here.
            if (width > most && i - first == 1) m_fitsAll = false;
            end(first, i, false);
            if (i == count) break;
            // The line break belongs to neither line. A text that ends with one gets an empty line
            // after it, and an empty text has one empty line.
            first = i + 1;
            if (isLast) {
                m_fitsAll = false;
                break;
            }
            continue;
        }
        if (!hasBreaks) {
            // Most texts fit and never need to know where they could be broken.
            hasBreaks = true;
            FindBreaks();
            // `first` is unchanged, so the same line is measured again, now with its breaks known.
            continue;
        }
        if (isLast) {
            // Nothing follows, so the line is filled to its end.
            m_fitsAll = false;
            end(first, i, false);
            break;
        }
        if (m_characters[i].mayBreak) lastBreak = i;
        // Cuts right before the character that didn't fit, even inside a word.
        if (limits.breaksAnywhere) {
            lastBreak = i;
        } else if (lastBreak == first) {
            // One word that is too long for a line.
            m_fitsAll = false;
            lastBreak = i;
        }
        end(first, lastBreak, true);
        first = lastBreak;
    }
    // An empty text has a line for the caret but takes no height.
    if (count) m_size.y = float(m_lines.size()) * LineHeight();
}

// The source offset where the shown text stops; limits can cut it before the text's end.
size_t TextLayout::VisibleEnd() const {
    return OffsetOf(m_lines.back().last);
}

size_t TextLayout::LineEnd(int line) const {
    // A line number out of range throws, a negative one too, since it becomes a huge size.
    return OffsetOf(m_lines.at(size_t(line)).last);
}

// A centred line wider than the area starts below zero and sticks out equally on both sides.
// Justified lines start at 0, as their blanks fill the room.
float TextLayout::LineStart(const Line& line, float width) const {
    switch (m_style.alignment) {
        case TextAlignment::Center:
            return (width - line.width) / 2;
        case TextAlignment::Right:
            return width - line.width;
        default:
            return 0;
    }
}

// Places the text with its top left at `origin` and appends quads, the effect first so that the
// letters cover it.
void TextLayout::Draw(QuadList& quads, glm::vec2 origin, float width, float unitsPerPixel, const TextLook& look) const {
    auto snap = [&](float value) { return std::round(value / unitsPerPixel) * unitsPerPixel; };

    // The whole text once, moved by `shift`; in one colour for what lies under it.
    auto pass = [&](glm::vec2 shift, const Color* only) {
        for (size_t number = 0; number < m_lines.size(); ++number) {
            const Line& line = m_lines[number];
            glm::vec2 start = origin + shift + glm::vec2(LineStart(line, width), -float(number) * LineHeight());
            float baseLine = start.y - m_style.size * BASE_LINE;
            float extra = 0;  // by blanks of a justified line
            uint32_t blanksUntil = line.first;

            auto add = [&](const Rect& area, const Rect& uv, const Look& mark) {
                // True colours ignore the tint but still take its alpha, so they fade along with
                // the rest.
                uint32_t color = only               ? PackColor(*only)
                                 : mark.ignoresTint ? Multiply(mark.color, {1, 1, 1, look.color.a})
                                                    : Multiply(mark.color, look.color);
                quads.Add(area, uv, color);
                if (only || !look.hasGradient) return;
                // The four corners just added are coloured again by their height in the line: at
                // size 20 a corner 5 below the line's top is a quarter of the way to the bottom
                // colour.
                QuadCorner* corners = &quads.corners[quads.corners.size() - 4];
                for (int i = 0; i < 4; ++i) {
                    float down = std::clamp((start.y - corners[i].position.y) / m_style.size, 0.f, 1.f);
                    corners[i].color = Multiply(corners[i].color, Mix(look.gradientTop, look.gradientBottom, down));
                }
            };

            for (uint32_t i = line.firstGlyph; i < line.lastGlyph; ++i) {
                const Glyph& glyph = m_glyphs[i];
                const Character& character = m_characters[glyph.character];
                const Look& mark = m_looks[character.look];
                // Each glyph moves right by the stretch of all blanks before it: with a stretch of
                // 4 the third word moves by 8. The count goes on from the last glyph, so a line is
                // walked only once.
                if (line.stretch > 0)
                    for (; blanksUntil < glyph.character; ++blanksUntil)
                        if (m_characters[blanksUntil].code == ' ') extra += line.stretch;
                float size = m_style.size * (mark.shift ? SMALL : 1);
                // The cache picks the size in pixels in which the glyph is drawn; `scale` turns
                // those pixels back into units.
                float pixels = GlyphCache::PixelSize(size / unitsPerPixel), scale = size / pixels;
                GlyphCache::Glyph shape = GlyphCache::Get(FontOf(glyph.font), glyph.number, pixels, mark.style);
                // Glyphs without a picture need no quad.
                if (shape.width <= 0) continue;
                float raise = mark.shift > 0 ? RAISED : mark.shift < 0 ? LOWERED : 0;
                // The shift is a share of the full font size, not of the smaller one. The result
                // is rounded only when one pixel of the picture covers about one on the screen,
                // within 2 percent.
                glm::vec2 pen =
                    glm::vec2(start.x + character.x + extra, baseLine + m_style.size * raise) + glyph.offset;
                // On whole pixels letters stay sharp.
                if (std::abs(scale - unitsPerPixel) < unitsPerPixel * 0.02f) pen = {snap(pen.x), snap(pen.y)};
                // Areas are given from their lower edge, and `top` is measured up from the pen: a
                // top of 14 and a height of 18 put that edge 4 pixels below the pen.
                add({pen.x + shape.left * scale, pen.y + (shape.top - shape.height) * scale, shape.width * scale,
                     shape.height * scale},
                    {shape.x, shape.y, shape.width, shape.height}, mark);
            }

            // Characters of one look share a single bar, so no seams show between letters.
            for (uint32_t i = line.first; i < line.last;) {
                uint16_t current = m_characters[i].look;
                const Look& mark = m_looks[current];
                uint32_t last = i;
                while (last < line.last && m_characters[last].look == current) ++last;
                if (mark.isUnderlined || mark.isStruck) {
                    float left = m_characters[i].x, right = last < line.last ? m_characters[last].x : line.width;
                    // At least one pixel, as rounding would make the line vanish in small text:
                    // size 6 with one unit per pixel gives 0.43, rounded to 0.
                    float thick = std::max(snap(m_style.size / 14), unitsPerPixel);
                    for (bool isStrike : {false, true}) {
                        if (!(isStrike ? mark.isStruck : mark.isUnderlined)) continue;
                        float y = snap(baseLine + m_style.size * (isStrike ? 0.28f : -0.14f));
                        add({start.x + left, y, right - left, thick}, GlyphCache::SolidPatch(), mark);
                    }
                }
                i = last;
            }
        }
    };

    if (look.effect != TextLook::Effect::None) {
        // The effect's alpha is multiplied by the text's, so both fade together.
        Color under = look.effectColor.WithAlpha(look.effectColor.a * look.color.a);
        glm::vec2 d = look.effectDistance;
        if (look.effect == TextLook::Effect::Shadow) {
            // A positive distance moves the shadow down, while y runs up.
            pass({d.x, -d.y}, &under);
        } else {
            // An outline is the text itself moved to the four corners, and for the finer kind to
            // the four sides too. With the text on top that draws everything 5 or 9 times.
            for (glm::vec2 corner : {glm::vec2(-1, -1), glm::vec2(-1, 1), glm::vec2(1, 1), glm::vec2(1, -1)})
                pass(corner * d, &under);
            if (look.effect == TextLook::Effect::Outline8)
                for (glm::vec2 side : {glm::vec2(-1, 0), glm::vec2(0, 1), glm::vec2(1, 0), glm::vec2(0, -1)})
                    pass(side * d, &under);
        }
    }
    pass({0, 0}, nullptr);
}

// An offset where a line begins belongs to that line, one at a line break to the line before it,
// and one past the end to the last line.
size_t TextLayout::LineAt(size_t offset) const {
    for (size_t i = 0; i + 1 < m_lines.size(); ++i)
        if (offset < OffsetOf(m_lines[i + 1].first)) return i;
    return m_lines.size() - 1;
}

// Gives the character before which a caret would go. For one at 30 with an advance of 10, x 34
// gives that character and 36 goes on to the next; past all of them it is the line's end.
uint32_t TextLayout::NearestCharacter(const Line& line, float x) const {
    for (uint32_t i = line.first; i < line.last; ++i) {
        const Character& character = m_characters[i];
        if (character.advance > 0 && x < character.x + character.advance / 2) return i;
    }
    return line.last;
}

size_t TextLayout::OffsetAt(glm::vec2 point, float width) const {
    // Points above or below the text count as on its first or last line. With a line height of 24,
    // y -50 is 2.08 and so the third line.
    size_t number = size_t(std::clamp(-point.y / LineHeight(), 0.f, float(m_lines.size() - 1)));
    const Line& line = m_lines[number];
    uint32_t nearest = NearestCharacter(line, point.x - LineStart(line, width));
    // The end of a broken line is where the next one begins: its last character stays on it.
    if (nearest == line.last && number + 1 < m_lines.size() && nearest > line.first &&
        line.last == m_lines[number + 1].first)
        --nearest;
    return OffsetOf(nearest);
}

// Moves a caret one line up or down and keeps its x as well as the letters there allow. Up from
// the first line leads to the text's start, down from the last to its end.
size_t TextLayout::OffsetBeside(size_t offset, bool isDown, float width) const {
    size_t number = LineAt(offset);
    if (!isDown && !number) return 0;
    if (isDown && number + 1 == m_lines.size()) return m_textSize;
    Rect caret = Caret(offset, width);
    // Aims at the middle of the caret's height, so that the step lands well inside the
    // neighbouring line.
    return OffsetAt({caret.x, caret.y + caret.height / 2 + (isDown ? -1.f : 1.f) * LineHeight()}, width);
}

// Unlike OffsetAt it doesn't reach for the nearest letter: a point outside the lines or beside
// their characters gives an empty string.
std::string TextLayout::LinkAt(glm::vec2 point, float width) const {
    float row = -point.y / LineHeight();
    if (row < 0 || row >= float(m_lines.size())) return {};
    const Line& line = m_lines[size_t(row)];
    float x = point.x - LineStart(line, width);
    for (uint32_t i = line.first; i < line.last; ++i) {
        const Character& character = m_characters[i];
        int link = m_looks[character.look].link;
        if (x >= character.x && x < character.x + character.advance)
            return link >= 0 ? m_links[size_t(link)] : std::string();
    }
    return {};
}

// Stands at the furthest right edge of the characters before the offset, or at the line's start if
// there are none. The area has no width, so whoever draws it chooses one.
Rect TextLayout::Caret(size_t offset, float width) const {
    size_t number = LineAt(offset);
    const Line& line = m_lines[number];
    float x = 0;
    for (uint32_t i = line.first; i < line.last && m_characters[i].offset < offset; ++i)
        x = std::max(x, m_characters[i].x + m_characters[i].advance);
    return {LineStart(line, width) + x, -float(number) * LineHeight() - m_style.size, 0, m_style.size};
}

// Gives one area per line touched, and the two ends may come in either order. Lines without a
// selected character, such as empty ones, give none.
std::vector<Rect> TextLayout::Selection(size_t from, size_t to, float width) const {
    std::vector<Rect> areas;
    if (from > to) std::swap(from, to);
    for (size_t i = 0; i < m_lines.size(); ++i) {
        const Line& line = m_lines[i];
        // Cuts the selection to this line: 3 to 9 over lines of 0 to 6 and 6 to 12 becomes 3 to 6
        // and 6 to 9.
        size_t first = std::max(from, OffsetOf(line.first)), last = std::min(to, OffsetOf(line.last));
        if (first >= last) continue;
        // Begins with the edges swapped, so that the characters found pull them apart. Looking for
        // the outermost edges is needed where words run to the left and the first character isn't
        // the leftmost.
        float left = line.width, right = 0;
        for (uint32_t k = line.first; k < line.last; ++k) {
            const Character& character = m_characters[k];
            if (character.offset < first || character.offset >= last) continue;
            left = std::min(left, character.x);
            right = std::max(right, character.x + character.advance);
        }
        areas.push_back(
            {LineStart(line, width) + left, -float(i) * LineHeight() - m_style.size, right - left, m_style.size});
    }
    return areas;
}
