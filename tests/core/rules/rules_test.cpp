/*
 * Checks the plain rules that need no running game: what each mode allows, how numbers, times and
 * sizes are written, curves and shuffles, conversions, prices, room options and files. Most cases
 * are rows of input and expected answer, chosen on both sides of a limit. Some functions read
 * static tables, so their tests fill the tables first and clear them at the end. Tests that store
 * settings or files make a temporary folder first.
 */
#include <gmock/gmock-matchers.h>
#include <gtest/gtest.h>

#include "app/app_records.h"
#include "app/server_info.h"
#include "core/rules/custom_function_files.h"
#include "core/rules/custom_function_items.h"
#include "core/rules/custom_function_looks.h"
#include "core/rules/custom_function_math.h"
#include "core/rules/custom_function_modes.h"
#include "core/rules/custom_function_songs.h"
#include "core/rules/custom_function_texts.h"
#include "core/rules/enum_ext.h"
#include "core/rules/game_mode.h"
#include "core/rules/helper.h"
#include "core/texts/text_enum.h"
#include "data/catalogue/item_records.h"
#include "data/tables/binary_data_reader.h"
#include "platform/device/settings.h"
#include "platform/scene/frame_loop.h"
#include "platform/scene/scene.h"
#include "room/custom_function_rooms.h"
#include "room/start/line_ups.h"
#include "support/temp_folder.h"

using namespace CustomFunction;
using enum GAMEMODE;

TEST(ModeRulesTest, EachModeHasItsOwn) {
    // One row holds the expected answers of all the mode functions, in the order in which the loop
    // below asks for them.
    struct Case {
        GAMEMODE mode;
        GAMEMODE_TYPE type;
        bool isBubble;
        int sendType;
        GAMEMODE_TEAM team;
        bool isRotation, isNormal, isEnterable, endsInLobby, isRecorded;
    };
    using Type = GAMEMODE_TYPE;
    using Team = GAMEMODE_TEAM;
    // Numbers cast to a mode, such as 4 and -5, are answered just as NONE is and raise no error.
    // isBubble is false just where the type is CLASSIC, so it is true for quizzes and for modes
    // without a type as well.
    const Case cases[] = {
        {NONE, Type::NONE, true, 1, Team::NONE, false, true, true, false, false},
        {GAMEMODE(4), Type::NONE, true, 1, Team::NONE, false, true, true, false, false},
        {GAMEMODE(-5), Type::NONE, true, 1, Team::NONE, false, true, true, false, false},
        {INDIVIDUAL_CLASSIC, Type::CLASSIC, false, 1, Team::INDIVIDUAL, false, true, true, false, true},
        {TALKROOM, Type::CLASSIC, false, 1, Team::NONE, false, false, true, false, false},
        {ROTATION_SMTB_BUBBLE, Type::BUBBLE, true, 0, Team::TRIPLE, true, false, false, true, false},
        {ZOMBIE_BUBBLE, Type::BUBBLE, true, 1, Team::INDIVIDUAL, true, false, false, true, true},
        {QUIZ_SURVIVAL, Type::NONE, true, 1, Team::NONE, false, true, true, false, false},
        {RANK_INDIVIDUAL_CLASSIC, Type::CLASSIC, false, 1, Team::INDIVIDUAL, false, false, true, true, true},
        {EXPLORER_CLASSIC, Type::CLASSIC, false, 1, Team::TEAM, false, true, true, false, false},
        {QUIZ_YUT_BEAT, Type::QUIZ, true, 1, Team::FREE_TEAM, true, false, false, true, false},
        {TEAM_NPC_CLASSIC2, Type::CLASSIC, false, 0, Team::TEAM, false, true, true, false, false},
        {QVE_VERSUS_AI, Type::BUBBLE, true, 1, Team::NONE, false, true, true, false, false},
    };
    for (const Case& c : cases) {
        // Names the mode in the output of a failed check, which otherwise would not tell the row.
        SCOPED_TRACE(EnumName(c.mode));
        EXPECT_EQ(GetModeType(c.mode), c.type);
        EXPECT_EQ(IsBubbleMode(c.mode), c.isBubble);
        EXPECT_EQ(GetModeSendType(c.mode), c.sendType);
        EXPECT_EQ(GetModeTeam(c.mode), c.team);
        EXPECT_EQ(IsRotationMode(c.mode), c.isRotation);
        EXPECT_EQ(IsNormalRoom(c.mode), c.isNormal);
        EXPECT_EQ(IsEnterableMode(c.mode), c.isEnterable);
        EXPECT_EQ(IsGotoLobbyGameMode(c.mode), c.endsInLobby);
        EXPECT_EQ(IsRegistableRecord(c.mode), c.isRecorded);
    }
    EXPECT_TRUE(IsQuizSubMenu(QUIZ_YUT_GOLD));
    // QUIZ_SURVIVAL belongs to the quiz menu although GetModeType gives NONE for it, so neither
    // answer can be derived from the other.
    EXPECT_TRUE(IsQuizSubMenu(QUIZ_SURVIVAL));
}

