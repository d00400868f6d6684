/*
 * Checks which object a touch reaches and what that object is told, for taps, drags, several
 * fingers, the mouse and keys. Events are pushed to the window or made by the bench, UiInput
 * handles them frame by frame, and witnesses record the calls in order. Many tests concern taps
 * that must not count, because the screen has just changed under the finger or because a first tap
 * has already been taken. The waits there lie on both sides of half a second: 0.4 is too soon, 0.6
 * is long enough. Gates are shared state that outlives a test body, so the tests that set one also
 * remove it.
 */
#include "touch_fixture.h"

#include "platform/physics/collider.h"
#include "platform/render/camera.h"
#include "platform/scene/time.h"
#include "platform/ui/event_trigger.h"
#include "platform/ui/world_touch.h"
#include "support/this_test.h"

// Names each handler of the witness, so one that is added to the class needs its name here too.
// The field tests use the same witness and rely on this registration.
REFLECT(TouchWitness, Component,
        METHODS(OnPress, OnClick, OnDoubleClick, OnHover, OnSelect, OnDragStart, OnDrag, OnDragEnd, OnDragOver,
                OnDragOut, OnDrop, OnScroll, OnKey))

TEST_F(TouchTest, TellsATapAndASecondOne) {
    TouchWitness& a = AddWitness("A", {0, 0}, {200, 100});
    bench.Touch(Place(50, 20));
    EXPECT_EQ(a.Take(), "press, select, release, click");
    EXPECT_EQ(UiInput::LastPosition(), Place(50, 20));
    bench.Touch(Place(50, 20));
    // The object is still selected, so there is no second "select". The third tap is a plain click
    // again, since a double click uses up both of its taps.
    EXPECT_EQ(a.Take(), "press, release, click, double");
    bench.Touch(Place(50, 20));
    EXPECT_EQ(a.Take(), "press, release, click");
    bench.StepSeconds(1);
    bench.Touch(Place(50, 20));
    EXPECT_EQ(a.Take(), "press, release, click");
    // The box is 200 wide and ends at x = 100, so this touch hits nothing and just takes the
    // selection away.
    bench.Touch(Place(150, 0));
    EXPECT_EQ(a.Take(), "deselect");
}

TEST_F(TouchTest, FindsTheTopmostThingThatIsSeen) {
    TouchWitness& low = AddWitness("Low", {0, 0}, {100, 100}, 1);
    TouchWitness& high = AddWitness("High", {0, 0}, {100, 100}, 2);
    SceneObject& panelObject = Add("Panel", {0, 0});
    Panel& panel = panelObject.Add<Panel>();
    // The panel's depth counts before the widget's: Window has depth 0 in a panel of depth 1 and
    // still lies above High, whose own depth is 2.
    panel.SetDepth(1);
    TouchWitness& window = AddWitness("Window", {0, 0}, {100, 100}, 0, &panelObject);
    SceneObject& upperRoot = Root::Create("UpperUI Root", "UpperUI", 1).Object();
    SceneObject& upperObject = Add("Upper", {0, 0}, &upperRoot);
    // Add gave the object the layer of the fixture's root, but it belongs to the other one.
    upperObject.SetLayer(upperRoot.Layer());
    upperObject.Add<Widget>();
    UiTools::AddTouchBox(upperObject);

    // Asks directly, with no touch and no frame, so each change below has to be seen at once.
    auto touched = [] {
        SceneObject* object = UiInput::ObjectAt(Place(0, 0)).object;
        return object ? object->Name() : "";
    };
    bench.Step();
    EXPECT_EQ(touched(), "Upper");
    upperObject.SetLocalScale({0, 0, 0});  // shrunk to nothing
    EXPECT_EQ(touched(), "Window");
    panel.SetAlpha(0);
    EXPECT_EQ(touched(), "High");
    panel.SetAlpha(1);
    panel.SetClipping(Panel::Clipping::Clip);
    // The clip area lies to the right of the point that is asked for, so Window is cut away there
    // though its own box still covers it.
    panel.SetBaseClip({200, 0, 100, 100});
    EXPECT_EQ(touched(), "High");
    high.Object().Get<TouchBox>()->SetEnabled(false);
    EXPECT_EQ(touched(), "Low");
    low.Object().SetActive(false);
    EXPECT_EQ(touched(), "");
    (void)window;
}

