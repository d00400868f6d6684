/*
 * Checks the DJ modes' messages on a bare game channel, without a scene. Reports go out as message
 * 345 and are compared byte by byte; judgements come in as 346 and are read back from the events
 * they raise. The bodies differ by mode: Bubble adds two totals, and the shows add a byte to each
 * DJ.
 */
#include <gmock/gmock.h>

#include "core/rules/game_mode.h"
#include "modes/djs/bubble_npc_manager.h"
#include "modes/team/judged_player.h"
#include "support/game_channel.h"

using testing::ElementsAre;

namespace {

using enum GAMEMODE;
using DjMessages = GameChannel;

TEST_F(DjMessages, ReportsHaveTheirOwnSubTypes) {
    // Numbers go out low byte first: the score 300 is 44, 1, as 44 + 1 * 256 = 300.
    Begin(TEAM_NPC_CLASSIC2).SendScore(6, 300, MISSION_JUDGE::WOW, 0, 8);
    // The Classic style counts its reports by the judgements that have come: this is the first.
    EXPECT_THAT(Sent(345), ElementsAre(Bytes{68, 0, 2, 1, 0, 0, 0, 44, 1, 0, 0, 4, 8, 0, 0, 0}));
    Begin(TEAM_NPC_BUBBLE).SendScore(6, 300, MISSION_JUDGE::ALL_WOW, 0, 8);
    net->SendCrazy(2, 4);
    EXPECT_THAT(Sent(345),
                ElementsAre(Bytes{67, 0, 2, 6, 0, 0, 0, 44, 1, 0, 0, 6, 8, 0, 0, 0}, Bytes{67, 0, 3, 2, 0, 0, 0, 4}));
    // Who watches sends no reports.
    Watch();
    Begin(TEAM_NPC_BUBBLE).SendCrazy(2, 4);
    EXPECT_TRUE(Sent(345).empty());
}

TEST_F(DjMessages, AJudgementTellsOfTheDjsBehindThePlayers) {
    Heard rows(EventHub::OnRecvScore_TS);
    Heard focus(EventHub::OnRecvNPCMode_Forcus);
    for (GAMEMODE mode : {TEAM_NPC_CLASSIC, TEAM_NPC_BUBBLE, TEAM_NPC_CLASSIC2, TEAM_NPC_BUBBLE2}) {
        SCOPED_TRACE(int(mode));
        Begin(mode);
        // Both are emptied for each mode, so the counts below belong to one judgement.
        rows.Forget();
        focus.Forget();
        bool isBubble = mode == TEAM_NPC_BUBBLE || mode == TEAM_NPC_BUBBLE2;
        bool isShow = mode == TEAM_NPC_CLASSIC2 || mode == TEAM_NPC_BUBBLE2;
        BodyWriter body = BodyWriter().U16(uint16_t(mode)).U8(2).U8(1).U32(700).U32(900).U32(0).U32(1);
        if (isBubble) body.U32(3).U32(4);
        body.U8(1).U8(0).U32(1).U32(700).U8(4).U32(5).U8(1).U8(1);  // the player in slot 0
        // The count says three but two whole entries follow; those two must still come through.
        body.U8(3);                                                 // and two DJs, of three that are told
        for (uint32_t dj : {3, 12}) {
            body.U32(dj).U32(1).U32(dj * 100).U8(3).U32(2).U8(1).U8(1);
            if (isShow) body.U8(dj == 12);
        }
        Tell(346, body.U8(1));
        ASSERT_EQ(rows.Count(), 1);
        std::vector<std::pair<int, uint32_t>> scores;
        for (const JudgedPlayer& player : std::get<1>(rows.Last())) scores.emplace_back(player.slot, player.score);
        // DJs stand ten slots behind their ids: 3 becomes 13 and 12 becomes 22.
        EXPECT_THAT(scores, ElementsAre(std::pair(0, 700), std::pair(13, 300), std::pair(22, 1200)));
        EXPECT_EQ(focus.Count(), int(isShow));
        if (isShow) EXPECT_EQ(std::get<0>(focus.Last()), 12);
    }
}

TEST_F(DjMessages, SomethingShortIsNoJudgement) {
    Heard rows(EventHub::OnRecvScore_TS);
    Begin(TEAM_NPC_BUBBLE2);
    // Eight bytes in all, too few for a judgement, whatever the subtype says.
    for (uint8_t subType : {0, 1, 2, 4, 255}) Tell(346, BodyWriter().U16(69).U8(subType).U8(2).U32(7));
    EXPECT_EQ(rows.Count(), 0);
}

}  // namespace
