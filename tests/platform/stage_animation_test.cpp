/*
 * Plays clips on a small figure with a hand and a head, and mostly reads the hand's local x to
 * tell which clip plays and how far it is. That works because the clips slide the hand over ranges
 * that lie apart. The clock is manual, so time passes only in Engine::Step and the expected places
 * can be worked out by hand. The first half of the tests drives an Animator through a controller
 * with states, triggers and layers; later ones drive the simpler Animation player, and the last
 * feeds both loaders damaged text.
 */
#include <gtest/gtest.h>

#include "platform/render/window.h"
#include "platform/scene/frame_loop.h"
#include "platform/scene/scene.h"
#include "platform/scene/time.h"
#include "platform/stage/animation.h"
#include "platform/stage/animator.h"
#include "platform/stage/mesh_renderer.h"

// Stands on an animated object so that clips can write its fields and call its methods by name.
// The methods only take notes, and the tests compare those notes with what the clip should have
// done.
class AnimatedProbe : public Component {
    COMPONENT(AnimatedProbe)
public:
    void OnAnimated() { ++changes; }
    void OnStep(std::string what) { heard += what + " "; }
    void OnEnd() { heard += "end "; }
    Color color{1, 0, 0, 1};
    int count = 7;
    int changes = 0;
    std::string heard;
};
// Clips reach only what is listed here. "heard" is left out on purpose of the list, so a track for
// "AnimatedProbe.heard" finds no field and the text stays as the events wrote it.
REFLECT(AnimatedProbe, Component, FIELDS(color, count), METHODS(OnAnimated, OnStep, OnEnd))

namespace {

// Moves "Hand" along x, from one place to another in a second.
std::shared_ptr<AnimationClip> Slide(const std::string& name, float from, float to, bool isLooping = false) {
    auto clip = std::make_shared<AnimationClip>(name);
    // The path is relative to the object that holds the animator or player, here the figure's
    // root. Only the position list gets keys, so rotation is left alone.
    AnimationClip::Track track{"Hand", {}, {}, {}};
    track.position.Add(0, {from, 0, 0});
    track.position.Add(1, {to, 0, 0});
    clip->Add(std::move(track));
    clip->SetLooping(isLooping);
    return clip;
}

// A state with "trigger" can be entered through a trigger of its own name, as "Wave" is from
// "Idle". The entries in "to" need all of their conditions at once: "Throw" wants the number 3 and
// the trigger "Go", which isn't among the parameters. "Wave" takes half a second to blend in and
// leads back to "Idle" at its end.
constexpr const char* CONTROLLER = R"({
  "parameters": {"IsOpen": false, "ACTION": 0, "Speed": 1.0},
  "layers": [
    {"name": "Base", "states": [
      {"name": "Idle", "loop": true, "trigger": true, "to": [
        {"state": "Open", "if": ["IsOpen"]}, {"state": "Throw", "if": ["ACTION=3", "Go"], "blend": 0}]},
      {"name": "Wave", "trigger": true, "blend": 0.5, "then": "Idle"},
      {"name": "Open", "speedBy": "Speed"},
      {"name": "Throw"}]},
    {"name": "Face", "mask": ["Head"], "states": [{"name": "Calm"}, {"name": "Smile", "trigger": true}]}]})";

class StageAnimation : public testing::Test {
protected:
    void SetUp() override {
        Engine::Clear();
        Time::UseManualClock(0);
        m_root = Scene::Create("Figure");
        m_hand = Scene::Create("Hand", m_root.Get());
        m_head = Scene::Create("Head", m_root.Get());
        // No clip of the fixture puts the hand at -1, so finding it there means that nothing moves
        // it. Throw, Calm and Smile get no clip here.
        m_hand->SetLocalPosition({-1, 0, 0});
        m_clips = std::make_shared<AnimatorOverride>(AnimatorController::FromJson(CONTROLLER, "probe"));
        m_clips->SetClip("Idle", Slide("idle", 0, 0, true));
        m_clips->SetClip("Wave", Slide("wave", 10, 20));
        m_clips->SetClip("Open", Slide("open", 100, 200));
    }
    void TearDown() override { Engine::Clear(); }

    // The step at the end matters: the animator starts in it and shows the first moment of "Idle",
    // without moving on by the 0.1 seconds. Tests that need other clips or objects from the start
    // must set them up before calling this.
    Animator& Play() {
        Animator& animator = m_root->Add<Animator>();
        animator.SetController(m_clips);
        Engine::Step(0.1);
        return animator;
    }
    float Hand() { return m_hand->LocalPosition().x; }

