/*
 * Plays touches, keys and frames against tweens, buttons, toggles, sliders, popups and text lists,
 * and checks what they show and whom they tell. Handlers count calls or write a text, so that the
 * order and the number of events can be compared in one go. Changes that run over time are checked
 * after stepping, and those that must happen at once are checked without a step. The last tests
 * put each part on a bare object and compare places seen by the stage's camera with those of the
 * interface.
 */
#include "touch_fixture.h"

#include "platform/audio/audio_clip.h"
#include "platform/audio/audio_source.h"
#include "platform/audio/mixer.h"
#include "platform/scene/scene.h"
#include "platform/ui/button.h"
#include "platform/ui/event_trigger.h"
#include "platform/ui/follow_target.h"
#include "platform/ui/popup_list.h"
#include "platform/ui/progress_bar.h"
#include "platform/ui/text_list.h"
#include "platform/ui/toggle.h"
#include "platform/ui/tweens.h"
#include "platform/ui/ui_reaction.h"
#include "support/this_test.h"

namespace {

std::shared_ptr<Atlas> TestAtlas() {
    std::vector<std::pair<SpriteData, Image>> pictures;
    // The pictures are alike, because the tests tell the states of a button apart by sprite name
    // alone.
    for (const char* name : {"up", "down", "off", "other"}) pictures.push_back({{.name = name}, Image(8, 8, Color())});
    return Atlas::Pack("buttons", pictures);
}

}  // namespace

// ---- Tweens ----

TEST_F(TouchTest, TweenRunsAfterItsDelayAndBack) {
    SceneObject& object = Add("A", {5, 5});
    TweenPosition& tween = object.Add<TweenPosition>();
    tween.SetEnabled(false);
    tween.SetFrom({0, 0, 0});
    tween.SetTo({60, 0, 0});
    tween.SetDelay(0.5f);
    tween.SetDuration(1);
    int ends = 0;
    tween.FinishedHandlers().Add(ThisTest(), [&] { ++ends; });
    bench.Step(5);
    EXPECT_EQ(object.LocalPosition().x, 5);
    tween.PlayForward();
    // A step is a sixtieth of a second, so 30 of them just use up the delay. Until then the object
    // keeps its own 5 and does not jump to the start at 0.
    bench.Step(30);
    EXPECT_EQ(object.LocalPosition().x, 5);  // still waits
    bench.Step(31);
    // Half of the run of one second is over. A step moves the object by 60 / 60 = 1 unit, so the
    // tolerance allows for one frame.
    EXPECT_NEAR(object.LocalPosition().x, 30, 1.1f);
    bench.Step(31);
    EXPECT_EQ(object.LocalPosition().x, 60);
    EXPECT_TRUE(ends == 1 && !tween.IsEnabled());
    tween.SetDelay(0);
    tween.PlayReverse();
    bench.Step(31);
    tween.Toggle();  // turns round half way
    EXPECT_TRUE(tween.IsForward());
    bench.Step(5);
    tween.ResetToBeginning();
    EXPECT_EQ(object.LocalPosition().x, 0);
    tween.Finish();
    // The reverse run was turned round before it arrived and does not count as an end. Finish
    // does, which makes two.
    EXPECT_TRUE(object.LocalPosition().x == 60 && ends == 2 && !tween.IsEnabled());
}

TEST_F(TouchTest, TweenMethodsMeetTheirEnds) {
    SceneObject& object = Add("A", {0, 0});
    TweenScale& tween = object.Add<TweenScale>();
    tween.SetEnabled(false);
    tween.SetFrom(glm::vec3(0));
    tween.SetTo(glm::vec3(2));
    struct Case {
        Tween::Method method;
        float quarter;
    };
    // The run goes to 2, so the values are twice the curve's. At a quarter, easing in gives 2 * (1
    // - cos 22.5°) = 0.152 and easing out 2 * sin 22.5° = 0.765.
    for (Case c : {Case{Tween::Method::Linear, 0.5f}, Case{Tween::Method::EaseIn, 0.152f},
                   Case{Tween::Method::EaseOut, 0.765f}, Case{Tween::Method::EaseInOut, 0.182f},
                   Case{Tween::Method::BounceIn, 0.945f}, Case{Tween::Method::BounceOut, 0.055f}}) {
        tween.SetMethod(c.method);
        tween.Sample(0);
        EXPECT_EQ(object.LocalScale().x, 0);
        tween.Sample(0.25f);
        EXPECT_NEAR(object.LocalScale().x, c.quarter, 0.005f) << EnumName(c.method);
        tween.Sample(1);
        EXPECT_EQ(object.LocalScale().x, 2);
    }
    // A curve may lead beyond the end.
    tween.SetMethod(Tween::Method::Linear);
    tween.SetCurve({{{0, 0, 0, 1}, {0.7f, 1.2f, 1, 1}, {1, 1, 1, 0}}});
    tween.Sample(0.7f);
    // The key at 0.7 holds 1.2, and 1.2 * 2 = 2.4, so the value must not be cut off at the target.
    EXPECT_NEAR(object.LocalScale().x, 2.4f, 1e-4f);
}

