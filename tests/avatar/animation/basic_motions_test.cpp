/*
 * Checks the everyday motions of avatars: idles, walks with a start and a stop, the motions that
 * worn items bring, and the base controller chosen by scene or game mode. A test enters an Actor,
 * changes what it wears or does, steps the bench and compares states, clips and times. A new list
 * given to SetAnimationController starts a build that takes some frames. UntilBuilt waits for its
 * end, while other tests walk, change the list or destroy the avatar in the middle of it.
 */
#include "animation_bench.h"
#include "app/scene_manager.h"
#include "avatar/animation/animation_manager.h"
#include "avatar/model/player_info.h"
#include "core/rules/custom_function_looks.h"
#include "core/rules/game_mode.h"
#include "support/played_mode.h"

using testing::ElementsAre;
using testing::IsEmpty;

class BasicMotionsWalk : public AnimationBench {
protected:
    // Slots of the controller on the left, the motions that fill them on the right.
    const AnimationList wings{{"Stand1", "m1wings_stand1"},
                              {"Walk", "m1wings_walk"},
                              {"WalkBegin", "m1wings_begin"},
                              {"WalkEnd", "m1wings_end"}};

    void UntilBuilt(const Actor& actor) {
        bench.StepUntil([&] { return !actor.ani.m_nowChangingAnimation; });
    }
};

TEST_F(BasicMotionsWalk, IdlesTakeTurnsAndEachLastsItsTime) {
    Actor actor = Enter();
    auto heard = actor.Listen();
    // Waiting for the first state that is announced makes the timing below begin at the start of
    // an idle.
    bench.StepUntil([&] { return heard->size() == 1; });
    for (size_t played = 1; played < 12; ++played) {
        std::string idle = heard->back();
        // Stand1 lasts 4 seconds and the other idles 5, and the same idle must not come twice in a
        // row.
        EXPECT_NEAR(SecondsUntil([&] { return heard->size() > played; }), idle == "Stand1" ? 4 : 5, FEW_FRAMES);
        EXPECT_NE(heard->back(), idle);
        EXPECT_EQ(actor.State(), heard->back());
    }
}

TEST_F(BasicMotionsWalk, EveryFigureWalksAndStopsWithoutASecondIdleTimer) {
    std::vector<Actor> actors;
    // The size is read before the actor is added, so the first one stands at -2.5 and the next at
    // -1.5.
    for (FIGURE figure : FIGURES) actors.push_back({Add(UsualLook(figure), {float(actors.size()) - 2.5f, 0, 0})});
    Settle();
    Film({0, 1, 0}, 3.6f);
    bench.StepSeconds(1.5);
    Save("idles");
    for (Actor& actor : actors) {
        actor.ctrl.SetDir({-1, 0, -0.4f});
        actor.ctrl.StartWalk(true);
    }
    // Longer than the 4 or 5 seconds of an idle, so an idle timer that still ran would have
    // replaced the walk by now.
    bench.StepSeconds(6.2);
    Save("walk");
    for (Actor& actor : actors) {
        EXPECT_EQ(actor.State(), "Walk");
        actor.ctrl.StartWalk(false);
    }
    bench.Step();
    for (Actor& actor : actors) EXPECT_TRUE(actor.Idles());
    EXPECT_EQ(actors[0].ani.GetWalkEndTime(true), 0.5f);
    EXPECT_EQ(actors[0].ani.GetWalkEndTime(false), 0);
}

TEST_F(BasicMotionsWalk, AnItemsWalkHasAStartAndAStop) {
    // The map holds pointers to the rows of the table, so the times set here are the ones the
    // avatar will use. They have to be set before it gets its motions.
    AnimationManager::Motions rows = AnimationManager::GetCharacterAniListForTable("anitable_wings", FIGURE::M1);
    rows.at("WalkBegin")->PlayTime = 1;
    rows.at("WalkEnd")->PlayTime = 1.2f;
    Actor actor = Enter();
    actor.ani.SetAnimationController(AnimationOrder::Acc_Wing, wings);
    UntilBuilt(actor);
    auto heard = actor.Listen();
    actor.ctrl.StartWalk(true);
    // Walk follows 0.05 seconds before the end of the starting motion, which lasts 1 second.
    EXPECT_NEAR(SecondsUntil([&] { return heard->size() == 2; }), 0.95, FEW_FRAMES);
    actor.ctrl.StartWalk(false);
    // The stop lasts 1.2 seconds, but the idle takes over after half of it, the same 0.6 that
    // GetWalkEndTime reports.
    EXPECT_NEAR(SecondsUntil([&] { return heard->size() == 4; }), 0.6, FEW_FRAMES);
    EXPECT_THAT(*heard, ElementsAre("WalkBegin", "Walk", "WalkEnd", "Stand1"));
    EXPECT_FLOAT_EQ(actor.ani.GetWalkEndTime(true), 0.6f);
    // The list has no entry for Wait, so that slot shares the clip of the idle.
    EXPECT_EQ(actor.Clip("Wait"), actor.Clip("Stand1"));
}