    Ref<SceneObject> m_root, m_hand, m_head;
    std::shared_ptr<AnimatorOverride> m_clips;
};

}  // namespace

// Setting a trigger changes nothing until the next step, which uses it up and starts the blend
// with Wave at its first moment.
TEST_F(StageAnimation, TriggersBlendIntoAStateAndItsEndLeadsBack) {
    Animator& animator = Play();
    EXPECT_TRUE(animator.IsInitialized());
    EXPECT_FLOAT_EQ(Hand(), 0);
    animator.SetTrigger("Wave");
    // A name that no state or condition knows must be passed over without an error.
    animator.SetTrigger("No such trigger");
    EXPECT_EQ(animator.CurrentState().name, "Idle");
    Engine::Step(0.1);
    EXPECT_EQ(animator.NextState().path, "Base.Wave");
    EXPECT_EQ(animator.GetNumber("Wave"), 0) << "a trigger is used up";
    // A quarter of a second is half of the 0.5 second blend. Wave has come to 12.5 by then and
    // Idle holds 0, so the hand is at 6.25.
    Engine::Step(0.25);
    EXPECT_TRUE(animator.IsInTransition());
    EXPECT_FLOAT_EQ(Hand(), 12.5f / 2) << "half way between the two clips";
    Engine::Step(0.25);
    EXPECT_EQ(animator.CurrentState().name, "Wave");
    EXPECT_FALSE(animator.IsInTransition());
    EXPECT_FLOAT_EQ(Hand(), 15);
    Engine::Step(0.5);
    EXPECT_FLOAT_EQ(Hand(), 20);
    Engine::Step(0.1);
    EXPECT_EQ(animator.NextState().name, "Idle");

    // Taken back before a step could use it, the trigger must leave no trace.
    animator.SetTrigger("Wave");
    animator.ResetTrigger("Wave");
    for (int i = 0; i < 20; ++i) Engine::Step(0.1);
    EXPECT_EQ(animator.CurrentState().name, "Idle");
}

TEST_F(StageAnimation, ConditionsChooseTheNextState) {
    Animator& animator = Play();
    animator.SetTrigger("Go");
    // "Go" is set but ACTION is still 0. The trigger must outlive this step unused, since the next
    // one relies on it without setting it again.
    Engine::Step(0.1);
    EXPECT_EQ(animator.CurrentState().name, "Idle") << "the number doesn't fit yet";
    animator.SetInteger("ACTION", 3);
    Engine::Step(0.1);
    EXPECT_EQ(animator.CurrentState().name, "Throw");

    animator.Play("Idle");
    animator.SetBool("IsOpen", true);
    animator.SetFloat("Speed", 2);
    Engine::Step(0.1);
    ASSERT_EQ(animator.CurrentState().name, "Open");
    // At speed 2 a quarter of a second covers half of the clip: 100 + 0.5 * 100 = 150. The state's
    // length shrinks likewise, from 1 second to 0.5.
    Engine::Step(0.25);
    EXPECT_FLOAT_EQ(Hand(), 150) << "a parameter sets the speed";
    EXPECT_FLOAT_EQ(animator.CurrentState().length, 0.5f);
}

TEST_F(StageAnimation, ClipsTakeThePlacesOfPlaceholdersUntilTheBaseChanges) {
    Animator& animator = Play();
    // The running state takes up the new clip by itself, without another Play. SetClip returns
    // false only below, where the controller has no such place to fill.
    EXPECT_TRUE(m_clips->SetClip("Idle", Slide("other", 5, 5, true)));
    EXPECT_FALSE(m_clips->SetClip("Nothing", Slide("other", 5, 5)));
    Engine::Step(0.1);
    EXPECT_FLOAT_EQ(Hand(), 5);
    m_clips->SetClip("Idle", nullptr);
    Engine::Step(0.1);
    EXPECT_FLOAT_EQ(Hand(), -1) << "without a clip it goes back to where it was";
    m_clips->SetClip("Idle", Slide("other", 5, 5, true));
    // Setting a base drops the clips that were put in, even if it is the same base. GetClip then
    // still returns a clip, but an empty one without tracks.
    m_clips->SetBase(m_clips->Base());
    EXPECT_EQ(m_clips->GetClip("Wave")->Tracks().size(), 0u);
    // The animator starts over in the next step because of the new base, and that wins over this
    // call.
    animator.Play("Wave");
    Engine::Step(0.1);
    EXPECT_EQ(animator.CurrentState().name, "Idle") << "another base starts anew";
    EXPECT_FLOAT_EQ(Hand(), -1);
}

