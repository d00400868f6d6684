/*
 * Tests how worn items react to the motions of their avatar: which renderers, triggers, particles,
 * pictures and bones they switch. Some tests build a bare item with Premium and question its
 * controller directly through After. Others dress an avatar with Wear, pass it a motion with Tell
 * and look at the item after some steps. Scene time moves only when a test steps the bench, so
 * what is read before a step is the immediate effect of the call.
 */
#include "app/scene_manager.h"
#include "avatar/render/controllers/event_object_animation_controller.h"
#include "avatar/render/controllers/mesh_animation_controller.h"
#include "avatar/render/controllers/particle_animation_controller.h"
#include "avatar/render/controllers/premium_variants.h"
#include "avatar/render/effects/repeat_particle.h"
#include "avatar/tags/texture_frame_list.h"
#include "core/rules/game_mode.h"
#include "platform/stage/animator.h"
#include "render_bench.h"
#include "support/played_mode.h"

class WorksOfItems : public RenderBench {
protected:
    using Motion = PremiumAccessoryController::Motion;

    // AddAcc may still be loading when it returns, so Arrive has to come before the slot of the
    // item's type is dereferenced.
    SceneObject& Wear(CharRnd& avatar, int id) {
        avatar.AddAcc(Acc(id));
        Arrive(avatar);
        return *avatar.GetObj(Acc(id)->Type);
    }
    static void Tell(CharRnd& avatar, const char* motion) { avatar.PlayMeshAni(motion, false, -1, false, false); }

    // With a renderer and a trigger for each state.
    template <class T>
    T& Premium(const std::vector<std::string>& states) {
        // Names, renderers and animator states are filled from one list in one order, so an index
        // means the same state in each of them. Each renderer also bears the name of its state,
        // which is what After relies on.
        SceneObject& item = Scene::Create("Item");
        T& controller = item.Add<T>();
        std::vector<std::string> entries;
        for (const std::string& state : states) {
            controller.AnimationNames.push_back(state);
            controller.RendererList.push_back(Scene::Create(state, item).Add<SkinnedRenderer>());
            entries.push_back(fmt::format(R"({{"name": "{}", "trigger": true}})", state));
        }
        std::string text = fmt::format(R"({{"layers": [{{"states": [{}]}}]}})", fmt::join(entries, ","));
        item.Add<Animator>().SetController(AnimatorController::FromJson(text, "states"));
        controller.EmotionID = 7;
        controller.Init(nullptr, {}, false);
        bench.Step();
        return controller;
    }
    // What is shown, and the trigger that was fired.
    static std::string After(PremiumAccessoryController& controller, const Motion& motion) {
        // The result is two words, such as "Fix Fix": the enabled renderers, then the triggers
        // that are set. Both are read before any step, so the animator has had no frame in which
        // to use a trigger up.
        controller.Play(motion);
        std::string shown, fired;
        for (Ref<Renderer> renderer : controller.RendererList) {
            if (renderer->IsEnabled()) shown += renderer->Name();
            if (controller.MainAnimator->GetNumber(renderer->Name()) != 0) fired += renderer->Name();
        }
        return shown + " " + fired;
    }
};

TEST_F(WorksOfItems, APremiumItemIsFixedInWhatIsNotItsOwn) {
    auto& item = Premium<PremiumAccessoryController>({"Fix", "Walk", "Emotion"});
    EXPECT_EQ(After(item, {"Walk"}), "Walk Walk");
    EXPECT_EQ(After(item, {.name = "Walk", .onRide = true}), "Fix Fix");
    EXPECT_EQ(After(item, {.name = "Walk", .isPremium = true}), "Fix Fix");
    // 7 is the EmotionID that Premium sets. The number alone is not enough: 8 falls back to Fix in
    // spite of its flag, and so does 7 when both flags are false.
    EXPECT_EQ(After(item, {"Emotion", true, true, 7}), "Emotion Emotion");
    EXPECT_EQ(After(item, {"Emotion", false, true, 8}), "Fix Fix");
    EXPECT_EQ(After(item, {"Emotion", false, false, 7}), "Fix Fix");
    SetPlayedMode(GAMEMODE::QUIZ_YUT_GOLD);
    EXPECT_EQ(After(item, {"Walk"}), "Fix Fix") << "as it was";
}