TEST_F(TouchTest, AWindowsOwnAreaStaysBehindItsButtons) {
    SceneObject& window = Add("Window", {0, 0});
    // This box belongs to no widget and reaches from x = -200 to 200. The button covers just -50
    // to 50, so 0 finds the button and 150 the window around it.
    window.Add<TouchBox>().SetSize({400, 300, 0});
    AddWitness("Button", {0, 0}, {100, 50}, 3, &window);
    EXPECT_EQ(UiInput::ObjectAt(Place(0, 0)).object->Name(), "Button");
    EXPECT_EQ(UiInput::ObjectAt(Place(150, 0)).object->Name(), "Window");
}

TEST_F(TouchTest, TellsWhereADragGoes) {
    TouchWitness& a = AddWitness("A", {0, 0}, {100, 100});
    TouchWitness& b = AddWitness("B", {200, 0}, {100, 100});
    bench.Press(Place(0, 0));
    bench.Move(Place(5, 5));  // a trembling finger
    EXPECT_EQ(a.Take(), "press, select");
    bench.Move(Place(40, 0));
    // The dragged object lies under the finger itself at first, so it is told of its own entering
    // and leaving.
    EXPECT_EQ(a.Take(), "start, enter A");
    bench.Move(Place(200, 0));
    EXPECT_EQ(a.Take(), "leave A");
    EXPECT_EQ(b.Take(), "enter A");
    // The sum is the whole way from the press, so the small move before the start is not lost.
    EXPECT_EQ(a.way, glm::vec2(200, 0));
    bench.Release(Place(200, 0));
    EXPECT_EQ(a.Take(), "end, release");
    // The target hears that the drag has left it before it hears of the drop, so a highlight is
    // gone by then. The dragged object gets no click, since the finger came up over another one.
    EXPECT_EQ(b.Take(), "leave A, drop A");
    EXPECT_TRUE(UiInput::Touches().empty());

    // Back on the same one, it was a tap after all.
    bench.Drag(Place(0, 0), Place(40, 0));
    EXPECT_EQ(a.Take(), "press, start, enter A, end, release, click");
}

TEST_F(TouchTest, KeepsFingersApart) {
    TouchWitness& a = AddWitness("A", {0, 0}, {100, 100});
    TouchWitness& b = AddWitness("B", {200, 0}, {100, 100});
    bench.Press(Place(0, 0), 0);
    bench.Press(Place(200, 0), 1);
    EXPECT_EQ(UiInput::Touches().size(), 2u);
    EXPECT_TRUE(UiInput::IsPressed(a.Object()) && UiInput::IsPressed(b.Object()) && UiInput::IsOverUi());
    bench.Release(Place(0, 0), 0);
    // The fingers are separate but share one selection: pressing B deselects A while A is still
    // held, and both still get their click.
    EXPECT_EQ(a.Take(), "press, select, deselect, release, click");
    EXPECT_EQ(b.Take(), "press, select");
    bench.Release(Place(200, 0), 1);
    EXPECT_EQ(b.Take(), "release, click");
}

TEST_F(TouchTest, ATapWithinOneFrameIsHeard) {
    TouchWitness& a = AddWitness("A", {0, 0}, {100, 100});
    Window::Current()->Push(InputEvent::Touch(0, TouchPhase::Began, Place(0, 0)));
    Window::Current()->Push(InputEvent::Touch(0, TouchPhase::Ended, Place(0, 0)));
    bench.Step();
    EXPECT_EQ(a.Take(), "press, select, release, click");
    // A finger that came and went within a frame is still listed for that frame, with its last
    // phase, and is gone in the next.
    ASSERT_EQ(UiInput::Fingers().size(), 1u);
    EXPECT_EQ(UiInput::Fingers()[0].phase, TouchPhase::Ended);
    bench.Step();
    EXPECT_TRUE(UiInput::Fingers().empty());
}