// HasState looks in the first layer unless told otherwise, while Play without a layer searches
// them all. Names are matched with their case.
TEST_F(StageAnimation, StatesPlayByNamePathOrHashFromAnyMoment) {
    Animator& animator = Play();
    EXPECT_TRUE(animator.HasState("Wave"));
    EXPECT_TRUE(animator.HasState("Base.Wave"));
    EXPECT_FALSE(animator.HasState("wave"));
    EXPECT_FALSE(animator.HasState("Smile"));
    EXPECT_TRUE(animator.HasState("Smile", 1));
    EXPECT_FALSE(animator.Play("Nothing"));
    EXPECT_TRUE(animator.Play("Smile")) << "the layer that has it is found";
    EXPECT_EQ(animator.CurrentState(1).name, "Smile");
    EXPECT_FALSE(animator.Play("Smile", 0));

    EXPECT_TRUE(animator.Play("Base.Wave", 0, 0.5f));
    // The step that shows a newly played state doesn't advance it: the hand is at 15, not at 16.
    Engine::Step(0.1);
    EXPECT_FLOAT_EQ(Hand(), 15) << "the first moment is the one that was asked for";
    int wave = animator.CurrentState().NameHash();
    // Name hash and time together are enough to come back to this moment after another state has
    // played.
    float time = animator.CurrentState().time;
    animator.Play("Open");
    Engine::Step(0.1);
    EXPECT_TRUE(animator.Play(wave, 0, time));
    Engine::Step(0.1);
    EXPECT_EQ(animator.CurrentState().PathHash(), Animator::Hash("Base.Wave"));
    EXPECT_FLOAT_EQ(Hand(), 15);
    // A hash of 0 means the state that is playing now. Wave goes to 0.9 of its way: 10 + 0.9 * 10
    // = 19.
    animator.Play(0, 0, 0.9f);
    Engine::Step(0.1);
    EXPECT_FLOAT_EQ(Hand(), 19);
}

// Switching off freezes the pose, with Wave half done at 15, but forgets the state. Parameters are
// kept, so Speed is still 3 after the new start in Idle.
TEST_F(StageAnimation, SwitchedOffItStandsStillAndStartsAnewAfterwards) {
    Animator& animator = Play();
    animator.SetFloat("Speed", 3);
    animator.Play("Wave");
    Engine::Step(0.1);
    Engine::Step(0.5);
    animator.SetEnabled(false);
    Engine::Step(0.3);
    EXPECT_FLOAT_EQ(Hand(), 15);
    EXPECT_FALSE(animator.IsInitialized());
    animator.SetEnabled(true);
    Engine::Step(0.1);
    EXPECT_EQ(animator.CurrentState().name, "Idle");
    EXPECT_EQ(animator.GetNumber("Speed"), 3);
}

// The tail is created only after the animator has looked up its objects, so the track for
// "Hand/Tail" has nothing to move until Rebind looks again.
TEST_F(StageAnimation, RebindFindsNewObjectsAndForgetsTheMotion) {
    auto clip = std::make_shared<AnimationClip>("tail");
    AnimationClip::Track track{"Hand/Tail", {}, {}, {}};
    track.position.Add(0, {3, 3, 3});
    clip->Add(std::move(track));
    m_clips->SetClip("Open", clip);
    Animator& animator = Play();
    animator.Play("Wave");
    Engine::Step(0.1);
    Ref<SceneObject> tail = Scene::Create("Tail", m_hand.Get());
    EXPECT_FLOAT_EQ(Hand(), 10);
    // Rebind puts the hand back to where it stood before the animation at once, without waiting
    // for a step.
    animator.Rebind();
    EXPECT_FLOAT_EQ(Hand(), -1);
    animator.Play("Open");
    Engine::Step(0.1);
    EXPECT_FLOAT_EQ(tail->LocalPosition().y, 3);
    Scene::Destroy(m_hand.Get());
    Engine::Step(0.1);
    Engine::Step(0.1);  // what has gone is passed over
}

