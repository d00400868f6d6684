#include <gmock/gmock.h>

#include "avatar/model/player_info.h"
#include "events/event_hub.h"
#include "modes/team/board/score_manager_classic_ts.h"
#include "modes/team/dancers/char_ctrl_ts.h"
#include "platform/scene/scene.h"
#include "platform/ui/label.h"
#include "play/loop/play_loop.h"
#include "play/net/net_scenario_ingame.h"
#include "play/stage/dancers/char_manager_ingame.h"
#include "play/stage/light/spotlight_manager.h"
#include "server/items/belongings.h"
#include "server/rooms/rooms.h"
#include "support/heard.h"
#include "support/team_world.h"
#include "support/wanderer.h"

namespace {

using enum GAMEMODE;

// Each of these is walked in both styles.
class InBothStyles : public testing::TestWithParam<GAMEMODE> {
protected:
    static bool IsClassic() { return GetParam() == TEAM_CLASSIC; }
    static std::string Picture(const std::string& name) {
        return fmt::format("modes/team/{}_{}", IsClassic() ? "classic" : "bubble", name);
    }
    static bool IsShowOn() { return SpotlightManager::Inst() && SpotlightManager::Inst()->IsTurnOn(); }
};
using SurvivalWalk = InBothStyles;
using SurvivalBadDay = InBothStyles;
auto StyleName = [](const auto& style) { return style.param == TEAM_CLASSIC ? "Classic" : "Bubble"; };
INSTANTIATE_TEST_SUITE_P(, SurvivalWalk, testing::Values(TEAM_CLASSIC, TEAM_BUBBLE), StyleName);
INSTANTIATE_TEST_SUITE_P(, SurvivalBadDay, testing::Values(TEAM_CLASSIC, TEAM_BUBBLE), StyleName);

const std::vector<std::string> OVER_THE_STAGE{"NameTag", "Lv. "};

std::string ResultText(Bench& bench, const std::string& path) {
    return bench.Get<Label>("GAMERESULT/Content/" + path).Text();
}

void ExpectNothingLeft() {
    EXPECT_FALSE(Scene::FindFirst<NetScenario_Ingame>() || Scene::FindFirst<PlayLoop>());
    EXPECT_FALSE(CharManager_Ingame::Find() || Scene::Find("M_S_Dummy_Team Survival"));
}

// A room only tells who changes teams: without that, the player's record has the team of the room before.
TEST_P(SurvivalWalk, ThePlayerBelongsToTheTeamOfThisGame) {
    TeamWorld world({.computers = 5, .mode = GetParam(),
                     .beforeScene = [](RoomWorld&) { PlayerInfo::Inst()->NowTeam = TEAM::TEAM_B; }});
    EXPECT_EQ(PlayerInfo::Inst()->NowTeam, TEAM::TEAM_A);
}

TEST_P(SurvivalWalk, APerfectDanceInAFullRoomAndItsRewards) {
    TeamWorld world(GetParam());
    Bench& bench = world.bench;
    bench.Look(Picture("intro"), OVER_THE_STAGE);
    for (int second : {10, 18, 26, 42}) {
        world.DanceTo(second);
        bench.SavePicture("screens/" + Picture(fmt::format("at_{}", second)));
    }
    world.DanceToResult();
    bench.StepSeconds(2);
    bench.Look(Picture("result"));
    // It beats all five. For a perfect score that is 60 + 120 + 50 experience, and 50 + 150 + 100 beat; without the
    // fevers that the song's best score counts on, a Classic dance has less.
    EXPECT_EQ(ResultText(bench, "Row0/Nickname"), "Lv.1  Luna");
    int exp = std::stoi(ResultText(bench, "Row0/Exp")), beat = std::stoi(ResultText(bench, "Row0/Beat"));
    EXPECT_THAT(std::pair(exp, beat), testing::AllOf(testing::Gt(std::pair(190, 250)), testing::Le(std::pair(230, 300))));
    world.CloseResult();
    ExpectNothingLeft();

    auto expectRewards = [exp, beat] {
        const PlayerInfo& player = *PlayerInfo::Inst();
        EXPECT_EQ(std::tuple(player.m_Exp, player.GameMoney()), std::tuple(exp, 3000 + beat));
    };
    expectRewards();
    world.Touch("ExitButton");
    world.Touch("Yes");
    ASSERT_TRUE(world.IsInLobby());
    world.RestartServers();
    expectRewards();
}

TEST_P(SurvivalWalk, WhoMissesStandsUnderTheBucketUntilTheRoundIsOver) {
    TeamWorld world(GetParam());
    Bench& bench = world.bench;
    Heard outs(EventHub::OnOutPlayer);
    Heard rounds(EventHub::OnRoundComplete);
    Heard newRounds(EventHub::OnNewRound);
    Heard winners(EventHub::OnWinnerTeam);
    ASSERT_TRUE(bench.StepUntil([&] { return outs.Count() == 1; }, 20));
    bench.StepSeconds(0.8);
    bench.Look(Picture("out"), OVER_THE_STAGE);
    EXPECT_TRUE(world.DancerIn(0)->IsBucket());

    ASSERT_TRUE(bench.StepUntil([&] { return rounds.Count() == 1; }, 60));
    double over = TeamWorld::PlayLength();
    ASSERT_EQ(winners.Count(), 1);
    TEAM winner = std::get<0>(winners.Last());
    EXPECT_EQ(bench.Get<Label>(winner == TEAM::TEAM_A ? "Red/Rounds" : "Blue/Rounds").Text(), "1");
    bench.StepSeconds(2.5);
    bench.SavePicture("screens/" + Picture("round_over"));
    if (IsClassic()) {
        for (int slot = 0; slot < 6; ++slot)
            EXPECT_EQ(world.DancerIn(slot)->IsBucket(), world.DancerIn(slot)->m_Team != winner) << slot;
        // Twelve seconds after its last mission began, of which the judgement comes ten or fourteen beats later.
        ASSERT_TRUE(bench.StepUntil([&] { return newRounds.Count() == 1; }, 12));
        EXPECT_GT(TeamWorld::PlayLength() - over, 12 - 14 * 60 / 128.0 - 0.2);
        EXPECT_LT(TeamWorld::PlayLength() - over, 12 - 10 * 60 / 128.0 + 0.1);
        bench.StepSeconds(0.5);
        bench.Look(Picture("new_round"), OVER_THE_STAGE);
    }
    for (int slot = 0; slot < 6; ++slot) EXPECT_FALSE(world.DancerIn(slot)->IsBucket()) << slot;
}

TEST(SurvivalBubbleWalk, TheLeadersHaveTheLightInADanceTime) {
    TeamWorld world(TEAM_BUBBLE);
    Bench& bench = world.bench;
    auto isOnStage = [&](int slot) { return world.DancerIn(slot)->Object().Position().y > -1; };
    auto isLit = [] { return SpotlightManager::Inst()->IsTurnOn(); };
    ASSERT_TRUE(Dancer(bench).DanceUntil(isLit));
    bench.StepSeconds(1);
    bench.Look("modes/team/bubble_show", OVER_THE_STAGE);
    TEAM leader = Scene::FindFirst<ScoreManager_Classic_TS>()->m_WinnerTeam;
    Ref<CharCtrl_TS> lit;
    for (int slot = 0; slot < 6; ++slot) {
        EXPECT_EQ(isOnStage(slot), world.DancerIn(slot)->m_Team == leader) << slot;
        if (isOnStage(slot)) lit = world.DancerIn(slot);
    }
    ASSERT_TRUE(lit);
    glm::vec3 inTheLight = lit->Object().Position();
    ASSERT_TRUE(bench.StepUntil([&] { return !isLit(); }, 15));
    for (int slot = 0; slot < 6; ++slot) EXPECT_TRUE(isOnStage(slot)) << slot;
    EXPECT_NE(lit->Object().Position(), inTheLight);
}

TEST_P(SurvivalWalk, InARotationRoomAndOutToTheLobby) {
    TeamWorld world(IsClassic() ? ROTATION_TEAM_CLASSIC : ROTATION_TEAM_BUBBLE);
    world.DanceToResult();
    ASSERT_TRUE(world.Shows("OK"));
    world.bench.StepSeconds(2);
    world.bench.Look(Picture("rotation"));
    world.Touch("OK");
    EXPECT_TRUE(world.IsInLobby());
    EXPECT_FALSE(world.servers.Get<Local::Rooms>().RoomOf(world.Account()));
}

TEST_P(SurvivalWalk, ASpectatorHasARowOfTheirOwnAndReportsNothing) {
    TeamWorld world({.computers = 6, .mode = GetParam(), .isMaster = false, .role = Local::Role::Spectator});
    world.DanceTo(20);
    world.bench.Look(Picture("spectator"), OVER_THE_STAGE);
    EXPECT_NE(world.bench.Get<Label>("TeamRed/BelowTheTotal/Observer/Score").Text(), "0");
    world.WaitForResult();
    world.CloseResult();
    for (uint16_t report : {355, 345, 323}) EXPECT_EQ(world.servers.Game.Received(report).size(), 0u) << report;
}

TEST_P(SurvivalWalk, WithoutMovingCameraStageAndEffects) {
    TeamWorld world({.computers = 5, .mode = GetParam(), .beforeScene = SwitchOffTheShow});
    world.DanceWithoutTheShow(Picture("plain"), OVER_THE_STAGE);
}

// ---- Bad days

TEST_P(SurvivalBadDay, ATeamThatLeavesHasLost) {
    struct Case {
        const char* when;
        double playLength;
    };
    for (Case it : {Case{"loading", -1}, {"lead_in", 0}, {"song", 15}}) {
        SCOPED_TRACE(it.when);
        TeamWorld world({.computers = 5, .mode = GetParam()}, SongWorld::Start::Later);
        world.Launch();
        if (it.playLength >= 0) world.WaitForSong();
        if (it.playLength > 0) world.DanceTo(it.playLength);
        world.TeamLeaves(2);
        ASSERT_TRUE(world.bench.StepUntil(SongWorld::ShowsResult, it.playLength < 0 ? 60 : 15));
        world.bench.StepSeconds(2);
        world.bench.Look(Picture(fmt::format("left_in_{}", it.when)));
        EXPECT_EQ(world.servers.Game.Received(323).size(), 1u);
        world.CloseResult();
        ExpectNothingLeft();
    }
}

TEST_P(SurvivalBadDay, ATeamThatLeavesTheShowOrTheEnd) {
    for (bool isEnding : {false, true}) {
        SCOPED_TRACE(isEnding);
        TeamWorld world(GetParam());
        bool hasShow = !IsClassic() && !isEnding;
        ASSERT_TRUE(Dancer(world.bench).DanceUntil([&] { return hasShow ? IsShowOn() : TeamWorld::PlayLength() > 55; }));
        world.TeamLeaves(1);
        world.TeamLeaves(2);
        ASSERT_TRUE(world.bench.StepUntil(SongWorld::ShowsResult, 30));
        world.CloseResult();
        ExpectNothingLeft();
    }
}

TEST_P(SurvivalBadDay, APauseAtEveryStage) {
    TeamWorld world({.computers = 5, .mode = GetParam()}, SongWorld::Start::Later);
    world.Launch();
    TeamWorld::Pause(1);
    world.WaitForSong();
    TeamWorld::Pause(1.5);  // over the music's start
    for (int second : {8, 13, 16, 22, 34, 38}) {
        world.DanceTo(second);
        TeamWorld::Pause(second == 16 ? 0.4 : 4);
    }
    world.DanceToResult();
    world.CloseResult();
    ExpectNothingLeft();
}

TEST_P(SurvivalBadDay, StrangeMessagesChangeNothing) {
    TeamWorld world(GetParam());
    auto tell = [&](const BodyWriter& body) { world.Room().TellAll(346, body); };
    auto head = [] { return BodyWriter().U16(uint16_t(GetParam())); };
    auto totals = [&](uint32_t crazy) {
        BodyWriter body = head().U8(1).U8(1).U32(1).U32(2).U32(0).U32(0);
        return IsClassic() ? body : body.U32(crazy).U32(crazy);
    };
    world.servers.Misbehave(Trouble::Repeat);
    world.DanceTo(12);
    tell(head());
    tell(head().U8(1).U8(2).U32(7));
    tell(totals(4000).U8(200));
    for (uint8_t slot : {9, 255}) tell(totals(0).U8(1).U8(slot).U32(4000000000).U32(5).U8(99).U32(1).U8(9).U8(9));
    for (uint8_t slot : {0, 77}) tell(head().U8(3).U8(slot));
    for (uint8_t subType : {0, 2, 4, 255}) tell(head().U8(subType).U32(1));
    world.bench.StepSeconds(1);
    world.bench.SavePicture("screens/" + Picture("strange"));
    world.DanceToResult();
    world.CloseResult();
}

TEST_P(SurvivalBadDay, AnEndWithoutAResult) {
    TeamWorld world(GetParam());
    world.DanceTo(10);
    world.Room().TellAll(325);
    world.Room().EndGame();
    world.Touch("Popup_Ok/Close");
    world.WaitForRoom();
}

TEST_P(SurvivalBadDay, MissingDancesAndSoundsHoldNothingUp) {
    TeamWorld world({.computers = 5, .mode = GetParam()}, SongWorld::Start::Later);
    world.bench.AllowErrors("");
    for (const char* folder : {"/stage/", "/dance/"}) world.content->Misbehave(folder, {.status = 404});
    world.Launch();
    world.WaitForSong();
    world.IdleTo(20);
    world.DanceToResult();
    world.CloseResult();
}

}  // namespace

template <GAMEMODE mode>
struct WanderedTeamSong : TeamWorld {
    WanderedTeamSong() : TeamWorld(mode) {}
};
using ClassicTeamSong = WanderedTeamSong<GAMEMODE::TEAM_CLASSIC>;
using BubbleTeamSong = WanderedTeamSong<GAMEMODE::TEAM_BUBBLE>;
WANDER(TeamClassic, ClassicTeamSong, )
WANDER(TeamBubble, BubbleTeamSong, )