TEST_F(TouchTest, TheGateKeepsTouchesOut) {
    TouchWitness& a = AddWitness("A", {0, 0}, {100, 100});
    bool isOpen = false;
    UiInput::SetGate({ThisTest(), [&] { return isOpen; }});
    bench.Touch(Place(0, 0));
    bench.Press(Place(0, 0));
    isOpen = true;
    // The gate opens while the finger is down, yet a touch that began outside stays outside until
    // it ends.
    bench.Step();
    bench.Release(Place(0, 0));  // it had come down before
    EXPECT_EQ(a.Take(), "");

    bench.Press(Place(0, 0));
    isOpen = false;
    bench.Release(Place(0, 0));
    EXPECT_EQ(a.Take(), "press, select");
    isOpen = true;
    bench.Step();
    // The release was held back while the gate was shut and comes in the first open frame, without
    // a click. Otherwise the button would stay pressed for good.
    EXPECT_EQ(a.Take(), "release");  // nothing stays pressed, and nothing was tapped
    bench.Touch(Place(0, 0));
    EXPECT_EQ(a.Take(), "press, release, click");
    // The gate reads a local variable of this test, so it has to go before that does.
    UiInput::SetGate(nullptr);
}

TEST_F(TouchTest, ASecondTapIsOnlyForWhatTheFirstOneHit) {
    TouchWitness& below = AddWitness("Below", {0, 0}, {400, 100}, 1);
    TouchWitness& button = AddWitness("Button", {0, 0}, {100, 100}, 2);
    TouchWitness& window = AddWitness("Window", {0, 0}, {100, 100}, 3);
    auto show = [](TouchWitness& what, bool isShown) { what.Object().SetActive(isShown); };
    auto nothing = [] {};
    auto closes = [&] { show(button, false); };
    auto opens = [&] { show(window, true); };
    // Hidden and shown again within one call, the button counts as something new, though it is the
    // same object in the same place.
    auto asksAnew = [&] { show(button, false), show(button, true); };
    struct Case {
        const char* name;
        double answerTime;  // until something happens; 0: at once
        std::function<void()> answer;
        double pause;  // from then on to the second tap
        float x;       // where that one lands
        TouchWitness* hit;
    };
    // The second tap is judged by what it would hit and for how long that has been seen there. At
    // x = 30 it still falls on the place of the button, so Below gets nothing, but at 60 it is
    // past the button's edge at 50 and counts at once. A window that opens a second after the tap
    // must still have been there for a while, whereas one that comes after six seconds can be hit
    // right away.
    const Case cases[] = {
        {"a number's plus", 0, nothing, 0, 0, &button},
        {"what lay below", 0, closes, 0.4, 0, nullptr},
        {"what lay below, with a finger that has trembled", 0, closes, 0.4, 30, nullptr},
        {"what lay below, and was meant", 0, closes, 0.6, 0, &below},
        {"the next key", 0, closes, 0, 60, &below},
        {"a window", 0, opens, 0.4, 0, nullptr},
        {"a window that has come late", 1, opens, 0.4, 0, nullptr},
        {"a window that was seen", 1, opens, 0.6, 0, &window},
        {"a popup's next question", 0, asksAnew, 0.4, 0, nullptr},
        {"a popup's next question, which was read", 0, asksAnew, 0.6, 0, &button},
        {"a window in the place of a tap of long ago", 6, opens, 0, 0, &window},
    };
    // The listener is added once, and each case merely swaps what it runs.
    std::function<void()> theTap;
    EventListener::On(button.Object()).Click.Add({ThisTest(), [&](SceneObject*) { theTap(); }});
    for (const Case& c : cases) {
        SCOPED_TRACE(c.name);
        show(button, true);
        show(window, false);
        // Long enough for the taps of the case before to be forgotten.
        bench.StepSeconds(6);
        // An answer at once has to run inside the click, as a real handler would. A later one runs
        // after the wait below, between the two taps.
        theTap = c.answerTime == 0 ? c.answer : nothing;
        bench.Touch(Place(0, 0));
        EXPECT_THAT(button.Take(), testing::HasSubstr("click"));
        theTap = nothing;
        bench.StepSeconds(c.answerTime);
        if (c.answerTime > 0) c.answer();
        bench.StepSeconds(c.pause);
        bench.Touch(Place(c.x, 0));
        // A tap that is held back is missing from the fingers as well, or it would go through to
        // whatever reads them.
        EXPECT_EQ(UiInput::Fingers().empty(), !c.hit) << "the stage looks at these";
        for (TouchWitness* witness : {&below, &button, &window})
            EXPECT_EQ(witness->Take().find("click") != std::string::npos, witness == c.hit) << witness->Object().Name();
    }
}

