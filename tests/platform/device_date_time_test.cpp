/*
 * Checks a calendar type: its range, arithmetic, text readers and the stored form of local
 * moments. The first four tests work on values alone. The last one also sets a time zone and holds
 * the clock by hand, and gives the real clock back before it ends.
 */
#include "platform/device/date_time.h"

#include <gtest/gtest.h>

#include "platform/scene/time.h"
#include "support/device_zone.h"

TEST(DateTime, CountsTicksFromTheYearOne) {
    // A tick is 100 nanoseconds: 735,598 days lie before 2015, each of 864,000,000,000 ticks.
    EXPECT_EQ(DateTime(2015, 1, 1).Ticks(), 635556672000000000);
    EXPECT_EQ(DateTime::MinValue().ToString(), "01/01/0001 00:00:00");
    EXPECT_EQ(DateTime::MaxValue().ToString("yyyy/MM/dd HH:mm:ss.fffffff"), "9999/12/31 23:59:59.9999999");
    EXPECT_EQ(DateTime::FromParts(2023, 2, 29), std::nullopt);
    // 268 is 256 + 12, so a month narrowed to eight bits before the check would pass as December.
    EXPECT_EQ(DateTime::FromParts(2024, 268, 1), std::nullopt);
    EXPECT_EQ(DateTime::FromParts(2024, 1, 1, 24), std::nullopt);
    EXPECT_THROW(DateTime(0, 1, 1), std::out_of_range);
}

TEST(DateTime, PartsAndArithmetic) {
    DateTime date(2024, 2, 29, 13, 4, 5, 678);
    EXPECT_EQ(date.DayOfWeek(), 4);
    EXPECT_EQ(date.DayOfYear(), 60);
    EXPECT_EQ(date.ToString("MM/dd/yyyy hh:mm:ss.fff tt"), "02/29/2024 01:04:05.678 PM");
    EXPECT_EQ(date.ToString("yyyy_MM_dd"), "2024_02_29");
    EXPECT_EQ(date.Date(), DateTime(2024, 2, 29));
    // A day that the target month lacks becomes its last day, here and in the next line.
    EXPECT_EQ(date.AddYears(-1), DateTime(2023, 2, 28, 13, 4, 5, 678));
    EXPECT_EQ(DateTime(2024, 12, 31).AddMonths(2), DateTime(2025, 2, 28));
    EXPECT_EQ(date.AddDays(1).AddSeconds(0.5), DateTime(2024, 3, 1, 13, 4, 6, 178));
    TimeSpan left = DateTime(2024, 3, 2, 12, 4, 5, 678) - date;
    EXPECT_EQ(left.Days(), 1);
    EXPECT_EQ(left.Hours(), 23);
    EXPECT_DOUBLE_EQ((-left).TotalHours(), -47);
    // Sums stop at either end of the range instead of wrapping round.
    EXPECT_EQ(DateTime::MinValue().AddSeconds(-1), DateTime::MinValue());
    EXPECT_EQ(DateTime::MaxValue() + TimeSpan{std::numeric_limits<int64_t>::max()}, DateTime::MaxValue());
}

TEST(DateTime, ReadsTheServersTexts) {
    DateTime expected(2024, 5, 1, 10, 30, 0, 250), none = DateTime::MinValue();
    // MinValue is the answer for a short text, as with 19 characters here, while nullopt means a
    // longer one that could not be read. FromServerText answers MinValue for both.
    struct {
        std::string_view text;
        std::optional<DateTime> date;
    } cases[] = {
        {"2024/05/01-10:30:00:250", expected},
        {"2024-05-01 10:30:00.250", expected},
        {"05/01/2024 10:30:00.25", expected},
        {"2024/05/01-10:30:00", none},  // one character short
        {"", none},
        {"무기한", none},
        {"무기한무기한무기한무기한무기한무기한무기한", std::nullopt},
        {"2024/13/01-10:30:00:250", std::nullopt},
        {"2024/05/01-24:30:00:250", std::nullopt},
        {"2024/05/01-10:30:00:250x", std::nullopt},
        {"99999999999999999999999", std::nullopt},
    };
    for (const auto& item : cases) {
        EXPECT_EQ(DateTime::TryParseServerText(item.text), item.date) << item.text;
        EXPECT_EQ(DateTime::FromServerText(item.text), item.date.value_or(none)) << item.text;
    }
}

TEST(DateTime, ParsesTheUsualOrders) {
    EXPECT_EQ(DateTime::Parse(DateTime(2024, 5, 1, 0, 7, 9).ToString()), DateTime(2024, 5, 1, 0, 7, 9));
    EXPECT_EQ(DateTime::Parse("2024-05-01"), DateTime(2024, 5, 1));
    EXPECT_EQ(DateTime::Parse("5/1/2024 12:07 am"), DateTime(2024, 5, 1, 0, 7));
    EXPECT_EQ(DateTime::Parse("5/1/24"), std::nullopt);
}

TEST(DateTime, LocalMomentsSurviveAChangeOfTheTimeZone) {
    // A POSIX zone gives the hours to add to reach UTC, so KST-9 is nine hours ahead and 20:00 UTC
    // is 05:00 of the next day.
    DeviceZone zone("KST-9");
    Time::UseManualClock(DateTime(2024, 5, 1, 20, 0).Ticks());
    DateTime now = DateTime::Now();
    EXPECT_EQ(now, DateTime(2024, 5, 2, 5, 0));
    int64_t binary = now.ToBinary();
    EXPECT_LT(binary, 0);
    EXPECT_EQ(DateTime::FromBinary(binary), now);
    DeviceZone::Use("UTC");
    // The binary form keeps the moment and not the hour on the clock, so another zone shows
    // another hour.
    EXPECT_EQ(DateTime::FromBinary(binary), DateTime(2024, 5, 1, 20, 0));
    Time::UseRealClock();
    EXPECT_GT(DateTime::UtcNow(), DateTime(2024, 1, 1));
}