TEST_F(BasicMotionsWalk, AWalkThatBeginsDuringABuildStartsAtItsEnd) {
    Actor actor = Enter();
    actor.ani.SetAnimationController(AnimationOrder::Acc_Wing, wings);
    auto heard = actor.Listen();
    actor.ctrl.StartWalk(true);
    // While the build goes on the animator is not ready. The walk is kept until then and announced
    // once, after the build.
    EXPECT_FALSE(actor.ani.AnimatorIsInitialized());
    EXPECT_THAT(*heard, IsEmpty());
    UntilBuilt(actor);
    EXPECT_THAT(*heard, ElementsAre("WalkBegin"));
}

TEST_F(BasicMotionsWalk, OnlyAChangeBuildsAnewAndNoBundleIsLeftBehind) {
    Actor actor = Enter();
    size_t plain = BundleCount();
    // Tells whether the call started a build, which has to be read before waiting for its end.
    auto rebuilds = [&](const AnimationList& list) {
        actor.ani.SetAnimationController(list.empty() ? AnimationOrder::None : AnimationOrder::Acc_Wing, list);
        bool isBuilding = actor.ani.m_nowChangingAnimation;
        UntilBuilt(actor);
        return isBuilding;
    };
    // Without items there is nothing to change, and the same list twice builds once.
    // ReLoadAnimation makes even an unchanged list build again, and so does one different clip.
    EXPECT_FALSE(rebuilds({}));
    EXPECT_TRUE(rebuilds(wings));
    EXPECT_FALSE(rebuilds(wings));
    actor.ani.ReLoadAnimation();
    EXPECT_TRUE(rebuilds(wings));
    AnimationList other = wings;
    other["Walk"] = "m1wings_run";
    EXPECT_TRUE(rebuilds(other));

    // Each new list follows the last after 0 to 7 frames, so builds are overtaken at different
    // stages. Their bundles have to be released too, or the count would not return to the plain
    // one.
    for (int frames = 0; frames < 8; ++frames) {
        actor.ani.SetAnimationController(AnimationOrder::Acc_Hand, {{"Stand1", fmt::format("m1wand_{}", frames)}});
        bench.Step(frames);
    }
    EXPECT_TRUE(rebuilds({}));
    bench.StepUntil([&] { return BundleCount() == plain; });
    EXPECT_EQ(actor.Clip("Stand1"), "stand1");
}

TEST_F(BasicMotionsWalk, AnAvatarThatLeavesDuringABuildTakesItsBundlesAlong) {
    // Counted before the avatar enters, so its usual motions have to go along with the unfinished
    // build.
    size_t before = BundleCount();
    Actor actor = Enter();
    actor.ani.SetAnimationController(AnimationOrder::Acc_Wing, wings);
    bench.Step(3);
    Scene::Destroy(actor.info.Object());
    bench.StepUntil([&] { return BundleCount() == before; });
}

TEST_F(BasicMotionsWalk, AClipThatCannotBeLoadedBlocksNothing) {
    // The address is removed before the avatar enters and loads its motions. The walk state must
    // still be reached, with the clip of the idle in its place.
    AnimationManager::GetNormalAniInfo(FIGURE::M1, "Walk")->ABInfo = nullptr;
    bench.ExpectError("no address");
    Actor actor = Enter();
    actor.ctrl.StartWalk(true);
    bench.Step(20);
    EXPECT_EQ(actor.State(), "Walk");
    EXPECT_EQ(actor.Clip("Walk"), "stand1");
}

