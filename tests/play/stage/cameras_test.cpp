/*
 * Checks which camera films the stage and what it sees, by asking the bench for the one that is
 * filming after calls to the director and events. Eye, MoveOfEye and SeesHeadOf do the reading:
 * the camera's object, the move its parent's Animator plays and whether a dancer's head is well
 * inside the picture. The calls build on each other, so their order within a test matters: a fever
 * or a show takes the picture over, and its end gives it back to the object named Camera. The last
 * test needs no stage and checks the viewports that the fitters set.
 */
#include <gmock/gmock.h>

#include "avatar/model/player_info.h"
#include "core/rules/game_mode.h"
#include "core/stage/stage_loader.h"
#include "events/event_hub.h"
#include "platform/render/camera.h"
#include "platform/stage/animator.h"
#include "play/bubble/char_manager_bubble.h"
#include "play/stage/cameras/aspect_ratio.h"
#include "play/stage/cameras/camera_ctrl_base.h"
#include "play/stage/light/spotlight_manager.h"
#include "play/stage_records.h"
#include "support/heard.h"
#include "support/stage_bench.h"

namespace {

const std::vector<int> SIX_DANCERS{0, 1, 2, 3, 4, 5};

// Exactly one films at any time.
SceneObject& Eye() {
    EXPECT_EQ(StageBench::Filming().size(), 1u);
    return StageBench::Filming().at(0)->Object();
}

std::string MoveOfEye() {
    return Eye().GetInParents<Animator>()->CurrentState().name;
}

bool SeesHeadOf(StageBench& stage, int slot) {
    // In parts of the picture, from 0 to 1, with z the distance before the camera. The bounds
    // leave a margin at the sides and keep the head out of the lowest 0.3.
    glm::vec3 place = Eye().Get<Camera>()->WorldToViewport(stage.Avatar(slot).FindDeep("Bip01 Head")->Position());
    return place.z > 0 && place.x > 0.05f && place.x < 0.95f && place.y > 0.3f && place.y < 0.92f;
}

TEST(Cameras, ClassicGoesThroughTenMovesThatAllShowTheLeader) {
    StageBench stage({.slots = SIX_DANCERS});
    auto watch = [&](const std::string& move) {
        EXPECT_EQ(MoveOfEye(), "M_S_Camera_Ingame_" + move);
        // Makes a dance number from 1 to 10 out of the last character's code: ani10 ends in '0',
        // which is 48, so dance 9; end gives 'd', 100, so dance 1.
        stage.dancers->Dance(true, 1 + int(move.back()) % 10);
        for (int second = 0; second < 8; ++second) {
            stage.bench.StepSeconds(1);
            EXPECT_TRUE(SeesHeadOf(stage, 0)) << move << " after " << second;
            if (second == 2) stage.bench.SavePicture("screens/play/stage/move_" + move);
        }
    };
    stage.bench.Look("play/stage/classic", StageBench::NAME_TAGS);
    stage.director->StartCamera();
    watch("start1");
    // Eleven rounds for ten moves: the last must be ani1 again.
    for (int move = 0; move < 11; ++move) {
        stage.director->PlayIngameCam();
        watch(fmt::format("ani{}", move % 10 + 1));
    }
    stage.director->LongCam_End();
    watch("end");
    stage.director->LongCam_Start();
    EXPECT_THAT(MoveOfEye(), testing::MatchesRegex("M_S_Camera_Ingame_start[1-3]"));
    EXPECT_EQ(Eye().Get<Camera>()->FieldOfView(), 33);
}

TEST(Cameras, AFeverFollowsThePlayerAlone) {
    StageBench stage({.ownSlot = 1});
    Heard changes(EventHub::OnChangeCamera);
    EventHub::FeverTime(true);
    EventHub::ChangeTop(0, 1);
    stage.dancers->Dance(true, 2);
    stage.bench.StepSeconds(2.2);
    EXPECT_EQ(Eye().Position(), glm::vec3(0, 1.25f, -6.5f));
    EXPECT_EQ(std::get<0>(changes.Last()), &Eye());
    // During the fever the other dancer is taken off the stage, and is back as soon as it ends,
    // without a step.
    EXPECT_TRUE(stage.IsOnStage(1) && !stage.IsOnStage(0));
    stage.bench.Look("play/stage/fever");
    EventHub::FeverTime(false);
    EXPECT_EQ(Eye().Name(), "Camera");
    EXPECT_EQ(std::get<0>(changes.Last()), &Eye());
    EXPECT_TRUE(stage.IsOnStage(0));
}

// As in a match for a title, whose wheel stands before the song.
TEST(Cameras, TheSongsCameraTakesOverFromTheFixedOne) {
    for (GAMEMODE mode : {GAMEMODE::TITLE_CLASSIC, GAMEMODE::TITLE_BUBBLE}) {
        StageBench stage({.mode = mode});
        Heard changes(EventHub::OnChangeCamera);
        stage.director->FixedCamera();
        EXPECT_EQ(std::get<0>(changes.Last()), &Eye());
        stage.director->StartCamera();
        EXPECT_EQ(Eye().Name(), "Camera");
        EXPECT_EQ(std::get<0>(changes.Last()), &Eye());
    }
}

TEST(Cameras, ASpectatorsFeverChangesNothing) {
    StageBench stage({.ownSlot = 9});
    EventHub::FeverTime(true);
    EXPECT_EQ(Eye().Name(), "Camera");
    EXPECT_FALSE(SpotlightManager::Inst()->IsTurnOn());
}

TEST(Cameras, WithTheOptionOffOnlyTheFixedOneFilmsAlsoWhenItComesOnLater) {
    for (GAMEMODE mode : {GAMEMODE::INDIVIDUAL_CLASSIC, GAMEMODE::INDIVIDUAL_BUBBLE}) {
        StageBench stage({.mode = mode, .slots = {0, 1, 2, 3, 4}, .movesCamera = false});
        // The second round switches the option on in mid-match, which must change nothing, as the
        // bench began with it off.
        for (bool isOn : {false, true}) {
            PlayerInfo::Inst()->m_OnCamera = isOn;
            stage.director->StartCamera();
            stage.director->PlayIngameCam();
            stage.director->OnFixedCamera(false);
            stage.director->StartDanceCamera();
            EventHub::FeverTime(true);
            stage.bench.Step();
            EventHub::FeverTime(false);
            stage.bench.Step();
            EXPECT_EQ(Eye().Position(), glm::vec3(0, 1.6f, -10));
        }
    }
}

TEST(Cameras, ABubbleShowIsFilmedShotAfterShot) {
    StageBench stage({.mode = GAMEMODE::INDIVIDUAL_BUBBLE, .slots = SIX_DANCERS});
    stage.director->StartCamera();
    EXPECT_THAT(MoveOfEye(), testing::MatchesRegex("M_S_Camera_Bubble_ani[1-4]"));
    stage.director->OnFixedCamera(true);
    EXPECT_EQ(Eye().Position(), glm::vec3(0, 1.6f, -10.7f));
    stage.director->OnFixedCamera(false);

    stage.dancers.As<CharManager_Bubble>()->SetCurrentMission(1, true);
    SpotlightManager::Inst()->SetTopUserSlot(0);
    SpotlightManager::Inst()->OnSpotLight();
    stage.director->StartDanceCamera();
    EXPECT_EQ(Eye().Get<Camera>()->FieldOfView(), 24);
    // The show may open with any shot, so the first is read from the state's last digit and the
    // rest are counted on from it.
    int shot = MoveOfEye().back() - '0';
    // Six rounds for five shots, so the first comes again: 5 % 5 + 1 = 1. A round takes 1.4 + 1.3
    // = 2.7 s, with the check near its middle.
    for (int i = 0; i < 6; ++i, shot = shot % 5 + 1) {
        stage.bench.StepSeconds(1.4);
        EXPECT_EQ(MoveOfEye(), fmt::format("Shot{}", shot));
        EXPECT_TRUE(SeesHeadOf(stage, 0)) << shot;
        stage.bench.SavePicture(fmt::format("screens/play/stage/show_{}", shot));
        stage.bench.StepSeconds(1.3);
    }
    stage.director->EndDanceCamera();
    EXPECT_EQ(Eye().Name(), "Camera");
}

TEST(Cameras, AShowThatBeginsBeforeTheGradeGoesOn) {
    StageBench stage({.mode = GAMEMODE::RANK_BUBBLE, .slots = {0, 1}});
    stage.director->StartCamera();
    stage.director->OnFixedCamera(true);
    stage.director->StartDanceCamera();
    SceneObject& show = Eye();
    stage.director->OnFixedCamera(false);
    // The fixed camera is let go while the show runs; this must not end the show or bring in
    // another camera.
    EXPECT_EQ(&Eye(), &show);
    stage.director->EndDanceCamera();
    EXPECT_EQ(Eye().Name(), "Camera");
}

TEST(Cameras, TheFixedOneShowsSixDancersOnEveryStage) {
    StageBench stage({.mode = GAMEMODE::INDIVIDUAL_BUBBLE, .slots = SIX_DANCERS});
    stage.director->OnFixedCamera(true);
    // The heads are checked before the first LoadStage; stages 1 to 12 are then loaded in turn for
    // Look.
    for (int slot : SIX_DANCERS) EXPECT_TRUE(SeesHeadOf(stage, slot)) << slot;
    stage.dancers.As<CharManager_Bubble>()->SetCurrentMission(1, false);
    for (int id = 1; id <= 12; ++id) {
        StageLoader::Inst()->LoadStage(id);
        ASSERT_TRUE(stage.bench.StepUntil([] { return StageLoader::Inst()->m_isDone; }));
        stage.bench.StepSeconds(2);
        stage.bench.Look(fmt::format("play/stage/stage_{:02}", id), StageBench::NAME_TAGS);
    }
}

TEST(Cameras, FittersKeepTheShapeOfTheScene) {
    using Half = CameraAspectRatio4::ScreenType;
    struct Case {
        Bench::Options screen;
        const ClassInfo& fitter;
        Rect viewport;
        Half half = Half::Full;
    };
    // Viewports are parts of the screen, and the scene keeps 16:9. 1024 x 768 leaves 576 of 768
    // rows: 0.75, with 0.125 on either side. 1600 x 720 leaves 1280 of 1600 columns: 0.8, with 0.1
    // on either side. CameraAspectRatio2 puts its 405 of 1280 rows at the end of the range, from 1
    // - 0.31640625. CameraAspectRatio3 fills the screen, and CameraAspectRatio4 takes one half of
    // the 16:9 area.
    const Case cases[] = {
        {{1280, 720}, CameraAspectRatio::StaticClass(), {0, 0, 1, 1}},
        {{1024, 768}, CameraAspectRatio::StaticClass(), {0, 0.125f, 1, 0.75f}},
        {{1600, 720}, CameraAspectRatio::StaticClass(), {0.1f, 0, 0.8f, 1}},
        {{720, 1280}, CameraAspectRatio2::StaticClass(), {0, 0.68359375f, 1, 0.31640625f}},
        {{1600, 720}, CameraAspectRatio3::StaticClass(), {0, 0, 1, 1}},
        {{1600, 720}, CameraAspectRatio4::StaticClass(), {0.1f, 0, 0.4f, 1}, Half::HalfLeft},
        {{1024, 768}, CameraAspectRatio4::StaticClass(), {0.5f, 0.125f, 0.5f, 0.75f}, Half::HalfRight},
    };
    for (const Case& it : cases) {
        Bench bench(it.screen);
        SceneObject& eye = Scene::Create("Eye");
        Camera& camera = eye.Add<Camera>();
        eye.Add(it.fitter);
        // Null for the other fitters. The half is set before the step, after which the viewport is
        // read.
        if (auto halves = eye.Get<CameraAspectRatio4>()) halves->screenType = it.half;
        bench.Step();
        auto numbers = [](Rect rect) { return std::array{rect.x, rect.y, rect.width, rect.height}; };
        EXPECT_THAT(numbers(camera.Viewport()), testing::Pointwise(testing::FloatNear(1e-5f), numbers(it.viewport)));
    }
}

}  // namespace
