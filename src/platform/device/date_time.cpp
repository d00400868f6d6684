/*
 * Keeps a date as one count of ticks, 100 nanoseconds each, from the start of the year 1, and
 * converts it to and from calendar parts, text and a storable number. FromParts checks its input,
 * while FromTicks moves a count outside the calendar to the nearest edge. Parse runs one
 * DateReader over the text, first through ReadDate and then, if anything is left, through
 * ReadTimeOfDay; both take what they read off the front. Text from the server is first rewritten
 * into a form that Parse knows. The conversions between local and universal time ask the C library
 * for the offset at the moment in question.
 */
#include "platform/device/date_time.h"

#include <ctime>

#include "platform/device/text.h"
#include "platform/scene/log.h"
#include "platform/scene/time.h"

namespace {

using CalendarDate = std::chrono::year_month_day;

constexpr int64_t g_ticksPerDay = 86400 * TimeSpan::TicksPerSecond;
// The last tick of the year 9999.
constexpr int64_t g_lastTick = 3155378975999999999;
constexpr std::chrono::sys_days g_firstDay = std::chrono::year(1) / 1 / 1;
// The first day lies before 1970, so its count of days is negative; the minus turns it into the
// ticks from the year 1 to 1970.
constexpr int64_t g_unixEpoch = -g_firstDay.time_since_epoch().count() * g_ticksPerDay;

// Relies on ticks that are not negative, which FromTicks ensures: the division cuts toward zero
// and would give the following day for a moment before the start.
CalendarDate CalendarOf(int64_t ticks) {
    return g_firstDay + std::chrono::days(ticks / g_ticksPerDay);
}

int64_t TicksOf(CalendarDate date) {
    return (std::chrono::sys_days(date) - g_firstDay).count() * g_ticksPerDay;
}

// Reads a date text piece by piece.
class DateReader {
public:
    // Only a view is kept, so the text must outlive the reader.
    explicit DateReader(std::string_view text) : m_rest(Text::Trim(text)) {}

    bool IsAtEnd() const { return m_rest.empty(); }
    size_t Digits() const { return m_digits; }

    // Leaves the number of digits in m_digits, because the value alone does not tell "5" from
    // "005". ReadDate needs it to find the year and ReadTimeOfDay to scale the fraction.
    std::optional<int> Number() {
        m_digits = std::min(m_rest.find_first_not_of("0123456789"), m_rest.size());
        // Nine digits surely fit an int. A longer run gives none and stays unread.
        if (m_digits == 0 || m_digits > 9) return std::nullopt;
        int value = 0;
        for (char digit : m_rest.substr(0, m_digits)) value = value * 10 + (digit - '0');
        m_rest.remove_prefix(m_digits);
        return value;
    }

    // Whether at least one of these characters follows; takes them all.
    bool Separator(std::string_view characters) {
        size_t count = std::min(m_rest.find_first_not_of(characters), m_rest.size());
        m_rest.remove_prefix(count);
        return count > 0;
    }