TEST_F(TouchTest, TweenPingPongGoesOnWithoutEnd) {
    Widget& widget = AddWidget("A", {0, 0}, {10, 10});
    TweenAlpha& tween = widget.Object().Add<TweenAlpha>();
    tween.SetFrom(0);
    tween.SetTo(1);
    tween.SetDuration(0.5f);
    tween.SetStyle(Tween::Style::PingPong);
    bench.Step(1);
    // 0.75 seconds are one and a half runs of 0.5, so the tween is half way back. Another 0.5
    // seconds take it over the start and half way forward again.
    bench.StepSeconds(0.75);
    EXPECT_NEAR(widget.Alpha(), 0.5f, 0.05f);
    EXPECT_FALSE(tween.IsForward());
    bench.StepSeconds(0.5);
    EXPECT_NEAR(widget.Alpha(), 0.5f, 0.05f);
    EXPECT_TRUE(tween.IsForward() && tween.IsEnabled());
}

TEST_F(TouchTest, TweenBeginUsesTheSameOneAgain) {
    SceneObject& object = Add("A", {10, 0});
    TweenPosition& first = TweenPosition::Begin(object, 1, {110, 0, 0});
    bench.Step(31);
    EXPECT_NEAR(object.LocalPosition().x, 60, 1);
    EXPECT_EQ(&TweenPosition::Begin(object, 0.5f, {10, 0, 0}), &first);
    // The second call starts from where the object stands, not from the first start at 10. With
    // one tween for both runs, no two of them pull at the same position.
    EXPECT_NEAR(first.From().x, 60, 1);
    bench.StepSeconds(0.6);
    EXPECT_EQ(object.LocalPosition().x, 10);
    object.SetLocalEuler({0, 0, 350});
    // 350 and -10 degrees are the same turn, but from -10 the way to 10 is 20 degrees, where from
    // 350 it would be 340.
    EXPECT_NEAR(TweenRotation::Begin(object, 1, {0, 0, 10}).From().z, -10, 1e-3f);
}

TEST_F(TouchTest, PlayTweenPlaysAGroupThereAndBack) {
    SceneObject& button = AddWidget("Button", {0, 0}, {100, 50}).Object();
    SceneObject& window = Add("Window", {0, 200});
    TweenScale& tween = window.Add<TweenScale>();
    tween.SetGroup(3);
    tween.SetFrom(glm::vec3(0));
    tween.SetDuration(0.2f);
    tween.SetEnabled(false);
    TweenPosition& other = window.Add<TweenPosition>();
    other.SetEnabled(false);
    PlayTween& play = button.Add<PlayTween>();
    play.SetTarget(&window);
    play.SetGroup(3);
    // With this trigger the press plays the group forward and the release plays it back, so each
    // of them ends once.
    play.SetTrigger(UiTrigger::Press);
    int ends = 0;
    play.FinishedHandlers().Add(ThisTest(), [&] { ++ends; });
    bench.Press(Place(0, 0));
    bench.StepSeconds(0.3);
    EXPECT_TRUE(window.LocalScale().x == 1 && ends == 1);
    bench.Release(Place(0, 0));
    bench.StepSeconds(0.3);
    // The position tween is not in group 3 and must stay off, though it sits on the same object.
    EXPECT_TRUE(window.LocalScale().x == 0 && ends == 2 && !other.IsEnabled());
}

// ---- Buttons, toggles, bars ----

