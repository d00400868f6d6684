/*
 * Checks how the explorer channel turns calls into bytes and the server's bytes into events.
 * Requests go out as message 345 and are compared byte for byte; answers are fed in as message
 * 346, and Heard records what EventHub passes on. A body starts with the mode in 16 bits and a
 * subtype in 8, and the rest depends on both. Begin has to come before Tell, because messages of a
 * mode other than the running one are dropped.
 */
#include "modes/explorer/explorer_channel.h"

#include <gmock/gmock.h>

#include "core/rules/game_mode.h"
#include "modes/explorer/explorer_types.h"
#include "support/game_channel.h"

using testing::ElementsAre;

namespace {

using enum GAMEMODE;
using ExplorerMessages = GameChannel;

BodyWriter Head(GAMEMODE mode, uint8_t subType) {
    return BodyWriter().U16(uint16_t(mode)).U8(subType);
}

TEST_F(ExplorerMessages, AskForTheTeamsAndReport) {
    for (GAMEMODE mode : {EXPLORER_BUBBLE, EXPLORER_CLASSIC, EXPLORER_RUZIZOZ_BUBBLE, EXPLORER_RUZIZOZ_CLASSIC}) {
        auto own = uint8_t(mode);
        Begin(mode);
        net->ReqModeInitialize();
        net->SendScore(3, 800, MISSION_JUDGE::COOL, 5, 7);
        // Rates go out as whole percent, cut off and not rounded: 0.255 becomes 25, and 0.999
        // becomes 99 rather than a full 100.
        for (float rate : {0.255f, 0.999f, 1.f}) net->Channel<ExplorerChannel>().ReqHitTime(rate);
        // 800 is sent as 32, 3, 0, 0, lowest byte first (3 * 256 + 32). The fourth argument of
        // SendScore, 5, has no place in the message.
        EXPECT_THAT(Sent(345), ElementsAre(Bytes{own, 0, 1}, Bytes{own, 0, 3, 3, 0, 0, 0, 32, 3, 0, 0, 3, 7, 0, 0, 0},
                                           Bytes{own, 0, 2, 25}, Bytes{own, 0, 2, 99}, Bytes{own, 0, 2, 100}));
    }
}

TEST_F(ExplorerMessages, TheTeamsAreThoseThatCanBe) {
    Heard told(EventHub::OnInitializeExplorer);
    Begin(EXPLORER_CLASSIC);
    BodyWriter roster = Head(EXPLORER_CLASSIC, 1).U32(70'000).U8(4);
    // UID, team and class of four explorers. Team 4 and class 3 are out of range, so 13 and 14 are
    // left out and the first two stay.
    Tell(346, roster.U32(11).U8(1).U8(1).U32(12).U8(3).U8(2).U32(13).U8(4).U8(1).U32(14).U8(1).U8(3));
    ASSERT_EQ(told.Count(), 1);
    const auto& [bossLife, explorers] = told.Last();
    EXPECT_EQ(bossLife, 70'000u);
    ASSERT_EQ(explorers.size(), 2u);
    EXPECT_EQ(std::tuple(explorers[0]->UID, explorers[0]->TEAM, explorers[0]->IsDealer()), std::tuple(11u, 1, true));
    EXPECT_EQ(std::tuple(explorers[1]->UID, explorers[1]->TEAM, explorers[1]->IsDealer()), std::tuple(12u, 3, false));
}

TEST_F(ExplorerMessages, TheServersWordKeepsItsOrder) {
    Heard scores(EventHub::OnScoreExplorer);
    Heard turns(EventHub::OnTurnInfoExplorer);
    Heard taps(EventHub::OnHitTimeExplorer);
    Begin(EXPLORER_BUBBLE);
    Tell(346, Head(EXPLORER_BUBBLE, 2).U32(500).U8(3).U8(77).U8(6));
    EXPECT_EQ(taps.Last(), std::tuple(500u, 3, 77, 6));
    Tell(346, Head(EXPLORER_BUBBLE, 3).U8(2).U32(5).U32(1200).U8(6).U32(31).U32(8000).U8(1));
    EXPECT_EQ(scores.Last(), std::tuple(2, 5u, 1200u, 6, 31u, 8000u, 1));
    // Both subtypes must give the same event here; in the Ruzizoz modes they lead to two different
    // ones.
    for (uint8_t subType : {4, 5}) {
        BodyWriter turn = Head(EXPLORER_BUBBLE, subType).U32(5).U8(2).U8(3).U32(400);
        Tell(346, turn.U32(10).U8(6).U8(1).U32(20).U8(5).U8(2).U32(30).U8(4).U8(1));
    }
    ASSERT_EQ(turns.Count(), 2);
    EXPECT_EQ(turns.All()[0], turns.All()[1]);
    EXPECT_EQ(turns.Last(), std::tuple(5u, 2, 3, 400u, 10u, 6, 1, 20u, 5, 2, 30u, 4, 1));
}

TEST_F(ExplorerMessages, RuzizozTellsOfMissionsAndOfHitTimesByThemselves) {
    Heard scores(EventHub::OnScoreExplorerRuzizoz);
    Heard turns(EventHub::OnTurnInfoExplorerRuzizoz);
    Heard afterHitTimes(EventHub::OnHitTimeResultExplorerRuzizoz);
    Begin(EXPLORER_RUZIZOZ_CLASSIC);
    // The score has one byte more at its end than in the other modes, and so has each team in the
    // turns below.
    Tell(346, Head(EXPLORER_RUZIZOZ_CLASSIC, 3).U8(2).U32(5).U32(1200).U8(4).U32(31).U32(8000).U8(1).U8(2));
    EXPECT_EQ(scores.Last(), std::tuple(2, 5u, 1200u, 4, 31u, 8000u, 1, 2));
    for (uint8_t subType : {4, 5}) {
        BodyWriter turn = Head(EXPLORER_RUZIZOZ_CLASSIC, subType).U32(5).U8(2).U8(3).U32(400);
        Tell(346, turn.U32(10).U8(3).U8(1).U8(0).U32(20).U8(2).U8(2).U8(4).U32(30).U8(4).U8(1).U8(0));
    }
    EXPECT_EQ(std::pair(turns.Count(), afterHitTimes.Count()), std::pair(1, 1));
    EXPECT_EQ(turns.Last(), std::tuple(5u, 2, 3, 400u, 10u, 3, 1, 0, 20u, 2, 2, 4, 30u, 4, 1, 0));
}

TEST_F(ExplorerMessages, ShortUnknownAndForeignOnesAreDropped) {
    Heard scores(EventHub::OnScoreExplorer);
    Heard turns(EventHub::OnTurnInfoExplorer);
    Heard taps(EventHub::OnHitTimeExplorer);
    Begin(EXPLORER_CLASSIC);
    // Five bytes follow the head, fewer than a tap (seven), a score or a turn needs.
    for (uint8_t subType = 0; subType < 9; ++subType) Tell(346, Head(EXPLORER_CLASSIC, subType).U32(1).U8(1));
    // Complete, but of another mode than the running one.
    Tell(346, Head(EXPLORER_BUBBLE, 2).U32(500).U8(3).U8(77).U8(6));
    EXPECT_EQ(scores.Count() + turns.Count() + taps.Count(), 0);
}

}  // namespace
