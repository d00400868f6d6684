/*
 * Checks the bomb game's messages field by field: what is sent as 345, and which events are raised
 * for 346 and 347. The tests write a body with BodyWriter, hand it in with Tell and listen with
 * Heard, which must be there before the message comes. The byte after the mode tells the kinds of
 * 346 apart.
 */
#include <gmock/gmock.h>

#include "core/rules/game_mode.h"
#include "modes/bomb/bomb_channel.h"
#include "modes/bomb/bomb_team_info.h"
#include "modes/team/judged_player.h"
#include "room/room_types.h"
#include "support/game_channel.h"

using testing::ElementsAre;

namespace {

using enum GAMEMODE;
using TEAM::TEAM_A, TEAM::TEAM_B;
using BombMessages = GameChannel;

BodyWriter Head(GAMEMODE mode, uint8_t subType) {
    return BodyWriter().U16(uint16_t(mode)).U8(subType);
}

TEST_F(BombMessages, AskForTheTeamsAndReportAMission) {
    for (GAMEMODE mode :
         {BOMB_BUBBLE, BOMB_CLASSIC, FAMBOMB_BUBBLE, FAMBOMB_CLASSIC, ROTATION_BOMB_CLASSIC, ROTATION_BOMB_BUBBLE}) {
        auto number = uint8_t(mode);
        Begin(mode).Channel<BombChannel>().ReqInit();
        net->SendScore(3, 800, MISSION_JUDGE::COOL, 0, 7);
        // Numbers go out with the low byte first: 800 is 3 times 256 plus 32, so it is written 32,
        // 3, 0, 0. The fourth argument, 0, is not sent. ElementsAre also checks that there are
        // just these two messages, in this order.
        EXPECT_THAT(Sent(345),
                    ElementsAre(Bytes{number, 0, 1}, Bytes{number, 0, 2, 3, 0, 0, 0, 32, 3, 0, 0, 3, 7, 0, 0, 0}));
    }
}

TEST_F(BombMessages, TheTeamsComeOneByOne) {
    Heard inits(EventHub::OnRecvInit_Bomb);
    Begin(BOMB_CLASSIC);
    BodyWriter body = Head(BOMB_CLASSIC, 1).U8(2).U8(2);
    for (uint32_t number : {1, 2}) {
        body.U8(uint8_t(number));
        // Team 1 gets 10 to 16 and team 2 gets 20 to 26, so a field read at the wrong place shows
        // by its number.
        for (uint32_t field = 0; field < 7; ++field) body.U32(10 * number + field);
    }
    Tell(346, body);
    ASSERT_EQ(inits.Count(), 1);
    EXPECT_EQ(inits.Last(), std::tuple(TEAM_B, std::vector<BombTeamInfo>{{TEAM_A, 10, {11, 12, 13}, 14, 15, 16},
                                                                         {TEAM_B, 20, {21, 22, 23}, 24, 25, 26}}));
}

TEST_F(BombMessages, AJudgementSaysWhoLeadsAndWhoHasTheBomb) {
    struct Case {
        uint32_t redLife, blueLife;
        std::vector<std::tuple<TEAM>> leader;
    };
    for (const Case& it : {Case{3, 2, {{TEAM_A}}}, Case{0, 1, {{TEAM_B}}}, Case{2, 2, {}}}) {
        Heard leaders(EventHub::OnWinnerTeam);
        Heard equals(EventHub::OnWinnerTeamSameLife);
        Heard bombs(EventHub::OnRecvScoreBoardData_Bomb);
        Heard grades(EventHub::OnRecvPersonalScore_Bomb);
        Heard tags(EventHub::OnRecvBombActiveOn);
        Begin(FAMBOMB_BUBBLE);
        // The body follows the order of the tuple expected below, up to the two lives. Then comes
        // a list with one player, slot 4 with 500 points.
        BodyWriter body = Head(FAMBOMB_BUBBLE, 2).U8(1).U32(11).U8(1).U8(2).U32(22).U8(2).U8(3);
        body.U32(it.redLife).U32(it.blueLife).U8(1).U8(4).U32(9).U32(500).U8(3).U32(6).Bool(true);
        Tell(346, body);
        EXPECT_EQ(leaders.All(), it.leader);
        // A tie raises the event of equal lives once and names no leader; otherwise that event
        // must not come.
        EXPECT_EQ(equals.Count(), it.leader.empty());
        EXPECT_THAT(bombs.All(), ElementsAre(std::tuple(1, 11, TEAM_A, 2, 22, TEAM_B, 3, it.redLife, it.blueLife)));
        ASSERT_EQ(grades.Count(), 1);
        const std::vector<JudgedPlayer>& players = std::get<0>(grades.Last());
        ASSERT_EQ(players.size(), 1u);
        EXPECT_EQ(std::pair(players[0].slot, players[0].score), std::pair(uint8_t(4), 500u));
        EXPECT_THAT(tags.All(), ElementsAre(std::tuple(22, 3)));
    }
}

TEST_F(BombMessages, TheResultBeginsWithTheWinners) {
    Heard winners(EventHub::OnWinnerTeam);
    Begin(ROTATION_BOMB_BUBBLE);
    Tell(347, BodyWriter().U16(33).U8(2).U8(0));
    EXPECT_THAT(winners.All(), ElementsAre(std::tuple(TEAM_B)));
}

}  // namespace
