#pragma once
#include "data/tables/ordered_map.h"
#include "platform/device/date_time.h"

enum class EQuizCategory : int;
struct EventUIData;

// Numbers, dates and names as players read them, and the small forms of text that tables and settings use.
namespace CustomFunction {

std::string ConvertToStringWithComma(int64_t value);             // 1,234,567
std::string ConvertToKillobyteStringWithComma(int64_t value);    // from a million on in thousands: 1,234K
uint64_t StringNumberToInteger(std::string_view text);           // back from the first form; 0 for no number
OrderedMap<int, int> StringToDictionary(std::string_view data);  // "1:5,2:7"; the first value of a key stays
std::string ChangeSpecial(std::string_view text);                // signs that the tables can't hold as they are
std::string GetQuizIndexToString(int index);                     // ① to ④
std::string GetQuizCategoryName(EQuizCategory category);
std::string GetFileSize(uint64_t size);
// Which particle follows a Korean name: 1 after a final consonant, 2 after a vowel, 0 after anything else.
int GetLastWordType(std::string_view name);

bool ReadBit(uint32_t flag, int index);
uint8_t WriteBit(std::span<const bool> flags);

// Animation lengths are written in frames.
constexpr float FrameToSec = 1 / 30.f;
float FrameToSeconds(std::string_view frameCount);

// Dates.
DateTime ConvertServerTimeToDateTime(std::string_view text);  // the earliest date for one that can't be read
double GetDiffTime(DateTime startTime, DateTime endTime);     // how many seconds later the first one is
bool IsPastTime(uint32_t date);                               // yyyymmdd, by the device's clock
// The time limit of a quest book: what is left of it, and when it ends. Its days last 12 hours.
std::string ConvertDisplayLimit(int seconds);
std::string ConvertDisplayLimit(DateTime time);
// How the interface looks on a day; none when nothing is celebrated.
std::shared_ptr<EventUIData> GetEventDayUI(DateTime now);

bool IsTimeoutError(std::string_view lowerErrorText);

}  // namespace CustomFunction
