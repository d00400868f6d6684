/*
 * Tests the parts of a title match one by one: the messages for scores, beads and votes as bytes,
 * and the window with the gauge and the vote on a stage without a server. The channel tests begin
 * a style, send or receive, and compare bytes or events. The window tests load the window, set the
 * title and then call the manager as the messages would, stepping the bench so that its routines
 * can run.
 */
#include "core/rules/game_mode.h"
#include "core/screens/ui_type.h"
#include "events/event_hub.h"
#include "modes/title_match/hud/beads.h"
#include "modes/title_match/hud/ingame_title_mode_manager.h"
#include "modes/title_match/title_channel.h"
#include "platform/scene/scene.h"
#include "platform/ui/sprite.h"
#include "support/game_channel.h"
#include "support/stage_bench.h"

class TitleMessages : public GameChannel {
protected:
    // Each fits into one byte, so in the expected bytes the mode is this number and a zero.
    static constexpr uint8_t CLASSIC = 11, BUBBLE = 12;
};

TEST_F(TitleMessages, ReportsAndVotesAreAsLongAsTheStyleWants) {
    NetScenario_Ingame& classic = Begin(GAMEMODE::TITLE_CLASSIC);
    // The score 0x0201 shows that low bytes go first, as 1 and 2. After the grade Classic has the
    // 7 in a byte of its own and then the 9 in four bytes.
    classic.SendScore(3, 0x0201, MISSION_JUDGE::WOW, 7, 9);
    classic.Channel<TitleChannel>().ReqTitleID();
    classic.Channel<TitleChannel>().Vote(0x05);
    classic.Channel<TitleChannel>().ReqVoteResult();
    EXPECT_EQ(Sent(345), (std::vector<Bytes>{{CLASSIC, 0, 2, 3, 0, 0, 0, 1, 2, 0, 0, 4, 7, 9, 0, 0, 0},
                                             {CLASSIC, 0, 1},
                                             {CLASSIC, 0, 3, 5, 0, 0, 0},
                                             {CLASSIC, 0, 4}}));
    NetScenario_Ingame& bubble = Begin(GAMEMODE::TITLE_BUBBLE);
    bubble.SendScore(3, 1, MISSION_JUDGE::ALL_CRAZY, 9);
    // One byte shorter than in Classic: the grade is followed by the four bytes of the 9 at once.
    EXPECT_EQ(Sent(345), (std::vector<Bytes>{{BUBBLE, 0, 2, 3, 0, 0, 0, 1, 0, 0, 0, 7, 9, 0, 0, 0}}));
    Watch();
    bubble.Channel<TitleChannel>().Vote(5);
    bubble.Channel<TitleChannel>().ReqVoteResult();
    // These are the score sent before and the question for the result; the vote in between sent
    // nothing.
    EXPECT_EQ(Sent(345).size(), 2u) << "who watches asks, but has no vote";
}

TEST_F(TitleMessages, AScoreBringsTheBeadsAlong) {
    Heard beads(EventHub::OnRecvScore_Bead);
    Begin(GAMEMODE::TITLE_CLASSIC);
    Tell(346, BodyWriter().U16(CLASSIC).U8(2).U8(4).U32(3).U32(500).U8(4).U8(6).U32(8).U32(2));
    EXPECT_EQ(beads.Last(), std::tuple(3u, 500u, 4, MISSION_JUDGE::WOW, 6, 8u, 2u));
    Begin(GAMEMODE::TITLE_BUBBLE);
    // Bubble's message has no byte between the grade and the beads, so the event gets a zero
    // there.
    Tell(346, BodyWriter().U16(BUBBLE).U8(2).U8(4).U32(3).U32(500).U8(6).U32(8).U32(2));
    EXPECT_EQ(beads.Last(), std::tuple(3u, 500u, 4, MISSION_JUDGE::ALL_WOW, 0, 8u, 2u));
    // The last number is missing, so no event is raised and the count stays at two.
    Tell(346, BodyWriter().U16(BUBBLE).U8(2).U8(4).U32(3).U32(500).U8(6).U32(8));  // too short
    EXPECT_EQ(beads.Count(), 2);
}

TEST(TitleBeads, ThreeWowsFillTheGaugeForThreeSeconds) {
    StageBench stage({.mode = GAMEMODE::TITLE_CLASSIC});
    stage.Load({UITYPE::TITLEMATCH_WINDOW});
    Ref<Ingame_TitleModeManager> match = Ingame_TitleModeManager::Find();
    match->SetTitleID(4);
    match->StartGame();
    stage.bench.Step(2);
    auto gauge = [&] { return stage.bench.Get<Sprite>("Beads/Gauge").SpriteName(); };
    // The fourth WOW finds the gauge full and leaves it so.
    for (const char* expected : {"title_guage_1", "title_guage_2", "title_guage_3", "title_guage_3"}) {
        EventHub::Judge_Wow();
        EXPECT_EQ(gauge(), expected);
    }
    stage.bench.StepSeconds(3.1);
    EXPECT_EQ(gauge(), "title_guage_0");
}

TEST(TitleBeads, VotesAreCountedForWhomTheyAreAndThoseOfTheAbsentAreNotShown) {
    StageBench stage({.mode = GAMEMODE::TITLE_CLASSIC, .slots = {0, 3, 5}});
    stage.Load({UITYPE::TITLEMATCH_WINDOW});
    Ref<Ingame_TitleModeManager> match = Ingame_TitleModeManager::Find();
    match->SetTitleID(4);
    Routine closing = match->StartVote();
    stage.bench.Step(2);
    // The votes are for 105, the dancer of slot 5. Places are numbered by who is there, so with
    // slots 0, 3 and 5 that is Place2.
    for (int i = 0; i < 12; ++i) match->RecvVote(100, 105);
    auto digit = [&](const char* name) { return stage.bench.Get<Sprite>(name).SpriteName(); };
    EXPECT_EQ(digit("Place2/Votes/Tens") + digit("Place2/Votes/Ones"), "12");
    EXPECT_EQ(digit("Place1/Votes/Tens") + digit("Place1/Votes/Ones"), "00");
    stage.Leave(5);
    stage.bench.Step(2);
    EXPECT_FALSE(stage.bench.Shows("Place2"));
    match->RecvWinner(105);  // who has left gets no ceremony
    stage.bench.StepSeconds(7.5);
    // The winner's screen is skipped, but the vote still takes its time before it closes: it runs
    // on after 7.5 s and has ended a second later.
    EXPECT_TRUE(closing.IsRunning());
    EXPECT_FALSE(stage.bench.Shows("TITLEMATCH_WINDOW/Winner"));
    stage.bench.StepSeconds(1);
    EXPECT_FALSE(closing.IsRunning());
}
