/*
 * Tests the test bench itself: its own clock and input, the clean device each test gets, the log
 * check at its end, the comparison of pictures, and scripts that play input. A probe component
 * writes down each event that arrives in a frame, which turns a whole sequence of input into one
 * string to compare. Where the bench is meant to report a failure, the test catches that failure
 * and checks its message.
 */
#include "support/bench.h"

#include <gtest/gtest-spi.h>
#include <gtest/gtest.h>

#include "platform/device/files.h"
#include "platform/device/settings.h"
#include "platform/program/input_script.h"
#include "platform/render/camera.h"
#include "platform/scene/log.h"
#include "platform/scene/time.h"
#include "platform/ui/label.h"
#include "platform/ui/root.h"
#include "platform/ui/sprite.h"

// Notes what reaches the client.
class InputProbe : public Component {
    COMPONENT(InputProbe)
public:
    void OnFrame() override {
        // The phase picks its letter from the string, so finger 0 beginning at the middle gives
        // "B0@640,360 ". A key gives its name and whether it is down, as in "Escapetrue ".
        for (const InputEvent& event : Program::Input())
            seen += event.kind == InputEvent::Kind::Touch
                        ? fmt::format("{}{}@{:.0f},{:.0f} ", "BMSEC"[int(event.phase)], event.finger, event.position.x,
                                      event.position.y)
                    : event.kind == InputEvent::Kind::Key ? fmt::format("{}{} ", EnumName(event.key), event.isOn)
                                                          : event.text + " ";
    }
    std::string seen;
};
REFLECT(InputProbe, Component)

static SceneObject& AddSquare(int x, const Color& color) {
    SceneObject& object = Scene::Create("Square", &Root::Create("UI Root", "UI", 0).Object());
    // The position counts from the middle of the screen: in a window of 1280 by 720, x = 100 is
    // touched at 740,360.
    object.SetLocalPosition({x, 0, 0});
    TextureWidget& widget = object.Add<TextureWidget>();
    widget.SetTexture(Texture::White());
    widget.SetColor(color);
    return object;
}

TEST(Bench, FramesClockAndInputAreTheTestsOwn) {
    Bench bench;
    InputProbe& probe = Scene::Create("Probe").Add<InputProbe>();
    AddSquare(100, {});
    double start = Time::RealSinceStart();
    bench.StepSeconds(0.5);
    EXPECT_NEAR(Time::RealSinceStart() - start, 0.5, 1e-6);
    bench.Touch("Square");
    // Two frames of 1/60 second give two moves, the first halfway at 15,30.
    bench.Drag({0, 0}, {30, 60}, 2.0 / 60);
    bench.Type("안녕");
    bench.PressKey(Key::Escape);
    EXPECT_EQ(probe.seen, "B0@740,360 E0@740,360 B0@0,0 M0@15,30 M0@30,60 E0@30,60 안녕 Escapetrue Escapefalse ");
    EXPECT_TRUE(bench.StepUntil([&] { return Time::RealSinceStart() > start + 3; }));
    SceneObject& label = Scene::Create("Label", Scene::Find("UI Root"));
    label.Add<Label>().SetText("Close it");
    EXPECT_EQ(&bench.Find("Close it"), &label);
    // A text has to match as a whole; a part of it finds nothing.
    EXPECT_THROW(bench.Find("Close"), Error);

    bench.Turn(false);
    EXPECT_EQ(bench.Picture().height, 1280);
}

TEST(Bench, EachTestStartsOnAnEmptyDevice) {
    // The second round would find the first one's setting and object if a bench left them behind.
    for (int i = 0; i < 2; ++i) {
        Bench bench;
        EXPECT_FALSE(Settings::Has("seen"));
        EXPECT_FALSE(Scene::Find("Left"));
        Settings::SetInt("seen", 1);
        Settings::SaveForGood();
        Scene::Create("Left");
    }
}

TEST(Bench, ErrorsFailTheTestUnlessExpected) {
    // The bench lives in a block of its own because it checks the log when it is destroyed, and
    // that must happen inside the macro.
    EXPECT_NONFATAL_FAILURE(
        {
            Bench bench;
            Log::Error("the sky falls");
        },
        "The log holds an error: the sky falls");
    EXPECT_NONFATAL_FAILURE(
        {
            Bench bench;
            bench.ExpectError("sky");
        },
        "The log holds no error with: sky");
    Bench bench;
    bench.ExpectError("sky");
    Log::Error("the sky falls");
}

TEST(Bench, PicturesAreComparedWithATolerance) {
    Image picture(10, 10, {0.5f, 0.5f, 0.5f, 1}), other = picture;
    // A difference of 0.02 in one channel is within the tolerance, so these ten pixels do not
    // count.
    other.Fill(0, 0, 10, 1, {0.52f, 0.5f, 0.5f, 1});
    EXPECT_EQ(ComparePictures(other, picture).count, 0);
    other.Fill(2, 3, 2, 2, {1, 0, 0, 1});
    PictureDifference difference = ComparePictures(other, picture);
    EXPECT_EQ(difference.count, 4);
    EXPECT_EQ(difference.picture.Get(3, 4), (Color{1, 0, 0, 1}));
    // Pixels that only one picture has count as different: two more rows of ten make 20.
    EXPECT_EQ(ComparePictures(Image(10, 12, {0.5f, 0.5f, 0.5f, 1}), picture).count, 20);

    Bench bench;
    SceneObject& square = AddSquare(0, {1, 0.5f, 0, 1});
    bench.Step();
    bench.ExpectPicture("square");
    unsetenv("UPDATE_PICTURES");  // what follows is wrong on purpose
    square.SetLocalPosition({50, 0, 0});
    bench.Step();
    // A square of 100 by 100 that moves by 50 uncovers and covers a strip of 50 by 100 each. These
    // 10,000 of 921,600 pixels are 1.09%.
    EXPECT_NONFATAL_FAILURE(bench.ExpectPicture("square"), "The picture differs in 1.09% of its pixels");
    // The failed comparison has left the picture and its difference on disk.
    EXPECT_TRUE(Files::Delete("run/square.png") && Files::Delete("run/square.difference.png"));
}

TEST(Bench, AScriptPlaysTheClient) {
    Bench bench;
    InputProbe& probe = Scene::Create("Probe").Add<InputProbe>();
    AddSquare(0, {});
    std::string picture = bench.Folder().File("one.png");
    // The lines are out of order and one is empty: commands run by their time, not by their place
    // in the script.
    InputScript script("0.5 touch \"Square\"\n\n0.1 type Hello you\n0.2 key Return\n0.3 picture " + picture +
                       "\n0.6 touch 1 2\n");
    // 60 frames make one second, which is past the last command at 0.6.
    for (int i = 0; i < 60; ++i) {
        script.Step(*Window::Current(), 1.0f / 60);
        bench.Step();
    }
    EXPECT_EQ(probe.seen, "Hello you Returntrue Returnfalse B0@640,360 E0@640,360 B0@1,2 E0@1,2 ");
    EXPECT_TRUE(Files::Exists(picture));
    // In turn: an unknown command, no time, one coordinate only, an unknown key, and no file to
    // write to.
    for (const char* wrong : {"1 jump", "touch 1 2", "1 touch 5", "1 key Nowhere", "1 picture"})
        EXPECT_THROW(InputScript{wrong}, Error) << wrong;
}
