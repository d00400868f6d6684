/*
 * Plays whole games of the two team modes, from the intro to the lobby, in worlds that have
 * servers of their own. A walk builds a TeamWorld, dances or stands idle until a moment or an
 * event comes, and then compares pictures, labels, dancers and the player's record. The walks
 * share no state with each other, but within one the order counts, since rewards and buckets are
 * checked against what happened before. The last part describes the two modes to the shared tests
 * for hardships and for wandering about.
 */
#include <gmock/gmock.h>

#include "avatar/model/player_info.h"
#include "core/rules/game_mode.h"
#include "events/event_hub.h"
#include "modes/team/board/score_manager_classic_ts.h"
#include "modes/team/dancers/char_ctrl_ts.h"
#include "modes/team/judged_player.h"
#include "platform/scene/scene.h"
#include "platform/ui/label.h"
#include "play/loop/play_loop.h"
#include "play/net/net_scenario_ingame.h"
#include "play/stage/dancers/char_manager_ingame.h"
#include "play/stage/light/spotlight_manager.h"
#include "server/items/belongings.h"
#include "server/rooms/rooms.h"
#include "support/hardships.h"
#include "support/heard.h"
#include "support/team_world.h"
#include "support/wanderer.h"

namespace {

using enum GAMEMODE;

// Each of these is walked in both styles.
class InBothStyles : public testing::TestWithParam<GAMEMODE> {
protected:
    static bool IsClassic() { return GetParam() == TEAM_CLASSIC; }
    // The style is part of the picture's name, so both runs of a walk keep their own pictures:
    // "intro" becomes "modes/team/classic_intro" or "modes/team/bubble_intro".
    static std::string Picture(const std::string& name) {
        return fmt::format("modes/team/{}_{}", IsClassic() ? "classic" : "bubble", name);
    }
    static bool IsShowOn() { return SpotlightManager::Inst() && SpotlightManager::Inst()->IsTurnOn(); }
};
using SurvivalWalk = InBothStyles;
// Names the two runs by style, so that a failure reads as Classic or Bubble and not as a bare
// index.
auto StyleName = [](const auto& style) { return style.param == TEAM_CLASSIC ? "Classic" : "Bubble"; };
INSTANTIATE_TEST_SUITE_P(, SurvivalWalk, testing::Values(TEAM_CLASSIC, TEAM_BUBBLE), StyleName);

// Given to Look for the pictures taken while dancers are on the stage. The result and rotation
// screens are looked at without it.
const std::vector<std::string> OVER_THE_STAGE{"NameTag", "Lv. "};

std::string ResultText(Bench& bench, const std::string& path) {
    return bench.Get<Label>("GAMERESULT/Content/" + path).Text();
}

const std::vector<std::string> OWN_OBJECTS{"M_S_Dummy_Team Survival"};

// A room only tells who changes teams: without that, the player's record has the team of the room before.
TEST_P(SurvivalWalk, ThePlayerBelongsToTheTeamOfThisGame) {
    // The record is set to the other team before the scene starts. So TEAM_A at the end can't be
    // left from there; the game itself must have written it.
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
    // Pairs compare their first members first, and the second ones only when those are equal. So
    // (230, 300) still passes and (230, 301) does not, while beat isn't looked at for an exp of
    // 200.
    EXPECT_THAT(std::pair(exp, beat), testing::AllOf(testing::Gt(std::pair(190, 250)), testing::Le(std::pair(230, 300))));
    world.CloseResult();
    world.ExpectNothingLeft(OWN_OBJECTS);

    // Reads the player's record anew at each call, because it is asked once after the song and
    // again after the servers' restart. The 3000 is the money that the reward is added to: 300
    // beat make 3300.
    auto expectRewards = [exp, beat] {
        const PlayerInfo& player = *PlayerInfo::Inst();
        EXPECT_EQ(std::tuple(player.m_Exp, player.GameMoney()), std::tuple(exp, 3000 + beat));
    };
    expectRewards();
    world.Touch("ExitButton");
    world.Touch("Yes");
    ASSERT_TRUE(world.IsInLobby());
    // The same numbers must come back after this, so the rewards have to be kept by the servers
    // and not just in the running game.
    world.RestartServers();
    expectRewards();
}

TEST_P(SurvivalWalk, WhoMissesStandsUnderTheBucketUntilTheRoundIsOver) {
    TeamWorld world(GetParam());
    Bench& bench = world.bench;
    // Listening starts before the first step. Nobody presses anything for the player in this walk,
    // which is why it falls out within the twenty seconds.
    Heard outs(EventHub::OnOutPlayer);
    Heard rounds(EventHub::OnRoundComplete);
    Heard newRounds(EventHub::OnNewRound);
    Heard winners(EventHub::OnWinnerTeam);
    ASSERT_TRUE(bench.StepUntil([&] { return outs.Count() == 1; }, 20));
    bench.StepSeconds(0.8);
    bench.Look(Picture("out"), OVER_THE_STAGE);
    EXPECT_TRUE(world.DancerIn(0)->IsBucket());

    ASSERT_TRUE(bench.StepUntil([&] { return rounds.Count() == 1; }, 60));
    // Taken at the very step in which the round ended; the limits for the pause are counted from
    // here, so the steps for the picture in between do no harm.
    double over = TeamWorld::PlayLength();
    ASSERT_EQ(winners.Count(), 1);
    TEAM winner = std::get<0>(winners.Last());
    EXPECT_EQ(bench.Get<Label>(winner == TEAM::TEAM_A ? "Red/Rounds" : "Blue/Rounds").Text(), "1");
    bench.StepSeconds(2.5);
    bench.SavePicture("screens/" + Picture("round_over"));
    // Classic keeps the losers under buckets until the new round begins. In Bubble there is no
    // such wait: the buckets are already gone when the round has been over for two and a half
    // seconds.
    if (IsClassic()) {
        for (int slot = 0; slot < 6; ++slot)
            EXPECT_EQ(world.DancerIn(slot)->IsBucket(), world.DancerIn(slot)->m_Team != winner) << slot;
        // Twelve seconds after its last mission began, of which the judgement comes ten or fourteen beats later.
        ASSERT_TRUE(bench.StepUntil([&] { return newRounds.Count() == 1; }, 12));
        // At 128 beats a minute fourteen beats last 6.56 s, which leaves 5.44 s of the twelve, and
        // ten beats last 4.69 s, which leaves 7.31 s. The 0.2 and 0.1 are slack on either side.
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
    // Who isn't in the light is kept below the stage rather than removed, so the height tells who
    // can be seen.
    auto isOnStage = [&](int slot) { return world.DancerIn(slot)->Object().Position().y > -1; };
    auto isLit = [] { return SpotlightManager::Inst()->IsTurnOn(); };
    ASSERT_TRUE(Dancer(bench).DanceUntil(isLit));
    bench.StepSeconds(1);
    bench.Look("modes/team/bubble_show", OVER_THE_STAGE);
    // Read while the light is on, as the scores may change the leader later.
    TEAM leader = Scene::FindFirst<ScoreManager_Classic_TS>()->m_WinnerTeam;
    Ref<CharCtrl_TS> lit;
    for (int slot = 0; slot < 6; ++slot) {
        EXPECT_EQ(isOnStage(slot), world.DancerIn(slot)->m_Team == leader) << slot;
        if (isOnStage(slot)) lit = world.DancerIn(slot);
    }
    // Without a leading team nobody would be on the stage, and the next line would follow an empty
    // reference.
    ASSERT_TRUE(lit);
    glm::vec3 inTheLight = lit->Object().Position();
    ASSERT_TRUE(bench.StepUntil([&] { return !isLit(); }, 15));
    // A score without players that arrives after the light went out must not turn it on again or
    // hide anybody.
    EventHub::RecvScore_TS(false, {});
    EXPECT_FALSE(isLit());  // it came late
    for (int slot = 0; slot < 6; ++slot) EXPECT_TRUE(isOnStage(slot)) << slot;
    EXPECT_NE(lit->Object().Position(), inTheLight);
}

TEST_P(SurvivalWalk, InARotationRoomAndOutToTheLobby) {
    // The parameter stays the plain mode, which also names the picture; just the world is started
    // in the matching rotation mode.
    TeamWorld world(IsClassic() ? ROTATION_TEAM_CLASSIC : ROTATION_TEAM_BUBBLE);
    world.DanceToResult();
    ASSERT_TRUE(world.Shows("OK"));
    world.bench.StepSeconds(2);
    world.bench.Look(Picture("rotation"));
    world.Touch("OK");
    EXPECT_TRUE(world.IsInLobby());
    EXPECT_FALSE(world.servers.Get<Local::Rooms>().RoomOf(world.Account()));
}

// ---- Bad days

void ExpectRowOfSpectator(SongWorld& world) {
    // The hardships are run in more than one role, and the observer's score is there for a
    // spectator to read. For the others there is nothing to check.
    if (world.Me().role != Local::Role::Spectator) return;
    EXPECT_NE(world.bench.Get<Label>("TeamRed/BelowTheTotal/Observer/Score").Text(), "0");
}

// Describes one mode to the shared hardship tests. The strange messages start at the sub type,
// without the mode in front. The first of them announces a round's end but has one total where
// Classic needs four and Bubble six.
GameAtRisk Survival(GAMEMODE mode) {
    GameAtRisk game{.mode = mode,
                    .expectPlaying = ExpectRowOfSpectator,
                    .ownObjects = OWN_OBJECTS,
                    .endsWithin = 15,
                    .strangeMessages = {BodyWriter().U8(1).U8(2).U32(7)}};
    bool isClassic = mode == TEAM_CLASSIC;
    if (isClassic) game.isDanceTime = nullptr;
    // A valid head of a judgement up to the totals: sub type, state and four numbers, and for
    // Bubble the two crazy counts as well. What is appended to it is the part that is wrong.
    auto totals = [isClassic](uint32_t crazy) {
        BodyWriter body = BodyWriter().U8(1).U8(1).U32(1).U32(2).U32(0).U32(0);
        return isClassic ? body : body.U32(crazy).U32(crazy);
    };
    // Announces 200 rows and brings none.
    game.strangeMessages.push_back(totals(4000).U8(200));
    // Slots beyond the six dancers, with a mission number that doesn't fit into a signed 32-bit
    // integer and a grade, a state and a flag out of range.
    for (uint8_t slot : {9, 255})
        game.strangeMessages.push_back(totals(0).U8(1).U8(slot).U32(4000000000).U32(5).U8(99).U32(1).U8(9).U8(9));
    // Crazy hits, one for a slot that exists and one for a slot that doesn't.
    for (uint8_t slot : {0, 77}) game.strangeMessages.push_back(BodyWriter().U8(3).U8(slot));
    for (uint8_t subType : {0, 2, 4, 255}) game.strangeMessages.push_back(BodyWriter().U8(subType).U32(1));
    return game;
}
SURVIVES(SurvivalClassic, TeamWorld, Survival(TEAM_CLASSIC))
SURVIVES(SurvivalBubble, TeamWorld, Survival(TEAM_BUBBLE))

}  // namespace

// WANDER is given a type and not an object, so the mode has to be part of the type and the
// constructor takes no arguments.
template <GAMEMODE mode>
struct WanderedTeamSong : TeamWorld {
    WanderedTeamSong() : TeamWorld(mode) {}
};
using ClassicTeamSong = WanderedTeamSong<GAMEMODE::TEAM_CLASSIC>;
using BubbleTeamSong = WanderedTeamSong<GAMEMODE::TEAM_BUBBLE>;
WANDER(TeamClassic, ClassicTeamSong, )
WANDER(TeamBubble, BubbleTeamSong, )
