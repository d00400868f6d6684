/*
 * Drives the server clock, the session check and the date helpers of TimeManager on a manual
 * device clock, so that spans of time come out exact. The fixture sets that clock first, then
 * creates the EventHub and the TimeManager and asks for the time, which leaves a request open at
 * the start of a test. Answer plays the server's reply relative to the device, and Run lets time
 * pass in engine steps. What the manager reports is read from its static getters or caught from
 * the hub's events.
 */
#include "core/time/time_manager.h"

#include <gtest/gtest.h>

#include "core/texts/text_enum.h"
#include "events/event_hub.h"
#include "platform/scene/frame_loop.h"
#include "platform/scene/scene.h"
#include "platform/scene/time.h"
#include "support/device_zone.h"
#include "support/heard.h"

class TimeManagerTest : public testing::Test {
protected:
    TimeManagerTest() {
        Engine::Clear();
        // The device's zone doesn't matter: both clocks are read as the device shows them.
        Time::UseManualClock(DateTime(2024, 5, 1, 12).Ticks());
        Scene::Create("EventHub").Add<EventHub>();
        clock = &Scene::Create("TimeManager").Add<TimeManager>();
        TimeManager::ReloadTime();
    }
    ~TimeManagerTest() override { Engine::Clear(); }

    // The server says that it is so many seconds later than on the device.
    void Answer(int ahead, int64_t revise = 0) {
        // The parts passed on go down to milliseconds; anything finer arrives through revise,
        // which counts in ticks.
        DateTime time = DateTime::Now().AddSeconds(ahead);
        clock->SetTime(time.Year(), time.Month(), time.Day(), time.Hour(), time.Minute(), time.Second(),
                       time.Millisecond(), revise);
    }
    static void Run(double seconds) {
        // Quarter seconds add up exactly in binary, and the small tolerance keeps a rounding error
        // from adding a step. A length that is no multiple of 0.25 is rounded up.
        for (double done = 0; done < seconds - 1e-9; done += 0.25) Engine::Step(0.25);
    }
    // Sets the server's clock to this time of the day.
    void SetHour(int hour) { clock->SetTime(2024, 5, 1, hour, 0, 0, 0, 0); }
    static std::string ServerText(int secondsFromNow) {
        return TimeManager::GetDateTime().AddSeconds(secondsFromNow).ToString("yyyy-MM-dd-HH:mm:ss:fff");
    }

    TimeManager* clock;
};

TEST_F(TimeManagerTest, TheServersClockIsKeptAsAnOffset) {
    EXPECT_TRUE(TimeManager::NowLoading());
    // One tick below 3'000'000, so this single answer is quick enough to end the loading. An
    // answer of exactly 3'000'000 is not, as the test of the slow link shows.
    Answer(90, 2'999'999);
    EXPECT_FALSE(TimeManager::NowLoading());
    EXPECT_EQ(TimeManager::TimeGap(), 90 * TimeSpan::TicksPerSecond + 2'999'999);
    Run(5);
    EXPECT_EQ((TimeManager::GetDateTime() - DateTime::Now()).Ticks, TimeManager::TimeGap());
}

TEST_F(TimeManagerTest, SummerTimeOnTheDeviceMovesNoneOfTheServersTimes) {
    DeviceZone zone("CET-1");
    Answer(90);
    DateTime now = TimeManager::GetDateTime();
    // The change of zone moves DateTime::Now on by an hour, but the server's time must not follow
    // it. The next answer is counted from the new device time and so lands 3600 s later.
    DeviceZone::Use("CEST-2");
    EXPECT_EQ(TimeManager::GetDateTime(), now);
    Answer(90);
    EXPECT_EQ(TimeManager::GetDateTime(), now.AddSeconds(3600)) << "what the server says still counts";
}

TEST_F(TimeManagerTest, ASlowLinkGetsTheBestOfItsAnswers) {
    Answer(60);
    int64_t gap = TimeManager::TimeGap();
    TimeManager::ReloadTime();
    clock->SetTime(2024, 13, 1, 0, 0, 0, 0, 0);  // no such date
    // None of these is below 3'000'000, so the loading goes on and the old gap of 60 s stays in
    // force. The fourth ends it, and the answer with the smallest revise wins: 72 s with
    // 3'000'000, not the latest one.
    Answer(70, 9'000'000);
    Answer(71, 4'000'000);
    Answer(72, 3'000'000);
    EXPECT_TRUE(TimeManager::NowLoading());
    EXPECT_EQ(TimeManager::TimeGap(), gap);
    Answer(73, 8'000'000);
    EXPECT_FALSE(TimeManager::NowLoading());
    EXPECT_EQ(TimeManager::TimeGap(), 72 * TimeSpan::TicksPerSecond + 3'000'000);

    // The next time it starts from nothing.
    TimeManager::ReloadTime();
    Answer(80, 5'000'000);
    EXPECT_TRUE(TimeManager::NowLoading());
    // Quick enough to end the loading as the second answer. The four of the round before don't
    // count any more, nor does the 80 s answer take part.
    Answer(81, 1'000'000);
    EXPECT_EQ(TimeManager::TimeGap(), 81 * TimeSpan::TicksPerSecond + 1'000'000);
}

