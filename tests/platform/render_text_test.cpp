/*
 * Checks how text is cut into lines, measured, given fonts, ordered and hit by a point, with real
 * fonts but without drawing anything. Each test builds a TextStyle through TextStyleOf, gives it
 * to TextLayout::Set with a text and limits, and then asks that layout for sizes, offsets and
 * rectangles. Offsets are byte positions in the UTF-8 text, with its marks included. Points have y
 * at 0 on the top edge and negative below it, and the queries by point need the width of the box
 * as well. A further Set replaces the earlier text, so one layout can serve several checks.
 */
#include <gtest/gtest.h>

#include "platform/render/text_layout.h"

// Layout needs no window: widths come from the font alone.
namespace {

TextStyle TextStyleOf(float size, const char* font = "NanumGothic") {
    TextStyle style;
    style.font = LoadAsset<Font>(font);
    style.size = size;
    return style;
}

// The text as its lines, cut where the layout cuts it.
std::vector<std::string> LinesOf(const std::string& text, const TextStyle& style, const TextLimits& limits) {
    // The layout doesn't hand out its lines, so they are found by asking which offset lies at the
    // left end of each one.
    TextLayout layout;
    layout.Set(text, style, limits);
    std::vector<std::string> lines;
    // Without a limit, limits.width is smaller than the text, and the measured width serves as the
    // box. With a limit, the box is at least that wide.
    float width = std::max(limits.width, layout.Size().x);
    for (int i = 0; i < layout.LineCount(); ++i) {
        float y = -(style.size + style.spacing.y) * (float(i) + 0.5f);
        // An x of -1 lies left of the text, so the answer is the first offset of the line.
        size_t from = layout.OffsetAt({-1, y}, width);
        // A line ends where the next one begins. The last ends at VisibleEnd, so text that the
        // limits cut off isn't counted into it.
        size_t to = i + 1 < layout.LineCount() ? layout.OffsetAt({-1, y - style.size - style.spacing.y}, width)
                                               : layout.VisibleEnd();
        // The piece still holds the blank or line break at its end. These are stripped below,
        // which turns the middle line of "one\n\ntwo" into an empty string.
        std::string line = text.substr(from, to - from);
        while (!line.empty() && (line.back() == ' ' || line.back() == '\n')) line.pop_back();
        lines.push_back(line);
    }
    return lines;
}

}  // namespace

TEST(TextLayout, BreaksLinesWhereEachScriptAllowsIt) {
    struct Case {
        const char* font;
        const char* text;
        float width;
        std::vector<std::string> lines;
    };
    // A word without any place to break is cut between letters, as "unbreakable" is at 60. The
    // Korean box is 20 * 0.95 * 5 = 95 wide: the full stop may not begin a line, so the syllable
    // before it moves down with it.
    const Case cases[] = {
        {"NotoSans", "one two three", 95, {"one two", "three"}},
        {"NotoSans", "one\n\ntwo", 95, {"one", "", "two"}},
        {"NotoSans", "unbreakable", 60, {"unbre", "akabl", "e"}},
        // Korean breaks between syllables, but never before a full stop.
        {"NanumGothic", "가나다라마.바", 20 * 0.95f * 5, {"가나다라", "마.바"}},
        // Thai has no blanks between its words; the second one would have begun on the first line.
        {"NotoSansThai", "สวัสดีครับ", 70, {"สวัสดี", "ครับ"}},
    };
    for (const Case& c : cases)
        EXPECT_EQ(LinesOf(c.text, TextStyleOf(20, c.font), {.width = c.width}), c.lines) << c.text;
}

TEST(TextLayout, CountsLinesWithTheirSpacingAndLeavesOutWhatDoesntFit) {
    TextStyle style = TextStyleOf(30);
    // The spacing counts after each line, the last one too: 3 * (30 + 5) = 105.
    style.spacing.y = 5;
    TextLayout layout;
    layout.Set("a\nb\nc", style, {});
    EXPECT_FLOAT_EQ(layout.Size().y, 105);
    EXPECT_TRUE(layout.FitsAll());
    // Two lines need 30 + 5 + 30 = 65. Counting the spacing after the second would make 70 and
    // leave room for just one.
    layout.Set("a\nb\nc", style, {.height = 65});  // the spacing after the second line may stick out
    EXPECT_EQ(layout.LineCount(), 2);
    EXPECT_FALSE(layout.FitsAll());
    // Bytes 0 to 2 are "a", the line break and "b". The break after "b" is no longer part of what
    // is visible.
    EXPECT_EQ(layout.VisibleEnd(), 3u);
    layout.Set("a\nb\nc", style, {.lines = 1});
    EXPECT_EQ(layout.VisibleEnd(), 1u);
    // An empty text has no size, yet it still counts as one line, so code that loops over lines
    // gets one even here.
    layout.Set("", style, {});
    EXPECT_EQ(layout.Size(), glm::vec2(0, 0));
    EXPECT_EQ(layout.LineCount(), 1);
}