TEST_F(WorksOfItems, CraftedItemsNumberTheirEmotes) {
    auto& first = Premium<PremiumAccessoryController_Alchemy>({"Fix", "Emotion", "Emotion2"});
    auto& second = Premium<PremiumAccessoryController_Alchemy2>({"Fix", "Emotion", "Emotion2"});
    first.m_EmotionIDs = second.m_EmotionIDs = {10, 20};
    // 20 is the second number in the list, so the trigger is Emotion2, though this class still
    // shows the renderer called Emotion. 30 is not in the list and falls back to Fix. With the
    // last field set this class shows Fix and fires nothing, while the other one shows and fires
    // Emotion2.
    EXPECT_EQ(After(first, {"Emotion", false, true, 20}), "Emotion Emotion2");
    EXPECT_EQ(After(first, {"Emotion", false, true, 30}), "Fix Fix");
    EXPECT_EQ(After(first, {"Emotion", false, true, 20, true}), "Fix ");
    EXPECT_EQ(After(second, {"Emotion", false, true, 20, true}), "Emotion2 Emotion2");
}

TEST_F(WorksOfItems, AFlipBookEndsOnItsLastPictureAndAnEmptyOneAtOnce) {
    auto& item = Premium<PremiumAccessoryController>({"Walk", "Stand1"});
    for (Ref<Renderer> renderer : item.RendererList) {
        renderer->SetMaterial(std::make_shared<Material>());
        item.TextureFrames.push_back(renderer->Object().Add<TextureFrameList>());
    }
    item.MaterialIndex = {0, 0}, item.IsLooping = {false, true};
    item.TextureFrames[0]->Frames = {3, 6, 3};
    for (const char* name : {"a", "b", "c"})
        item.TextureFrames[0]->Textures.push_back(std::make_shared<Texture>(Image(1, 1), name));
    // Stand1 is marked as looping but has no pictures, so playing it must come to an end instead
    // of going round an empty list.
    item.Play({"Stand1"});
    item.Play({"Walk"});
    std::string seen;
    bench.Step(3);
    for (int tenth = 0; tenth < 6; ++tenth, bench.Step(6))
        seen += item.RendererList[0]->OwnMaterial()->MainTexture()->Name();
    // The samples fall on steps 3, 9, 15, 21, 27 and 33. The counts 3, 6 and 3 last two steps
    // each: a until step 6, b until 18, and c from there on, also after its own end at 24.
    EXPECT_EQ(seen, "abbccc");
}

TEST_F(WorksOfItems, APotionScalesTheHeadInTheRoomUntilItIsTakenOff) {
    CharRnd& avatar = Dressed();
    Wear(avatar, 2037);
    auto head = [&](const char* motion) {
        return Tell(avatar, motion), bench.Step(), avatar.m_headHeight()->LocalScale().x;
    };
    EXPECT_EQ(head("Walk"), 1);
    SceneManager::SetNowScene(SCENE::WAITINGROOM);
    EXPECT_EQ(head("Emotion"), 1);
    EXPECT_EQ(head("Stand2"), 1.4f);
    // The scaled object belongs to the avatar and outlives the item, so taking the item off has to
    // restore the scale.
    avatar.RemoveAcc(Acc(2037));
    EXPECT_EQ(head("Stand2"), 1);
}

TEST_F(WorksOfItems, SpawnedEarsGoOnThePartnerAndTakeOnlyTheirOwnBonesAway) {
    SceneManager::SetNowScene(SCENE::WAITINGROOM);
    CharRnd &master = Dressed(), &partner = Dressed(FIGURE::F3);
    partner.m_Info->m_isWaitingroomChar = true;
    // The master knows its partner by this number; setting it to 0 further down parts them.
    partner.m_Info->SetUID(master.DualrideSlaveUID = 9);
    auto bare = Tree(*partner.GetBody());
    Wear(master, 2046);
    Wear(master, TANDEM);
    Tell(master, "Walk");
    bench.Step(2);
    Ref<SceneObject> ear = partner.GetBipTransform("Ear L");
    ASSERT_TRUE(ear);
    Tell(master, "Stand1");
    bench.Step(2);
    EXPECT_TRUE(ear) << "the same state keeps them";
    master.DualrideSlaveUID = 0;
    Tell(master, "Stand1");
    bench.Step(2);
    // Comparing the whole tree finds both a bone left behind and a bone of the partner's own that
    // went with the ears.
    EXPECT_EQ(Tree(*partner.GetBody()), bare);
}