TEST_F(TimeManagerTest, TheSessionIsConfirmedEveryTenSeconds) {
    Heard ping(EventHub::OnPing);
    Heard lost(EventHub::OnNetConnect);
    Run(60);
    EXPECT_EQ(ping.Count(), 0);  // no clock, no session

    Answer(0);
    Run(5);
    Answer(0);  // starts no second cycle
    Run(5);
    clock->RecvAlive();
    ASSERT_EQ(ping.Count(), 1);
    EXPECT_EQ(std::get<0>(ping.Last()), 0);
    // Off the live service a late answer shows after one second.
    Run(11.25);
    ASSERT_EQ(ping.Count(), 2);
    EXPECT_EQ(std::get<0>(ping.Last()), 50);

    // The silence is counted from RecvAlive: 11.25 + 18.5 = 29.75 s is still connected, 30.25 s is
    // not. The loss is told once and not repeated.
    Run(18.5);
    EXPECT_EQ(lost.Count(), 0);
    Run(0.5);
    EXPECT_EQ(lost.All(), (std::vector<std::tuple<bool>>{{false}}));
    Run(60);
    EXPECT_EQ(lost.Count(), 1);
}

TEST_F(TimeManagerTest, SilenceWhileTheGameSleepsIsNobodysFault) {
    Heard lost(EventHub::OnNetConnect);
    Answer(0);
    Run(10);
    clock->RecvAlive();
    Engine::SetPaused(true);
    // Far more than the 30 s allowed, but spent asleep. The count starts again on waking, so 29 s
    // more are fine and 30.5 s are not.
    Time::Advance(120);
    Engine::SetPaused(false);
    EXPECT_TRUE(TimeManager::NowLoading());  // and the clock is asked for anew
    Run(29);
    EXPECT_EQ(lost.Count(), 0);
    Run(1.5);
    EXPECT_EQ(lost.Count(), 1);
}

TEST_F(TimeManagerTest, HoursMayRunOverMidnight) {
    // The hour "from" belongs to the span and "to" does not. When from is greater than to, the
    // span runs over midnight: 22 to 2 holds 23 and 1, but not 2 or 21. Equal hours make an empty
    // span.
    struct {
        int now;
        uint32_t from, to;
        bool expected;
    } cases[] = {{23, 22, 2, true}, {1, 22, 2, true}, {2, 22, 2, false}, {21, 22, 2, false},
                 {9, 9, 9, false},  {9, 9, 10, true}, {10, 9, 10, false}};
    for (const auto& one : cases) {
        SetHour(one.now);
        EXPECT_EQ(TimeManager::IsTime(one.from, one.to), one.expected) << one.now << " " << one.from;
    }
}

TEST_F(TimeManagerTest, DatesOfTheServerAreComparedWithItsClock) {
    Answer(3600);
    // Both texts are made from the server's clock, which stands still until the engine steps, so
    // the differences below are exact.
    std::string soon = ServerText(5), past = ServerText(-3);
    EXPECT_TRUE(TimeManager::Compare(soon));
    EXPECT_FALSE(TimeManager::Compare(past));
    // The second argument puts the date off by that many seconds: -3 + 5 leaves 2 s to come.
    // CorrectPlayTime takes its argument from the time gone by instead: 3 - 1 = 2.
    EXPECT_TRUE(TimeManager::Compare(past, 5));
    EXPECT_FLOAT_EQ(TimeManager::CorrectPlayTime(past, 1), 2);
    EXPECT_EQ(TimeManager::Expiration(soon).Ticks, 5 * TimeSpan::TicksPerSecond);
    EXPECT_FLOAT_EQ(TimeManager::GetCalculationSecond(TimeManager::GetTick(past)), 3);
    EXPECT_FALSE(TimeManager::Compare("2024-05-01-10:00:00"));  // too short: the earliest date
    // What can't be read takes nothing away from anybody.
    EXPECT_TRUE(TimeManager::Compare("2024-55-01-10:00:00:000"));
    EXPECT_EQ(TimeManager::CorrectPlayTime("2024-55-01-10:00:00:000", 1), 0);
}

TEST(TimeLeft, IsToldInItsLargestUnit) {
    using enum TextEnum;
    // Units are rounded down, so 47 hours are 1 day, and a bound belongs to the larger unit: 3600
    // s is an hour, 3599 s are 59 minutes. Under a minute and over have texts of their own, with 0
    // as their number.
    const std::tuple<int, TextEnum, int> cases[] = {
        {47 * 3600, Expiration_Day, 1},  {3599, Expiration_Minute, 59}, {3600, Expiration_Hour, 1},
        {30, Expiration_UnderMinute, 0}, {0, Expiration_Over, 0},       {-90000, Expiration_Over, 0},
    };
    for (const auto& [seconds, text, number] : cases)
        EXPECT_EQ(TimeManager::ExpirationText(TimeSpan::FromSeconds(seconds)), std::pair(text, number)) << seconds;
}