TEST_F(TouchTest, ButtonShowsItsStateAndRunsItsHandlers) {
    Sprite& sprite = AddWidget<Sprite>("Button", {0, 0}, {100, 50});
    sprite.SetAtlas(TestAtlas());
    sprite.SetSpriteName("up");
    sprite.SetColor({1, 0.5f, 1, 0.7f});
    Button& button = sprite.Object().Add<Button>();
    button.SetPressedSprite("down");
    button.SetDisabledSprite("off");
    int clicks = 0;
    // Counts a click only if the button is the current one while its handlers run.
    button.ClickHandlers().Add(ThisTest(), [&] { clicks += Button::Current() == &button; });
    bench.Press(Place(0, 0));
    bench.StepSeconds(0.2);
    EXPECT_EQ(sprite.SpriteName(), "down");
    // Pressing multiplies the sprite's own colour by 0.8, so 0.5 becomes 0.4, and leaves the alpha
    // of 0.7 as it is.
    EXPECT_EQ(sprite.GetColor(), (Color{0.8f, 0.4f, 0.8f, 0.7f}));
    bench.Move(Place(0, 100));
    EXPECT_EQ(sprite.SpriteName(), "up");
    bench.Move(Place(0, 0));
    EXPECT_EQ(sprite.SpriteName(), "down");
    bench.Release(Place(0, 0));
    EXPECT_TRUE(clicks == 1 && sprite.SpriteName() == "up");
    bench.StepSeconds(0.2);
    EXPECT_EQ(sprite.GetColor(), (Color{1, 0.5f, 1, 0.7f}));

    button.SetInteractive(false, true);
    EXPECT_EQ(sprite.SpriteName(), "off");
    bench.Touch(Place(0, 0));
    // A direct call has to be refused as well, since code can reach the handlers without a touch.
    button.OnClick();
    EXPECT_EQ(clicks, 1);
    button.SetInteractive(true, true);
    // A picture that a screen puts there stays.
    sprite.SetSpriteName("other");
    bench.Touch(Place(0, 0));
    EXPECT_TRUE(clicks == 2 && sprite.SpriteName() == "other");
    button.SetNormalSprite("");
    EXPECT_EQ(sprite.SpriteName(), "");
}

TEST_F(TouchTest, ButtonEffectsReturnToWhereTheObjectStands) {
    SceneObject& object = AddWidget("Button", {10, 0}, {100, 50}).Object();
    object.Add<ButtonOffset>();
    object.Add<ButtonScale>();
    bench.Press(Place(10, 0));
    bench.StepSeconds(0.2);
    // Pressed, the button is shifted by (2, -2) from its place at 10.
    EXPECT_EQ(object.LocalPosition(), glm::vec3(12, -2, 0));
    EXPECT_NEAR(object.LocalScale().x, 0.95f, 1e-5f);
    bench.Release(Place(10, 0));
    bench.StepSeconds(0.2);
    EXPECT_EQ(object.LocalPosition(), glm::vec3(10, 0, 0));
    object.SetLocalPosition({50, 0, 0});
    bench.Press(Place(50, 0));
    // No step follows, so place and scale have to be put back while the object goes inactive. The
    // place is the new 50, not the 10 from the first press.
    object.SetActive(false);
    EXPECT_EQ(object.LocalPosition(), glm::vec3(50, 0, 0));
    EXPECT_EQ(object.LocalScale(), glm::vec3(1));
}

TEST_F(TouchTest, ToggleGroupsKeepOneOn) {
    std::vector<Toggle*> toggles;
    std::string heard;
    for (int i = 0; i < 3; ++i) {
        Toggle& toggle = AddWidget(std::to_string(i), {i * 100, 0}, {80, 80}).Object().Add<Toggle>();
        toggle.SetGroup(7);
        toggle.ChangeHandlers().Add(
            {ThisTest(), [&heard] { heard += Toggle::Current()->Name() + (Toggle::Current()->IsOn() ? "+" : "-"); }});
        toggles.push_back(&toggle);
    }
    toggles[1]->Set(true);
    bench.Step();
    // Toggle 1 speaks first because it was set before the first step, in which the other two
    // report that they are off.
    EXPECT_EQ(heard, "1+0-2-");  // each tells once how it begins
    heard.clear();
    bench.Touch(Place(100, 0));
    EXPECT_TRUE(toggles[1]->IsOn() && heard.empty());
    bench.Touch(Place(200, 0));
    // The one that goes off is heard before the one that comes on.
    EXPECT_EQ(heard, "1-2+");
    EXPECT_EQ(Toggle::ActiveOf(7), toggles[2]);
    toggles[2]->SetCanBeNone(true);
    bench.Touch(Place(200, 0));
    EXPECT_EQ(Toggle::ActiveOf(7), nullptr);
    toggles[0]->SetValidator([](bool) { return false; });
    bench.Touch(Place(0, 0));
    EXPECT_FALSE(toggles[0]->IsOn());
}