TEST(ModeRulesTest, SongLevelsSuitTheModeAndItsPlayers) {
    // The columns are mode, average level, whether the mode has a range of its own, and the lowest
    // and highest song level. The average moves the range: 10 still gives 5 to 8 and 11 gives 5 to
    // 10. TEAM_CLASSIC has no range of its own, but 1 to 10 is filled in all the same.
    const std::tuple<GAMEMODE, int, bool, int, int> ranges[] = {{FROZEN_WORLD_BUBBLE, 11, true, 7, 10},
                                                                {FROZEN_WORLD_CLASSIC, 11, true, 5, 10},
                                                                {FROZEN_WORLD_CLASSIC, 10, true, 5, 8},
                                                                {FROZEN_WORLD_CLASSIC, 5, true, 1, 4},
                                                                {TEAM_CLASSIC, 5, false, 1, 10}};
    for (auto [mode, average, hasOwn, low, high] : ranges) {
        // Both start at 0, which is in none of the expected ranges, so a call that left them unset
        // would be noticed.
        int min = 0, max = 0;
        EXPECT_EQ(GetRandomMusicLevelRange(mode, average, min, max), hasOwn);
        EXPECT_EQ(std::pair(min, max), std::pair(low, high)) << EnumName(mode) << average;
    }
    // The draw is compared with summed chances, and a limit belongs to the lower step: for
    // MONSTER_CLASSIC 50 gives level 8 and 51 gives 9. Levels need not rise with the draw, as 15
    // gives 10. A mode without chances gives 0.
    const std::tuple<GAMEMODE, int, int> levels[] = {
        {MONSTER_CLASSIC, 10, 7}, {MONSTER_CLASSIC, 15, 10}, {MONSTER_CLASSIC, 50, 8}, {MONSTER_CLASSIC, 51, 9},
        {MONSTER_BUBBLE, 10, 8},  {MONSTER_BUBBLE, 50, 10},  {MONSTER_BUBBLE, 51, 9},  {FIGURE_CLASSIC, 20, 4},
        {FIGURE_CLASSIC, 21, 5},  {FIGURE_CLASSIC, 40, 6},   {FIGURE_CLASSIC, 100, 8}, {TEAM_CLASSIC, 50, 0}};
    for (auto [mode, draw, level] : levels)
        EXPECT_EQ(GetLevelByCumulativeProbability(draw, mode), level) << EnumName(mode) << draw;
}

