/*
 * Plays the demo screens as a user would, with touches, drags, typing and key presses, and checks
 * both widget states and whole pictures. Show loads a screen's template under a new root; after
 * that the tests find objects by name or by the text they show. The steps of the long test build
 * on one another, as its last picture shows the result of all of them.
 */
#include <gtest/gtest.h>

#include "platform/device/files.h"
#include "platform/template/templates.h"
#include "platform/ui/input_field.h"
#include "platform/ui/label.h"
#include "platform/ui/popup_list.h"
#include "platform/ui/progress_bar.h"
#include "platform/ui/root.h"
#include "platform/ui/toggle.h"
#include "support/bench.h"

// The screen that shows every widget, played by touch.
class DemoTest : public testing::Test {
protected:
    void Show(const char* screen, int width, int height) {
        Templates::AddFolder(Files::BuiltinFolder() + "/../content/templates");
        Root& root = Root::Create("UI Root", "UI", 0);
        root.SetFrame(width, height, Root::Fit::Inside);
        // ASSERT_TRUE returns on failure, which works only in a function that returns void.
        ASSERT_TRUE(Templates::Create(screen, &root.Object()));
        bench.Step(2);
    }
    float TurnOf(const char* object) { return bench.Find(object).LocalEuler().z; }

    Bench bench;
};

TEST_F(DemoTest, WidgetsAnswerToFingers) {
    Show("demo/landscape", 1280, 720);
    bench.ExpectPicture("demo_landscape");

    bench.Touch("Asleep");
    EXPECT_EQ(TurnOf("Controls/Star"), 0);
    bench.Touch("Spin");
    bench.StepSeconds(0.6);
    // A turn of -144 degrees in 0.6 seconds, 240 a second, reads as 216.
    EXPECT_NEAR(TurnOf("Controls/Star"), 360 - 144, 0.1);

    bench.Touch("Hard");
    EXPECT_FALSE(bench.Get<Toggle>("Easy").IsOn());  // one of a group
    bench.Touch("Music");
    EXPECT_FALSE(bench.Get<Toggle>("Controls/Music").IsOn());

    glm::vec2 slider = bench.PlaceOf("Controls/Slider");
    bench.Drag(slider - glm::vec2(60, 0), slider + glm::vec2(75, 0));
    EXPECT_NEAR(bench.Get<Slider>("Controls/Slider").Value(), 0.75, 0.02);

    // Twelve rows made of six objects: the first ones come back as the last.
    glm::vec2 row = bench.PlaceOf("Third song");
    for (int i = 0; i < 4; ++i) bench.Drag(row, row + glm::vec2(0, 200));
    // The list may still be moving after the last drag, so it gets time to come to rest.
    bench.StepSeconds(2);
    // Row1 now stands six places of 66 down, at -396, where a seventh row belongs.
    EXPECT_EQ(bench.Find("Row1").LocalPosition().y, -6 * 66);
    EXPECT_LT(bench.PlaceOf("Sixth song").y, bench.PlaceOf("Fifth song").y);

    bench.Touch("Classic");
    bench.StepSeconds(0.3);
    bench.ExpectPicture("demo_open_list");
    bench.Touch("Bubble");
    EXPECT_EQ(bench.Get<PopupList>("Controls/Mode").Value(), "Bubble");

    bench.Touch("Your name");
    bench.Type("춤추는 별");
    EXPECT_EQ(bench.Get<InputField>("Controls/Name").Value(), "춤추는 별");
    bench.PressKey(Key::Return);
    bench.StepSeconds(1);
    bench.ExpectPicture("demo_used");
}

TEST_F(DemoTest, TheScreenFitsAPhoneHeldUpright) {
    // The device is turned before the root is made, so the screen is built for the upright window
    // from the start.
    bench.Turn(false);
    Show("demo/portrait", 720, 1280);
    bench.ExpectPicture("demo_portrait");
}
