#include "events/event_hub.h"
#include "modes/title_match/hud/beads.h"
#include "modes/title_match/title_channel.h"
#include "platform/ui/sprite.h"
#include "support/game_channel.h"

class TitleMessages : public GameChannel {
protected:
    static constexpr uint8_t CLASSIC = 11, BUBBLE = 12;
};

TEST_F(TitleMessages, ReportsAndVotesAreAsLongAsTheStyleWants) {
    NetScenario_Ingame& classic = Begin(GAMEMODE::TITLE_CLASSIC);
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
    EXPECT_EQ(Sent(345), (std::vector<Bytes>{{BUBBLE, 0, 2, 3, 0, 0, 0, 1, 0, 0, 0, 7, 9, 0, 0, 0}}));
    Watch();
    bubble.Channel<TitleChannel>().Vote(5);
    bubble.Channel<TitleChannel>().ReqVoteResult();
    EXPECT_EQ(Sent(345).size(), 2u) << "who watches asks, but has no vote";
}

TEST_F(TitleMessages, AScoreBringsTheBeadsAlong) {
    Heard beads(EventHub::OnRecvScore_Bead);
    Begin(GAMEMODE::TITLE_CLASSIC);
    Tell(346, BodyWriter().U16(CLASSIC).U8(2).U8(4).U32(3).U32(500).U8(4).U8(6).U32(8).U32(2));
    EXPECT_EQ(beads.Last(), std::tuple(3u, 500u, 4, MISSION_JUDGE::WOW, 6, 8u, 2u));
    Begin(GAMEMODE::TITLE_BUBBLE);
    Tell(346, BodyWriter().U16(BUBBLE).U8(2).U8(4).U32(3).U32(500).U8(6).U32(8).U32(2));
    EXPECT_EQ(beads.Last(), std::tuple(3u, 500u, 4, MISSION_JUDGE::ALL_WOW, 0, 8u, 2u));
    Tell(346, BodyWriter().U16(BUBBLE).U8(2).U8(4).U32(3).U32(500).U8(6).U32(8));  // too short
    EXPECT_EQ(beads.Count(), 2);
}