TEST(ModeRulesTest, OnlyFairTeamsStart) {
    // Teams are fair if at least two have players and those have equally many; the third may be
    // empty.
    for (auto [a, b, c] : {std::tuple(1, 1, 0), {2, 0, 2}, {0, 3, 3}, {1, 1, 1}, {2, 2, 2}, {0, 2, 2}})
        EXPECT_TRUE(MakeFreeTeamStart(0, a, b, c)) << a << b << c;
    // 3-3-3 and 4-4-0 are even and still refused. The line-ups accepted above have six players at
    // most.
    for (auto [a, b, c] : {std::tuple(3, 3, 3), {2, 1, 0}, {1, 0, 0}, {0, 0, 0}, {4, 4, 0}, {2, 2, 1}, {1, 1, 2}})
        EXPECT_FALSE(MakeFreeTeamStart(0, a, b, c)) << a << b << c;

    struct Slot {
        bool m_Empty;
    } slots[] = {{false}, {true}, {true}, {false}, {true}};
    std::vector<Slot*> row{&slots[0], &slots[1], &slots[2], &slots[3], &slots[4]};
    // With false the empty slots come back, from the last to the first; with true the taken ones,
    // from the first to the last. The caller's choice of a slot depends on this order.
    EXPECT_EQ(GetNPCSlotState<Slot>(row, false), (std::vector{&slots[4], &slots[2], &slots[1]}));
    EXPECT_EQ(GetNPCSlotState<Slot>(row, true), (std::vector{&slots[0], &slots[3]}));

    // The numbers lie at the edges of the special servers: 100 is the first of them and 1099 the
    // last, and both neighbours are Normal.
    for (auto [uid, type] : {std::pair(99u, ServerType::Normal),
                             {100u, ServerType::Novice},
                             {1099u, ServerType::Quiz},
                             {1100u, ServerType::Normal}})
        EXPECT_EQ(GetServerType(uid), type) << uid;
}

