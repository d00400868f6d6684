/*
 * Checks text lookup, number formatting and word filtering against small tables that the fixture
 * writes straight into the static members of BinaryDataReader. Those tables outlive a test, so the
 * fixture fills them before it and empties them after it, and clears the engine at both ends.
 * Lookups and filters go through TextManager, while the format cases call FillText directly with
 * one fixed list of arguments.
 */
#include <gtest/gtest.h>

#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "data/tables/binary_data_reader.h"
#include "platform/scene/frame_loop.h"

class TextsTest : public testing::Test {
protected:
    TextsTest() {
        Engine::Clear();
        BinaryDataReader::dicTextTable = {{1, "{0}/{1}"}, {2, "40"}, {3, "soon"}, {4, "{0:n0} of {1}, {2} {{!}}"}};
        BinaryDataReader::listAbusiveLang = {"bad", "so so", ""};
        BinaryDataReader::listAbusiveName = {"운영자"};
    }
    ~TextsTest() override {
        Engine::Clear();
        BinaryDataReader::dicTextTable.clear();
        BinaryDataReader::listAbusiveLang.clear();
        BinaryDataReader::listAbusiveName.clear();
    }
};

TEST_F(TextsTest, TextsAreFoundByIdAndFilled) {
    EXPECT_EQ(TextManager::GetText(1), "{0}/{1}");
    EXPECT_EQ(TextManager::GetText(1, 3, 5), "3/5");
    // What is filled in isn't scanned again, so the {0} inside the name survives. {2} has no
    // argument and stays as written, and doubled braces become single ones.
    EXPECT_EQ(TextManager::GetText(4, 1234567, "Mina {0}"), "1,234,567 of Mina {0}, {2} {!}");
    EXPECT_EQ(TextManager::GetText(1, "[b]Mi", "na]"), "［b]Mi/na]") << "names hold no marks";
    EXPECT_EQ(TextManager::GetText(9), "텍스트오류");
    EXPECT_EQ(TextManager::GetText(9, 3), "텍스트오류");
    EXPECT_EQ(TextManager::GetNumber(2), 40);
    // A text that is no number and an id without a text both give the smallest int, which keeps
    // them apart from a real 0.
    EXPECT_EQ(TextManager::GetNumber(3), std::numeric_limits<int>::min());
    EXPECT_EQ(TextManager::GetNumber(9), std::numeric_limits<int>::min());
}

TEST_F(TextsTest, ThoseWithNumbersOfOurOwnNeedNoServer) {
    EXPECT_EQ(TextManager::GetText(TextEnum::QuestBook_LimitTime_Day, 3), "3 days");
    EXPECT_GT(TextManager::GetNumber(TextEnum::MARKET_REGIST_OVER), 0);
    BinaryDataReader::dicTextTable[int(TextEnum::MARKET_REGIST_OVER)] = "7";
    EXPECT_EQ(TextManager::GetNumber(TextEnum::MARKET_REGIST_OVER), 7) << "the server's comes first";
}

TEST_F(TextsTest, NumbersFollowTheFormatInTheText) {
    // The arguments below are {0} = 1234.5, {1} = 7, {2} = 0, {3} = -7, {4} = a text, {5} = 1 and
    // {6} = "1". A text ignores a number format, a placeholder that can't be read or has no
    // argument stays as it is, and "day|days" takes its first form for 1, even when that comes as
    // a text.
    const std::pair<const char*, const char*> cases[] = {
        {"{0}", "1234.5"},
        {"{0:n0}", "1,234"},
        {"{0:N2}", "1,234.50"},
        {"{0:F2}", "1234.50"},
        {"{0:#,##0}", "1,234"},
        {"{0:0.0}", "1234.5"},
        {"{0:#,0.##}", "1,234.5"},
        {"{1:00}", "07"},
        {"{1:D3}", "007"},
        {"{2:#,###}", ""},
        {"{2:#,0}", "0"},
        {"{3:D2}", "-07"},
        {"{1:n0}|{4:n0}", "7|as it is"},
        {"{0", "{0"},
        {"{x}", "{x}"},
        {"{7}", "{7}"},
        {"{5} {5:day|days}, {1} {1:day|days}, {2} {2:day|days}", "1 day, 7 days, 0 days"},
        {"{6:day|days}", "day"},
    };
    for (const auto& [text, expected] : cases)
        EXPECT_EQ(FillText(text, 1234.5, 7, 0, -7, "as it is", 1, "1"), expected) << text;
}

TEST_F(TextsTest, ForbiddenWordsAreFoundBetweenOthersAndSpaces) {
    for (const char* text : {"bad", "b a d", "xbadx", "ba bad"}) EXPECT_TRUE(TextManager::CheckFiltering(text)) << text;
    // Spaces in what is written are skipped but a hyphen is not, and case counts. The listed "so
    // so" with its space is therefore never met, the empty entry matches nothing, and the last
    // word stands in the list for names, which this check doesn't read.
    for (const char* text : {"", "BAD", "ba", "b-a-d", "so so", "운영자"})
        EXPECT_FALSE(TextManager::CheckFiltering(text)) << text;
    EXPECT_TRUE(TextManager::CheckCreate("새 운영 자"));
    // A control character is refused in a name even without a forbidden word.
    EXPECT_TRUE(TextManager::CheckCreate("a\x1d"));
    EXPECT_FALSE(TextManager::CheckCreate("bad"));
}

TEST_F(TextsTest, WhatPlayersWriteOpensNoMarkup) {
    // Replacing the opening bracket by its full-width twin is enough to break a tag, so the
    // closing one stays.
    EXPECT_EQ(TextManager::CheckSpecialCharacter("[FF0000]red[-]"), "［FF0000]red［-]");
}
