/*
 * Checks the components that change an object's look over time: pictures that follow each other,
 * particles on a timeline or a clip, fading, appearing and vanishing, and a premium item joined
 * from parts. Each test writes its components as template text, has the fixture create the object,
 * and then steps frames by hand on a manual clock. What shows after each step is gathered as a
 * string with one sign per step. Frame numbers in the templates count 30 to the second, so 3
 * frames are a tenth of a second, about one step.
 */
#include <gmock/gmock-matchers.h>
#include <gtest/gtest.h>

#include "assets/object_effects.h"
#include "assets/particle_effects.h"
#include "assets/texture_animations.h"
#include "platform/render/material.h"
#include "platform/render/window.h"
#include "platform/scene/frame_loop.h"
#include "platform/scene/scene.h"
#include "platform/scene/time.h"
#include "platform/stage/mesh_renderer.h"
#include "platform/stage/particle_system.h"
#include "platform/stage/skinned_renderer.h"
#include "platform/template/templates.h"

using testing::ElementsAre;

class EffectsTest : public testing::Test {
protected:
    // Templates name their textures and materials, so p0 to p2 and skin must be registered before
    // Make is called.
    EffectsTest() {
        Engine::Clear();
        Time::UseManualClock(0);
        for (const char* name : {"p0", "p1", "p2"})
            NamedAssets<Texture>::Add(name, std::make_shared<Texture>(Image(1, 1), name));
        NamedAssets<Material>::Add("skin", std::make_shared<Material>(nullptr, "skin"));
    }
    // Templates and named assets are global and would still be there for the next test; the clock
    // goes back to real time.
    ~EffectsTest() override {
        Engine::Clear();
        Templates::Clear();
        NamedAssets<Texture>::Clear();
        NamedAssets<Material>::Clear();
        Time::UseRealClock();
    }

    // An object with a mesh, and further components and children as templates write them.
    SceneObject& Make(const std::string& components, const std::string& children = "") {
        // Templates are kept by name, so each call takes a new one and several objects can live
        // side by side in a test.
        std::string name = fmt::format("test{}", m_count++);
        // Doubled braces come out as single ones. The mesh has two materials, so a MatIndex of 0
        // or 1 fits.
        Templates::AddText(name, fmt::format(R"({{"name": "Item", "components": [
            {{"type": "MeshRenderer", "materials": ["skin", "skin"]}}, {}], "children": [{}]}})",
                                             components, children));
        Ref<SceneObject> object = Templates::Create(name);
        // Stops the test here, before an empty reference is followed.
        if (!object) throw Error("the test's template is wrong");
        return *object;
    }
    // The picture's name, or "none" where the material has no texture.
    static std::string Shown(SceneObject& object, size_t material = 0) {
        std::shared_ptr<Texture> picture = object.Get<MeshRenderer>()->OwnMaterial(material)->MainTexture();
        return picture ? picture->Name() : "none";
    }
    // What is shown after each of so many steps of a good tenth of a second: rounding must not decide.
    static std::string Watch(SceneObject& object, int steps) {
        std::string seen;
        for (int i = 0; i < steps; ++i) {
            Engine::Step(0.1001);
            // Keeps the last letter only: p0 becomes 0, p1 becomes 1, and "none" becomes e.
            seen += Shown(object).back();
        }
        return seen;
    }

    Window m_window{{.width = 8, .height = 8, .isOffScreen = true}};
    int m_count = 0;
};