TEST(FormattingTest, NumbersAndListsAsText) {
    EXPECT_EQ(ConvertToStringWithComma(-1234567), "-1,234,567");
    EXPECT_EQ(ConvertToKillobyteStringWithComma(999'999), "999,999");
    // The last three digits are cut off and not rounded, or 1,234,567 would become 1,235K.
    EXPECT_EQ(ConvertToKillobyteStringWithComma(1'234'567), "1,234K");
    EXPECT_EQ(StringNumberToInteger("1,234"), 1234u);
    // The result is unsigned but stops at the largest signed value, and a negative text gives 0.
    EXPECT_EQ(StringNumberToInteger("3,000,000,000"), 2'147'483'647u);
    EXPECT_EQ(StringNumberToInteger("-5"), 0u);
    // The first value of a repeated key wins, so 1 keeps 5. Pairs with a value that is no number,
    // empty pairs and pairs without a colon are skipped, and the reading goes on behind them: 3:4
    // is still found.
    EXPECT_EQ(StringToDictionary("1:5,1:7,2:x,,3:4,9"), (OrderedMap<int, int>{{1, 5}, {3, 4}}));
    EXPECT_EQ(ChangeSpecial("a(and)b(SOI_L)c(SOI_R)"), "a&b<c>");
    const bool flags[] = {true, false, true};
    EXPECT_EQ(WriteBit(flags), 5);
    EXPECT_TRUE(ReadBit(0x80000000, 31));
    // Bit 32 lies outside the number. It must be answered before any shift, since shifting a
    // 32-bit value by 32 is undefined in C++.
    EXPECT_FALSE(ReadBit(~0u, 32));
    // Sizes are cut down to whole units: 1,048,575 is one byte short of a megabyte and reads
    // 1023KB. A size of 0 gives no text at all.
    for (auto [size, text] : {std::pair(0ull, ""),
                              {1023ull, "1023bytes"},
                              {1024ull, "1KB"},
                              {1048575ull, "1023KB"},
                              {1048576ull, "1MB"},
                              {1073700000ull, "1GB"}})
        EXPECT_EQ(GetFileSize(size), text);
    // The last letter decides: 1 for a Hangul syllable that ends in a consonant, 2 for one that
    // ends in a vowel, and 0 for other letters or an empty name.
    for (auto [name, type] : {std::pair("사랑", 1), {"미나", 2}, {"Mina", 0}, {"", 0}})
        EXPECT_EQ(GetLastWordType(name), type);
}

TEST(FormattingTest, TimeLimitsInTheirLargestUnit) {
    // Each text is filled with its own name, without the ten letters of "QuestBook_", so the
    // result tells which text was chosen and which number went into it. The loop relies on these
    // ids following each other.
    for (int id = int(TextEnum::QuestBook_LimitTime_Year); id <= int(TextEnum::QuestBook_LimitTime_YearToMinute); ++id)
        BinaryDataReader::dicTextTable[id] = EnumName(TextEnum(id)).substr(10) + " {0}";
    // The rows stand on both sides of a change of unit: 43,199 seconds are still 11 hours and
    // 43,200 are a day. Below 60, and for times already past, the text has no number, so its {0}
    // stays as it is.
    const std::pair<int, const char*> cases[] = {{16'070'401, "LimitTime_Year 1"},  {16'070'400, "LimitTime_Month 12"},
                                                 {43'200, "LimitTime_Day 1"},       {43'199, "LimitTime_Hour 11"},
                                                 {60, "LimitTime_Minute 1"},        {59, "Expiration_UnderMinute {0}"},
                                                 {-5, "Expiration_UnderMinute {0}"}};
    for (auto [seconds, text] : cases) EXPECT_EQ(ConvertDisplayLimit(seconds), text) << seconds;
    // For a date the text with minutes is used only if the minutes are not 0.
    EXPECT_EQ(ConvertDisplayLimit(DateTime(2024, 5, 1, 10)), "LimitTime_YearToHour 2024");
    EXPECT_EQ(ConvertDisplayLimit(DateTime(2024, 5, 1, 10, 1)), "LimitTime_YearToMinute 2024");
    // The end of a quest may be written in two ways, and both must lead to the same date.
    for (const char* end : {"2024-05-01 10:00:00", "2024/05/01-10:00:00:000"}) {
        QuestBookInfo book;
        book.TimeAttackOption = 2, book.TimeAttackValue = end;
        EXPECT_EQ(book.GetDescript(), "\n\nLimitTime_YearToHour 2024");
    }
    BinaryDataReader::dicTextTable.clear();
}

TEST(FormattingTest, EventDaysMayRunOverTheNewYear) {
    auto add = [](const char* start, const char* end, const char* name) {
        BinaryDataReader::listEventUIData.push_back(
            std::make_shared<EventUIData>(EventUIData{.starttime = start, .endtime = end, .tex_default = name}));
    };
    // The first two rows have dates that cannot be used, a day 32 and an empty start. They stand
    // in front so that the search must pass over them to reach the good ones.
    add("1232", "1232", "unused");
    add("", "0101", "unused");
    // The start is later in the year than the end, so the period runs over the new year: from 20
    // December to 10 January.
    add("1220", "0110", "winter");
    add("0701", "0701", "summer");
    auto on = [](DateTime day) {
        auto skin = GetEventDayUI(day);
        return skin ? skin->tex_default : "";
    };
    // The first and the last day count in full, so 10 January at 23:00 is still winter, while 19
    // December at 23:00 is not.
    for (DateTime day :
         {DateTime(2024, 1, 5), DateTime(2024, 1, 10, 23), DateTime(2024, 12, 25), DateTime(2024, 12, 20)})
        EXPECT_EQ(on(day), "winter") << day.ToString();
    for (DateTime day : {DateTime(2024, 1, 11), DateTime(2024, 12, 19, 23), DateTime(2024, 7, 2)})
        EXPECT_EQ(on(day), "") << day.ToString();
    EXPECT_EQ(on(DateTime(2024, 7, 1, 23, 59)), "summer");
    BinaryDataReader::listEventUIData.clear();
}

TEST(CurvesTest, BeginAndEndWhereTheySay) {
    // Whatever the acceleration, the curve starts at 5 and ends 3 higher, or 3 lower for the
    // decreasing one. Callers can change the acceleration without moving the end points.
    for (int accel : {0, 1, 3}) {
        EXPECT_FLOAT_EQ(GetAcceleratorIncreaseValue(0, 5, 3, accel), 5);
        EXPECT_FLOAT_EQ(GetAcceleratorIncreaseValue(1, 5, 3, accel), 8);
        EXPECT_FLOAT_EQ(GetAcceleratorDecreaseValue(1, 5, 3, accel), 2);
    }
    // The curve is fast at first and slows down: 1 - 0.5 * 0.5 = 0.75 at half time.
    EXPECT_FLOAT_EQ(GetAcceleratorIncreaseValue(0.5f, 0, 1, 1), 0.75f);
    EXPECT_FLOAT_EQ(RedicalValue(0.5f, 1), 0.75f);
    // The same 2 leads to different powers: 0.5 to the fourth is 0.0625 here, and 0.5 to the third
    // is 0.125 in the next check.
    EXPECT_FLOAT_EQ(ProgressiveValue(0.5f, 2), 0.0625f);
    EXPECT_FLOAT_EQ(GetAddIncreaseAccel(0.5f, 2), 0.125f);
    EXPECT_FLOAT_EQ(GetLoseIncreaseAccel(0.5f, 0), 0.5f);
    EXPECT_LT(glm::length(GetSpiralPosition({0, 10, 0}, 90) - glm::vec3(10, 0, 0)), 1e-4f);
    // The whole length of the point becomes the radius, z included: (3, 0, 4) is 5 long and lands
    // on (5, 0, 0).
    EXPECT_LT(glm::length(GetSpiralPosition({3, 0, 4}, 0) - glm::vec3(5, 0, 0)), 1e-4f);
    // Zero in all three places still gives a definite angle.
    EXPECT_FLOAT_EQ(LookAtAngles_Y(0, 0, 0), 180);
    EXPECT_FLOAT_EQ(LookAtAngles_Y(1, 5, 0), 90);
}

TEST(ShuffleTest, EqualSeedsGiveEqualOrders) {
    SubtractiveRandom first(7), second(7);
    std::vector<int> order = GetShuffleIndex(20, &first);
    EXPECT_EQ(order, GetShuffleIndex(20, &second));
    // The first shuffle has moved the generator on, so the next order differs. As the seed is
    // fixed, this comes out the same in every run.
    EXPECT_NE(order, GetShuffleIndex(20, &second));
    std::ranges::sort(order);
    EXPECT_EQ(order.front(), 0);
    EXPECT_EQ(order.back(), 19);
}

TEST(HelperTest, TextsBecomeNumbersLeniently) {
    // A single character that is no digit makes the whole text 0, and a minus sign counts as one.
    for (auto [text, value] : {std::pair("12a3", 0), {"-5", 0}, {"007", 7}, {"", 0}})
        EXPECT_EQ(Helper::ConvertStringToInt(text), value) << text;
    for (auto [text, value] : {std::pair("-.5", -0.5f), {".5", 0.f}, {"5-", 0.f}, {"-", 0.f}, {"2.5", 2.5f}})
        EXPECT_EQ(Helper::ConvertStringToFloat(text), value) << text;
    // These two conversions throw where the ones above answer 0, so callers must be ready for it.
    // 40000 is above 32767, the largest short.
    EXPECT_THROW(Helper::ConvertStringToShort("40000"), Error);
    EXPECT_THROW(Helper::ConvertStringToUint("x"), Error);
    EXPECT_FALSE(Helper::ConvertStringToBool(""));
    EXPECT_TRUE(Helper::ConvertStringToBool("true"));
    // Reading stops at the first zero byte, so the c behind it is lost.
    EXPECT_EQ(Helper::ConvertByteToString(std::array<uint8_t, 4>{'a', 'b', 0, 'c'}), "ab");
    EXPECT_EQ(Helper::DecodingBase64(Helper::EncodingBase64("안녕")), "안녕");
    EXPECT_THROW(Helper::DecodingBase64("?"), Error);
    EXPECT_EQ(Helper::GetLimitedChatMessage(std::string(201, 'x')).size(), 200u);
}

TEST(HelperTest, CouponsLowerThePriceOfAPeriod) {
    ItemInfo item;
    item.PriceDay = 10;
    item.PriceWeek = 1000;
    item.PriceMonth = 2'000'000'000;
    item.PriceIndefinite = 5000;
    item.PriceFixed = 77;
    // Builds a coupon that takes the given percentage off and asks for the price of that period.
    auto with = [&](DAY day, int rate) {
        CouponInfo coupon;
        coupon.TableInfo = std::make_shared<CouponTableInfo>(CouponTableInfo{.DiscountRate = rate});
        return Helper::GetRealPrice(item, day, &coupon);
    };
    EXPECT_EQ(with(DAY::Day7, 30), 700);
    EXPECT_EQ(with(DAY::Day7, 100), 0);
    // 2,000,000,000 times 90 does not fit into 32 bits, though the result does, so the product
    // needs a wider type.
    EXPECT_EQ(with(DAY::Day30, 10), 1'800'000'000);
    EXPECT_EQ(with(DAY::NONE, 0), 0);
    EXPECT_EQ(with(DAY::UNLIMITED, 0), 10);  // an item with a single price
    // Once the item is sold for all periods, UNLIMITED has its own price: 5000 less 33 percent is
    // 3350.
    item.BuyDate = BUY_DATE::All;
    EXPECT_EQ(with(DAY::UNLIMITED, 33), 3350);
    // Without a coupon argument NONE means the fixed price, while the call with a coupon gave 0
    // above.
    EXPECT_EQ(Helper::GetRealPrice(item, DAY::NONE), 77);
    // A null coupon is allowed and leaves the full price.
    EXPECT_EQ(Helper::GetRealPrice(item, DAY::Day7, nullptr), 1000);
    // An unlimited item is worth a tenth of its price, rounded down.
    EXPECT_EQ(Helper::GetDivisionPrice(999, DAY::UNLIMITED), 99);
    EXPECT_EQ(EnumExt::Count<DAY>(), 5);
    EXPECT_EQ(EnumExt::GetValues<eItemType>().back(), eItemType::None);
}

TEST(HelperTest, RoomOptionsAreRememberedForTheGame) {
    TempFolder folder;
    // The settings are loaded anew before anything is stored, since the checks below rely on both
    // song keys being absent.
    Settings::Reload();
    // Starts at 1 so that the reset to 0 can be seen.
    Settings::SetInt("SingleGame", 1);
    Helper::SetGameRoomOption(QUIZ_KING, 4, 9);
    EXPECT_EQ(Helper::CurrentGameMode, QUIZ_KING);
    EXPECT_EQ(Settings::GetInt("StageID"), 4);
    // A quiz has no song to remember, so the 9 is stored under neither key.
    EXPECT_FALSE(Settings::Has("MusicID") || Settings::Has("MusicID_Bubble"));
    Helper::SetGameRoomOption(RANK_BUBBLE, 4, 9);
    // Bubble modes keep their song under a key of their own and leave the one for the classic
    // modes alone.
    EXPECT_EQ(Settings::GetInt("MusicID_Bubble"), 9);
    EXPECT_EQ(Settings::GetInt("SingleGame"), 0);
    EXPECT_FALSE(Settings::Has("MusicID"));
}

TEST(FilesTest, AreComparedByTheirContent) {
    TempFolder folder;
    std::string path = folder.File("list.csv");
    SaveCSVText(folder.Path(), "list.csv", {"one", "", "three"});
    // The file must hold a UTF-8 byte order mark, no empty line and a line break at the end.
    std::string text = "\xEF\xBB\xBFone\nthree\n";
    std::vector<uint8_t> bytes(text.begin(), text.end());
    EXPECT_TRUE(AreFilesIdentical(path, bytes));
    // The length stays the same and one byte differs, so comparing sizes would not be enough.
    bytes.back() = 'x';
    EXPECT_FALSE(AreFilesIdentical(path, bytes));
    EXPECT_THROW(GetFileHash(folder.File("none")), Error);
    // For a file that does not exist this function gives an empty text, where GetFileHash throws.
    EXPECT_EQ(ComputeSHA256(folder.File("none")), "");
}
