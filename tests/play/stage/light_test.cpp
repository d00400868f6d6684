/*
 * Runs the spotlight show on a simulated stage and checks who is visible, how bright the scenery
 * is and how strong the beam is. Light() names a slot and starts the show through the shared
 * SpotlightManager; one of the Off calls ends it, either with a fade or at once. Fades advance as
 * the bench steps, so the stepped seconds decide which phase a check sees.
 */
#include <gmock/gmock.h>

#include "core/stage/stage_loader.h"
#include "events/event_hub.h"
#include "platform/stage/animator.h"
#include "platform/stage/mesh_renderer.h"
#include "play/stage/light/spotlight_manager.h"
#include "support/stage_bench.h"

namespace {

// A missing beam reads as alpha 0, so a check for 0 passes both when the object is gone and when
// it is fully transparent.
float BeamAlpha() {
    Ref<SceneObject> beam = Scene::Find("spotlight");
    return beam ? beam->Get<MeshRenderer>()->OwnMaterial()->GetColor("_TintColor").a : 0;
}

std::vector<int> WhoIsOnStage(const StageBench& stage) {
    std::vector<int> slots;
    for (const auto& [slot, dancer] : stage.dancers->GetCharCtrl())
        if (stage.IsOnStage(slot)) slots.push_back(slot);
    return slots;
}

void Light(int slot) {
    SpotlightManager::Inst()->SetSpotlightUserSlot(slot);
    SpotlightManager::Inst()->OnSpotLight();
}

TEST(Spotlight, LiftsABodyByWhatItsLowerFootWouldSink) {
    StageBench stage({.slots = {0}});
    SceneObject& avatar = stage.Avatar(0);
    auto lowerFoot = [&] {
        return std::min(avatar.FindDeep("Bip01 L Foot")->Position().y, avatar.FindDeep("Bip01 R Foot")->Position().y);
    };
    Footing(avatar, 0.3f, 0.02f).Correct();
    EXPECT_NEAR(lowerFoot(), 0.3, 1e-5);
    Footing(avatar, 0.01f, 0.02f).Correct();
    EXPECT_NEAR(avatar.FindChild("Body")->Position().y, -0.02, 1e-5);
}

TEST(Spotlight, LeavesOneOnADimStageAndBringsAllBack) {
    StageBench stage;
    Light(2);
    stage.bench.StepSeconds(2.1);
    EXPECT_EQ(WhoIsOnStage(stage), std::vector{2});
    EXPECT_NEAR(stage.Brightness(), 0.2, 1e-4);
    EXPECT_NEAR(BeamAlpha(), 0.234, 1e-4);
    EXPECT_NEAR(Scene::Find("spotlight")->Position().x, stage.Spot(2).x, 0.3);
    EXPECT_FLOAT_EQ(SpotlightManager::Inst()->GetTargetTransform()->Position().y, 0.7f);  // a kid
    EXPECT_FALSE(Scene::Find("foothold_1st"));

    // The foothold comes back at the top slot's place, so slot 1 is named before the show ends.
    SpotlightManager::Inst()->SetTopUserSlot(1);
    SpotlightManager::Inst()->OffSpotlight();
    stage.bench.StepSeconds(2.1);
    EXPECT_EQ(WhoIsOnStage(stage), (std::vector{0, 1, 2}));
    EXPECT_NEAR(stage.Brightness(), 1, 1e-4);
    EXPECT_EQ(BeamAlpha(), 0);
    EXPECT_NEAR(Scene::Find("foothold_1st")->Position().x, stage.Spot(1).x, 0.3);
}

TEST(Spotlight, ShinesAgainAfterASuddenEndAndStillKnowsEverybodysHeight) {
    StageBench stage;
    Light(0);
    stage.bench.StepSeconds(0.5);
    SpotlightManager::Inst()->OffSpotlightImmediate();
    // A single frame is enough here because this end has no fade: brightness must be exactly 1,
    // not merely near it.
    stage.bench.Step();
    EXPECT_EQ(stage.Brightness(), 1);
    EXPECT_EQ(BeamAlpha(), 0);

    Light(1);
    stage.bench.StepSeconds(1);
    EXPECT_GT(BeamAlpha(), 0.1);
    EXPECT_EQ(WhoIsOnStage(stage), std::vector{1});
    SpotlightManager::Inst()->OffSpotlight();
    // No step lies between the fading end and this check, so heights must be back at 0 straight
    // away.
    for (int slot : {0, 1, 2}) EXPECT_EQ(stage.Avatar(slot).Position().y, 0);

    SpotlightManager::Inst()->OffSpotlightImmediate_WhileShowTime();
    Light(1);
    EXPECT_FALSE(SpotlightManager::Inst()->IsTurnOn());
}

TEST(Spotlight, AStageThatStandsStillForTheShowMovesAgainAfterIt) {
    StageBench stage({.slots = {0}});
    Ref<SceneObject> scenery = StageLoader::Inst()->m_Obj;
    Animator& motion = scenery->GetOrAdd<Animator>();
    SpotlightManager::Inst()->Init(scenery, {{0, stage.Avatar(0)}}, false, true);
    Light(0);
    EXPECT_FALSE(motion.IsEnabled());
    SpotlightManager::Inst()->OffSpotlight();
    stage.bench.StepSeconds(1.5);
    EXPECT_TRUE(motion.IsEnabled());
}

TEST(Spotlight, AShowRightAfterAnotherIsNotBrightenedByIt) {
    StageBench stage;
    Light(0);
    stage.bench.StepSeconds(2);
    SpotlightManager::Inst()->OffSpotlight();
    // Only 0.2 seconds of the brightening have run when the next show starts. If it ran on, the
    // stage would end near 1 instead of 0.2.
    stage.bench.StepSeconds(0.2);
    Light(1);
    stage.bench.StepSeconds(2);
    EXPECT_NEAR(stage.Brightness(), 0.2, 1e-4);
    EXPECT_FALSE(Scene::Find("foothold_1st"));
}

TEST(Spotlight, NobodyStaysBelowWhoChangesPlacesAsTheShowEnds) {
    StageBench stage;
    Light(1);
    EventHub::ChangeTop(0, 1);
    stage.bench.Step(5);
    SpotlightManager::Inst()->OffSpotlight();
    stage.bench.StepSeconds(1);
    // Whole positions are compared, so a dancer at the right place but still lowered fails too.
    EXPECT_EQ(stage.Avatar(0).Position(), stage.Spot(1));
}

TEST(Spotlight, GoesOnWithAnotherWhenItsStarLeaves) {
    StageBench stage;
    Light(1);
    stage.Leave(1);
    // Two frames pass without the star; naming slot 2 must then be enough, with no second
    // OnSpotLight().
    stage.bench.Step(2);
    SpotlightManager::Inst()->SetSpotlightUserSlot(2);
    stage.bench.Step();
    EXPECT_EQ(WhoIsOnStage(stage), std::vector{2});
}

}  // namespace