// The smile clip moves both hand and head, but the mask of "Face" lets only the head through. The
// hand keeps Idle's 0 instead of going to 50.
TEST_F(StageAnimation, LayersMoveTheirOwnPartByTheirWeight) {
    auto smile = Slide("smile", 50, 50);
    AnimationClip::Track head{"Head", {}, {}, {}};
    head.rotation.Add(0, FromEuler({0, 90, 0}));
    smile->Add(std::move(head));
    m_clips->SetClip("Smile", smile);
    Animator& animator = Play();
    animator.Play("Smile", animator.LayerIndex("Face"));
    Engine::Step(0.1);
    EXPECT_NEAR(m_head->LocalEuler().y, 90, 0.01f);
    EXPECT_FLOAT_EQ(Hand(), 0) << "the hand is not the face's";
    // Nothing below this layer turns the head, so half the weight gives half the angle: 45 of 90
    // degrees.
    animator.SetLayerWeight(1, 0.5f);
    Engine::Step(0.1);
    EXPECT_NEAR(m_head->LocalEuler().y, 45, 0.01f);
}

TEST_F(StageAnimation, RootMotionWalksOnWhereItStands) {
    auto walk = std::make_shared<AnimationClip>("walk");
    // A track without a path moves the animator's own object.
    AnimationClip::Track track;
    track.position.Add(0, {0, 0, 0});
    track.position.Add(1, {0, 0, 2});
    walk->Add(std::move(track));
    walk->SetLooping(true);
    m_clips->SetClip("Idle", walk);
    m_root->SetLocalPosition({5, 0, 0});
    m_root->SetEuler({0, 90, 0});
    Animator& animator = m_root->Add<Animator>();
    animator.SetRootMotion(true);
    animator.SetController(m_clips);
    // The first of the 26 steps only starts the clip, which leaves 25 * 0.1 = 2.5 seconds. At 2
    // units a second that is 5 units along the figure's forward, +x after the turn, from 5 to 10.
    // The jump back at each loop must not pull the figure back.
    for (int i = 0; i <= 25; ++i) Engine::Step(0.1);
    EXPECT_NEAR(m_root->Position().x, 10, 0.001f) << "two and a half clips of two steps each";
    EXPECT_NEAR(m_root->Position().z, 0, 0.001f);
    animator.SetRootMotion(false);
    Engine::Step(0.1);
    EXPECT_NEAR(m_root->Position().x, 0, 0.001f) << "without it the clip says where it stands";
}

TEST_F(StageAnimation, EventsAreCalledOnceEachTurn) {
    AnimatedProbe& probe = m_root->Add<AnimatedProbe>();
    auto clip = Slide("steps", 0, 1, true);
    // The events are added out of order, and still have to be called in the order of their times.
    clip->Add({0.5f, "OnStep", "right"});
    clip->Add({0, "OnStep", "left"});
    clip->Add({1, "OnEnd", ""});
    m_clips->SetClip("Idle", clip);
    Play();
    EXPECT_EQ(probe.heard, "left ");
    // The steps reach 0.3, 0.6, 0.9, 1.2 and 1.5. "right" comes at 0.6, and the step to 1.2 passes
    // the end and then the next turn's start, so it calls "end" before "left". The last step
    // brings "right" again.
    for (int i = 0; i < 5; ++i) Engine::Step(0.3);
    EXPECT_EQ(probe.heard, "left right end left right ");

    // The same clip in the simple player, once through.
    probe.heard.clear();
    // Otherwise the animator would go on playing the same clip and add its own calls to the notes.
    m_root->Get<Animator>()->SetEnabled(false);
    clip->SetLooping(false);
    m_root->Add<Animation>().AddClip(clip);
    m_root->Get<Animation>()->Play("steps");
    for (int i = 0; i < 5; ++i) Engine::Step(0.3);
    EXPECT_EQ(probe.heard, "left right end ");
}