TEST_F(TouchTest, WhoeverTapsOnAndOnHasReadNothingYet) {
    TouchWitness& button = AddWitness("Button", {0, 0}, {100, 100}, 1);
    TouchWitness& window = AddWitness("Window", {0, 0}, {100, 100}, 2);
    window.Object().SetActive(false);
    EventListener::On(button.Object()).Click.Add({ThisTest(), [&](SceneObject*) { window.Object().SetActive(true); }});
    // The first tap opens the window, and the others follow at about 0.2, 0.4 and 0.6 seconds. The
    // last is late enough by itself but comes only 0.2 after the one before, so it is dropped too.
    // After a rest of 0.4 the window takes the next one.
    for (int tap = 0; tap < 4; ++tap) {
        bench.Touch(Place(0, 0));
        bench.StepSeconds(0.2);
    }
    EXPECT_EQ(window.Take(), "");
    bench.StepSeconds(0.2);
    bench.Touch(Place(0, 0));
    EXPECT_THAT(window.Take(), testing::HasSubstr("click"));
}

TEST_F(TouchTest, WhatComesUnderTheFingerByItselfIsNotMeant) {
    TouchWitness& row = AddWitness("Row", {0, 0}, {100, 100});
    bench.StepSeconds(1);
    for (double held : {0.2, 1.0}) {
        bench.Press(Place(0, 0));
        // The content changes while the finger is down, so the press was meant for the old one.
        // Holding on does not help: even after a full second the release is no click.
        TouchBox::ShowOther(row.Object());
        bench.StepSeconds(held);
        bench.Release(Place(0, 0));
        EXPECT_THAT(row.Take(), testing::Not(testing::HasSubstr("click"))) << held;
    }
    TouchBox::ShowOther(row.Object());
    bench.StepSeconds(0.2);
    bench.Touch(Place(0, 0));
    EXPECT_THAT(row.Take(), testing::Not(testing::HasSubstr("click"))) << "nobody has seen it yet";
    bench.StepSeconds(0.6);
    bench.Touch(Place(0, 0));
    EXPECT_THAT(row.Take(), testing::HasSubstr("click"));
}

TEST_F(TouchTest, NeighbouringKeysAreTypedFast) {
    TouchWitness& a = AddWitness("A", {0, 0}, {100, 100});
    TouchWitness& b = AddWitness("B", {100, 0}, {100, 100});
    bench.StepSeconds(1);
    // The boxes meet at x = 50, so these taps are ten units apart but on different keys. The box
    // decides, not the distance, and no wait is needed in between.
    bench.Touch(Place(45, 0));
    bench.Touch(Place(55, 0));
    EXPECT_THAT(a.Take(), testing::HasSubstr("click"));
    EXPECT_THAT(b.Take(), testing::HasSubstr("click"));
}

TEST_F(TouchTest, AKeyThatIsUsedUpHoldsUpNoNeighbour) {
    TouchWitness& below = AddWitness("Below", {0, 0}, {400, 100}, 1);
    TouchWitness& a = AddWitness("A", {0, 0}, {100, 100}, 2);
    TouchWitness& b = AddWitness("B", {100, 0}, {100, 100}, 2);
    EventListener::On(a.Object()).Click.Add({ThisTest(), [](SceneObject* key) {
                                                 key->Get<TouchBox>()->SetEnabled(false);
                                             }});
    bench.StepSeconds(1);
    bench.Touch(Place(45, 0));
    // The key has just switched off its own box, and this tap would fall through to Below. It is
    // dropped, while the neighbour takes the next tap without delay.
    bench.Touch(Place(45, 0));
    EXPECT_EQ(below.Take(), "");
    bench.Touch(Place(55, 0));
    EXPECT_THAT(b.Take(), testing::HasSubstr("click"));
}

