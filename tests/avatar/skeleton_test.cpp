/*
 * Checks that the skeletons and animator controllers that come with the program fit the figures
 * and motions used on them. For each body it compares the bones at rest with the places that
 * Figures gives, then plays one clip with a single key and one whole dance to see that motions
 * adapt to the body's size. A last test goes through the slots of each controller.
 */
#include <gtest/gtest.h>

#include "figures/figure.h"
#include "figures/motion_book.h"
#include "platform/device/culture.h"
#include "platform/device/files.h"
#include "platform/device/text.h"
#include "platform/stage/animator.h"
#include "platform/stage/model.h"
#include "platform/template/templates.h"
#include "support/bench.h"

namespace {

struct BuiltinSkeleton : testing::TestWithParam<std::string> {
    // Members are built before this body runs, so the bench already exists when the folder is
    // added.
    BuiltinSkeleton() { Templates::AddFolder(Files::BuiltinFolder()); }
    Bench bench;
};

TEST_P(BuiltinSkeleton, StandsWhereItsClothesWereMade) {
    FigureStyle style = Figures::StyleOf(Culture::ToLower(GetParam()));
    for (const char* ending : {"_BIP", "_BIP_Generic"}) {
        Ref<SceneObject> body = Templates::Create("BIP/" + GetParam() + ending);
        ASSERT_TRUE(body);
        for (std::string path : {"Bip01/Bip01 Footsteps",
                                 "Bip01/Bip01 Pelvis/Bip01 Spine/Bip01 Spine1/Bip01 Neck/Bip01 Head/Bip01 HeadNub",
                                 "Bip01/Bip01 Pelvis/Bip01 Spine/Bip01 L Thigh/Bip01 L Calf/Bip01 L Foot"}) {
            // Looked up by the whole path, so a bone that hangs from the wrong parent fails here
            // even if it is in the right place.
            Ref<SceneObject> bone = body->FindChild(path);
            ASSERT_TRUE(bone) << path;
            EXPECT_LT(glm::distance(bone->Position(), Figures::BonePlace(style, bone->Name())), 0.001f) << path;
        }
        // Bip01's own z axis has to point straight up in the world, which makes the y of the
        // turned vector 1.
        EXPECT_NEAR((body->FindChild("Bip01")->Rotation() * glm::vec3(0, 0, 1)).y, 1, 0.001f)
            << "the capsule is upright";
    }
}

// The clip puts Bip01 at 0.475, and each body must end at half its own standing height. A body
// standing at 0.57, for example, must end at 0.285, so positions in clips are scaled by the body's
// height over 0.95.
TEST_P(BuiltinSkeleton, PlaysTheGrownUpsClipAtItsOwnSize) {
    SceneObject& body = *Templates::Create("BIP/" + GetParam() + "_BIP");
    auto clips = LoadAsset<AnimatorOverride>("AniCtrl/Base");
    clips->SetClip("Stand1",
                   AnimationClip::FromJson(R"({"objects": {"Bip01": {"position": [[0, 0, 0.475, 0]]}}})", "low"));
    // Read before any clip plays, since the animator moves this same bone.
    float standing = body.FindChild("Bip01")->Position().y;
    body.Get<Animator>()->SetController(clips);
    // A step of no time is enough to put the body into the clip's first pose.
    body.Get<Animator>()->Advance(0);
    EXPECT_NEAR(body.FindChild("Bip01")->Position().y, standing / 2, 0.001f);
}

TEST_P(BuiltinSkeleton, DancesWithItsFeetOnTheFloor) {
    FigureStyle style = Figures::StyleOf(Culture::ToLower(GetParam()));
    SceneObject& body = *Templates::Create("BIP/" + GetParam() + "_BIP");
    // Both feet stay flat while the hips go up, down and aside.
    FigureMotion hula = MotionBook(MotionBook::TextOf("content/motions")).Get("hula");
    auto clips = LoadAsset<AnimatorOverride>("AniCtrl/Base");
    clips->SetClip("Stand1", Model::Load(hula.Clip(), "hula")->GetClip(""));
    body.Get<Animator>()->SetController(clips);
    // Forty steps of 0.1 cover four seconds of the dance. The feet may be off their standing
    // height by 0.01 at most, and Footsteps must stay at the origin, so the body doesn't wander
    // while the hips move.
    for (int frame = 0; frame < 40; ++frame) {
        body.Get<Animator>()->Advance(0.1f);
        for (const char* foot : {"Bip01 L Foot", "Bip01 R Foot"})
            ASSERT_NEAR(body.FindDeep(foot)->Position().y, Figures::BonePlace(style, foot).y, 0.01f) << frame;
        ASSERT_LT(glm::length(body.FindDeep("Bip01 Footsteps")->Position()), 0.001f) << frame;
    }
}

INSTANTIATE_TEST_SUITE_P(EachBody, BuiltinSkeleton, testing::Values("M1", "F2", "M3", "F3", "M4", "F4"));

TEST(BuiltinControllers, HaveAPlaceholderAStateAndATriggerForEachSlot) {
    const std::pair<const char*, const char*> SLOTS[] = {
        {"AniCtrl/Base",
         "Stand1 Stand2 Stand3 Walk WalkBegin WalkEnd Wait ShopBuy ShopBuyHair SpecialEmotion Emotion Emotion1 Rare "
         "ActionStand1 ActionStand2 ActionStand3 ActionWalk ActionWalkBegin ActionWalkEnd ActionSpecialEmotion"},
        {"AniCtrl/DiceOfFate", "Stand1 Stand2 Stand3 Emotion"},
        {"AniCtrl/Quiz",
         "Stand1 Stand2 Stand3 Walk Emotion Wonder1 Wonder2 Wonder3 Start Select Success Success2 Success3 Fun Fail "
         "Fail2 Fail3 Bigfail"}};
    Bench bench;
    for (auto [name, slots] : SLOTS) {
        // A new body for each controller, so no state is carried over from the one before.
        Animator& animator = Scene::Create("Body").Add<Animator>();
        animator.SetController(LoadAsset<AnimatorOverride>(name));
        for (const std::string& slot : Text::Split(slots, ' ')) {
            EXPECT_TRUE(animator.Controller()->GetClip(slot)) << name << " " << slot;
            // The trigger has 0.4 seconds to reach the state that bears the slot's name. The
            // animator isn't reset between slots, so each state must also be reachable from the
            // one before it in the list.
            animator.SetTrigger(slot);
            for (int i = 0; i < 4; ++i) animator.Advance(0.1f);
            EXPECT_EQ(animator.CurrentState().name, slot) << name;
        }
    }
}

}  // namespace
