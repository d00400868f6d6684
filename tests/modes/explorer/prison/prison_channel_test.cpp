/*
 * Checks the bytes the prison's channel sends and what it makes of the answers. Requests are
 * compared as the bodies of message 345; answers go in as message 346 and are watched through the
 * events of EventHub. Begin has to come before anything is sent or told, since it sets the mode
 * and hands out the channel. The two helpers write the common start of an answer, and the tests
 * complete it or spoil it.
 */
#include "modes/explorer/prison/prison_channel.h"

#include <gmock/gmock.h>

#include "core/rules/game_mode.h"
#include "support/game_channel.h"

using testing::ElementsAre;

namespace {

using enum GAMEMODE;
using PrisonMessages = GameChannel;

BodyWriter Head(uint8_t subType) {
    return BodyWriter().U16(uint16_t(EXPLORER_ZODARAZO_CLASSIC)).U8(subType);
}

BodyWriter InitialData(std::initializer_list<int> locks, uint8_t seconds) {
    BodyWriter body = Head(1).U8(uint8_t(locks.size()));
    for (int grade : locks) body.U8(uint8_t(grade));
    return body.Text("2026/12/27-10:00:05:000", 60).Text("2026/12/27-10:01:05:500", 60).U8(seconds).U8(1);
}

// The grade sent before the initial data carries the number 1. The first initial data sets the
// count to 0, so WOW gets 0, the hit time 1 and MISS 2. With separate counts MISS would get 1, and
// with a restart by the second data 0.
TEST_F(PrisonMessages, GradesAndHitTimesAreNumberedTogether) {
    ZodaRazoChannel& channel = Begin(EXPLORER_ZODARAZO_CLASSIC).Channel<ZodaRazoChannel>();
    channel.ReqInitialize(0);
    channel.ReqInitialize(9, {1, 2, 3, 4});
    channel.SendGrade(6, MISSION_JUDGE::COOL);
    Tell(346, InitialData({3, 4}, 60));
    channel.SendGrade(0, MISSION_JUDGE::WOW);
    channel.ReqHitTime(7, 5, 1);
    Tell(346, InitialData({3, 4}, 60));  // a second one is no new beginning
    channel.SendGrade(0, MISSION_JUDGE::MISS);
    EXPECT_THAT(Sent(345),
                ElementsAre(Bytes{50, 0, 1, 0, 0, 0, 0},
                            Bytes{50, 0, 1, 9, 0, 0, 0, 1, 0, 0, 0, 2, 0, 0, 0, 3, 0, 0, 0, 4, 0, 0, 0},
                            Bytes{50, 0, 2, 6, 0, 0, 0, 1, 0, 0, 0, 3}, Bytes{50, 0, 2, 0, 0, 0, 0, 0, 0, 0, 0, 4},
                            Bytes{50, 0, 3, 7, 0, 0, 0, 1, 0, 0, 0, 5, 1}, Bytes{50, 0, 2, 0, 0, 0, 0, 2, 0, 0, 0, 0}));
}

TEST_F(PrisonMessages, SpectatorsReportNothing) {
    ZodaRazoChannel& channel = Begin(EXPLORER_ZODARAZO_CLASSIC).Channel<ZodaRazoChannel>();
    Watch();
    channel.ReqInitialize(0);
    channel.SendGrade(0, MISSION_JUDGE::WOW);
    channel.ReqHitTime(0, 1, 0);
    EXPECT_TRUE(Sent(345).empty());
}

TEST_F(PrisonMessages, TheLocksAndTheBombsTime) {
    struct Case {
        std::initializer_list<int> locks;
        uint8_t seconds;
        bool isHeard;
    };
    // One limit is met at a time: grade 7 passes and 8 does not, no locks are fine but nine are
    // too many, and a bomb of 0 seconds is refused. A refused message raises no event.
    for (const Case& it : {Case{{2, 7, 4}, 60, true}, Case{{}, 60, true}, Case{{3, 8}, 60, false}, Case{{3}, 0, false},
                           Case{{1, 1, 1, 1, 1, 1, 1, 1, 1}, 60, false}}) {
        SCOPED_TRACE(fmt::format("{} locks, {} s", it.locks.size(), it.seconds));
        Heard data(EventHub::OnInitializeExplorerZodaRazo);
        Begin(EXPLORER_ZODARAZO_CLASSIC);
        Tell(346, InitialData(it.locks, it.seconds));
        ASSERT_EQ(data.Count(), it.isHeard);
        if (!it.isHeard) continue;
        EXPECT_EQ(std::get<1>(data.Last()), std::vector<uint8_t>(it.locks.begin(), it.locks.end()));
        EXPECT_EQ(std::get<3>(data.Last()), DateTime(2026, 12, 27, 10, 1, 5, 500));
    }
}

TEST_F(PrisonMessages, AnAnswerListsThePlayersWhoAreReallyThere) {
    Heard judgements(EventHub::OnJudgeExplorerZodaRazo);
    Heard hitTimes(EventHub::OnReceiveHitTimeExplorerZodaRazo);
    Heard ends(EventHub::OnGameOverExplorerZodaRazo);
    Begin(EXPLORER_ZODARAZO_CLASSIC);
    for (uint8_t subType : {2, 3}) {
        // The count says three players but two follow, so the lists have to end at two. The 99 of
        // player 101 is no grade and arrives as 0.
        BodyWriter body = Head(subType).U32(6).Text("2026/12/27-10:01:05:500", 60).U8(50).U8(60).U8(3);
        Tell(346, body.U32(100).U8(2).U8(4).U8(15).U32(101).U8(1).U8(99).U8(5));
    }
    ASSERT_EQ(std::pair(judgements.Count(), hitTimes.Count()), std::pair(1, 1));
    using Bytes = std::vector<uint8_t>;
    EXPECT_EQ(judgements.Last(), std::tuple(6, DateTime(2026, 12, 27, 10, 1, 5, 500), 50, 60,
                                            std::vector<uint32_t>{100, 101}, Bytes{2, 1}, Bytes{4, 0}, Bytes{15, 5}));
    // Subtype 9 must pass unnoticed, while 4 ends the game whatever byte follows it.
    Tell(346, Head(9));
    Tell(346, Head(4).U8(7));
    EXPECT_EQ(ends.All(), (std::vector<std::tuple<bool>>{{true}}));
}

}  // namespace