TEST_F(TouchTest, AClickThatSlipsHasASecondOneToo) {
    TouchWitness& button = AddWitness("Button", {0, 0}, {100, 100}, 1);
    TouchWitness& window = AddWitness("Window", {0, 0}, {100, 100}, 2);
    window.Object().SetActive(false);
    EventListener::On(button.Object()).Click.Add({ThisTest(), [&](SceneObject*) { window.Object().SetActive(true); }});
    constexpr int MOUSE = -1;
    bench.Press(Place(0, 0), MOUSE);
    bench.Move(Place(8, 0), MOUSE);
    bench.Release(Place(8, 0), MOUSE);
    EXPECT_TRUE(window.Object().IsActive());
    // Comes down where the first click was let go, eight units from where that one began. The slip
    // must not make it look like a tap on another place, so the window does not even hear a press.
    bench.Press(Place(8, 0), MOUSE);
    bench.Release(Place(8, 0), MOUSE);
    EXPECT_THAT(window.Take(), testing::Not(testing::HasSubstr("press")));
}

TEST_F(TouchTest, ASecondTapOnTheStageIsNotForTheWindowThatTheFirstOneOpened) {
    TouchWitness& window = AddWitness("Window", {0, 0}, {100, 100});
    window.Object().SetActive(false);
    bench.StepSeconds(1);
    bench.Touch(Place(0, 0));
    // The touch hit nothing of the interface, so the input is told separately that the stage made
    // use of it. From then on the place is guarded as after a tap on a button.
    UiInput::NoteTap(Place(0, 0));
    window.Object().SetActive(true);
    bench.Touch(Place(0, 0));
    EXPECT_EQ(window.Take(), "");
    bench.StepSeconds(0.6);
    bench.Touch(Place(0, 0));
    EXPECT_EQ(window.Take(), "press, select, release, click");
}

TEST_F(TouchTest, TheStageSeesNoSecondTapThatIsNotForTheWindowEither) {
    TouchWitness& button = AddWitness("Button", {0, 0}, {100, 100}, 1);
    TouchWitness& window = AddWitness("Window", {0, 0}, {100, 100}, 2);
    window.Object().SetActive(false);
    EventListener::On(button.Object()).Click.Add({ThisTest(), [&](SceneObject*) { window.Object().SetActive(true); }});
    bench.Press(Place(0, 0));
    for (TouchPhase phase : {TouchPhase::Ended, TouchPhase::Began})
        Window::Current()->Push(InputEvent::Touch(0, phase, Place(0, 0)));  // in one frame of a slow device
    // The end of the first tap opens the window, and the new beginning is handled in the same
    // frame. It is dropped, so the finger still shows Ended and the stage sees no second tap.
    bench.Step();
    EXPECT_EQ(UiInput::Fingers().front().phase, TouchPhase::Ended);
}

TEST_F(TouchTest, WhatPaysTakesOneTapAndAKeyTakesEach) {
    using enum TouchBox::Taps;
    TouchWitness& button = AddWitness("Button", {0, 0}, {100, 100});
    struct Case {
        const char* name;
        TouchBox::Taps taps;
        double shown;  // before the first tap
        double held, pause;
        const char* heard;  // 1 for each tap that counts
    };
    // With One, taps 0.4 apart count once even though the third comes 0.8 after the first, so each
    // tap starts the wait anew. The wait runs from the release: held for 0.3 with a pause of 0.4,
    // the presses are 0.7 apart and still too close. OneWhenSeen also asks that the button has
    // been there for a while, so after 0.2 even the first tap is lost, and tapping on keeps it
    // that way.
    const Case cases[] = {
        {"a key", Every, 0, 0, 0.1, "1111"},
        {"a price", One, 0, 0, 0.1, "1000"},
        {"a price, slowly", One, 0, 0, 0.4, "1000"},
        {"a price, with a heavy finger", One, 0, 0.3, 0.4, "1000"},
        {"a price, four times", One, 0, 0, 0.6, "1111"},
        {"a question that has just come", OneWhenSeen, 0.2, 0, 0.1, "0000"},
        {"a question that has just come, with a heavy finger", OneWhenSeen, 0.2, 0.4, 0.1, "0000"},
        {"a question that was read", OneWhenSeen, 0.6, 0, 0.1, "1000"},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.name);
        // Being hidden for so long makes the button new again and lets the taps of the last case
        // be forgotten.
        button.Object().SetActive(false);
        bench.StepSeconds(6);
        button.Object().SetActive(true);
        button.Object().Get<TouchBox>()->SetTaps(c.taps);
        bench.StepSeconds(c.shown);
        std::string heard;
        for (int tap = 0; tap < 4; ++tap) {
            bench.Press(Place(0, 0));
            bench.StepSeconds(c.held);
            bench.Release(Place(0, 0));
            heard += button.Take().find("click") == std::string::npos ? '0' : '1';
            bench.StepSeconds(c.pause);
        }
        EXPECT_EQ(heard, c.heard);
    }
}

