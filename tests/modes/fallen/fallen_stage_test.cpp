/*
 * Checks the modes in which dancers fall, the frozen world and the zombies, first as messages and
 * then on the stage. The message tests compare sent bytes and feed in answers. The stage tests put
 * three dancers and a villain on a StageBench and raise events such as EventHub::Zombie directly,
 * so they need no messages from a server. A fall is kept in m_isZombie in both modes, and ice,
 * final places and ranks depend on it.
 */
#include <gmock/gmock.h>

#include "core/rules/game_mode.h"
#include "events/event_hub.h"
#include "modes/fallen/fallen_channel.h"
#include "modes/fallen/fallen_stage.h"
#include "platform/render/camera.h"
#include "platform/scene/scene.h"
#include "platform/stage/animator.h"
#include "platform/stage/mesh_renderer.h"
#include "platform/ui/sprite.h"
#include "play/stage/board/score_classic.h"
#include "play/stage/cameras/camera_ctrl_base.h"
#include "play/stage/dancers/head_judge.h"
#include "support/game_channel.h"
#include "support/stage_bench.h"

using testing::ElementsAre;

namespace {

using enum GAMEMODE;
constexpr int QUEEN = FallenChannel::VILLAIN_SLOT;

// ---- Messages

using FallenMessages = GameChannel;

// The score 800 is 32 + 3 * 256, hence the bytes 32, 3. In the classic body the fever 5 stands
// between the grade and the last number. The bubble body is one byte shorter, and reading a fever
// there would shift the 7.
TEST_F(FallenMessages, ReportsCarryTheFeverInTheClassicStyleOnly) {
    for (auto mode : {FROZEN_WORLD_CLASSIC, ZOMBIE_CLASSIC}) {
        Begin(mode).SendScore(3, 800, MISSION_JUDGE::COOL, 5, 7);
        EXPECT_THAT(Sent(345), ElementsAre(Bytes{uint8_t(mode), 0, 1, 3, 0, 0, 0, 32, 3, 0, 0, 3, 5, 7, 0, 0, 0}));
    }
    for (auto mode : {FROZEN_WORLD_BUBBLE, ZOMBIE_BUBBLE}) {
        Begin(mode).SendScore(3, 800, MISSION_JUDGE::COOL, 0, 7);
        EXPECT_THAT(Sent(345), ElementsAre(Bytes{uint8_t(mode), 0, 1, 3, 0, 0, 0, 32, 3, 0, 0, 3, 7, 0, 0, 0}));
    }
}

TEST_F(FallenMessages, ScoresTellWhoHasFallenAndHowTheVillainDanced) {
    Heard fallen(EventHub::OnZombie);
    for (auto mode : {FROZEN_WORLD_CLASSIC, ZOMBIE_BUBBLE}) {
        Begin(mode);
        fallen.Forget();
        for (uint8_t state : {1, 2}) {
            // State 1 raises the event with false and state 2 with true, which is a fall. The
            // fever byte is written for the classic style alone, and the bubble score has to
            // report 0 for it.
            BodyWriter score = BodyWriter().U16(uint16_t(mode)).U8(1).U8(4).U32(3).U32(800).U8(2);
            if (mode == FROZEN_WORLD_CLASSIC) score.U8(20);
            Tell(346, score.U32(12).U8(state));
        }
        int fever = mode == FROZEN_WORLD_CLASSIC ? 20 : 0;
        EXPECT_EQ(scores.Last(), std::tuple(3u, 800u, 4, MISSION_JUDGE::NORMAL, fever, 12u));
        EXPECT_THAT(fallen.All(), ElementsAre(std::tuple(4, false), std::tuple(4, true)));
        // Subtype 2 is the villain's dance. It carries no slot and no score, so the channel fills
        // in QUEEN and 0.
        Tell(346, BodyWriter().U16(uint16_t(mode)).U8(2).U32(5).U8(3));
        EXPECT_EQ(scores.Last(), std::tuple(5u, 0u, QUEEN, MISSION_JUDGE::COOL, 0, 0u));
    }
}

// ---- The stage

class FrozenStage : public testing::Test {
protected:
    void Freeze(int slot) {
        EventHub::Zombie(slot, true);
        stage.bench.Step();
    }
    bool HasFallen(int slot) const { return stage.dancers->GetCharCtrl(slot)->m_isZombie; }
    int IceBlocks() {
        return int(std::ranges::count_if(Scene::FindAll<MeshRenderer>(), [](const auto& mesh) {
            return mesh->Object().Name().starts_with("ice") && mesh->IsActive();
        }));
    }

