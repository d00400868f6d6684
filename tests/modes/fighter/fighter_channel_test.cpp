/*
 * Checks the messages of the two fighter modes byte by byte: what the client sends as 345, and how
 * it reads 346 from the server. An incoming body begins with the mode in two bytes and a sub type,
 * where 1 brings the teams, 2 a round and 3 a crazy hit. What could be read comes out as an event
 * that Heard records, so a refused body shows as an event that is missing.
 */
#include <gmock/gmock.h>

#include "core/rules/game_mode.h"
#include "modes/fighter/fighter_records.h"
#include "support/game_channel.h"

using testing::ElementsAre;

namespace {

using enum GAMEMODE;
using FighterMessages = GameChannel;

BodyWriter Head(GAMEMODE mode, uint8_t subType) {
    return BodyWriter().U16(uint16_t(mode)).U8(subType);
}

TEST_F(FighterMessages, ReportsCarryNoCombo) {
    for (GAMEMODE mode : {DANCE_FIGHTER_CLASSIC, DANCE_FIGHTER_BUBBLE}) {
        auto number = uint8_t(mode);
        Begin(mode).SendScore(6, 300, MISSION_JUDGE::WOW, 2, 8);
        net->SendCrazy();
        // Numbers go out with the lowest byte first: 300 is 44, 1, 0, 0, as 1 * 256 + 44 = 300.
        // The 8 given to SendScore has no place in the report.
        EXPECT_THAT(Sent(345), ElementsAre(Bytes{number, 0, 2, 6, 0, 0, 0, 44, 1, 0, 0, 4}, Bytes{number, 0, 3}));
    }
}

// A row is slot, team and order, one byte each. The rows come out sorted by order, and the lone 9
// makes no row but doesn't spoil the others.
TEST_F(FighterMessages, TheTeamsComeInTheirOrder) {
    Heard lists(EventHub::OnRecvInit_DanceFighter);
    Begin(DANCE_FIGHTER_CLASSIC);
    // Four rows are told, and three and a half are there.
    Tell(346, Head(DANCE_FIGHTER_CLASSIC, 1).U8(4).U8(7).U8(2).U8(3).U8(0).U8(1).U8(1).U8(5).U8(2).U8(2).U8(9));
    std::vector<std::array<int, 3>> rows;
    for (const auto& user : std::get<0>(lists.Last())) rows.push_back({user->slot, int(user->team), user->order});
    EXPECT_THAT(rows, ElementsAre(std::array{0, 1, 1}, std::array{5, 2, 2}, std::array{7, 2, 3}));
}

TEST_F(FighterMessages, ARoundHasCrazyHitsOnlyInTheBubbleStyle) {
    Heard rounds(EventHub::OnRecvScore_DanceFighter);
    Heard crazyHits(EventHub::OnIncreaseCrazyCount);
    for (GAMEMODE mode : {DANCE_FIGHTER_CLASSIC, DANCE_FIGHTER_BUBBLE}) {
        SCOPED_TRACE(int(mode));
        bool isBubble = mode == DANCE_FIGHTER_BUBBLE;
        Begin(mode);
        BodyWriter body = Head(mode, 2).U32(9).U32(3).U32(1).U32(500).U32(400);
        if (isBubble) body.U32(12).U32(7);
        body.U32(1001).U32(1002).U8(2).U8(4).U32(250).U8(2).U8(3).U8(1);
        // The second row's judge, 99, must be read as MISS.
        Tell(346, BodyWriter(body).U8(5).U32(100).U8(0).U8(99).U8(0));
        const DanceFighter_RecvScore& round = *std::get<0>(rounds.Last());
        EXPECT_THAT(round.roundScore, ElementsAre(3, 1));
        EXPECT_THAT(round.keynoteScore, ElementsAre(500, 400));
        EXPECT_THAT(round.crazyScore, ElementsAre(isBubble ? 12 : 0, isBubble ? 7 : 0));
        EXPECT_THAT(round.nextPlayerUID, ElementsAre(1001, 1002));
        ASSERT_EQ(round.user.size(), 2u);
        const DanceFighter_RecvUser &first = round.user[0], &second = round.user[1];
        EXPECT_EQ(std::tuple(first.slot, first.score, first.wincount, first.judge, first.judgeCheck),
                  std::tuple(4, 250u, 2, MISSION_JUDGE::COOL, true));
        EXPECT_EQ(std::tuple(second.slot, second.judge, second.judgeCheck), std::tuple(5, MISSION_JUDGE::MISS, false));

        Tell(346, Head(mode, 3).U8(6));
        // The count runs on over both passes. It is 0 after the Classic one and 1 after the Bubble
        // one, which works only with Classic first.
        EXPECT_EQ(crazyHits.Count(), isBubble);
        int heard = rounds.Count();
        for (uint8_t subType : {1, 2, 3, 4}) Tell(346, Head(mode, subType));
        Tell(346, Head(mode, 2).U32(1).U32(2));
        EXPECT_EQ(rounds.Count(), heard);
    }
}

}  // namespace
