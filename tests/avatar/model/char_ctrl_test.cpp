/*
 * Walks an avatar through simulated time and checks where it gets to and which way it faces. The
 * fixture puts a tagged zone and one avatar on the bench and lets it settle; a test then gives its
 * CharCtrl a direction, a stop point or a dated notice and steps the frames.
 */
#include "avatar/model/char_ctrl.h"

#include <gtest/gtest.h>

#include "app/scene_manager.h"
#include "avatar/animation/char_ani.h"
#include "core/time/time_manager.h"
#include "platform/physics/collider.h"
#include "platform/scene/frame_loop.h"
#include "support/avatar_bench.h"

// The zone is 4 x 2 around the origin: avatars walk from -3.5 to 4.5 and from -1 to 1.
class Walking : public testing::Test {
protected:
    Walking() {
        SceneManager::SetNowScene(SCENE::WAITINGROOM);
        SceneObject& zone = Scene::Create("Zone");
        zone.SetTag("Walking Zone");
        zone.Add<BoxCollider>().SetSize({4, 1, 2});
        avatar = stage.Add(AvatarBench::UsualLook(FIGURE::M1));
        mover = avatar->Object().Get<CharCtrl>();
        stage.Settle();
    }
    glm::vec3 Place() const { return avatar->Object().Position(); }
    float Yaw() const { return avatar->Object().Euler().y; }

    AvatarBench stage;
    Ref<CharInfo> avatar;
    Ref<CharCtrl> mover;
};

TEST_F(Walking, GoesAgainstTheStickAndSlidesAlongTheEdge) {
    // Rate 2 means 2 units a second, and the direction is the stick's turned round, so one second
    // at -1 leads to x = 2.
    mover->SetSpeedRate(2);
    mover->SetMove({-1, 0, 0});
    stage.bench.StepSeconds(1);
    EXPECT_NEAR(Place().x, 2, 0.01);
    EXPECT_NEAR(Yaw(), 90, 0.01);
    EXPECT_EQ(mover->m_AniCtrl->m_AniState, AniState::Walk);

    // Reaching the edge on x must not stop z, which runs for the full three seconds: 0.1 * 2 * 3
    // gives about -0.6.
    mover->SetMove({-1, 0, 0.1f});
    stage.bench.StepSeconds(3);
    EXPECT_FLOAT_EQ(Place().x, 4.5f);
    EXPECT_NEAR(Place().z, -0.6, 0.01);
    mover->SetMove({1, 0, 1});
    stage.bench.StepSeconds(5);
    EXPECT_EQ(Place(), glm::vec3(-3.5f, 0, -1));
}

TEST_F(Walking, ReachesTheServersStopPointAlsoInLongFrames) {
    mover->SetSpeedRate(3);
    mover->SetMove({-1, 0, 0});
    // Steps of 0.15 land on 0.90 and 1.05, both further than 0.05 from 0.98, so plain stepping
    // would pass the point by. The height of 5 is ignored.
    mover->SetStop({0.98f, 5, 0});
    for (int frame = 0; frame < 60; ++frame) Engine::Step(0.05);  // 0.15 a frame, three times what counts as there
    EXPECT_NEAR(Place().x, 0.98, 0.05);
    EXPECT_EQ(Place().y, 0);
    glm::vec3 arrived = Place();
    Engine::Step(0.05);
    EXPECT_EQ(Place(), arrived);
}

TEST_F(Walking, ALateNoticeIsPlacedWhereTheWalkerHasGotTo) {
    constexpr int64_t HALF_A_SECOND = 5'000'000;
    // A second has 10,000,000 ticks. Half a second at 2 units, against the given direction, leads
    // from 1 to 2 at once, without a frame, and the height of 9 is dropped.
    mover->MovePos({1, 9, 0}, {-2, 0, 0}, TimeManager::GetTick() - HALF_A_SECOND);
    EXPECT_NEAR(Place().x, 2, 0.01);
    EXPECT_EQ(Place().y, 0);
    EXPECT_NEAR(Yaw(), 270, 0.01);
}

TEST_F(Walking, SomeAccessoriesKeepTheFaceToTheFront) {
    // The walk itself is unchanged; only the yaw stays at 180 instead of turning to 90.
    avatar->SetIsFrontFixAcc(true);
    mover->SetMove({-1, 0, 0});
    stage.bench.StepSeconds(0.5);
    EXPECT_NEAR(Place().x, 0.5, 0.01);
    EXPECT_NEAR(Yaw(), 180, 0.01);
}

TEST_F(Walking, NobodyWalksOutOfARareShow) {
    mover->m_AniCtrl->isPlayRareAni = true;
    mover->SetMove({-1, 0, 0});
    EXPECT_FALSE(mover->IsMoving());
}