TEST_F(EffectsTest, PicturesFollowEachOtherByThemselves) {
    SceneObject& item = Make(R"({"type": "TextureAnimation", "Texture": ["p0", "p1"], "Frame": [6, 3]})");
    EXPECT_EQ(Shown(item), "p0");
    // 6 frames are 0.2 s and 3 are 0.1 s, so a round takes 0.3 s. After 0.1 s it's still p0, after
    // 0.2 s p1, after 0.3 s p0 again.
    EXPECT_EQ(Watch(item, 7), "0100100");

    SceneObject& second = Make(R"({"type": "TextureAnimation2", "MatIndex": 1, "Texture": ["p2"], "Frame": [6]})");
    EXPECT_EQ(Shown(second, 1), "p2");
    Engine::Step(0.1001);
    // The component with its single picture is expected to be gone after one step, though 6 frames
    // would last two.
    EXPECT_FALSE(second.Get<TextureAnimation2>());
    // Two pictures but only one duration: the lists don't fit, and no picture is shown at all.
    SceneObject& wrong = Make(R"({"type": "TextureAnimation", "Texture": ["p0", "p1"], "Frame": [6]})");
    EXPECT_EQ(Watch(wrong, 2), "ee");
    SceneObject& third =
        Make(R"({"type": "TextureAnimation3", "Texture": ["p0", "p1"], "PlayTextureIndex": [1, 0], "Frame": [3, 3]})");
    // PlayTextureIndex picks from Texture, so [1, 0] begins with p1.
    EXPECT_EQ(Watch(third, 3), "101");
}

TEST_F(EffectsTest, PicturesFollowClipsByName) {
    SceneObject& item = Make(R"({"type": "TextureAnimation4", "AniName": ["Run", "Sit"], "Texture": ["p0", "p1", "p2"],
                                 "AniFrame": ["6,3", "6"], "AniTextureIndex": ["0,1", "2"]})");
    auto animation = item.Get<TextureAnimation4>();
    // Nothing is shown until a clip is named.
    EXPECT_EQ(Watch(item, 2), "ee");
    animation->PlayAni("Run");
    EXPECT_EQ(Watch(item, 5), "01001");
    animation->PlayAni("Sit");
    EXPECT_EQ(Watch(item, 3), "222");
    animation->PlayAni("Run");
    // Names are compared with their case, so "run" is no known clip and ends the one just begun.
    // Had Run gone on, p1 would show at the second step.
    animation->PlayAni("run");
    EXPECT_EQ(Watch(item, 4), "0000");
}

TEST_F(EffectsTest, PicturesFollowTheStateOfTheAvatar) {
    // One AniName holds several states, joined by an underscore.
    SceneObject& item = Make(R"({"type": "TextureAnimationState", "AniName": "Idle_Walk", "Texture": ["p0", "p1"],
                                 "PlayTextureIndex": [0, 1], "Frame": [3, 3]})");
    auto animation = item.Get<TextureAnimationState>();
    EXPECT_EQ(Watch(item, 3), "010");
    animation->Play("Jump");
    // Jump isn't among the states, so the pictures rest on p0 where they would have changed at
    // every step.
    EXPECT_EQ(Watch(item, 2), "00");
    // Here case doesn't matter, unlike in TextureAnimation4.
    animation->Play("WALK");
    EXPECT_EQ(Watch(item, 2), "10");

    struct Case {
        const char* fields;
        int result;
        const char* seen;
    };
    // Results as these cases show them: 0 when all is well, 1 without textures, 2 when the lists
    // differ in length, 4 when the mesh has no such material. After any but 0 no picture may be
    // shown.
    for (const Case& c :
         {Case{R"("Texture": ["p1"], "PlayTextureIndex": [0], "Frame": [3])", 0, "11"},
          Case{R"("Texture": [], "PlayTextureIndex": [0], "Frame": [3])", 1, "ee"},
          Case{R"("Texture": ["p0", "p1"], "PlayTextureIndex": [0, 1, 0], "Frame": [3, 3, 3])", 2, "ee"},
          Case{R"("MatIndex": 5, "Texture": ["p1"], "PlayTextureIndex": [0], "Frame": [3])", 4, "ee"}}) {
        SceneObject& single =
            Make(fmt::format(R"({{"type": "TextureAnimationState_Single", "AniName": "Run", {}}})", c.fields));
        Engine::Step(0.1001);
        single.Get<TextureAnimationState_Single>()->Play("RUN");
        EXPECT_EQ(single.Get<TextureAnimationState_Single>()->CheckResult(), c.result);
        EXPECT_EQ(Watch(single, 2), c.seen) << c.fields;
    }
}

