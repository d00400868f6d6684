/*
 * Checks the short forms that templates offer for interface objects: pins, styles, sprites,
 * handlers, repeats and ready-made parts. A test writes a few lines of JSON, has Make or Screen
 * build them under one root, and then reads places, widgets or pictures through the bench. Layout
 * is worked out during steps, so a change to the window or to an object needs a step before its
 * result can be read. Places are in the root's units with the origin in its middle.
 */
#include <gtest/gtest.h>

#include "platform/device/files.h"
#include "platform/template/style_sheet.h"
#include "platform/template/templates.h"
#include "platform/ui/button.h"
#include "platform/ui/label.h"
#include "platform/ui/panel.h"
#include "platform/ui/root.h"
#include "platform/ui/sprite.h"
#include "platform/ui/toggle.h"
#include "support/bench.h"

// Counts calls, so that a test can tell which object a handler reached and how often. OnClick adds
// 1 and Add a chosen number, which keeps the two ways apart in the sum.
class TapCounter : public Component {
    COMPONENT(TapCounter)
public:
    void OnClick() { ++taps; }
    void Add(int more) { taps += more; }
    int taps = 0;
};
// Templates name the class and its operations as text, so an operation left out of METHODS can't
// be called from them.
REFLECT(TapCounter, Component, METHODS(OnClick, Add))

namespace {

struct Shorthands : testing::Test {
    Shorthands() { Templates::AddFolder(Files::BuiltinFolder()); }

    Ref<SceneObject> Make(const std::string& text) {
        // The same name is used again for a new text, which takes the place of the last one.
        // Objects made earlier stay in the scene until a test destroys them.
        Templates::AddText("test/screen", text);
        Ref<SceneObject> made = Templates::Create("test/screen", &root);
        bench.Step(2);
        return made;
    }
    Ref<SceneObject> Screen(const std::string& children) {
        // The children are pasted in as JSON text, separated by commas; an empty text gives an
        // empty list. The TapCounter gives handlers inside the screen something to call.
        return Make(
            R"({"name": "Screen", "style": "screen", "depth": 50, "components": [{"type": "TapCounter"}], "children": [)" +
            children + "]}");
    }
    // Left, bottom, width and height, in the root's units.
    glm::ivec4 AreaOf(const char* path) {
        Rect rect = bench.Get<UiArea>(path).RectIn(root);
        return glm::round(glm::vec4(rect.x, rect.y, rect.width, rect.height));
    }

    // Must stay above root: members are set up in this order, and the root is created with the
    // bench already there.
    Bench bench;
    SceneObject& root = Root::Create("UI Root", "LowerUI", 10).Object();
};

TEST_F(Shorthands, PinsHoldTheEdgesOfEveryDevice) {
    Screen(R"({"name": "Bar", "size": [1, 100], "left": 20, "right": 20, "top": 0, "children": [
                {"name": "Corner", "size": [50, 40], "right": 10, "bottom": 5}]},
              {"name": "Inner", "style": "screen", "children": [{"name": "Frame", "size": [1280, 720]}]})");
    // In the second row the screen's scale is 0.8, so a pin of 20 is 16 units: the bar starts at
    // -640 + 16 = -624 and is 1280 - 32 = 1248 wide. Its bottom is 288 - 80 = 208. The written
    // width of 1 gives way to the two pins.
    const struct {
        glm::ivec2 pixels;
        glm::ivec4 bar, corner, frame;
    } devices[] = {
        {{1280, 720}, {-620, 260, 1240, 100}, {560, 265, 50, 40}, {-640, -360, 1280, 720}},
        // 576 units high: everything is 0.8 times as large, and a screen in a screen no smaller than that.
        {{1600, 720}, {-624, 208, 1248, 80}, {576, 212, 40, 32}, {-512, -288, 1024, 576}},
        // 960 high, of which bars leave 720.
        {{1024, 768}, {-620, 260, 1240, 100}, {560, 265, 50, 40}, {-640, -360, 1280, 720}},
        // Upright, 2560 high: the screen keeps its frame, and the chat gets the rest.
        {{400, 800}, {-620, 260, 1240, 100}, {560, 265, 50, 40}, {-640, -360, 1280, 720}},
    };
    for (const auto& device : devices) {
        SCOPED_TRACE(device.pixels.x);
        Window::Current()->Resize(device.pixels.x, device.pixels.y);
        bench.Step(2);
        EXPECT_EQ(AreaOf("Bar"), device.bar);
        EXPECT_EQ(AreaOf("Corner"), device.corner);
        EXPECT_EQ(AreaOf("Frame"), device.frame);
    }
}