TEST_F(TouchTest, SliderFollowsTheFinger) {
    Widget& bar = AddWidget("Bar", {0, 0}, {200, 20});
    Slider& slider = bar.Object().Add<Slider>();
    slider.SetForeground(&bar);
    slider.SetSteps(5);
    slider.Set(0, false);
    std::vector<float> values;
    int releases = 0;
    slider.ChangeHandlers().Add(ThisTest(), [&] { values.push_back(ProgressBar::Current()->Value()); });
    slider.ReleaseHandlers().Add(ThisTest(), [&] { ++releases; });
    // The bar runs from -100 to 100 and five steps lie 0.25 apart. -45 is 0.275 of the way and
    // snaps to 0.25, 3 is 0.515 and snaps to 0.5, and 300 is held at 1.
    bench.Press(Place(-45, 0));
    bench.Move(Place(3, 0));
    bench.Move(Place(300, 0));
    bench.Release(Place(300, 0));
    EXPECT_EQ(values, (std::vector<float>{0.25f, 0.5f, 1}));
    EXPECT_EQ(releases, 1);
    EXPECT_EQ(bar.DrawnPart(), glm::vec4(0, 0, 1, 1));
    slider.Set(0.3f, false);
    // The bar is its own foreground, so its drawn part shows the value after snapping: 0.25 for
    // 0.3.
    EXPECT_EQ(bar.DrawnPart(), glm::vec4(0, 0, 0.25f, 1));
    UiInput::Select(&bar.Object());
    bench.PressKey(Key::Right);
    EXPECT_EQ(slider.Value(), 0.5f);
}

TEST_F(TouchTest, ListenersAndMessagesHearOfTouches) {
    SceneObject& pad = AddWidget("Pad", {0, 0}, {200, 200}).Object();
    TouchWitness& other = Add("Other", {0, 0}).Add<TouchWitness>();
    pad.Add<ButtonMessage>().Set(&other.Object(), "OnClick");
    std::string heard;
    EventListener& listener = EventListener::On(pad);
    listener.Press.Add(&other, [&](SceneObject*, bool isPressed) { heard += isPressed ? "press " : "release "; });
    listener.Drag.Add(&other, [&](SceneObject*, glm::vec2 delta) { heard += fmt::format("{} ", delta.x); });
    // The drag takes a single frame, so it arrives as one move of 60 and not as several smaller
    // ones.
    bench.Drag(Place(0, 0), Place(60, 0), 1.0 / 60);
    EXPECT_EQ(heard, "press 60 release ");
    // The finger stays on the pad, so its release is still a click in spite of the drag. In a
    // scrolling list such a drag takes the click away.
    EXPECT_EQ(other.Take(), "click");
    listener.Press.Remove(&other);
    bench.Touch(Place(0, 0));
    EXPECT_EQ(heard, "press 60 release ");
}

TEST_F(TouchTest, ButtonSoundOutlivesItsButton) {
    SceneObject& object = AddWidget("Button", {0, 0}, {100, 50}).Object();
    // Half a second of silence: long enough to be still playing when the button goes, and over
    // after the second that follows.
    std::vector<SoundData::Frame> frames(Mixer::RATE / 2);
    object.Add<ButtonSound>().SetClip(std::make_shared<AudioClip>("tap", SoundWriter::ToWav(frames, Mixer::RATE)));
    bench.Touch(Place(0, 0));
    object.SetActive(false);
    // The sound has to come from a source that stays active without the button, so it is looked up
    // in the scene and not on the button's object.
    Ref<AudioSource> speaker = Scene::FindFirst<AudioSource>();
    ASSERT_NE(speaker, nullptr);
    EXPECT_TRUE(speaker->IsPlaying());
    bench.StepSeconds(1);
    EXPECT_FALSE(speaker->IsPlaying());
}

// ---- Lists to choose from, and conversations ----

