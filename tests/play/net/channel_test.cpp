/*
 * Checks what the in-game network component sends and what it makes of the notices that come back.
 * A test picks a mode with Begin, calls the sending methods and compares the bodies collected
 * under a message number, or feeds a body in with Tell and looks at the recorded scores and
 * events. Bodies are built field by field, so order and width are part of what is checked. The
 * last test needs no fixture and hands a packet straight to a ModeChannel.
 */
#include <gmock/gmock.h>

#include "app/player_prefs_manager.h"
#include "app/scene_manager.h"
#include "avatar/model/player_info.h"
#include "core/rules/game_mode.h"
#include "core/screens/ui_manager.h"
#include "core/time/time_manager.h"
#include "events/event_hub.h"
#include "modes/ranking_match/ranking_match_result_info.h"
#include "platform/device/chance.h"
#include "platform/device/settings.h"
#include "platform/scene/time.h"
#include "play/net/mode_channel.h"
#include "play/net/net_component_req_dance_seed.h"
#include "play/net/net_scenario_ingame.h"
#include "support/game_channel.h"
#include "support/heard.h"
#include "support/this_test.h"

using testing::ElementsAre;
using testing::FieldsAre;
using testing::IsEmpty;

namespace {

using enum GAMEMODE;

TEST_F(GameChannel, OnlyClassicScoresCarryTheFever) {
    const std::pair<GAMEMODE, bool> cases[] = {
        {INDIVIDUAL_CLASSIC, true},       {ROTATION_INDIVIDUAL_CLASSIC, true}, {RANK_INDIVIDUAL_CLASSIC, true},
        {RANK_CLASSIC, true},             {CHALLENGE_CLASSIC, true},           {INDIVIDUAL_BUBBLE, false},
        {RANK_INDIVIDUAL_BUBBLE, false},  {RANK_BUBBLE, false},                {CHALLENGE_BUBBLE, false},
        {ROTATION_INDIVIDUAL_BUBBLE, false}, {GAMEMODE(200), false},
    };
    for (auto [mode, hasFever] : cases) {
        SCOPED_TRACE(int(mode));
        Begin(mode).SendScore(3, 0x0102, MISSION_JUDGE::COOL, 2, 17);
        // Numbers go low byte first: 0x0102 becomes 2, 1, 0, 0. The fever is one byte between the
        // judgement at index 11 and the closing 17, hence the insertion at 12.
        Bytes expected{uint8_t(mode), 0, 1, 3, 0, 0, 0, 2, 1, 0, 0, 3, 17, 0, 0, 0};
        if (hasFever) expected.insert(expected.begin() + 12, 2);
        EXPECT_THAT(Sent(345), ElementsAre(expected));

        BodyWriter notice = BodyWriter().U16(uint16_t(mode)).U8(1).U8(5).U32(3).U32(900).U8(4);
        Tell(346, (hasFever ? notice.U8(2) : notice).U32(1000));
        EXPECT_THAT(scores.All(), ElementsAre(FieldsAre(3, 900, 5, MISSION_JUDGE::WOW, hasFever ? 2 : 0, 1000)));
    }
}

TEST_F(GameChannel, DropsNoticesThatAreNoScoresOfThisGame) {
    Begin(INDIVIDUAL_BUBBLE);
    BodyWriter score = BodyWriter().U8(0).U32(1).U32(50).U8(99).U32(4);
    // These three are dropped for a mode other than the current one, for a third byte of 2, and
    // for a body that ends before the score.
    Tell(346, BodyWriter().U16(27).U8(1).Raw(score));
    Tell(346, BodyWriter().U16(2).U8(2).Raw(score));
    Tell(346, BodyWriter().U16(2).U8(1).U8(0).U32(1));
    EXPECT_EQ(scores.Count(), 0);

    // A third byte of 9 is still taken as a score, and the unknown judgement 99 counts as a miss.
    Tell(346, BodyWriter().U16(2).U8(9).Raw(score));
    EXPECT_THAT(scores.All(), ElementsAre(FieldsAre(1, 50, 0, MISSION_JUDGE::MISS, 0, 4)));
}

TEST_F(GameChannel, ASpectatorSendsNothingAndKeepsItsOwnScore) {
    Watch();
    Heard observed(EventHub::OnSendScore_Observer);
    for (GAMEMODE mode : {INDIVIDUAL_CLASSIC, TEAM_CLASSIC}) {
        Begin(mode);
        for (uint32_t mission : {0, 1, 2}) net->SendScore(mission, 100, MISSION_JUDGE::WOW, 1);
        net->SendCrazy();
        net->SendCrazy(2, 1);
        net->Ping(true);
        // Cleared on each pass, so the check below sees what IngameStop did and not what the mode
        // before left.
        SceneManager::Inst()->IsEndIngame = false;
        net->IngameStop();
        world.bench.StepSeconds(1);
        EXPECT_THAT(sent, IsEmpty());
        EXPECT_TRUE(SceneManager::Inst()->IsEndIngame);
    }
    std::vector<uint32_t> shown;
    for (const auto& call : observed.All()) shown.push_back(std::get<1>(call));
    // In the individual mode each score is shown as given, 100 three times; in the team mode they
    // add up to 100, 200, 300, and that last sum stays in ObserverScore.
    EXPECT_THAT(shown, ElementsAre(100, 100, 100, 100, 200, 300));
    EXPECT_EQ(PlayerInfo::Inst()->ObserverScore, 300u);
}

TEST_F(GameChannel, SmallMessages) {
    Begin(INDIVIDUAL_BUBBLE).SendReadyToPlay();
    EXPECT_THAT(Sent(345), IsEmpty());
    Begin(RANK_BUBBLE).SendReadyToPlay();
    net->ReqModeInitialize();
    net->SendCrazy();
    net->SendCrazy(4);
    net->SendCrazy(7, 2);
    // The third byte tells the messages apart: 2 for ready, 1 for initialize, 3 for a crazy. A
    // single argument replaces that byte, while two arguments keep the 3 and follow it as four
    // bytes and one byte.
    EXPECT_THAT(Sent(345), ElementsAre(Bytes{5, 0, 2}, Bytes{5, 0, 1}, Bytes{5, 0, 3}, Bytes{5, 0, 4},
                                       Bytes{5, 0, 3, 7, 0, 0, 0, 2}));
}

TEST_F(GameChannel, ARecordedOpponentHearsEachScore) {
    Heard asked(EventHub::OnReqShadowPlayerScore);
    Begin(INDIVIDUAL_CLASSIC).SendScore(0, 10, MISSION_JUDGE::BAD, 0);
    Settings::SetInt("ShadowPlayer", 1);
    Begin(INDIVIDUAL_CLASSIC).SendScore(0, 20, MISSION_JUDGE::BAD, 0);
    EXPECT_THAT(asked.All(), ElementsAre(FieldsAre(0, 20)));
}

TEST_F(GameChannel, TheReportOfTheDelayGivesTheOthersTenSeconds) {
    struct Case {
        double sinceStartNotice;
        bool isImmediate, isSingleGame;
        double reportedAfter;
    };
    // The report is held until ten seconds after the start notice: 10 - 3 leaves 7. Twelve seconds
    // are already past, and a notice five seconds ahead of the clock gives 0, not 15. Immediate
    // and single-game reports do not wait at all.
    for (Case one : {Case{3, false, false, 7}, {12, false, false, 0}, {-5, false, false, 0}, {3, true, false, 0},
                     {3, false, true, 0}}) {
        SCOPED_TRACE(fmt::format("{} {} {}", one.sinceStartNotice, one.isImmediate, one.isSingleGame));
        Begin(INDIVIDUAL_CLASSIC);
        DateTime notice = TimeManager::GetDateTime() - TimeSpan::FromSeconds(one.sinceStartNotice);
        PlayerPrefsManager::SetStartTime(notice.ToString("yyyy/MM/dd-HH:mm:ss:fff"));
        Settings::SetInt("SingleGame", one.isSingleGame);
        double asked = Time::RealSinceStart();
        net->Ping(one.isImmediate);
        world.bench.StepUntil([&] { return !sent[355].empty(); });
        EXPECT_NEAR(Time::RealSinceStart() - asked, one.reportedAfter, 0.3);
    }
}

TEST_F(GameChannel, KeepsTheStartAndTheEndForThoseWhoListenLate) {
    Begin(INDIVIDUAL_CLASSIC);
    UIManager::IngamePlaying = true;
    Heard quits(EventHub::OnRecvIngameQuit), shouts(EventHub::OnShowShoutPopup);
    EXPECT_EQ(net->StartTime(), "");
    Tell(356, BodyWriter().Text("2030/01/02-03:04:05:006", 60));
    EXPECT_EQ(net->StartTime(), "2030/01/02-03:04:05:006");
    EXPECT_FALSE(net->HasQuit());
    Tell(325);
    EXPECT_TRUE(net->HasQuit());
    EXPECT_FALSE(UIManager::IngamePlaying);
    EXPECT_EQ(quits.Count(), 1);
    EXPECT_EQ(shouts.Count(), 1);
}

TEST_F(GameChannel, OnlyTheMasterDrawsTheSeed) {
    Begin(INDIVIDUAL_CLASSIC).SendSeed();
    EXPECT_THAT(Sent(357), IsEmpty());
    net->Master(true);
    net->SendSeed();
    ASSERT_EQ(Sent(357).size(), 1u);
    EXPECT_LT(BodyReader(sent[357][0]).U32(), 50000u);

    // Drawing the seed does not count as receiving it: the master too waits for the notice.
    EXPECT_FALSE(net->RecvSeed());
    Tell(358, BodyWriter().U32(4711));
    EXPECT_TRUE(net->RecvSeed());
    EXPECT_EQ(Chance::Seed(), 4711);

    // The component has to be gone before the next notice, so that the request alone takes the 9
    // and Chance keeps its 4711.
    Scene::Destroy(net);
    world.bench.Step();
    auto own = MakeRequest<NetComponent_ReqDanceSeed>();
    int taken = 0;
    own->Take({ThisTest(), [&](int seed) { taken = seed; }});
    Tell(358, BodyWriter().U32(9));
    EXPECT_EQ(taken, 9);
    EXPECT_EQ(Chance::Seed(), 4711);
}

TEST_F(GameChannel, MatchesAndChallengesHaveResultsOfTheirOwn) {
    Heard challenges(EventHub::OnSetChallengeResult);
    Heard matches(EventHub::OnSetRankingMatchResult);
    Begin(CHALLENGE_BUBBLE);
    Tell(347, BodyWriter().U16(6).U8(1));
    Tell(347, BodyWriter().U16(7).U8(2));
    // Only the second notice carries the number of the mode in play, so one result arrives, not
    // two.
    EXPECT_THAT(challenges.All(), ElementsAre(FieldsAre(2)));

    Begin(RANK_CLASSIC);
    Tell(347, BodyWriter().U16(13).U8(2).U32(1001).U8(3).U32(4).U32(50).U32(6).U32(70).U32(80));
    EXPECT_THAT(std::get<0>(matches.Last()), ElementsAre(testing::Pointee(FieldsAre(1001, 3, 4, 50, 6, 70, 80))));
}

TEST(ResultNotice, ReadsTheRowsThatAreThere) {
    struct Reader : ModeChannel {
        void DeliverResult(const ResultRows& read) override { rows = read; }
        ResultRows rows;
    } reader;
    Packet packet;
    // The body opens with 3 but has the fields of a single row, and that one row must still be
    // delivered. The closing 0x9 has bits 0 and 3 set, which become Flag[0] and Flag[3].
    packet.Write(BodyWriter().U8(3).U8(4).U8(2).U32(5000).U32(60).U32(70).U32(999).U8(51).U32(8).U8(1).U32(0x9).Bytes());
    packet.Write<uint8_t>(0);
    packet.BeginRead();
    reader.RecvResult(packet);

    ASSERT_EQ(reader.rows.size(), 1u);
    const ResultSlot& row = *reader.rows[0];
    EXPECT_EQ(std::tuple(row.Slot, row.Rank, row.Score, row.Exp, row.Beat, row.MagicGauge),
              std::tuple(4, 2, 5000u, 60, 70, 999u));
    EXPECT_EQ(std::tuple(row.ItemType, row.ItemID, row.ItemExpration), std::tuple(51, 8u, 1));
    EXPECT_EQ(row.Flag, (std::array<bool, 32>{true, false, false, true}));
}

}  // namespace