TEST_F(WorksOfItems, AGlowStickIsPutAwayForEmotesAndRides) {
    CharRnd& avatar = Dressed();
    SceneObject& stick = Wear(avatar, 2020);
    auto after = [&](const char* motion) {
        Tell(avatar, motion);
        bench.StepSeconds(1.1);
        return std::pair(stick.GetInChildren<SkinnedRenderer>()->IsEnabled(),
                         stick.GetInChildren<ParticleSystem>()->IsAlive());
    };
    // Each pair is the stick's renderer, then its particles. Standing after an emote brings back
    // the stick without particles, and on a ride even walking keeps both away.
    EXPECT_EQ(after("Walk"), std::pair(true, true));
    EXPECT_EQ(after("Emotion"), std::pair(false, false));
    EXPECT_EQ(after("Stand1"), std::pair(true, false));
    Wear(avatar, SCOOTER);
    EXPECT_EQ(after("Walk"), std::pair(false, false));
}

TEST_F(WorksOfItems, AnItemIsToldOfEachChangeUnlessItHasPlayedItsOnlyClip) {
    CharRnd& avatar = Dressed();
    SceneObject& wings = Wear(avatar, WINGS);
    Animator& animator = *wings.Get<Animator>();
    auto fires = [&](const char* motion) {
        Tell(avatar, motion);
        bool isFired = animator.GetNumber(motion) != 0;
        bench.StepSeconds(0.3);
        return isFired;
    };
    EXPECT_TRUE(fires("Walk"));
    EXPECT_FALSE(fires("Walk")) << "it walks already";
    // Once stopped, the avatar counts as no longer walking, so the same motion reaches the item
    // again.
    avatar.StopMeshAni();
    EXPECT_TRUE(fires("Walk"));
    wings.Get<MeshAnimationController>()->SingleAnimation = true;
    avatar.PlaySingleMeshAnimation();
    EXPECT_NE(animator.GetNumber("Stand1"), 0);
    EXPECT_FALSE(fires("Walk"));
}

TEST_F(WorksOfItems, EmoteParticlesPlayForTheirEmotesAndAnotherForTheRest) {
    CharRnd& avatar = Dressed();
    auto& item = *Wear(avatar, 2011).Get<ParticleAnimationController_Emotion>();
    // Emotes and particles are paired by index: 5 belongs to the first particle system, and 6 is
    // not listed, so it gets the default one.
    item.emotionList = {5};
    item.emotionDefaultParticle = Scene::Copy(item.EmotionParticleList[0]->Object()).Get<ParticleSystem>();
    avatar.PlayMeshAni("Emotion", false, 5, false, false);
    bench.Step(10);
    EXPECT_TRUE(item.EmotionParticleList[0]->IsAlive());
    EXPECT_FALSE(item.emotionDefaultParticle->IsAlive());
    avatar.PlayMeshAni("Emotion", false, 6, false, false);
    // No step lies between the order and these checks, so the change of particles has to happen
    // within PlayMeshAni.
    EXPECT_FALSE(item.EmotionParticleList[0]->IsAlive());
    EXPECT_TRUE(item.emotionDefaultParticle->IsAlive());
}

TEST_F(WorksOfItems, SignsTakeTurnsWhileTheAvatarStands) {
    CharRnd& avatar = Dressed();
    SceneObject& signs = Wear(avatar, 2047);
    auto shown = [&] {
        // Names are strung together, so two signs shown at once would give a text that matches no
        // single sign.
        std::string names;
        for (Ref<SceneObject> sign : signs.FindChild("Frame")->Children())
            names += sign->IsActive() ? sign->Name() : "";
        return names;
    };
    EXPECT_EQ(shown(), "");
    Tell(avatar, "Stand1");
    for (const char* sign : {"Heart", "Star", "Drop", "Heart"}) {
        EXPECT_EQ(shown(), sign);
        // Going from one way of standing to another must not start the turns afresh: after 2.1
        // seconds the next sign is due, and Heart follows Drop.
        Tell(avatar, "Stand2");
        bench.StepSeconds(2.1);
    }
    Tell(avatar, "Emotion");
    bench.StepSeconds(2.1);
    EXPECT_EQ(shown(), "");
}

TEST_F(WorksOfItems, ARepeatedEffectPlaysTwiceMoreThanItCounts) {
    RepeatParticle& repeat = Scene::Create("Effect").Add<RepeatParticle>();
    repeat.MainParticle = repeat.Object().Add<ParticleSystem>();
    repeat.MainParticle->main.playsOnAwake = false;
    repeat.MainParticle->Stop();
    repeat.RepeatTime = 0.5f, repeat.Counting = 2;
    repeat.PlayParticle();
    int plays = 0;
    for (int frame = 0; frame < 200; ++frame, bench.Step()) {
        // Stopping the particles in the same frame makes each start count once. With Counting at
        // 2, four starts are expected.
        plays += repeat.MainParticle->IsPlaying();
        repeat.MainParticle->Stop();
    }
    EXPECT_EQ(plays, 4);
}
