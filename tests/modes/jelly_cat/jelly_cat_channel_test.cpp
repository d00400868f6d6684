/*
 * Checks the messages of both jelly cat modes in each direction. Sending goes through the net
 * object that Begin() sets up for a mode, and the tests compare raw bytes; receiving goes through
 * Tell(), and the tests look at the records or the crazy count that the event hub passes on. Both
 * modes share one layout for what they receive, but the bubble report is longer than the classic
 * one.
 */
#include <gmock/gmock.h>

#include "core/rules/game_mode.h"
#include "modes/jelly_cat/jelly_cat_records.h"
#include "support/game_channel.h"

using testing::ElementsAre;

namespace {

using enum GAMEMODE;
using JellyCatMessages = GameChannel;

TEST_F(JellyCatMessages, ReportsCarryTheGradeButNoScore) {
    Begin(TEAM_JELLY_CAT_CLASSIC).SendScore(6, 300, MISSION_JUDGE::WOW, 0, 8);
    // Mode, sub type 2, the mission 6 in four bytes and the grade; the 300 points are nowhere in
    // it.
    EXPECT_THAT(Sent(345), ElementsAre(Bytes{71, 0, 2, 6, 0, 0, 0, 4}));
    Begin(TEAM_JELLY_CAT_BUBBLE).SendScore(6, 300, MISSION_JUDGE::ALL_WOW, 0, 8);
    net->SendCrazy();
    net->ReqModeInitialize();
    // The bubble report also ends with the last argument, 8, in four bytes. The other two messages
    // are a bare sub type.
    EXPECT_THAT(Sent(345), ElementsAre(Bytes{72, 0, 2, 6, 0, 0, 0, 6, 8, 0, 0, 0}, Bytes{72, 0, 4}, Bytes{72, 0, 1}));
}

TEST_F(JellyCatMessages, ASpectatorOnlyAsksForTheTowers) {
    Watch();
    Begin(TEAM_JELLY_CAT_BUBBLE).SendScore(6, 300, MISSION_JUDGE::WOW, 0, 8);
    net->SendCrazy();
    net->ReqModeInitialize();
    EXPECT_THAT(Sent(345), ElementsAre(Bytes{72, 0, 1}));
}

TEST_F(JellyCatMessages, NoticesBecomeRecords) {
    Heard records(EventHub::OnRecvJellyCat);
    Heard crazyHits(EventHub::OnIncreaseCrazyCount);
    for (GAMEMODE mode : {TEAM_JELLY_CAT_CLASSIC, TEAM_JELLY_CAT_BUBBLE}) {
        SCOPED_TRACE(int(mode));
        Begin(mode);
        // Forgetting makes the record numbers below start at 0 for the second mode too.
        records.Forget();
        crazyHits.Forget();
        auto head = [mode](uint8_t subType) { return BodyWriter().U16(uint16_t(mode)).U8(subType); };
        auto record = [&](size_t index) { return std::get<0>(records.All().at(index)); };
        // Hit points of both towers, both gauges, the number of rows, then one row. The slot is
        // its first byte, and the mission, reward and cats are its last three.
        Tell(346, head(1).U32(500).U32(400).U32(4).U32(5).U8(1).U8(3).U8(2).U8(1).U8(4).U8(2).U8(7));
        auto init = std::dynamic_pointer_cast<JellyCatNetDataInit>(record(0));
        ASSERT_TRUE(init && init->users.size() == 1);
        EXPECT_THAT((std::array{init->towers[0].hp, init->towers[1].hp, init->towers[0].gauge, init->towers[1].gauge}),
                    ElementsAre(500, 400, 4, 5));
        const JellyCatStanding::User& first = init->users[0];
        EXPECT_THAT((std::array{first.slot, first.mission, first.reword, first.jellyCat}), ElementsAre(3, 4, 2, 7));

        // Two rows are told, and one and a half are there.
        Tell(346, head(2).U32(9).U32(8).U32(7).U32(6).U8(2).U8(5).U8(1).U8(3).U8(1).U8(4).U8(4).U8(1));
        auto judge = std::dynamic_pointer_cast<JellyCatNetDatajudge>(record(1));
        // The complete row is kept and the half one dropped, although the message promised two.
        ASSERT_TRUE(judge && judge->users.size() == 1);
        EXPECT_EQ(judge->towers[1].hp, 8);
        const JellyCatStanding::User& second = judge->users[0];
        EXPECT_TRUE(second.sussecs);
        EXPECT_THAT((std::array{second.slot, second.mission, second.reword, second.jellyCat}), ElementsAre(5, 3, 1, 4));

        // Teams are counted from 1 in the message, so 2 is TEAM_B.
        Tell(346, head(3).U8(2).U8(3));
        auto fire = std::dynamic_pointer_cast<JellyCatNetDataFire>(record(2));
        ASSERT_TRUE(fire);
        EXPECT_EQ(std::pair(fire->team, fire->count), std::pair(TEAM::TEAM_B, 3));
        Tell(346, head(4).U8(5));
        EXPECT_THAT(crazyHits.All(), ElementsAre(std::tuple(5)));

        // Sub types 0 and 5 are unknown, and for 1, 2 and 3 a single byte is too short. 4 is left
        // out because one byte is all it needs.
        for (uint8_t subType : {0, 1, 2, 3, 5}) Tell(346, head(subType).U8(1));
        Tell(346, head(3).U8(3).U8(1));  // there is no third team
        EXPECT_EQ(records.Count(), 3);
    }
}

}  // namespace