TEST_F(BasicMotionsWalk, WornItemsBringTheirMotionsAndTheHighestWins) {
    // The expected clip is read from the item's own table, so the test does not depend on its
    // name.
    auto idleOf = [](const char* table) {
        return AnimationManager::GetCharacterAniListForTable(table, FIGURE::M1).at("Stand1")->ABInfo->AssetName.str();
    };
    Actor wand = Enter(Wearing({WAND}, FIGURE::F2), {-2.1f, 0, 0});
    Actor winged = Enter(Wearing({WINGS}, FIGURE::F4), {-0.7f, 0, 0});
    // Wings and scooter both bring an idle, and the scooter has to win. When it is taken off
    // below, the wings take over and the walk goes on.
    Actor rider = Enter(Wearing({WINGS, "scooter"}), {0.7f, 0, 0});
    Actor kid = Enter(Wearing({"scooter"}, FIGURE::F3), {2.1f, 0, 0});
    EXPECT_EQ(wand.Clip("Stand1"), idleOf("anitable_wand"));
    EXPECT_EQ(winged.Clip("Stand1"), idleOf("anitable_wings"));
    EXPECT_EQ(rider.Clip("Stand1"), idleOf("anitable_scooter"));
    Film({0, 1.1f, 0}, 3.4f);
    Save("item_idles");
    for (const Actor* actor : {&wand, &winged, &rider, &kid}) {
        actor->ctrl.SetDir({-1, 0, -0.6f});
        actor->ctrl.StartWalk(true);
    }
    bench.StepSeconds(1.5);
    Save("item_walks");

    CustomFunction::InputCharInfo(rider.info, Wearing({WINGS}), false);
    Settle();
    EXPECT_EQ(rider.Clip("Stand1"), idleOf("anitable_wings"));
    bench.StepUntil([&] { return rider.State() == "Walk"; });
}

TEST_F(BasicMotionsWalk, ThePlayerIsOfferedTheSpecialEmotesOfWhatHeWears) {
    Actor actor = Enter();
    // The avatar becomes the player's before it is dressed, because the emotes are offered for the
    // player's own avatar.
    actor.info.SetUID(PLAYER_UID);
    CustomFunction::InputCharInfo(actor.info, Wearing({WINGS}), false);
    Settle();
    EXPECT_THAT(PlayerInfo::Inst()->m_specialAnimationNames, ElementsAre("wings_SpecialEmotion"));
    CustomFunction::InputCharInfo(actor.info, Wearing({}), false);
    Settle();
    EXPECT_THAT(PlayerInfo::Inst()->m_specialAnimationNames, IsEmpty());
}

TEST_F(BasicMotionsWalk, InTheShopAPurchaseIsAdmiredOnce) {
    // The scene has to be set before the avatar enters, since its idle is taken from the shop.
    SceneManager::SetNowScene(SCENE::SHOP);
    Actor actor = Enter();
    EXPECT_EQ(actor.Clip("Stand1"), "shop_idle");
    auto heard = actor.Listen();
    actor.ani.PlayAni(AniState::Shop, true, true);
    // This call comes while the purchase is still being admired and must leave no entry in the
    // list. The same call after the return to Stand1 plays ShopBuyHair.
    actor.ani.PlayAni(AniState::Shop, true, false);
    EXPECT_NEAR(SecondsUntil([&] { return heard->size() == 2; }), 3, FEW_FRAMES);
    actor.ani.PlayAni(AniState::Shop, true, false);
    EXPECT_THAT(*heard, ElementsAre("ShopBuy", "Stand1", "ShopBuyHair"));
}

TEST_F(BasicMotionsWalk, AQuizsControllerHoldsItsEmotesAndASecondSetOfIdles) {
    SceneManager::SetNowScene(SCENE::INGAME_QUIZ_KING);
    Actor actor = Enter();
    actor.ani.SetAnimationController(AnimationOrder::None, {});
    size_t bundles = BundleCount();
    actor.ani.PlayEmotion("Success4");
    UntilItPlays(actor);
    EXPECT_EQ(actor.State(), "Fun");
    // The emote is part of the controller already in use, so playing it must not load another
    // bundle.
    EXPECT_EQ(BundleCount(), bundles);
    // This set of idles waits for the emote to end, while SetImmediatelyStandAnimation below has
    // to show within one frame.
    actor.ani.SetStandAnimation(EStandType::Wonder);
    bench.StepUntil([&] { return actor.ani.isEndEmotion; });
    EXPECT_THAT(actor.State(), testing::StartsWith("Wonder"));
    actor.ani.SetImmediatelyStandAnimation(EStandType::Default);
    bench.Step();
    EXPECT_TRUE(actor.Idles());
}

TEST_F(BasicMotionsWalk, TheSceneChoosesTheBase) {
    auto baseIn = [&](GAMEMODE mode, bool isNpc) {
        // The mode is set before the avatar is added, and isNpc before Settle, so that both are
        // known when the base is chosen.
        SetPlayedMode(mode);
        Actor actor{Add(UsualLook(FIGURE::F2))};
        actor.info.isNpc = isNpc;
        Settle();
        return actor.Body().Controller()->Name();
    };
    EXPECT_THAT(baseIn(GAMEMODE::QUIZ_DICE_GOLD, false), testing::EndsWith("DiceOfFate"));
    EXPECT_THAT(baseIn(GAMEMODE::QUIZ_YUT_GOLD, false), testing::EndsWith("DiceOfFate"));
    EXPECT_THAT(baseIn(GAMEMODE::QUIZ_KING, true), testing::EndsWith("Base"));
}