TEST_F(EffectsTest, ATimelineStartsAndEndsParticles) {
    SceneObject& item = Make(
        R"({"type": "EffectController", "effects": [{"effect": "./Loop", "startFrame": 15, "endFrame": 45},
            {"effect": "./Once", "startFrame": 10}, {"effect": "./Gone", "startFrame": 2, "endFrame": 30,
             "isEndDestroy": true}, {"effect": "./Ever", "startFrame": 20}]})",
        R"({"name": "Loop", "components": [{"type": "ParticleSystem"}]},
           {"name": "Ever", "components": [{"type": "ParticleSystem"}]},
           {"name": "Once", "components": [{"type": "ParticleSystem", "main": {"duration": 1, "isLooping": false}}]},
           {"name": "Gone", "components": [{"type": "ParticleSystem"}]})");
    auto playing = [&](const char* name) {
        Ref<SceneObject> object = item.FindChild(name);
        return object && object->Get<ParticleSystem>()->IsPlaying();
    };
    item.Get<EffectController>()->Play();  // as soon as the prop is there
    // A step so short that nothing on the timeline is due yet: what has a start frame must be held
    // back from the beginning.
    Engine::Step(0.0001);
    EXPECT_FALSE(playing("Loop") || playing("Once") || playing("Gone"));
    EXPECT_TRUE(playing("Ever")) << "what loops without an end isn't on the timeline";
    std::string loop, once, gone;
    for (int i = 0; i < 18; ++i) {
        Engine::Step(0.1001);
        loop += playing("Loop") ? '+' : '-';
        once += playing("Once") ? '+' : '-';
        // A space stands for an object that no longer exists, which isEndDestroy brings about; a
        // minus is one that's there but silent.
        gone += !item.FindChild("Gone") ? ' ' : playing("Gone") ? '+' : '-';
    }
    // Frames 15 to 45 are one second, hence ten steps with a plus.
    EXPECT_EQ(loop, "-----++++++++++---");
    // Only the beginning is compared; when Once falls silent after its duration is left open.
    EXPECT_EQ(once.substr(0, 13), "----+++++++++");
    EXPECT_EQ(gone, "-++++++++++       ");
    EXPECT_TRUE(playing("Ever"));
}

TEST_F(EffectsTest, ParticlesFollowClipsByName) {
    // Index points into Particle: A comes first, then an entry of -1 that names none, then B. Both
    // have playsOnAwake off, so one that plays was started by the animation.
    SceneObject& item = Make(
        R"({"type": "ParticleAnimation", "AniName": ["Run"], "Particle": ["./A", "./B"], "Index": ["0,-1,1"],
            "Frame": ["30,15,15"]})",
        R"({"name": "A", "components": [{"type": "ParticleSystem", "main": {"playsOnAwake": false}}]},
           {"name": "B", "components": [{"type": "ParticleSystem", "main": {"playsOnAwake": false}}]})");
    Engine::Step(0.1001);
    item.Get<ParticleAnimation>()->PlayAni("Run");
    auto isPlaying = [&](const char* name) { return item.FindChild(name)->Get<ParticleSystem>()->IsPlaying(); };
    EXPECT_TRUE(isPlaying("A"));
    Engine::Step(0.9);
    Engine::Step(0.05);
    // 0.95 s after PlayAni the first entry, 30 frames or one second, isn't over yet.
    EXPECT_FALSE(isPlaying("B"));
    Engine::Step(0.5);
    EXPECT_TRUE(isPlaying("B"));
    // An unknown clip stops whatever the last one had started.
    item.Get<ParticleAnimation>()->PlayAni("Jump");
    EXPECT_FALSE(isPlaying("A") || isPlaying("B"));
}