    StageBench stage{{.mode = FROZEN_WORLD_CLASSIC, .slots = {0, 1, 2}}};
};

// Ice comes between 1.3 and 1.6 seconds after a dancer's own freeze. Slot 2 is frozen 0.3 seconds
// after slot 1, so there is no block at 1.3, one at 1.6 and the second by 1.9.
TEST_F(FrozenStage, IceComesAfterTheMagicAndTheQueenCastsOnceForTwo) {
    EXPECT_EQ(stage.StateOf(QUEEN), "Idle");
    Freeze(1);
    EXPECT_TRUE(HasFallen(1));
    stage.bench.StepSeconds(0.3);
    EXPECT_EQ(stage.StateOf(QUEEN), "Attack1");
    float cast = stage.AnimatorOf(QUEEN).CurrentState().time;
    Freeze(2);
    // Freeze steps one frame, so a cast that simply goes on has a greater time now. One that began
    // anew would be back near 0.
    EXPECT_GT(stage.AnimatorOf(QUEEN).CurrentState().time, cast);
    stage.bench.StepSeconds(1);
    EXPECT_EQ(IceBlocks(), 0);
    stage.bench.StepSeconds(0.3);
    EXPECT_EQ(IceBlocks(), 1);
    EXPECT_EQ(stage.StateOf(1), "Fail");
    stage.bench.StepSeconds(0.3);
    EXPECT_EQ(IceBlocks(), 2);
    EXPECT_FALSE(HasFallen(0));
    stage.bench.SavePicture("screens/modes/frozen_world/ice");
}

TEST_F(FrozenStage, AThawEndsAFreezeThatIsUnderWay) {
    Freeze(0);
    // Half a second is within the magic and before the ice. The result has to cancel the pending
    // block, and a freeze that arrives after it must do nothing.
    stage.bench.StepSeconds(0.5);
    FallenStage::Find()->StageResult(true);
    Freeze(0);
    stage.bench.StepSeconds(2);
    EXPECT_FALSE(HasFallen(0));
    EXPECT_EQ(IceBlocks(), 0);
    EXPECT_EQ(stage.StateOf(0), "Win");
}

TEST_F(FrozenStage, NobodyThawsAndStrangersDontCount) {
    Freeze(1);
    EventHub::Zombie(1, false);
    // None of these slots holds one of the three dancers: the villain's own, an empty one, a
    // negative one and one far too large.
    for (int stranger : {QUEEN, 5, -1, 300}) Freeze(stranger);
    EXPECT_TRUE(HasFallen(1));
    EXPECT_FALSE(HasFallen(0));
}

TEST_F(FrozenStage, TheQueensGradeIsShownOverHerHead) {
    auto isShown = [&] {
        // The mark may be absent before the first grade, which counts as not shown.
        auto mark = stage.Avatar(QUEEN).GetInChildren<HeadJudge>(true);
        return mark && std::ranges::any_of(mark->Object().GetAllInChildren<Sprite>(true),
                                           [](const auto& sprite) { return sprite->IsVisible(); });
    };
    EXPECT_FALSE(isShown());
    stage.Report(QUEEN, 0, MISSION_JUDGE::BAD);
    stage.bench.StepSeconds(0.2);
    EXPECT_TRUE(isShown());
}

// A fever may also begin anew before it has ended.
TEST_F(FrozenStage, TheFeverIsFilmedFromNearByAndTheCameraReturns) {
    EXPECT_EQ(StageBench::Filming()[0]->Name(), "Intro");
    stage.director->StartCamera();
    Ref<Camera> camera = StageBench::Filming()[0];
    ASSERT_EQ(camera->Name(), "Fixed");
    auto shot = [&] { return std::pair(camera->Object().Position(), camera->FieldOfView()); };
    // Taken before the first fever. If the second start noted the camera's place anew, it would
    // remember the close view and return to that at the end.
    auto before = shot();
    for (int fever = 0; fever < 2; ++fever) {
        EventHub::FeverTime(true);
        stage.bench.Step();
        EXPECT_NEAR(camera->Object().Position().x, stage.Avatar(0).Position().x, 0.01);
        EXPECT_EQ(camera->FieldOfView(), 20);
    }
    EventHub::FeverTime(false);
    stage.bench.Step();
    EXPECT_EQ(shot(), before);
}

TEST(ZombieStage, WhoWatchesSeesSomebodyWhoHasHeldOut) {
    StageBench stage{{.mode = ZOMBIE_BUBBLE, .slots = {0, 1, 2}, .ownSlot = 7}};
    // Slot 7 only watches, so the stage has to pick whom to show. Slot 0 has fallen and slot 1 is
    // the first who has not. Slot 2 has held out too, yet is put beyond 1000 like the others.
    EventHub::Zombie(0, true);
    FallenStage::Find()->StageResult(true);
    stage.bench.Step();
    EXPECT_EQ(stage.Avatar(1).Position(), glm::vec3(0));
    EXPECT_EQ(stage.StateOf(1), "Win");
    for (int slot : {0, 2, QUEEN}) EXPECT_GT(stage.Avatar(slot).Position().x, 1000) << slot;
}

TEST(ZombieStage, HumansRankAboveZombies) {
    StageBench stage{{.mode = ZOMBIE_CLASSIC, .slots = {0, 1, 2}}};
    EventHub::Zombie(1, true);
    stage.Report(0, 30'000);
    stage.Report(1, 90'000);
    stage.Report(2, 50'000);
    stage.bench.StepSeconds(0.5);
    std::map<int, int> ranks;
    // Rows without a player are left out. By points alone slot 1 would lead with 90'000; as a
    // zombie it comes third, and the humans keep their order, 50'000 before 30'000.
    for (const Ref<Score_Classic>& row : Scene::FindAll<Score_Classic>())
        if (row->m_UserInfo) ranks[row->m_Slot] = row->Rank();
    EXPECT_THAT(ranks, ElementsAre(std::pair(0, 2), std::pair(1, 3), std::pair(2, 1)));
}

}  // namespace
