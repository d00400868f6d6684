#pragma once

// A length of time. The parts are truncated toward zero: 1 day 23 hours has Days() 1 and Hours() 23.
struct TimeSpan {
    static constexpr int64_t TicksPerSecond = 10'000'000;

    int64_t Ticks = 0;

    static TimeSpan FromSeconds(double seconds);
    static constexpr TimeSpan FromDays(int days) { return {days * 86400 * TicksPerSecond}; }

    int Days() const { return int(Ticks / TicksPerSecond / 86400); }
    int Hours() const { return int(Ticks / TicksPerSecond / 3600 % 24); }
    int Minutes() const { return int(Ticks / TicksPerSecond / 60 % 60); }
    int Seconds() const { return int(Ticks / TicksPerSecond % 60); }
    int Milliseconds() const { return int(Ticks / 10'000 % 1000); }
    double TotalSeconds() const { return double(Ticks) / TicksPerSecond; }
    double TotalMinutes() const { return TotalSeconds() / 60; }
    double TotalHours() const { return TotalSeconds() / 3600; }

    auto operator<=>(const TimeSpan&) const = default;
    TimeSpan operator-() const { return {-Ticks}; }
    TimeSpan operator+(TimeSpan other) const { return {Ticks + other.Ticks}; }
    TimeSpan operator-(TimeSpan other) const { return {Ticks - other.Ticks}; }
};

// A date and time of the calendar, without a time zone, from the year 1 to 9999. What would lie outside stays at the
// edge. Starts as the earliest date, which also stands for "no date".
class DateTime {
public:
    constexpr DateTime() = default;
    // Throws std::out_of_range for a date that does not exist.
    DateTime(int year, int month, int day, int hour = 0, int minute = 0, int second = 0, int millisecond = 0);
    // For parts that come from outside: none when there is no such date.
    static std::optional<DateTime> FromParts(int year, int month, int day, int hour = 0, int minute = 0, int second = 0,
                                             int millisecond = 0);
    static DateTime FromTicks(int64_t ticks);
    static DateTime MinValue() { return {}; }
    static DateTime MaxValue();
    // By the device's clock, which tests set through Time.
    static DateTime Now();
    static DateTime UtcNow();
    static TimeSpan Zone();  // local less universal time, just now

    int64_t Ticks() const { return m_ticks; }
    int Year() const;
    int Month() const;
    int Day() const;
    int Hour() const { return int(m_ticks / TimeSpan::TicksPerSecond / 3600 % 24); }
    int Minute() const { return int(m_ticks / TimeSpan::TicksPerSecond / 60 % 60); }
    int Second() const { return int(m_ticks / TimeSpan::TicksPerSecond % 60); }
    int Millisecond() const { return int(m_ticks / 10'000 % 1000); }
    // Sunday is 0.
    int DayOfWeek() const { return int((m_ticks / TimeSpan::TicksPerSecond / 86400 + 1) % 7); }
    // 1 to 366.
    int DayOfYear() const;
    // The day at 00:00.
    DateTime Date() const;

    auto operator<=>(const DateTime&) const = default;
    DateTime operator+(TimeSpan span) const;
    DateTime operator-(TimeSpan span) const { return *this + -span; }
    TimeSpan operator-(DateTime other) const { return {m_ticks - other.m_ticks}; }
    DateTime AddSeconds(double seconds) const { return *this + TimeSpan::FromSeconds(seconds); }
    DateTime AddDays(int days) const { return *this + TimeSpan::FromDays(days); }
    // The same day of another month, or that month's last day when it is shorter.
    DateTime AddMonths(int months) const;
    DateTime AddYears(int years) const { return AddMonths(12 * years); }

    // yyyy, yy, MM, M, dd, d, HH, H, hh, h, mm, m, ss, s, f to fffffff and tt (AM or PM); all else stands for itself.
    std::string ToString(std::string_view pattern = "MM/dd/yyyy HH:mm:ss") const;
    // A date with an optional time in the usual orders: year first, or month, day and year.
    static std::optional<DateTime> Parse(std::string_view text);

    // The servers write "2024/05/01-10:30:00:000". A shorter text, an empty one or a word like "unlimited" stands for
    // the earliest date. None when a text of full length is no date.
    static std::optional<DateTime> TryParseServerText(std::string_view text);
    // The same, with the earliest date and a line in the log for what is no date.
    static DateTime FromServerText(std::string_view text);

    // A moment of the device's local time as one number that survives a change of the time zone.
    int64_t ToBinary() const;
    static DateTime FromBinary(int64_t binary);

private:
    int64_t m_ticks = 0;
};
