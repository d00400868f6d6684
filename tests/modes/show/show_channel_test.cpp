/*
 * Feeds bodies of message 346 to the show channel and checks which hub events come out and in what
 * order, then checks what a player sends as 345. A test starts a mode with Begin, hands bodies to
 * Tell and empties the ear with Take; the ear writes events down as text, so one ElementsAre
 * covers both values and order. Classic and Bubble share much of the layout but tell their events
 * in different orders. The channel remembers numbers from one message to the next, so the steps
 * inside a test build on one another.
 */
#include <gmock/gmock.h>

#include "core/rules/game_mode.h"
#include "modes/show/show_channel.h"
#include "support/game_channel.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

using enum GAMEMODE;

// What the hub hears of a show, in its order.
class Ear : public Lifetime {
public:
    Ear() {
        EventHub::OnRecvTotalBeat_SMTB.Add(this, &Ear::Board);
        EventHub::OnRecvWinTeam_SMTB.Add(this, &Ear::Winner);
        EventHub::OnRecvScoreBoardData_SMTB.Add(this, &Ear::Teams);
        EventHub::OnRecvCrazyCount_SMTB.Add(this, &Ear::Crazy);
        EventHub::OnRecvPersonalScore_SMTB.Add(this, &Ear::Players);
        EventHub::OnIncreaseCrazyCount.Add(this, &Ear::Hit);
    }
    // An event added in the constructor needs its line here too, since the hub's events are static
    // and outlive the ear of a single test.
    ~Ear() {
        EventHub::OnRecvTotalBeat_SMTB.Remove(this, &Ear::Board);
        EventHub::OnRecvWinTeam_SMTB.Remove(this, &Ear::Winner);
        EventHub::OnRecvScoreBoardData_SMTB.Remove(this, &Ear::Teams);
        EventHub::OnRecvCrazyCount_SMTB.Remove(this, &Ear::Crazy);
        EventHub::OnRecvPersonalScore_SMTB.Remove(this, &Ear::Players);
        EventHub::OnIncreaseCrazyCount.Remove(this, &Ear::Hit);
    }
    // Leaves the list empty, so each expectation covers just what came since the Take before it.
    std::vector<std::string> Take() { return std::exchange(heard, {}); }

private:
    void Board(int beat) { heard.push_back(fmt::format("board {}", beat)); }
    void Winner(TEAM team, int beat) { heard.push_back(fmt::format("winner {} {}", int(team), beat)); }
    void Teams(int a, int b, int c, int d, int e, int f) {
        heard.push_back(fmt::format("teams {} {} {} {} {} {}", a, b, c, d, e, f));
    }
    void Crazy(TEAM team, int a, int b, int c) {
        heard.push_back(fmt::format("crazy {} {} {} {}", int(team), a, b, c));
    }
    void Players(const std::vector<JudgedPlayer>& players) {
        std::string text = "players";
        // The binding has to name all seven fields in their declared order, though isOut is not
        // written. So 4:4,900,3,21,1 is slot 4 with mission 4, 900 points, judge 3, a combo of 21,
        // and judged.
        for (const auto& [slot, mission, score, judge, combo, isOut, isJudged] : players)
            text += fmt::format(" {}:{},{},{},{},{}", slot, mission, score, int(judge), combo, int(isJudged));
        heard.push_back(text);
    }
    void Hit(int slot) { heard.push_back(fmt::format("hit {}", slot)); }

    std::vector<std::string> heard;
};

class ShowMessages : public GameChannel {
protected:
    static BodyWriter Outcome(GAMEMODE mode, uint32_t total, uint32_t beat, uint8_t winner, uint8_t subType = 2) {
        BodyWriter body = BodyWriter().U16(uint16_t(mode)).U8(subType).U32(total).U32(beat).U8(winner);
        for (uint32_t value : {900, 800, 700, 3, 2, 1}) body.U32(value);
        // The Bubble modes carry three crazy counts between the six team figures and the player
        // count. Without them the players would be read from the wrong bytes.
        if (mode == SMTB_BUBBLE || mode == ROTATION_SMTB_BUBBLE) body.U32(12).U32(0).U32(105);
        return body.U8(2).U8(4).U32(5).U32(900).U8(3).U32(21).Bool(true).U8(0).U32(5).U32(0).U8(0).U32(0).Bool(false);
    }
    // Classic puts the first number on the board and Bubble the second, so the tests give two
    // different ones to tell them apart.
    static BodyWriter Beats(GAMEMODE mode, uint32_t first, uint32_t second) {
        return BodyWriter().U16(uint16_t(mode)).U8(1).U32(first).U32(second);
    }
    Ear ear;
};