TEST_F(TouchTest, TwoFingersPayOnce) {
    TouchWitness& button = AddWitness("Button", {0, 0}, {100, 100});
    button.Object().Get<TouchBox>()->SetTaps(TouchBox::Taps::One);
    // Both fingers are down before either comes up, so both presses are accepted. It has to be
    // settled at the release which of them counts, and the first one wins.
    for (int finger : {0, 1}) bench.Press(Place(0, 0), finger);
    button.Take();
    bench.Release(Place(0, 0), 0);
    EXPECT_EQ(button.Take(), "release, click");
    bench.Release(Place(0, 0), 1);
    EXPECT_THAT(button.Take(), testing::Not(testing::HasSubstr("click")));
}

// Only when touches are let in again does the player see what the tap did.
TEST_F(TouchTest, ASecondTapAfterALongAnswerPaysNothing) {
    TouchWitness& button = AddWitness("Button", {0, 0}, {100, 100});
    button.Object().Get<TouchBox>()->SetTaps(TouchBox::Taps::One);
    bool isOpen = true;
    UiInput::SetGate({ThisTest(), [&] { return isOpen; }});
    for (double pause : {0.4, 0.7}) {
        bench.Touch(Place(0, 0));
        EXPECT_THAT(button.Take(), testing::HasSubstr("click"));
        isOpen = false;
        // The two seconds behind the closed gate do not count. With a pause of 0.4 the second tap
        // comes 2.4 seconds after the first and is still refused, while 0.7 after the opening is
        // enough.
        bench.StepSeconds(2);
        isOpen = true;
        bench.StepSeconds(pause);
        bench.Touch(Place(0, 0));
        EXPECT_EQ(button.Take().find("click") != std::string::npos, pause > 0.5);
        bench.StepSeconds(0.7);
    }
    UiInput::SetGate(nullptr);
}

TEST_F(TouchTest, ATapThatHasWaitedWhileTheMachineHungIsASecondOneToo) {
    TouchWitness& below = AddWitness("Below", {0, 0}, {100, 100}, 1);
    TouchWitness& button = AddWitness("Button", {0, 0}, {100, 100}, 2);
    EventListener::On(button.Object()).Click.Add({ThisTest(), [](SceneObject* object) { object->SetActive(false); }});
    bench.Touch(Place(0, 0));
    // Moves the clock on without running frames, so the button's disappearance was not on the
    // screen for those two seconds. By time alone the tap would count and hit Below.
    Time::Advance(2);
    bench.Touch(Place(0, 0));
    EXPECT_EQ(below.Take(), "");
}

TEST_F(TouchTest, OfTwoTapsInOneFrameOnlyTheFirstCountsWhenItClosesTheGate) {
    TouchWitness& a = AddWitness("Pay", {0, 0}, {100, 100});
    bool isOpen = true;
    UiInput::SetGate({ThisTest(), [&] { return isOpen; }});
    EventListener::On(a.Object()).Click.Add({ThisTest(), [&](SceneObject*) { isOpen = false; }});
    // The click of the first pair shuts the gate in the middle of the queue. The second pair has
    // to be dropped for good and not kept, so opening the gate again brings nothing more.
    for (TouchPhase phase : {TouchPhase::Began, TouchPhase::Ended, TouchPhase::Began, TouchPhase::Ended})
        Window::Current()->Push(InputEvent::Touch(0, phase, Place(0, 0)));
    bench.Step();
    isOpen = true;
    bench.Step();
    EXPECT_EQ(a.Take(), "press, select, release, click");
    UiInput::SetGate(nullptr);
}