    // Clearing the bit 0x20 makes an ASCII letter upper case, so "pm" matches "PM". Nothing is
    // taken unless the whole word fits, so the caller can try another word next.
    bool Word(std::string_view upperCase) {
        if (m_rest.size() < upperCase.size()) return false;
        for (size_t i = 0; i < upperCase.size(); ++i)
            if ((m_rest[i] & ~0x20) != upperCase[i]) return false;
        m_rest.remove_prefix(upperCase.size());
        return true;
    }

private:
    std::string_view m_rest;
    size_t m_digits = 0;
};

std::optional<int64_t> ReadDate(DateReader& reader) {
    std::optional<int> parts[3];
    bool isYearFirst = false;
    for (int i = 0; i < 3; ++i) {
        if (i > 0 && !reader.Separator("/-. ")) return std::nullopt;
        parts[i] = reader.Number();
        if (!parts[i]) return std::nullopt;
        // Digits() speaks of the number read last, so it has to be asked before the next part is
        // read.
        if (i == 0) isYearFirst = reader.Digits() == 4;
    }
    // Exactly four digits mark the year, in front or at the end: "5/1/2024" is the first of May,
    // and "5/1/24" is refused.
    if (!isYearFirst && reader.Digits() != 4) return std::nullopt;
    auto [year, month, day] =
        isYearFirst ? std::tuple(*parts[0], *parts[1], *parts[2]) : std::tuple(*parts[2], *parts[0], *parts[1]);
    std::optional<DateTime> date = DateTime::FromParts(year, month, day);
    if (!date) return std::nullopt;
    return date->Ticks();
}

std::optional<int64_t> ReadTimeOfDay(DateReader& reader) {
    std::optional<int> hour = reader.Number();
    if (!hour || !reader.Separator(":")) return std::nullopt;
    // Seconds may be left out and then count as 0.
    std::optional<int> minute = reader.Number(), second = 0;
    if (!minute) return std::nullopt;
    int64_t fraction = 0;
    if (reader.Separator(":")) {
        second = reader.Number();
        if (!second) return std::nullopt;
        if (reader.Separator(".")) {
            std::optional<int> digits = reader.Number();
            if (!digits) return std::nullopt;
            fraction = *digits;
            // Brings the fraction to seven digits, which makes it ticks: ".5" becomes 5000000 and
            // ".123456789" becomes 1234567.
            for (size_t i = reader.Digits(); i < 7; ++i) fraction *= 10;
            for (size_t i = 7; i < reader.Digits(); ++i) fraction /= 10;
        }
    }
    reader.Separator(" ");
    bool isAfternoon = reader.Word("PM");
    if (isAfternoon || reader.Word("AM")) {
        // With AM or PM the hour runs from 1 to 12, and 12 counts as 0: 12 AM becomes 0, 12 PM
        // becomes 12 and 3 PM becomes 15.
        if (*hour < 1 || *hour > 12) return std::nullopt;
        *hour = *hour % 12 + (isAfternoon ? 12 : 0);
    }
    if (*hour > 23 || *minute > 59 || *second > 59) return std::nullopt;
    return ((*hour * 60 + *minute) * 60 + *second) * TimeSpan::TicksPerSecond + fraction;
}

// Applies the offset that holds at the given moment rather than the present one, so a date in
// summer gets summer time even in winter.
int64_t LocalFromUtc(int64_t utcTicks) {
    std::time_t seconds = (utcTicks - g_unixEpoch) / TimeSpan::TicksPerSecond;
    std::tm parts{};
    localtime_r(&seconds, &parts);
    return utcTicks + parts.tm_gmtoff * TimeSpan::TicksPerSecond;
}

int64_t UtcFromLocal(int64_t localTicks) {
    DateTime local = DateTime::FromTicks(localTicks);
    std::tm parts{};
    parts.tm_year = local.Year() - 1900;
    parts.tm_mon = local.Month() - 1;
    parts.tm_mday = local.Day();
    parts.tm_hour = local.Hour();
    parts.tm_min = local.Minute();
    parts.tm_sec = local.Second();
    // A negative value leaves it to mktime to find out whether summer time holds on that date. The
    // call also fills in tm_gmtoff, so the offset can be read only after it.
    parts.tm_isdst = -1;
    std::mktime(&parts);
    return localTicks - parts.tm_gmtoff * TimeSpan::TicksPerSecond;
}

}  // namespace

TimeSpan TimeSpan::FromSeconds(double seconds) {
    // The cast is undefined for a value beyond int64_t. This limit lies within that type and is
    // still longer than the whole calendar.
    constexpr double limit = 4e18;
    return {int64_t(std::clamp(std::round(seconds * TicksPerSecond), -limit, limit))};
}

DateTime::DateTime(int year, int month, int day, int hour, int minute, int second, int millisecond) {
    std::optional<DateTime> date = FromParts(year, month, day, hour, minute, second, millisecond);
    if (!date)
        throw std::out_of_range(fmt::format("no such date: {}/{}/{} {}:{}:{}", year, month, day, hour, minute, second));
    m_ticks = date->m_ticks;
}

