/*
 * Checks the bytes that a meeting sends as message 345 and the events it raises from message 346.
 * Both start with the mode in two bytes and a sub type: 1 for the start and the roles, 2 for
 * scores, 3 for votes. The first test goes outwards and the second inwards, each on a game opened
 * by Begin.
 */
#include "core/rules/game_mode.h"
#include "modes/meeting/meeting_channel.h"
#include "events/event_hub.h"
#include "support/game_channel.h"

class MeetingMessages : public GameChannel {
protected:
    static constexpr uint8_t CLASSIC = 20;
};

TEST_F(MeetingMessages, AReportNamesWhomItIsFor) {
    NetScenario_Ingame& net = Begin(GAMEMODE::MEETING_CLASSIC);
    auto& channel = net.Channel<MeetingChannel>();
    net.ReqModeInitialize();
    channel.ProposeTo(0x0605);
    net.SendScore(3, 0x0201, MISSION_JUDGE::COOL, 9);
    channel.VoteMeetingPartner(7);
    // ProposeTo sends nothing by itself: its 0x0605 rides at the end of the next score as 5, 6, 0,
    // 0, low byte first.
    EXPECT_EQ(Sent(345), (std::vector<Bytes>{{CLASSIC, 0, 1},
                                             {CLASSIC, 0, 2, 3, 0, 0, 0, 1, 2, 0, 0, 3, 9, 0, 0, 0, 5, 6, 0, 0},
                                             {CLASSIC, 0, 3, 7, 0, 0, 0}}));
}

TEST_F(MeetingMessages, RolesScoresAndVotesReachTheHub) {
    Heard roles(EventHub::OnRecvMeetingInit);
    Heard complete(EventHub::OnRecvMeetingInitComplete);
    Heard partners(EventHub::OnRecvPartnerScore);
    Heard votes(EventHub::OnRecvSelectPartner);
    Begin(GAMEMODE::MEETING_CLASSIC);
    Tell(346, BodyWriter().U16(CLASSIC).U8(1).U32(1).U32(2).U32(3).U32(4).U32(5).U32(6));
    EXPECT_EQ(roles.Last(), std::tuple(1u, 2u, 3u, 4u, 5u, 6u));
    EXPECT_EQ(complete.Count(), 1);
    Tell(346, BodyWriter().U16(CLASSIC).U8(2).U8(4).U32(3).U32(70).U32(500).U8(4).U32(8).U32(0));
    EXPECT_EQ(scores.Last(), std::tuple(3u, 500u, 4, MISSION_JUDGE::WOW, 0, 8u));
    EXPECT_EQ(partners.Count(), 0) << "nobody was proposed to";
    Tell(346, BodyWriter().U16(CLASSIC).U8(3).U8(4).U32(6));
    EXPECT_EQ(votes.Last(), std::tuple(4, 6u));
    Tell(346, BodyWriter().U16(CLASSIC).U8(1).U32(1));  // too short
    EXPECT_EQ(roles.Count(), 1);
}