// A winner has taken what lay on the board before; a draw tells how much stays there.
TEST_F(ShowMessages, AClassicOutcomeTellsTheWinnerFirst) {
    for (GAMEMODE mode : {SMTB_CLASSIC, ROTATION_SMTB_CLASSIC}) {
        Begin(mode);
        Tell(346, Beats(mode, 7, 9));
        EXPECT_THAT(ear.Take(), ElementsAre("board 7"));
        // The board held 7, so team 2 wins 7 and not the 5 in this body, and the new total 12 goes
        // up last. Mission 5 in the body is told as 4 here, while Bubble passes on the 5.
        Tell(346, Outcome(mode, 12, 5, 2));
        EXPECT_THAT(ear.Take(), ElementsAre("winner 2 7", "teams 900 800 700 3 2 1",
                                            "players 4:4,900,3,21,1 0:4,0,0,0,0", "board 12"));
        // Kind 3 is an outcome in Classic as well. With winner 0 the 5 from the body itself is
        // told.
        Tell(346, Outcome(mode, 20, 5, 0, 3));
        EXPECT_EQ(ear.Take().front(), "winner 0 5");
        // 4 is no team, so no winner is told, yet the total of 30 still counts: it is what team 3
        // takes in the next message.
        Tell(346, Outcome(mode, 30, 5, 4));
        EXPECT_EQ(ear.Take().front(), "teams 900 800 700 3 2 1");
        Tell(346, Outcome(mode, 40, 5, 3));
        EXPECT_EQ(ear.Take().front(), "winner 3 30");
    }
}

TEST_F(ShowMessages, ABubbleOutcomeTellsTheWinnerLast) {
    for (GAMEMODE mode : {SMTB_BUBBLE, ROTATION_SMTB_BUBBLE}) {
        Begin(mode);
        Tell(346, Beats(mode, 10, 12));
        EXPECT_THAT(ear.Take(), ElementsAre("board 12"));
        // Here the new total goes up at once. The winner's 10 is the first number of the kind 1
        // message, neither the 12 on the board nor the 3 in this body.
        Tell(346, Outcome(mode, 14, 3, 1));
        EXPECT_THAT(ear.Take(), ElementsAre("board 14", "teams 900 800 700 3 2 1", "crazy 1 12 0 105",
                                            "players 4:5,900,3,21,1 0:5,0,0,0,0", "winner 1 10"));
        Tell(346, Outcome(mode, 15, 3, 0));
        EXPECT_EQ(ear.Take().back(), "winner 0 3");
        // In Bubble kind 3 is a crazy hit by one slot, not an outcome. Kind 4 is passed over even
        // with a full body behind it.
        Tell(346, BodyWriter().U16(uint16_t(mode)).U8(3).U8(4));
        EXPECT_THAT(ear.Take(), ElementsAre("hit 4"));
        Tell(346, Outcome(mode, 16, 3, 0, 4));
        EXPECT_THAT(ear.Take(), IsEmpty());
    }
}

TEST_F(ShowMessages, WhatIsCutShortIsLeftOut) {
    for (GAMEMODE mode : {SMTB_CLASSIC, SMTB_BUBBLE}) {
        Begin(mode);
        Tell(346, BodyWriter().U16(uint16_t(mode)).U8(1).U32(7));
        // Total, beats and winner are whole here and the team figures break off after the first.
        // Still nothing may be heard, so no event may go out before the body has proved complete.
        Tell(346, BodyWriter().U16(uint16_t(mode)).U8(2).U32(7).U32(7).U8(1).U32(7));
        EXPECT_THAT(ear.Take(), IsEmpty());
    }
}

TEST_F(ShowMessages, PlayersAskForTheFirstBeatsAndReportTheirMissions) {
    Begin(SMTB_BUBBLE).Channel<ShowChannel>().ReqSMTB_FirstBeat();
    net->SendScore(6, 300, MISSION_JUDGE::COOL, 2, 8);
    net->SendCrazy();
    // The mode goes out as two bytes, the low one first, then the kind. In the score 300 is 44 + 1
    // * 256, COOL is 3 and the last argument is the 8; the fourth argument, 2, is not sent.
    EXPECT_THAT(Sent(345),
                ElementsAre(Bytes{15, 0, 1}, Bytes{15, 0, 2, 6, 0, 0, 0, 44, 1, 0, 0, 3, 8, 0, 0, 0}, Bytes{15, 0, 3}));
    Begin(SMTB_CLASSIC);
    Watch();
    net->SendScore(6, 300, MISSION_JUDGE::COOL, 2, 8);
    EXPECT_THAT(Sent(345), IsEmpty());
}

}  // namespace