// Each letter as wide as in the font that has it: none is a box, and those around it stay as they were.
TEST(TextLayout, DrawsEachLetterFromAFontThatHasIt) {
    // No limits are given, so nothing wraps and the result is the natural width of the longest
    // line.
    auto width = [](const std::string& text, const char* font) {
        TextLayout layout;
        layout.Set(text, TextStyleOf(20, font), {});
        return layout.Size().x;
    };
    struct Stretch {
        const char *text, *font;
    };
    // Each stretch names the font it should be drawn from, although the whole line is asked for in
    // NanumGothic. The choice isn't made letter by letter: "Lv. 5" stays in NanumGothic beside
    // Thai, but comes from NotoSans in the line with "Nguyễn".
    const std::vector<Stretch> lines[] = {
        {{"Lv. 5  ", "NanumGothic"}, {"สมชาย", "NotoSansThai"}},
        {{"가나 ", "NanumGothic"}, {"😀👍🏽", "NotoEmoji"}, {" 5", "NanumGothic"}},
        {{"Lv. 5 ", "NotoSans"}, {"가나", "NanumGothic"}, {" Nguyễn", "NotoSans"}},
        {{"가", "NanumGothic"}, {"\\", "NotoSans"}, {"나", "NanumGothic"}},
        {{"Hi ", "NanumGothic"}, {"سلام", "NotoSansArabic"}},
        // As one script has always been: blanks too are of its font.
        {{"สวัสดี ครับ", "NotoSansThai"}},
        {{"Xin chào các bạn!", "NotoSans"}},
        {{"안녕 hello 5!", "NanumGothic"}},
    };
    for (const std::vector<Stretch>& line : lines) {
        std::string text;
        float expected = 0;
        for (const Stretch& stretch : line) {
            text += stretch.text;
            expected += width(stretch.text, stretch.font);
        }
        EXPECT_NEAR(width(text, "NanumGothic"), expected, 0.01f) << text;
        // A second line in Korean must not change the fonts of the first. The size is that of the
        // wider line, hence the maximum.
        EXPECT_NEAR(width(text + "\n가", "NanumGothic"), std::max(expected, width("가", "NanumGothic")), 0.01f) << text;
    }
}

TEST(TextLayout, ArabicRunsToTheLeftAndItsNumbersDont) {
    TextLayout layout;
    std::string text = "ab سلام 1,2 لك cd";
    layout.Set(text, TextStyleOf(20), {});
    float width = layout.Size().x;
    // Gives the left edge of a letter. The selection must cover the whole letter in bytes: one for
    // ASCII, two for the Arabic letters used here.
    auto placeOf = [&](const char* letter) {
        size_t at = text.find(letter);
        return layout.Selection(at, at + (uint8_t(*letter) < 0x80 ? 1 : 2), width).at(0).x;
    };
    // The order on screen from left to right. The Arabic part is mirrored as a whole, so its last
    // word comes first and ends, at the far left, with its last letter, while "1,2" inside it
    // keeps its own direction.
    std::vector<std::string> letters = {"a", "b", "ك", "1", ",", "2", "م", "س", "c", "d"};
    EXPECT_TRUE(
        std::ranges::is_sorted(letters, {}, [&](const std::string& letter) { return placeOf(letter.c_str()); }));
}

TEST(TextLayout, PiledUpAccentsStayInTheirLine) {
    std::u32string pile = U"e";
    // One letter and twenty combining accents make 21 characters, of which shaping may leave two
    // to four glyphs.
    for (int i = 0; i < 20; ++i) pile += U'\u0301';
    std::vector<Font::ShapedGlyph> glyphs;
    LoadAsset<Font>("NotoSans")->Shape(pile, glyphs);
    EXPECT_GT(glyphs.size(), 1u);  // an accent may stand on another
    EXPECT_LT(glyphs.size(), 5u);
}