TEST_F(EffectsTest, AMeshFadesAfterAWhile) {
    Templates::AddText("ghost", R"({"name": "Ghost", "components": [{"type": "SkinnedRenderer", "materials": ["skin"]},
        {"type": "MeshAlphaAnimation", "StartTime": 1, "PlayTime": 2}]})");
    SceneObject& ghost = *Templates::Create("ghost");
    auto alpha = [&] { return ghost.Get<SkinnedRenderer>()->OwnMaterial()->GetColor("_Color").a; };
    for (int i = 0; i < 20; ++i) Engine::Step(0.1001);
    // 20 steps are 2.002 s: one second of waiting and half of the two seconds of fading, so alpha
    // is near 1 - 1.002/2 = 0.5. The tolerance is a little more than one step, which changes alpha
    // by 0.05.
    EXPECT_NEAR(alpha(), 0.5f, 0.06f);
    EXPECT_TRUE(ghost.Get<MeshAlphaAnimation>());
    for (int i = 0; i < 12; ++i) Engine::Step(0.1001);
    EXPECT_NEAR(alpha(), 0, 0.06f);
    // After 32 steps, 3.2 s, the fade is over and the component has removed itself; the object
    // stays.
    EXPECT_FALSE(ghost.Get<MeshAlphaAnimation>());
}

TEST_F(EffectsTest, ObjectsAppearAndGoOnTime) {
    SceneObject& item =
        Make(R"({"type": "AppearObject", "MeshObject": "./Mesh", "AppearTime": 0.5})", R"({"name": "Mesh"})");
    item.SetLayer(Layers::Index("UpperUI"));
    Ref<SceneObject> mesh = item.FindChild("Mesh");
    item.Get<AppearObject>()->Play();
    // Play hides the mesh within the call, so it isn't seen for a frame before its time.
    EXPECT_FALSE(mesh->IsActive());
    for (int i = 0; i < 7; ++i) Engine::Step(0.1001);
    EXPECT_TRUE(mesh->IsActive());
    // Only the item was given the layer by the test; the mesh must have the same one when it
    // appears.
    EXPECT_EQ(mesh->Layer(), item.Layer());

    SceneObject& hiding = Make(R"({"type": "DestroyUtil", "m_type": "Active_Render_On_Off", "Delay": 0.5})");
    SceneObject& staying = Make(R"({"type": "DestroyUtil", "m_type": "Parent_Null", "Delay": 0.5})");
    Ref<SceneObject> going = Make(R"({"type": "DestroyUtil", "m_type": "Destroy", "Delay": 0.5})");
    // Four steps make 0.4 s, before the delay of 0.5 s, and eight make 0.8 s, after it. The first
    // type switches off the renderer alone, the last destroys the object and so empties the
    // reference.
    for (bool isEarly : {true, false}) {
        for (int i = 0; i < 4; ++i) Engine::Step(0.1001);
        EXPECT_EQ(hiding.Get<MeshRenderer>()->IsEnabled(), isEarly);
        EXPECT_EQ(bool(going), isEarly);
        EXPECT_TRUE(staying.IsActive());
    }
}

TEST_F(EffectsTest, PartsOfAPremiumItemHangOnItsSkeleton) {
    Templates::AddText("premium", R"({"name": "Premium",
        "components": [{"type": "CreatePremiumPrefab", "BaseModel": "Base", "AddModel": ["Hat"]}], "children": [
        {"name": "Base", "children": [{"name": "Bip01", "children": [{"name": "Head"}]}]},
        {"name": "Hat", "children": [
            {"name": "Bip01", "children": [{"name": "Head", "children": [{"name": "HatBone"}]}]},
            {"name": "HatMesh", "components": [{"type": "SkinnedRenderer", "rootBone": "Hat/Bip01/Head/HatBone"}]}]}]})");
    SceneObject& premium = *Templates::Create("premium");
    // Base has a Head but no HatBone: the bone must move from the hat's skeleton to the bone of
    // the same name in the base, and the mesh must follow.
    EXPECT_TRUE(premium.FindChild("Base/Bip01/Head/HatBone"));
    EXPECT_TRUE(premium.FindChild("Base/HatMesh"));
}