TEST_F(Shorthands, AScreenStaysFittedWhenItsOpenerSetsItsScale) {
    Window::Current()->Resize(1600, 720);
    Ref<SceneObject> screen = Screen("");
    // Whoever opens a screen may set its scale to 1. The next step has to bring back the fit, 576
    // / 720 = 0.8.
    screen->SetLocalScale(glm::vec3(1));
    bench.Step();
    EXPECT_FLOAT_EQ(screen->LocalScale().x, 0.8f);
}

// As if they had been asked for in the size that the screen shows them in.
TEST_F(Shorthands, LettersAreMadeForTheScreensScale) {
    auto draw = [&](const char* frame, int fontSize) {
        Ref<SceneObject> screen = Make(fmt::format(
            R"({{"name": "Screen", "style": "screen", "frame": {}, "children": [
                {{"name": "Text", "components": [{{"type": "Label"}}], "pivot": "TopLeft", "overflow": "ResizeFreely",
                 "fontSize": {}, "text": "R"}}]}})",
            frame, fontSize));
        Image picture = bench.Picture();
        // Gone before the next picture is taken, or the two letters would be seen together.
        Scene::Destroy(screen);
        bench.Step();
        return picture;
    };
    // The smaller frame is shown twice as large, so 30 in it covers as many pixels as 60 in the
    // larger one. Letters made at 30 and then stretched would differ at their edges.
    Image letter = draw("[640, 360]", 30);
    EXPECT_EQ(ComparePictures(letter, draw("[1280, 720]", 60)).count, 0);
    // The screen is empty by now. This makes sure that the pictures compared above did show a
    // letter.
    EXPECT_GT(ComparePictures(letter, bench.Picture()).count, 0);
}

TEST_F(Shorthands, ASmallWindowIsLargerOnAnUprightDevice) {
    Make(R"({"name": "Screen", "style": "popup", "children": [{"name": "Card", "size": [700, 300]}]})");
    EXPECT_EQ(AreaOf("Card"), glm::ivec4(-350, -150, 700, 300));
    Window::Current()->Resize(720, 1280);
    bench.Step(2);
    EXPECT_EQ(AreaOf("Card"), glm::ivec4(-448, -192, 896, 384));  // 1280 / 1000 times as large
}

TEST_F(Shorthands, APartFollowsItsSizeAndLeavesWhatIsMovedAlone) {
    Screen(R"({"template": "parts/scroll", "size": [400, 300], "change": {"View": {"children": [
                {"name": "Tall", "style": "flat", "size": [1, 900], "left": 0, "right": 0, "top": 0}]}}})");
    EXPECT_EQ(AreaOf("View"), glm::ivec4(-194, -144, 388, 288));
    // Pulls the content up by 180. The two seconds after it let the movement come to rest, so that
    // the place read next is final.
    bench.Drag({640, 260}, {640, 440});
    bench.StepSeconds(2);
    int scrolled = AreaOf("Tall").y;
    // Unscrolled, the bottom of Tall lies at 144 - 900 = -756. It has to have risen by more than
    // 100.
    EXPECT_GT(scrolled, 144 - 900 + 100);

    bench.Get<Widget>("List").SetWidth(600);
    bench.Step();
    EXPECT_EQ(AreaOf("View"), glm::ivec4(-294, -144, 588, 288));
    // The pins at left and right give the new width of 588, but the one at the top must not pull
    // the scrolled content back.
    EXPECT_EQ(AreaOf("Tall"), glm::ivec4(-294, scrolled, 588, 900));
}

TEST_F(Shorthands, AnObjectsOwnWordsGoBeforeItsStyles) {
    Screen(R"({"name": "A", "fontSize": 41, "style": "heading bright", "text": "Hi"},
              {"name": "B", "sprite": "ui/card", "color": "pink/50"}, {"name": "C", "size": [10, 20], "sprite": "ui/coin"})");
    EXPECT_EQ(bench.Get<Label>("A").FontSize(), 41);
    EXPECT_EQ(bench.Get<Label>("A").GetFontStyle(), Label::FontStyle::Bold);
    EXPECT_EQ(bench.Get<Label>("A").GetColor(), Color::Hex(0xFFFFFFFF));
    Sprite& card = bench.Get<Sprite>("B");
    EXPECT_EQ(card.GetColor(), StyleSheet::GetColor("pink").WithAlpha(0.5f));
    EXPECT_EQ(card.GetType(), Sprite::Type::Sliced);
    // Without a size of its own, the object takes that of its sprite.
    EXPECT_EQ(card.Width(), card.Data()->width);
    EXPECT_EQ(AreaOf("C"), glm::ivec4(-5, -10, 10, 20));
}