TEST_F(TouchTest, MouseHoversAndScrolls) {
    TouchWitness& a = AddWitness("A", {0, 0}, {100, 100});
    auto push = [&](InputEvent event) {
        Window::Current()->Push(std::move(event));
        bench.Step();
    };
    push({.kind = InputEvent::Kind::Hover, .position = Place(0, 0)});
    EXPECT_EQ(UiInput::Hovered(), &a.Object());
    push({.kind = InputEvent::Kind::Wheel, .position = Place(0, 0), .delta = {0, -2}});
    push({.kind = InputEvent::Kind::Hover, .position = Place(200, 0)});
    EXPECT_EQ(a.Take(), "over, scroll -2, out");
}

TEST_F(TouchTest, KeysGoToTheSelectedObject) {
    TouchWitness& a = AddWitness("A", {0, 0}, {100, 100});
    // Nothing is selected yet, so this key is not heard by the witness.
    bench.PressKey(Key::Up);
    UiInput::Select(&a.Object());
    Window::Current()->Push({.kind = InputEvent::Kind::Key, .key = Key::Down, .isOn = true});
    bench.Step();
    EXPECT_TRUE(UiInput::IsDown(Key::Down) && UiInput::WasPressed(Key::Down));
    bench.Step();
    // Holding a key keeps IsDown true, but WasPressed is true just in the frame in which it went
    // down. The object is told once, and not again at the release.
    EXPECT_TRUE(UiInput::IsDown(Key::Down) && !UiInput::WasPressed(Key::Down));
    Window::Current()->Push({.kind = InputEvent::Kind::Key, .key = Key::Down});
    bench.Step();
    EXPECT_FALSE(UiInput::IsDown(Key::Down));
    EXPECT_EQ(a.Take(), "select, key Down");
}

namespace {
class TouchTrouble : public Component {
    COMPONENT(TouchTrouble)
public:
    void OnClick() { m_missing->SetActive(false); }

private:
    // Never set, so the call in OnClick fails, which is what the test needs.
    Ref<SceneObject> m_missing;
};
REFLECT(TouchTrouble, Component, METHODS(OnClick))
}  // namespace

TEST_F(TouchTest, AFailingHandlerStopsNobodyElse) {
    SceneObject& object = AddWidget("A", {0, 0}, {100, 100}).Object();
    object.Add<TouchTrouble>();
    TouchWitness& witness = object.Add<TouchWitness>();
    // The error is announced before the touch that causes it. The witness sits on the same object
    // and is added after the failing component, so its click shows that the remaining handlers
    // still run.
    bench.ExpectError("OnClick of TouchTrouble (UI Root/A) failed");
    bench.Touch(Place(0, 0));
    EXPECT_EQ(witness.Take(), "press, select, release, click");
}

TEST_F(TouchTest, ShapesInSpaceLieBehindTheInterface) {
    SceneObject& eye = Scene::Create("Main Camera");
    eye.SetPosition({0, 0, -10});
    eye.Add<Camera>().SetDepth(-1);
    // The camera sees the Default layer alone, which is why the box is put there.
    eye.Get<Camera>()->SetLayerMask(Layers::Mask({"Default"}));
    eye.Add<WorldTouch>();
    SceneObject& box = Scene::Create("Box");
    box.SetLayer(Layers::Index("Default"));
    box.Add<BoxCollider>();
    TouchWitness& witness = box.Add<TouchWitness>();
    bench.Touch(Place(0, 0));
    EXPECT_EQ(witness.Take(), "press, select, release, click");
    // The unit box stands at the origin and is seen from z = -10, so the touch meets its near face
    // at -0.5.
    EXPECT_NEAR(UiInput::LastWorldPosition().z, -0.5f, 0.001f);
    AddWitness("Window", {0, 0}, {100, 100});
    // Gives the new window time to be seen, or the tap would be held back. It then goes to the
    // window, and the box behind just loses the selection.
    bench.StepSeconds(0.6);
    bench.Touch(Place(0, 0));
    EXPECT_EQ(witness.Take(), "deselect");
}
