/*
 * Tests the rules of the team game loop: the camera's speed for a song's tempo, and what happens
 * to the running mission when a round ends. The first needs just a bare loop, the second a whole
 * world in which a dancer plays on through the break.
 */
#include <gmock/gmock.h>

#include "core/rules/game_mode.h"
#include "events/event_hub.h"
#include "modes/team/ingame_manager_classic_ts.h"
#include "modes/team/judged_player.h"
#include "support/heard.h"
#include "support/team_world.h"

namespace {

// Derived to reach protected members. The pointer to m_Combo is formed through this class, which
// the access rules demand, yet it can be used on a loop that isn't a TeamLoopRules.
struct TeamLoopRules : InGameManager_Classic_TS {
    using InGameManager_Classic_TS::CameraSpeed;
    static uint32_t ComboOf(const InGameManager_Classic_TS& loop) { return loop.*(&TeamLoopRules::m_Combo); }
};

TEST(TeamRounds, FastSongsMoveTheCameraFaster) {
    TeamLoopRules loop;
    // Up to 120 the speed stays 1, and up to 240 it is 1 + 24 / bpm, which gives 1.1 at 240.
    // Beyond that it is 1.2.
    const std::pair<float, float> cases[] = {{1, 1}, {120, 1}, {121, 1 + 24 / 121.f}, {240, 1.1f}, {241, 1.2f}};
    for (auto [bpm, speed] : cases) EXPECT_FLOAT_EQ(loop.CameraSpeed(bpm), speed) << bpm;
}

TEST(TeamRounds, ARoundsEndDropsTheMissionWithItsComboAndGivesARest) {
    TeamWorld world(GAMEMODE::TEAM_CLASSIC);
    auto loop = Scene::FindFirst<InGameManager_Classic_TS>();
    Heard rounds(EventHub::OnNewRound);
    Heard reports(EventHub::OnRecvScore_TS);
    Dancer dancer(world.bench);
    ASSERT_TRUE(dancer.DanceUntil([&] { return reports.Count() == 1; }));
    dancer.DanceFor(1);
    uint32_t before = TeamLoopRules::ComboOf(*loop);
    // At least three hits of the mission now running must be in the combo, so that there is
    // something for the round's end to take back.
    ASSERT_TRUE(dancer.DanceUntil([&] { return TeamLoopRules::ComboOf(*loop) >= before + 3; }));

    EventHub::RoundComplete();
    double end = TeamWorld::PlayLength();
    EXPECT_EQ(TeamLoopRules::ComboOf(*loop), before);
    ASSERT_TRUE(dancer.DanceUntil([&] { return rounds.Count() == 1; }));
    EXPECT_EQ(TeamLoopRules::ComboOf(*loop), before);
    // The dropped mission brought no report, and the hits during the rest didn't count.
    EXPECT_EQ(reports.Count(), 1);
    EXPECT_THAT(TeamWorld::PlayLength() - end, testing::AllOf(testing::Gt(3), testing::Lt(12)));
    EXPECT_TRUE(dancer.DanceUntil([&] { return reports.Count() == 2; }));
}

}  // namespace