TEST_F(TouchTest, PopupListOpensAndChooses) {
    Sprite& sprite = AddWidget<Sprite>("List", {0, 100}, {200, 40});
    PopupList& list = sprite.Object().Add<PopupList>();
    Label& caption = Add("Caption", {0, 300}).Add<Label>();
    list.SetCaption(&caption);
    list.SetAtlas(TestAtlas(), "up", "down");
    for (const char* item : {"Newest", "Cheapest", "Dearest"}) list.AddItem(item);
    list.Set("Newest", false);
    std::string heard;
    list.ChangeHandlers().Add(ThisTest(), [&] { heard += PopupList::Current()->Value() + " "; });
    bench.Touch(Place(0, 100));
    ASSERT_TRUE(PopupList::IsOpen());
    bench.StepSeconds(0.3);
    bench.Touch("Dearest");
    EXPECT_FALSE(PopupList::IsOpen());
    EXPECT_EQ(heard, "Dearest ");
    EXPECT_EQ(caption.Text(), "Dearest");
    bench.Step();
    // The drop-down is an object of its own in the scene and has to be gone one step after the
    // choice.
    EXPECT_EQ(Scene::Find("Drop-down List"), nullptr);

    bench.Touch(Place(0, 100));
    ASSERT_TRUE(PopupList::IsOpen());
    bench.Touch(Place(-500, -300));  // anywhere else
    EXPECT_FALSE(PopupList::IsOpen());
    bench.Touch(Place(0, 100));
    // The list still holds "Dearest", as touching elsewhere chose nothing. One up from there is
    // "Cheapest", which Return takes.
    bench.PressKey(Key::Up);
    bench.PressKey(Key::Return);
    EXPECT_EQ(list.Value(), "Cheapest");
    bench.Touch(Place(0, 100));
    bench.Touch(Place(0, 100));  // its own button closes it too
    EXPECT_FALSE(PopupList::IsOpen());
}

TEST_F(TouchTest, TextListShowsTheNewestLines) {
    Label& label = AddWidget<Label>("Chat", {0, 0}, {200, 60});
    label.SetOverflow(Label::Overflow::Clamp);
    label.SetFontSize(20);
    TextList& list = label.Object().Add<TextList>();
    for (const char* line : {"one", "two", "three", "four"}) list.Add(line);
    // A height of 60 at font size 20 has room for three lines, so the oldest of the four drops out
    // of sight.
    EXPECT_EQ(label.Text(), "two\nthree\nfour");
    list.Add("first\nsecond");
    EXPECT_EQ(label.Text(), "four\nfirst\nsecond");
    list.Add("a text that is far too long for a single line");
    EXPECT_GT(std::ranges::count(label.Text(), '\n'), 1);
    list.SetScrollValue(0);
    EXPECT_EQ(label.Text(), "one\ntwo\nthree");
    list.Add("new");
    EXPECT_EQ(label.Text(), "one\ntwo\nthree");  // whoever reads goes on reading
    // A negative scroll leads towards the newer lines: two further from "one" the first line shown
    // is "three".
    list.OnScroll(-2);
    EXPECT_EQ(label.Text(), "three\nfour\nfirst");
}

TEST_F(TouchTest, TheMousesOtherButtonsDoNotTap) {
    Sprite& sprite = AddWidget<Sprite>("List", {0, 0}, {200, 40});
    TouchWitness& witness = sprite.Object().Add<TouchWitness>();
    PopupList& list = sprite.Object().Add<PopupList>();
    list.SetAtlas(TestAtlas(), "up", "down");
    list.SetOpenOn(PopupList::OpenOn::RightClick);
    list.AddItem("One");
    // The list opens on a right click. The press numbered -3 must not open it, while the one
    // numbered -2 does, and the witness must hear of neither as a press.
    bench.Press(Place(0, 0), -3);
    bench.Release(Place(0, 0), -3);
    EXPECT_FALSE(PopupList::IsOpen());
    bench.Press(Place(0, 0), -2);
    bench.Release(Place(0, 0), -2);
    EXPECT_TRUE(PopupList::IsOpen());
    EXPECT_EQ(witness.heard.find("press"), std::string::npos);
}

// Whatever a template leaves out, a touch on it does no harm.
TEST_F(TouchTest, EveryPartStandsAlone) {
    for (const char* name :
         {"Button",       "ButtonScale",    "ButtonOffset",  "ButtonMessage", "ButtonSound", "PlayTween",
          "EventTrigger", "EventListener",  "Toggle",        "ProgressBar",   "Slider",      "ScrollBar",
          "InputField",   "KeyNavigation",  "PopupList",     "TextList",      "Grid",        "Table",
          "ScrollView",   "DragScrollView", "CenterOnChild", "CenterOnClick", "SpringPanel", "SpringPosition",
          "WrapContent",  "FollowTarget",   "TweenPosition", "TweenRotation", "TweenScale",  "TweenAlpha"}) {
        SCOPED_TRACE(name);
        const ClassInfo* info = ClassInfo::Find(name);
        // Stops the whole test at a name that is not registered, since there would be nothing to
        // add.
        ASSERT_NE(info, nullptr);
        SceneObject& object = Add(name, {0, 0});
        object.Add(*info);
        object.Add<TouchBox>().SetSize({100, 100, 0});
        bench.Drag(Place(0, 0), Place(0, 40), 0.1);
        bench.Touch(Place(0, 0));
        bench.PressKey(Key::Down);
        bench.PressKey(Key::Return);
        bench.Type("a");
        // The copy is made after the touches, so it takes over a part that has been in use. The
        // original goes first, and the last step runs with both destroyed.
        SceneObject& copy = Scene::Copy(object, &root);
        bench.Step();
        Scene::Destroy(&object);
        Scene::Destroy(&copy);
        bench.Step();
    }
}

