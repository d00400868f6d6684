/*
 * Checks how text and numbers are read, written, compared and cut, independent of the device's
 * language. Reading gives nothing instead of a wrong number when a text does not fit the type.
 * Text is kept in UTF-8 but counted in UTF-16 units, so characters outside the basic plane count
 * twice, and broken input turns into replacement characters.
 */
#include "platform/device/culture.h"

#include <gtest/gtest.h>

TEST(Culture, ReadsNumbersAsTheTablesWriteThem) {
    struct {
        std::string_view text;
        std::optional<int32_t> whole;
        std::optional<float> real;
    } cases[] = {
        {"12", 12, 12.f},
        {" +7\t", 7, 7.f},
        {"-2147483648", -2147483647 - 1, -2147483648.f},
        {"2147483648", std::nullopt, 2147483648.f},
        {"1,234.5", std::nullopt, 1234.5f},
        {".5", std::nullopt, .5f},
        {"-1.5E+2", std::nullopt, -150.f},
        {"", std::nullopt, std::nullopt},
        {"-", std::nullopt, std::nullopt},
        {"--1", std::nullopt, std::nullopt},
        {"12a", std::nullopt, std::nullopt},
        {"1 2", std::nullopt, std::nullopt},
        {"0x10", std::nullopt, std::nullopt},
        {"inf", std::nullopt, std::nullopt},
        {"1e39", std::nullopt, std::nullopt},
    };
    // Each text is read both ways. Commas and exponents are for real numbers only, 2147483648 is
    // one too many for an int, and 1e39 is beyond the range of a float.
    for (const auto& item : cases) {
        EXPECT_EQ(Culture::ParseInt(item.text), item.whole) << item.text;
        EXPECT_EQ(Culture::ParseFloat(item.text), item.real) << item.text;
    }
    EXPECT_EQ(Culture::ParseUInt("4294967295"), 4294967295u);
    // A minus sign is accepted for an unsigned number as long as the value is zero.
    EXPECT_EQ(Culture::ParseUInt("-0"), 0u);
    EXPECT_EQ(Culture::ParseUInt("-1"), std::nullopt);
    EXPECT_EQ(Culture::ParseByte("256"), std::nullopt);
    EXPECT_EQ(Culture::ParseLong("-9223372036854775808"), std::numeric_limits<int64_t>::min());
    EXPECT_EQ(Culture::ParseULong("18446744073709551615"), std::numeric_limits<uint64_t>::max());
    EXPECT_EQ(Culture::ParseBool(" TRUE "), true);
    EXPECT_EQ(Culture::ParseBool("1"), std::nullopt);
}

TEST(Culture, WritesNumbersForPeople) {
    EXPECT_EQ(Culture::ToString(0.1f + 0.2f), "0.3");
    // Negative zero loses its sign.
    EXPECT_EQ(Culture::ToString(-0.0f), "0");
    // A double is written with at most 15 significant digits.
    EXPECT_EQ(Culture::ToString(1073741824 / 1073700000.0), "1.00003895315265");
    EXPECT_EQ(Culture::Grouped(int64_t(-123456)), "-123,456");
    EXPECT_EQ(Culture::Grouped(int64_t(999)), "999");
    // The second argument is the number of decimals, so .891 becomes .89.
    EXPECT_EQ(Culture::Grouped(1234567.891, 2), "1,234,567.89");
}

TEST(Culture, LetterCaseAndOrderOfAllScripts) {
    EXPECT_EQ(Culture::ToLower("ÀB-무Ж"), "àb-무ж");
    EXPECT_EQ(Culture::ToUpper("àb무ж"), "ÀB무Ж");
    EXPECT_TRUE(Culture::ContainsIgnoreCase("My SONG", "song"));
    std::vector<std::string> titles{"나", "b", "B2", "가", "a", "A", "10", "~x", "B"};
    std::stable_sort(titles.begin(), titles.end(), [](auto& a, auto& b) { return Culture::Compare(a, b) < 0; });
    // Signs come first, then digits, Latin and Korean letters. Case decides only between letters
    // that are otherwise the same: "A" stands before "b", and "B" before "B2".
    EXPECT_EQ(titles, (std::vector<std::string>{"~x", "10", "a", "A", "b", "B", "B2", "가", "나"}));
}

TEST(Text, CountsAndCutsInUtf16Units) {
    std::string text = "a가😀b";
    EXPECT_EQ(Text::ToUtf16(text), u"a가😀b");
    EXPECT_EQ(Text::FromUtf16(u"a가😀b"), text);
    // The emoji takes two units: 1 + 1 + 2 + 1 = 5.
    EXPECT_EQ(Text::Length(text), 5u);
    EXPECT_EQ(Text::Part(text, 1, 3), "가😀");
    // Two units from 1 would end inside the emoji, so its half is left out.
    EXPECT_EQ(Text::Part(text, 1, 2), "가");
    EXPECT_EQ(Text::Part(text, 4), "b");
    // A start beyond the end gives an empty text.
    EXPECT_EQ(Text::Part(text, 9), "");
}

TEST(Text, BrokenTextBecomesReplacementCharacters) {
    // Half an emoji is what a fixed field that was cut by length leaves on the wire.
    EXPECT_EQ(Text::FromUtf16(std::u16string{u'a', char16_t(0xD83D)}), "a\uFFFD");
    EXPECT_EQ(Text::FromUtf16(std::u16string{char16_t(0xDE00), u'a'}), "\uFFFDa");
    // Each broken byte becomes one replacement character, so three bad bytes give three. The cases
    // are a byte that cannot occur, an overlong form, an encoded surrogate, a value above the
    // highest code point, and a sequence that is cut short.
    for (std::string_view broken : {"\xFF", "\xC0\x80", "\xED\xA0\x80", "\xF5\x80\x80\x80", "\xE2\x82"})
        EXPECT_EQ(Text::ToUtf16(broken), std::u16string(broken.size(), u'\uFFFD'));
}

TEST(Text, Base64GivesNothingForWhatIsNone) {
    // The lengths 0 to 3 go through all forms of padding. Empty text comes back as an empty
    // string, not as nothing.
    for (std::string_view data : {"", "a", "ab", "abc", "홍길동"})
        EXPECT_EQ(Text::FromBase64(Text::ToBase64(data)), std::string(data));
    EXPECT_EQ(Text::ToBase64("ab"), "YWI=");
    // Missing padding is refused, and so is a character outside the alphabet.
    EXPECT_EQ(Text::FromBase64("YWI"), std::nullopt);
    EXPECT_EQ(Text::FromBase64("Y&I="), std::nullopt);
}