TEST_F(StageAnimation, ClipsAsTextDriveFieldsAndGiveThemBack) {
    Window window({.width = 16, .height = 16, .isOffScreen = true});
    AnimatedProbe& probe = m_hand->Add<AnimatedProbe>();
    m_head->Add<MeshRenderer>().SetMaterial(std::make_shared<Material>(Shader::Find("Unlit/Texture")));
    // Each key is a time followed by its values. The tracks for "heard", "NoSuchClass" and
    // "Nobody" lead nowhere and must not keep the others from playing.
    auto clip = AnimationClip::FromJson(R"({"objects": {
        "Hand": {"position": [[0, 0, 0, 0], [2, 4, 0, 0]], "rotation": [[0, 0, 0, 0], [2, 0, 720, 0]],
                 "AnimatedProbe.color": [[0, 1, 1, 1, 1], [2, 0, 0, 0, 0]], "AnimatedProbe.count": [[0, 10], [2, 20]],
                 "AnimatedProbe.heard": [[0, 1]], "NoSuchClass.field": [[0, 1]]},
        "Head": {"active": [[0, 1], [1, 0]], "material._Color": [[0, 0, 0, 0, 1], [2, 1, 1, 1, 1]]},
        "Nobody": {"active": [[0, 0]]}}})",
                                        "fields");
    EXPECT_FLOAT_EQ(clip->Length(), 2);
    Animation& player = m_root->Add<Animation>();
    player.AddClip(clip);
    EXPECT_TRUE(player.Play("fields"));
    EXPECT_FALSE(player.Play("others"));
    // Unlike the Animator, this player moves on in its first step. At a quarter of the 2 seconds x
    // is 1, the turn 720 / 4 = 180 degrees and the green 0.75. The count of 12.5 is rounded to 13.
    Engine::Step(0.5);
    EXPECT_FLOAT_EQ(Hand(), 1);
    EXPECT_NEAR(m_hand->LocalEuler().y, 180, 0.01f) << "full turns count";
    EXPECT_FLOAT_EQ(probe.color.g, 0.75f);
    EXPECT_EQ(probe.count, 13);
    EXPECT_GT(probe.changes, 0);
    EXPECT_TRUE(m_head->IsActive());
    EXPECT_FLOAT_EQ(m_head->Get<MeshRenderer>()->SharedMaterials()[0]->GetColor("_Color").r, 0.25f);
    Engine::Step(0.5);
    EXPECT_FALSE(m_head->IsActive());
    Engine::Step(1.5);
    EXPECT_FALSE(player.IsPlaying());
    EXPECT_FLOAT_EQ(Hand(), 4) << "a clip leaves things at its end";

    // Sample needs no player: it sets the objects straight to the clip's pose at 1 second, half
    // way to 4.
    AnimationClip::Sample(clip, *m_root, 1);
    EXPECT_FLOAT_EQ(Hand(), 2);
}

TEST_F(StageAnimation, SimplePlayerBlendsAndPlaysBackwards) {
    Animation& player = m_root->Add<Animation>();
    player.AddClip(Slide("there", 0, 10));
    player.AddClip(Slide("far", 100, 100));
    player.Play("there");
    Engine::Step(0.5);
    EXPECT_FLOAT_EQ(Hand(), 5);
    // The old clip stands still while it fades. It counts with its 5 and not with the 7.5 it would
    // have reached by the next step.
    player.CrossFade("far", 1);
    Engine::Step(0.25);
    EXPECT_FLOAT_EQ(Hand(), 5 * 0.75f + 100 * 0.25f);
    player.Stop();
    // With a negative speed Play begins at the clip's end, so a quarter of a second leads from 10
    // to 7.5. The player stops when it gets to the beginning.
    player.SetSpeed(-1);
    player.Play("there");
    Engine::Step(0.25);
    EXPECT_FLOAT_EQ(Hand(), 7.5f);
    Engine::Step(1);
    EXPECT_FLOAT_EQ(Hand(), 0);
    EXPECT_FALSE(player.IsPlaying());
}

TEST_F(StageAnimation, NamesDamagedClipsAndControllers) {
    // Passes only if loading throws and the message holds the given name, so that whoever reads it
    // can find the damaged asset.
    auto expectNamed = [](auto load, const char* text) {
        try {
            load(text, "shows/door");
            ADD_FAILURE() << text;
        } catch (const std::exception& error) {
            EXPECT_NE(std::string(error.what()).find("shows/door"), std::string::npos) << error.what();
        }
    };
    // In turn: no text, a list in place of an object, keys that go back in time, a key without
    // even a time, and one with five values after its time.
    for (const char* text :
         {"", "[]", R"({"objects": {"A": {"position": [[1, 0, 0, 0], [0, 0, 0, 0]]}}})",
          R"({"objects": {"A": {"position": [[]]}}})", R"({"objects": {"A": {"x": [[0, 1, 2, 3, 4, 5]]}}})"})
        expectNamed([](auto text, auto name) { AnimationClip::FromJson(text, name); }, text);
    // Among these are a "then" that leads to a missing state, a comparison with a parameter that
    // isn't declared, and an empty condition.
    for (const char* text : {"{", "{}", R"({"layers": []})", R"({"layers": [{"states": []}]})",
                             R"({"layers": [{"states": [{"name": "A", "then": "B"}]}]})",
                             R"({"layers": [{"states": [{"name": "A", "to": [{"state": "A", "if": ["X=1"]}]}]}]})",
                             R"({"layers": [{"states": [{"name": "A", "to": [{"state": "A", "if": [""]}]}]}]})"})
        expectNamed([](auto text, auto name) { AnimatorController::FromJson(text, name); }, text);
}
