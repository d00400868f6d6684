/*
 * Turns numbers, dates and server texts into what is shown or reckoned with. The functions keep no
 * state of their own; the event look-up reads the rows of BinaryDataReader, and the time limits
 * take their words from TextManager. Numbers that can't be parsed become 0 or are skipped, instead
 * of raising an error.
 */
#include "core/rules/custom_function_texts.h"

#include "app/app_records.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "data/tables/binary_data_reader.h"
#include "games/game_records.h"
#include "platform/device/culture.h"

namespace CustomFunction {

std::string ConvertToStringWithComma(int64_t value) {
    return Culture::Grouped(value);
}

std::string ConvertToKillobyteStringWithComma(int64_t value) {
    // From a million on, the thousands are cut, not rounded: 1,999,999 becomes "1,999K".
    return value < 1'000'000 ? Culture::Grouped(value) : Culture::Grouped(value / 1000) + "K";
}

uint64_t StringNumberToInteger(std::string_view text) {
    // Read as 64 bits, then capped to what an int holds: "3,000,000,000" gives 2147483647.
    uint64_t value = Culture::ParseULong(Text::Replace(text, ",", "")).value_or(0);
    return std::min<uint64_t>(value, std::numeric_limits<int32_t>::max());
}

OrderedMap<int, int> StringToDictionary(std::string_view data) {
    OrderedMap<int, int> pairs;
    std::vector<std::string> pieces = Text::Split(Text::Replace(data, ":", ","), ',');
    // Empty pieces go before the pairing, so a doubled comma doesn't shift keys and values:
    // "1:10,,2:20" gives 1 with 10 and 2 with 20. A last piece without a partner is left out, as
    // is a pair with an unreadable number.
    std::erase(pieces, "");
    for (size_t i = 0; i + 1 < pieces.size(); i += 2) {
        auto key = Culture::ParseInt(pieces[i]), value = Culture::ParseInt(pieces[i + 1]);
        if (key && value) pairs.emplace(*key, *value);
    }
    return pairs;
}

std::string ChangeSpecial(std::string_view text) {
    std::string plain(text);
    for (const char* sign : {"(And)", "(and)", "(AND)"}) plain = Text::Replace(plain, sign, "&");
    return Text::Replace(Text::Replace(plain, "(SOI_L)", "<"), "(SOI_R)", ">");
}

std::string GetQuizIndexToString(int index) {
    constexpr const char* circled[] = {"①", "②", "③", "④"};
    return index >= 1 && index <= 4 ? circled[index - 1] : std::to_string(index);
}

std::string GetQuizCategoryName(EQuizCategory category) {
    constexpr const char* names[] = {"None",         "시사/교양", "나라/지리", "문화예술",          "스포츠",
                                     "엔터테인먼트", "역사",      "넌센스",    "사자성어/고사성어", "속담",
                                     "수학",         "생물",      "과학/IT"};
    // A number out of range, a negative one too, falls back to "None".
    return names[size_t(category) < std::size(names) ? size_t(category) : 0];
}

std::string GetFileSize(uint64_t size) {
    constexpr uint64_t gigabyte = 1'073'700'000;
    if (size == 0) return "";
    if (size < 1 << 10) return fmt::format("{}bytes", size);
    if (size < 1 << 20) return fmt::format("{}KB", size >> 10);
    if (size < gigabyte) return fmt::format("{}MB", size >> 20);
    return Culture::ToString(double(size) / gigabyte) + "GB";
}

int GetLastWordType(std::string_view name) {
    std::u32string letters = Text::ToUtf32(name);
    // AC00 to D7A3 are the Hangul syllables in Unicode, in groups of 28 by closing consonant, the
    // first of each group having none. So 각 (AC01) gives 1, 가 (AC00) gives 2, and other letters
    // give 0.
    if (letters.empty() || letters.back() < 0xAC00 || letters.back() > 0xD7A3) return 0;
    return (letters.back() - 0xAC00) % 28 ? 1 : 2;
}

bool ReadBit(uint32_t flag, int index) {
    // The range is tested first, because a shift by a negative count or by 32 and more is
    // undefined.
    return index >= 0 && index < 32 && flag >> index & 1;
}

uint8_t WriteBit(std::span<const bool> flags) {
    uint8_t bits = 0;
    // The first flag is the lowest bit: true, false, true gives 5. Flags past the eighth are
    // ignored.
    for (size_t i = 0; i < std::min<size_t>(flags.size(), 8); ++i) bits |= uint8_t(flags[i] << i);
    return bits;
}

float FrameToSeconds(std::string_view frameCount) {
    return Culture::ParseFloat(frameCount).value_or(0) * FrameToSec;
}

DateTime ConvertServerTimeToDateTime(std::string_view text) {
    return DateTime::FromServerText(text);
}

double GetDiffTime(DateTime startTime, DateTime endTime) {
    // Positive when startTime is the later of the two.
    return (startTime - endTime).TotalSeconds();
}

bool IsPastTime(uint32_t date) {
    // 20240131 splits into 2024, 1 and 31, and the day itself doesn't count as past yet. A number
    // that is no date isn't past either.
    auto end = DateTime::FromParts(int(date / 10000), int(date / 100 % 100), int(date % 100), 23, 59, 59);
    return end && *end < DateTime::Now();
}

std::string ConvertDisplayLimit(int seconds) {
    constexpr int day = 43'200, month = 31 * day, year = 12 * month;
    if (seconds > year) return TextManager::GetText(TextEnum::QuestBook_LimitTime_Year, seconds / year);
    if (seconds >= month) return TextManager::GetText(TextEnum::QuestBook_LimitTime_Month, seconds / month);
    if (seconds >= day) return TextManager::GetText(TextEnum::QuestBook_LimitTime_Day, seconds / day);
    if (seconds >= 3600) return TextManager::GetText(TextEnum::QuestBook_LimitTime_Hour, seconds / 3600);
    if (seconds >= 60) return TextManager::GetText(TextEnum::QuestBook_LimitTime_Minute, seconds / 60);
    return TextManager::GetText(TextEnum::QuestBook_Expiration_UnderMinute);
}

std::string ConvertDisplayLimit(DateTime time) {
    if (time.Minute() == 0)
        return TextManager::GetText(TextEnum::QuestBook_LimitTime_YearToHour, time.Year(), time.Month(), time.Day(),
                                    time.Hour());
    return TextManager::GetText(TextEnum::QuestBook_LimitTime_YearToMinute, time.Year(), time.Month(), time.Day(),
                                time.Hour(), time.Minute());
}

// "MMDD" in the given year; none for "1232", which marks a row that isn't in use, and for a day that the year lacks.
static std::optional<DateTime> EventDay(const std::string& text, int year) {
    auto day = text.size() == 4 ? Culture::ParseInt(text) : std::nullopt;
    return day ? DateTime::FromParts(year, *day / 100, *day % 100) : std::nullopt;
}

std::shared_ptr<EventUIData> GetEventDayUI(DateTime now) {
    for (const auto& row : BinaryDataReader::listEventUIData) {
        auto start = EventDay(row->starttime, now.Year()), end = EventDay(row->endtime, now.Year());
        if (!start || !end) continue;
        end = end->AddDays(1);  // the last day counts in full
        // For 1225 to 0105: on 3 January the start moves back a year, on 30 December the end moves
        // on a year, and both times the span holds now.
        if (*start > *end) {    // over the turn of the year
            if (now < *start)
                start = start->AddYears(-1);
            else
                end = end->AddYears(1);
        }
        // The end is the midnight after the last day, so it is itself left out. Where spans
        // overlap, the earlier row wins.
        if (*start <= now && now < *end) return row;
    }
    return nullptr;
}

// Expects lower case: "Timed Out" would not be found.
bool IsTimeoutError(std::string_view lowerErrorText) {
    return lowerErrorText.find("timed out") != lowerErrorText.npos ||
           lowerErrorText.find("timeout") != lowerErrorText.npos;
}

}  // namespace CustomFunction