TEST_F(Shorthands, WhatIsWrittenLaterLiesAboveAlsoWhenTheOtherAppearsLater) {
    Ref<SceneObject> screen =
        Screen(R"({"name": "Mark", "style": "flat", "active": false}, {"name": "Text", "style": "line"},
                                        {"template": "parts/list"})");
    screen->FindChild("Mark")->SetActive(true);
    EXPECT_TRUE(bench.Get<Widget>("Text").IsAbove(bench.Get<Widget>("Mark")));
    // The part's panel lies one above the screen's 50, and it has to follow when the screen's
    // depth changes later.
    EXPECT_EQ(bench.Get<Panel>("View").Depth(), 51);
    screen->Get<Panel>()->SetDepth(120);
    bench.Step();
    EXPECT_EQ(bench.Get<Panel>("View").Depth(), 121);
}

TEST_F(Shorthands, HandlersGoToTheRootAndNeverToTheirOwnButton) {
    Ref<SceneObject> row = Make(R"({"template": "parts/button", "components": [{"type": "TapCounter"}], "children": [
        {"name": "Key", "repeat": 3, "step": [100, 0], "position": [200, 0], "size": [80, 80], "onClick": {"call": "Add", "arguments": [10]}}]})");
    // The third key: 200 + 2 * 100 = 400 to the right of the middle. Exactly 10 shows that the tap
    // came to the row's counter through the handler alone, not as a click of its own as well.
    bench.Touch({640 + 400, 360});
    EXPECT_EQ(row->Get<TapCounter>()->taps, 10);
    EXPECT_EQ(AreaOf("Key2").x, 360);

    // Lies 200 higher, clear of the keys made above, which are still there.
    row = Make(R"({"name": "Row", "position": [0, 200], "size": [80, 80], "onClick": "OnClick",
                   "components": [{"type": "TouchBox", "size": [80, 80, 0]}, {"type": "Button"}, {"type": "TapCounter"}]})");
    bench.Touch("Row");
    EXPECT_EQ(row->Get<TapCounter>()->taps, 2);  // by the handler, and as the tap itself
}

TEST_F(Shorthands, TabsOfOneParentAreAGroup) {
    Screen(R"({"name": "Row", "repeat": 2, "step": [0, 100], "style": "tabs", "children": [
                {"template": "parts/tab", "name": "A", "isOn": true}, {"template": "parts/tab", "name": "B"}]})");
    // Only the group of Row0 may change. Row1 has the same names under another parent and keeps
    // its A.
    bench.Touch("Row0/B");
    for (auto [tab, isOn] : {std::pair("Row0/A", false), {"Row0/B", true}, {"Row1/A", true}, {"Row1/B", false}})
        EXPECT_EQ(bench.Get<Toggle>(tab).IsOn(), isOn) << tab;
}

TEST_F(Shorthands, SlipsAreErrors) {
    const std::pair<const char*, const char*> slips[] = {
        {R"("sprite": "ui/crad")", "there is no sprite ui/crad"},
        {R"("sprite": "nowhere/card")", "nowhere"},
        {R"("template": "parts/button", "icon": "hoem")", "there is no sprite hoem"},
        {R"("template": "parts/button", "pressedSprite": "button_down")", "there is no sprite button_down"},
        {R"("components": [{"type": "Sprite", "atlas": "ui", "spriteName": "crad"}], "active": false)",
         "there is no sprite crad"},
        {R"("style": "titel")", "there is no style titel"},
        {R"("style": "title", "color": "pnik")", "a colour is written as"},
        {R"("style": "title", "colour": "pink")", "an object has no \"colour\""},
        {R"("onClick": "Clsoe")", "no component with an operation Clsoe"},
        {R"("repeat": 50, "children": [{"repeat": 50}])", "objects are repeated"},
    };
    for (auto [slip, error] : slips) {
        // Has to come before the template is made, as that is what raises the error.
        bench.ExpectError(error);
        Screen(fmt::format(R"({{"name": "Slip", {}}})", slip));
    }
}

TEST_F(Shorthands, ASpriteThatCodeNamesMustExist) {
    Screen(R"({"name": "Coin", "sprite": "ui/coin"})");
    Sprite& coin = bench.Get<Sprite>("Coin");
    coin.SetSpriteName("");
    bench.Step();
    bench.ExpectError("There is no sprite cion in the atlas");
    coin.SetSpriteName("cion");
    bench.Step();
    coin.SetSpriteName("gem");
    // Announced only after the name is set, so setting it must not report anything at once. The
    // report is due with the new atlas or in the step after it.
    bench.ExpectError("There is no sprite gem in the atlas");
    coin.SetAtlas(LoadAsset<Atlas>("shapes"));
    bench.Step();
}

}  // namespace