// The stage's camera fills a part of the screen, and the interface's stands elsewhere while the screen is upright.
TEST_F(TouchTest, APlaceOnTheScreenIsOneForStageAndInterface) {
    SceneObject& eye = Scene::Create("Main Camera");
    eye.SetPosition({0, 0, -10});
    Camera& stage = eye.Add<Camera>();
    stage.SetFieldOfView(90);
    stage.SetLayerMask(Layers::Mask({"Default"}));
    SceneObject& window = Add("Window", {100, 0});
    window.SetLocalScale(glm::vec3(0.5f));
    const struct {
        glm::ivec2 screen;
        Rect viewport;
        float cameraHeight;
        glm::vec2 pixels, place;  // of the lower left quarter of the stage's picture
    } cases[] = {
        {{1280, 720}, {0, 0, 1, 1}, 0, {320, 180}, {-840, -360}},
        {{640, 480}, {0, 0.125f, 1, 0.75f}, 0, {160, 150}, {-840, -360}},
        {{360, 640}, {0, 0.5f, 1, 0.25f}, -400, {90, 360}, {-840, -515.556f}},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.screen.x);
        Window::Current()->Resize(c.screen.x, c.screen.y);
        root.FindChild("Camera")->SetLocalPosition({0, c.cameraHeight, 0});
        stage.SetViewport(c.viewport);
        bench.Step();
        // From 10 units away, a field of view of 90 degrees shows 10 units up and down, so (-5 *
        // aspect, -5) is half way to the lower left corner. In the second case the picture is 360
        // pixels high from 60 on, which gives 60 + 90 = 150.
        glm::vec2 pixels(stage.WorldToScreen({-5 * stage.Aspect(), -5, 0}));
        EXPECT_LT(glm::distance(pixels, c.pixels), 0.01f);
        // The window stands at 100 with scale 0.5. In the first case the pixels are (-320, -180)
        // from the middle, so x is (-320 - 100) / 0.5 = -840 and y is -180 / 0.5 = -360.
        EXPECT_LT(glm::distance(UiTools::FromScreen(pixels, window), c.place), 0.01f);
    }
}

TEST_F(TouchTest, FollowTargetStaysOverWhatItNames) {
    SceneObject& eye = Scene::Create("Main Camera");
    eye.SetPosition({0, 0, -10});
    Camera& camera = eye.Add<Camera>();
    camera.SetDepth(-1);
    camera.SetLayerMask(Layers::Mask({"Default"}));
    camera.SetFieldOfView(90);
    SceneObject& figure = Scene::Create("Figure");
    figure.SetLayer(Layers::Index("Default"));
    figure.SetPosition({5, 0, 0});
    SceneObject& tag = Add("Tag", {0, 0});
    SceneObject& text = Add("Text", {0, 0}, &tag);
    FollowTarget& follow = tag.Add<FollowTarget>();
    follow.SetTarget(&figure);
    follow.SetOffset({0, 5, 0});
    bench.Step();
    // With the offset the point is (5, 5, 0), half way to the upper edge at 10. Half of the
    // interface's 360 units above the middle is 180.
    EXPECT_LT(glm::distance(tag.LocalPosition(), glm::vec3(180, 180, 0)), 0.1f);
    figure.SetPosition({0, 0, -20});  // behind the camera
    bench.Step();
    // The child is hidden and not the tag itself, which has to keep following to bring the text
    // back.
    EXPECT_FALSE(text.IsActive());
    figure.SetPosition({0, -5, 0});
    bench.Step();
    EXPECT_TRUE(text.IsActive());
    EXPECT_LT(glm::length(tag.LocalPosition()), 0.1f);
}
