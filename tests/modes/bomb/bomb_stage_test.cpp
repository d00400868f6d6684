/*
 * Plays the bomb game on a stage and checks the dancers, the screen and the refusal of wrong
 * teams. BombBench sets up six dancers, sends the teams, begins the play and then sends judgements
 * as events, without a server. An event changes the holder at once, but walks, flights and
 * draining lives need steps of the bench before their end can be seen. The tests of BombStageTest
 * run in both styles.
 */
#include <gmock/gmock.h>

#include "core/rules/game_mode.h"
#include "events/event_hub.h"
#include "modes/bomb/bomb_ceremonies.h"
#include "modes/bomb/bomb_channel.h"
#include "modes/bomb/bomb_team_info.h"
#include "modes/bomb/dancers/char_ctrl_bomb.h"
#include "modes/bomb/hud/bomb_manager.h"
#include "platform/render/window.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "room/room_types.h"
#include "support/heard.h"
#include "support/stage_bench.h"

using testing::ElementsAre;

namespace {

using enum GAMEMODE;
using TEAM::TEAM_A, TEAM::TEAM_B, TEAM::TEAM_C;
using enum BombChannel::Result;

// Slots 0 to 2 are red; the uid is 100 more. Red begins with the bomb, and the player is the blue one in slot 4.
struct BombBench : StageBench {
    // With begins false no teams are sent, so a test can send its own. Otherwise the teams come
    // before BeginPlay, and a second of play follows.
    explicit BombBench(GAMEMODE mode, bool begins = true)
        : StageBench({.mode = mode, .slots = {0, 1, 2, 3, 4, 5}, .ownSlot = 4}) {
        if (!begins) return;
        Init(TEAM_A, {TEAM_A, TEAM_B});
        BombCeremonies::BeginPlay(director);
        bench.StepSeconds(1);
    }
    static void Init(TEAM bombTeam, const std::vector<TEAM>& teams) {
        std::vector<BombTeamInfo> infos;
        // A team is given by its first dancer alone: uid 100 is slot 0, and 103 is slot 3.
        for (TEAM team : teams) infos.push_back({.team = team, .life = 4, .users = {team == TEAM_A ? 100u : 103u}});
        EventHub::RecvInit_Bomb(bombTeam, infos);
    }
    // Turns slots into what the message carries: slot 4 becomes uid 104 of team B. Lives stay at
    // the full 4 unless a test names others.
    static void Judge(uint8_t result, int now, int next, uint8_t level, uint32_t redLife = 4, uint32_t blueLife = 4) {
        auto team = [](int slot) { return slot < 3 ? TEAM_A : TEAM_B; };
        EventHub::RecvScoreBoardData_Bomb(result, 100 + uint32_t(now), team(now), 1, 100 + uint32_t(next), team(next),
                                          level, redLife, blueLife);
    }
    std::vector<int> Holders() const {
        std::vector<int> slots;
        // All holders are gathered, not just the first, so that a second bomb would be seen.
        for (const auto& [slot, dancer] : dancers->GetCharCtrl())
            if (dancer.As<CharCtrl_Bomb>()->HasBomb()) slots.push_back(slot);
        return slots;
    }
    glm::vec2 PlaceOf(int slot) const { return {Avatar(slot).Position().x, Avatar(slot).Position().z}; }
    bool IsWarned() { return bench.Get<Sprite>("Ingame/Danger").Alpha() > 0; }
};

class BombStageTest : public testing::TestWithParam<GAMEMODE> {};
INSTANTIATE_TEST_SUITE_P(, BombStageTest, testing::Values(BOMB_CLASSIC, BOMB_BUBBLE),
                         [](const auto& style) { return style.param == BOMB_CLASSIC ? "Classic" : "Bubble"; });

TEST_P(BombStageTest, WhoeverGetsTheBombComesToTheFront) {
    BombBench stage(GetParam());
    EXPECT_THAT(stage.Holders(), ElementsAre(0));
    // Slot 3 stands in front as the first of the blue team, so these are the two places to be
    // exchanged.
    glm::vec2 front = stage.PlaceOf(3), back = stage.PlaceOf(4);
    BombBench::Judge(PASSED, 0, 4, 2);
    EXPECT_THAT(stage.Holders(), ElementsAre(4));
    EXPECT_EQ(stage.StateOf(0), "Ready");
    EXPECT_NE(stage.PlaceOf(4), front);  // on the way
    stage.bench.StepSeconds(1);
    EXPECT_EQ(stage.PlaceOf(4), front);
    EXPECT_EQ(stage.PlaceOf(3), back);
    EXPECT_EQ(stage.StateOf(4), "Bomb_Idle");

    // The next judgement finds two who still pass each other.
    BombBench::Judge(SAVED, 4, 3, 3);
    stage.bench.Step(5);
    stage.bench.SavePicture("screens/modes/bomb/saved");
    // No step lies between this judgement and the checks: it must bring the two who are still
    // walking to their places at once.
    BombBench::Judge(PASSED, 3, 1, 3);
    EXPECT_EQ(stage.PlaceOf(3), front);
    EXPECT_EQ(stage.PlaceOf(4), back);
}

TEST_P(BombStageTest, ThereIsOneBombWhoeverTheServerNames) {
    struct Case {
        const char* what;
        uint8_t result;
        int now, next;
    };
    // Slot 0 holds the bomb at the start, yet the second and fourth cases name slots 2 and 5 as
    // holders. The next one must have it all the same.
    for (Case it : {Case{"the victim gets the next one", EXPLODED, 0, 0}, Case{"another one explodes", EXPLODED, 2, 4},
                    Case{"a mate saves it", SAVED, 0, 1}, Case{"passed on by another", PASSED, 5, 2}}) {
        SCOPED_TRACE(it.what);
        BombBench stage(GetParam());
        BombBench::Judge(it.result, it.now, it.next, 2);
        EXPECT_THAT(stage.Holders(), ElementsAre(it.next));
        stage.bench.StepSeconds(1.5);
        EXPECT_THAT(stage.Holders(), ElementsAre(it.next));
        EXPECT_EQ(stage.StateOf(it.next), "Bomb_Idle");
    }
}

TEST_P(BombStageTest, TheScreenShowsFlightLivesAndDanger) {
    BombBench stage(GetParam());
    Bench& bench = stage.bench;
    auto& bomb = bench.Get<Sprite>("Ingame/Bomb");
    auto& holding = bench.Get<Sprite>("Ingame/Holding/Bomb");
    EXPECT_FALSE(stage.IsWarned());
    EXPECT_EQ(holding.Object().LocalPosition(), glm::vec3(-266, 304, 0));

    BombBench::Judge(PASSED, 0, 4, 2, 4, 3);
    // The bomb starts its flight left of the middle, on red's side, and both sprites show level 2.
    EXPECT_EQ(std::tuple(bomb.SpriteName(), bomb.Object().LocalPosition().x), std::tuple("bomb_dmg2", -150));
    EXPECT_EQ(holding.SpriteName(), "bomb_scoreboard_bomb_d2");
    EXPECT_EQ(holding.Object().LocalPosition(), glm::vec3(266, 304, 0));
    EXPECT_EQ(bench.Get<Sprite>("Bomb/Arrow").SpriteName(), "bomb_arrow_blue");
    EXPECT_EQ(bench.Get<Label>("Bomb/ToSomeone").Text(), "Dancer4");
    EXPECT_EQ(bench.Get<Sprite>("Ingame/Blue/Life").FillAmount(), 0.75f);
    bench.Step(16);
    EXPECT_EQ(bomb.Object().LocalPosition().x, 0);
    EXPECT_TRUE(stage.IsWarned());
    // What was lost drains by a fifth in a second.
    EXPECT_NEAR(bench.Get<Sprite>("Ingame/Blue/Lost").FillAmount(), 0.95, 0.02);
    bench.StepSeconds(2);
    EXPECT_EQ(bomb.Alpha(), 0);
    // The loss of 0.25 takes 1.25 s at this pace, so it is over by now.
    EXPECT_NEAR(bench.Get<Sprite>("Ingame/Blue/Lost").FillAmount(), 0.75, 0.001);

    // A new bomb comes with the next mission.
    BombBench::Judge(PASSED, 4, 0, 3);
    EXPECT_FALSE(stage.IsWarned());
    BombBench::Judge(EXPLODED, 0, 4, 3);
    bench.StepSeconds(0.3);
    EXPECT_FALSE(stage.IsWarned());
    BombManager::Find()->PlayNext();
    bench.StepSeconds(0.3);
    EXPECT_TRUE(stage.IsWarned());
    // The next bomb is a new one at level 1, although the judgement said 3.
    EXPECT_EQ(holding.SpriteName(), "bomb_scoreboard_bomb_d1");
}

TEST_P(BombStageTest, TheBombHangsBesideTheBoardsOfAWideDevice) {
    BombBench stage(GetParam());
    auto gaps = [&] {
        std::vector<float> result;
        for (const auto& [next, life] : {std::pair(4, "Ingame/Blue/Life"), std::pair(0, "Ingame/Red/Life")}) {
            // The bomb goes from 0 to 4 and back to 0, so a second call of gaps finds the same
            // start.
            BombBench::Judge(PASSED, 4 - next, next, 1);
            stage.bench.Step(2);
            const SceneObject& board = stage.bench.Get<Sprite>(life).Object();
            float bomb = stage.bench.Get<Sprite>("Ingame/Holding/Bomb").Object().Position().x;
            // Divided by the scale, the gap is in the board's own units and can be compared
            // between window sizes.
            result.push_back((board.Position().x - bomb) / board.WorldScale().x);
        }
        return result;
    };
    std::vector<float> usual = gaps();
    Window::Current()->Resize(1280, 576);
    stage.bench.Step(2);
    EXPECT_THAT(gaps(), testing::Pointwise(testing::FloatNear(0.5f), usual));
}

TEST(BombStart, TeamsThatMakeNoGameAreRefused) {
    struct Case {
        TEAM bombTeam;
        std::vector<TEAM> teams;
        const char* text;
    };
    // Cases two and three both give the bomb to a team that isn't listed, but C is neither red nor
    // blue, while B is missing from a list of two reds, and the texts differ. The last case has
    // the right teams in the wrong order.
    for (const Case& it : {Case{TEAM_A, {TEAM_A}, "The game could not begin."},
                           Case{TEAM_C, {TEAM_A, TEAM_B}, "The teams have changed."},
                           Case{TEAM_B, {TEAM_A, TEAM_A}, "The bomb belongs to no team of this game."},
                           Case{TEAM_A, {TEAM_B, TEAM_A}, "Something is wrong with the teams of this game."}}) {
        BombBench stage(BOMB_CLASSIC, false);
        BombBench::Init(it.bombTeam, it.teams);
        stage.bench.StepSeconds(0.5);
        EXPECT_TRUE(stage.bench.Shows(it.text)) << it.text;
    }
}

}  // namespace