std::optional<DateTime> DateTime::FromParts(int year, int month, int day, int hour, int minute, int second,
                                            int millisecond) {
    auto isWithin = [](int value, int limit) { return value >= 0 && value < limit; };
    // The calendar's own types hold no more than a byte.
    if (year < 1 || year > 9999 || !isWithin(month, 13) || !isWithin(day, 32)) return std::nullopt;
    CalendarDate date = std::chrono::year(year) / month / day;
    // ok() refuses days that the month lacks, such as February 30, and also month 0 and day 0,
    // which the check above lets through.
    if (!date.ok() || !isWithin(hour, 24) || !isWithin(minute, 60) || !isWithin(second, 60) ||
        !isWithin(millisecond, 1000))
        return std::nullopt;
    int64_t seconds = (hour * 60 + minute) * 60 + second;
    return FromTicks(TicksOf(date) + seconds * TimeSpan::TicksPerSecond + millisecond * 10'000);
}

DateTime DateTime::FromTicks(int64_t ticks) {
    DateTime result;
    result.m_ticks = std::clamp<int64_t>(ticks, 0, g_lastTick);
    return result;
}

DateTime DateTime::Now() {
    return FromTicks(Time::LocalTicks());
}
DateTime DateTime::UtcNow() {
    return FromTicks(Time::UtcTicks());
}
TimeSpan DateTime::Zone() {
    // One reading serves both sides; with two, the time that passes between them would slip into
    // the offset.
    int64_t utc = Time::UtcTicks();
    return {LocalFromUtc(utc) - utc};
}
DateTime DateTime::MaxValue() {
    return FromTicks(g_lastTick);
}
int DateTime::Year() const {
    return int(CalendarOf(m_ticks).year());
}
int DateTime::Month() const {
    return int(unsigned(CalendarOf(m_ticks).month()));
}
int DateTime::Day() const {
    return int(unsigned(CalendarOf(m_ticks).day()));
}
int DateTime::DayOfYear() const {
    // Days() cuts off the time of day: noon on February 1 is 31.5 days after the start of the year
    // and gives 32.
    return (*this - DateTime(Year(), 1, 1)).Days() + 1;
}
DateTime DateTime::Date() const {
    return FromTicks(m_ticks - m_ticks % g_ticksPerDay);
}

// With the span held to the length of the calendar the sum cannot overflow, and FromTicks then
// brings it to the edge.
DateTime DateTime::operator+(TimeSpan span) const {
    // The span alone may be as long as the type allows.
    return FromTicks(m_ticks + std::clamp(span.Ticks, -g_lastTick, g_lastTick));
}

DateTime DateTime::AddMonths(int months) const {
    CalendarDate date = CalendarOf(m_ticks) + std::chrono::months(months);
    if (int(date.year()) < 1) return MinValue();
    if (int(date.year()) > 9999) return MaxValue();
    // Adding months leaves the day as it is: January 31 and one month make February 31, which
    // becomes the last day of February.
    if (!date.ok()) date = date.year() / date.month() / std::chrono::last;
    return FromTicks(TicksOf(date) + m_ticks % g_ticksPerDay);
}

// Takes one run of equal characters at a time. For a number the length of the run is the least
// width, so in May "M" gives "5" and "MM" gives "05". There is no quoting: a pattern letter inside
// a word is replaced as well.
std::string DateTime::ToString(std::string_view pattern) const {
    std::string text;
    while (!pattern.empty()) {
        char kind = pattern[0];
        int count = int(std::min(pattern.find_first_not_of(kind), pattern.size()));
        pattern.remove_prefix(size_t(count));
        auto number = [&](int value) { text += fmt::format("{:0{}}", value, count); };
        switch (kind) {
            case 'y':
                number(count <= 2 ? Year() % 100 : Year());
                break;
            case 'M':
                number(Month());
                break;
            case 'd':
                number(Day());
                break;
            case 'H':
                number(Hour());
                break;
            case 'h':
                // Hour 0 gives (0 + 11) % 12 + 1 = 12, and hour 13 gives 1.
                number((Hour() + 11) % 12 + 1);
                break;
            case 'm':
                number(Minute());
                break;
            case 's':
                number(Second());
                break;
            case 'f':
                // The digits are cut, not rounded: "ff" turns 0.129 seconds into "12".
                text += fmt::format("{:07}", m_ticks % TimeSpan::TicksPerSecond).substr(0, size_t(count));
                break;
            case 't':
                text += std::string_view(Hour() < 12 ? "AM" : "PM").substr(0, size_t(count));
                break;
            default:
                text.append(size_t(count), kind);
        }
    }
    return text;
}

std::optional<DateTime> DateTime::Parse(std::string_view text) {
    DateReader reader(text);
    // A date without a time means midnight.
    std::optional<int64_t> date = ReadDate(reader), time = 0;
    if (!date) return std::nullopt;
    if (!reader.IsAtEnd()) {
        if (!reader.Separator(" ") && !reader.Word("T")) return std::nullopt;
        time = ReadTimeOfDay(reader);
    }
    if (!time || !reader.IsAtEnd()) return std::nullopt;
    return FromTicks(*date + *time);
}

// Turns "2024/05/01-10:30:00:000" into "2024/05/01 10:30:00.000". Position 19 is the mark before
// the milliseconds; Parse would stop at a colon there.
std::optional<DateTime> DateTime::TryParseServerText(std::string_view text) {
    constexpr size_t fractionMark = 19;
    if (Text::Length(text) <= fractionMark) return MinValue();
    std::string date(text);
    std::replace(date.begin(), date.end(), '-', ' ');
    date[fractionMark] = '.';
    return Parse(date);
}

DateTime DateTime::FromServerText(std::string_view text) {
    std::optional<DateTime> date = TryParseServerText(text);
    if (!date) Log::Warning("the server sent no valid date: \"{}\"", text);
    return date.value_or(MinValue());
}

// The top bit marks a number that was made from local time. The lower 62 bits have room for the
// ticks, as the last tick is below 2 to the power of 62.
static constexpr uint64_t g_localMark = uint64_t(1) << 63;
static constexpr uint64_t g_binaryTicks = (uint64_t(1) << 62) - 1;

int64_t DateTime::ToBinary() const {
    return int64_t(uint64_t(UtcFromLocal(m_ticks)) | g_localMark);
}

DateTime DateTime::FromBinary(int64_t binary) {
    int64_t ticks = int64_t(uint64_t(binary) & g_binaryTicks);
    // Marked ticks are universal time and are moved into the zone the device has now; ticks
    // without the mark are taken as they stand.
    return FromTicks(uint64_t(binary) & g_localMark ? LocalFromUtc(ticks) : ticks);
}