TEST(TextLayout, MarksDontTakePlaceAndUnknownBracketsStay) {
    TextStyle style = TextStyleOf(20);
    // Changes the shared style before each layout, so the same text can be measured with marks
    // read and with marks taken as plain letters.
    auto width = [&](const char* text, bool hasMarkup = true) {
        style.hasMarkup = hasMarkup;
        TextLayout layout;
        layout.Set(text, style, {});
        return layout.Size().x;
    };
    // Colours, lines and links leave the width alone. Raised text is set smaller and bold text
    // wider, so those two are compared by less and greater.
    EXPECT_FLOAT_EQ(width("[ff0000]ab[-]"), width("ab"));
    EXPECT_FLOAT_EQ(width("[ff000080][u][s][c]ab[/c][/s][/u][-][-]"), width("ab"));
    EXPECT_FLOAT_EQ(width("[url=http://x]ab[/url]"), width("ab"));
    EXPECT_LT(width("[sup]ab[/sup]"), width("ab"));
    EXPECT_GT(width("[b]ab[/b]"), width("ab"));
    // None of these is a known mark: "[12]" is too short for a colour and "[ff00zz]" isn't
    // hexadecimal. They must be as wide as with markup switched off.
    for (const char* text : {"[Nick]", "[12]", "[ff00zz]", "[", "]["})
        EXPECT_FLOAT_EQ(width(text), width(text, false)) << text;
}

TEST(TextLayout, FindsCharactersLinksAndCarets) {
    TextLayout layout;
    std::string text = "가나 [url=Mina]미나[/url]\n끝";
    layout.Set(text, TextStyleOf(20), {});
    float width = layout.Size().x;
    // Byte 17: two syllables of three bytes, a blank and the ten bytes of "[url=Mina]". Offsets
    // count the mark although it takes no place on screen.
    size_t name = text.find("미");
    Rect caret = layout.Caret(name, width);
    EXPECT_GT(caret.x, 30);
    // At size 20 a y of -10 is the middle of the first line and -30 that of the second. Two units
    // to either side of the caret decide between the link and the blank before it.
    EXPECT_EQ(layout.OffsetAt({caret.x + 2, -10}, width), name);
    EXPECT_EQ(layout.LinkAt({caret.x + 2, -10}, width), "Mina");
    EXPECT_EQ(layout.LinkAt({caret.x - 2, -10}, width), "");
    EXPECT_EQ(layout.LinkAt({caret.x + 2, -30}, width), "");
    // Down to the shorter line and up again.
    EXPECT_EQ(layout.OffsetBeside(name, true, width), text.size());
    // The second line begins at the left edge, so going up from there leads to offset 0. Going up
    // from the first line stays where it is.
    EXPECT_EQ(layout.OffsetBeside(text.find("끝"), false, width), 0u);
    EXPECT_EQ(layout.OffsetBeside(0, false, width), 0u);

    // One rectangle for each line touched. The first runs from the caret to the end of the wider
    // line, the second begins at the left edge.
    std::vector<Rect> selection = layout.Selection(name, text.size(), width);
    ASSERT_EQ(selection.size(), 2u);
    EXPECT_FLOAT_EQ(selection[0].x, caret.x);
    EXPECT_FLOAT_EQ(selection[0].x + selection[0].width, width);
    EXPECT_FLOAT_EQ(selection[1].x, 0);
    EXPECT_TRUE(layout.Selection(3, 3, width).empty());
}

TEST(TextLayout, TakesDamagedTextAndFonts) {
    TextLayout layout;
    // A byte that UTF-8 never uses, a three-byte letter cut short and a link mark that never
    // closes. A width of 1 is less than any letter needs, so the lines must still advance by at
    // least one character each.
    layout.Set("a\xFF\xE3\x81 [url=\xC0", TextStyleOf(20), {.width = 1});
    EXPECT_GT(layout.LineCount(), 3);
    try {
        Font("broken.ttf", std::vector<uint8_t>(1000, 7));
        FAIL() << "noise was taken for a font";
    } catch (const std::exception& error) {
        // The error has to name the file, since the bytes alone don't tell which font was bad.
        EXPECT_NE(std::string(error.what()).find("broken.ttf"), std::string::npos);
    }
}
