/*
 * Builds a small window with a title and a button, plants one change in it and compares the list
 * from LookForFaults with what that change should bring. Each table row pairs a function that
 * alters a Sample with the one complaint expected, or with null where the change is acceptable.
 * The parameterised test gives each row a fresh Sample, so rows cannot influence one another. The
 * last test drives Bench::Look itself and checks the pictures it saves and that the screen ends as
 * it began.
 */
#include "support/look.h"

#include <gmock/gmock.h>
#include <gtest/gtest-spi.h>

#include "platform/device/files.h"
#include "platform/ui/button.h"
#include "platform/ui/label.h"
#include "platform/ui/panel.h"
#include "platform/ui/root.h"
#include "platform/ui/sprite.h"
#include "platform/ui/touch_box.h"
#include "platform/ui/tweens.h"
#include "support/bench.h"

namespace {

constexpr Color NAVY{0.1f, 0.1f, 0.3f, 1};

template <class T>
T& Put(const char* name, SceneObject& parent, glm::vec2 place, glm::ivec2 size, int depth) {
    SceneObject& object = Scene::Create(name, &parent);
    object.SetLayer(parent.Layer());
    object.SetLocalPosition({place, 0});
    T& widget = object.Add<T>();
    widget.SetSize(size.x, size.y);
    widget.SetDepth(depth);
    return widget;
}

TextureWidget& PutPlate(const char* name, SceneObject& parent, glm::vec2 place, glm::ivec2 size, int depth) {
    auto& plate = Put<TextureWidget>(name, parent, place, size, depth);
    plate.SetTexture(Texture::White());
    plate.SetColor(NAVY);
    plate.Object().Add<TouchBox>();
    plate.SetResizesTouchBox(true);
    return plate;
}

// A sound window: a title and a button.
struct Sample {
    Sample() {
        title.SetText("Your wardrobe");
        // The empty handler matters: a button without one is a fault, as the NoHandler row shows,
        // and then the unaltered Sample would not pass.
        ok.Object().Add<Button>().ClickHandlers().Add([] {});
    }
    void MoveOk(float x, float y) { ok.Object().SetLocalPosition({x, y, 0}); }

    // Members are built in this order, before the constructor's body runs. The window needs the
    // root, and the title and button need the window, so moving a line up would read a reference
    // not yet set.
    Bench bench;
    SceneObject& root = Root::Create("UI Root", "UI", 0).Object();
    TextureWidget& window = PutPlate("Window", root, {0, 0}, {600, 400}, 1);
    Label& title = Put<Label>("Title", window.Object(), {0, 150}, {400, 30}, 2);
    TextureWidget& ok = PutPlate("Ok", window.Object(), {0, -150}, {200, 60}, 2);
};

struct Planted {
    const char* name;
    void (*plant)(Sample&);
    const char* complaint;  // none: it is no fault
};
// The parameter's printed form becomes part of the test's name, so a row's name must be unique and
// hold only letters, digits and underscores.
void PrintTo(const Planted& planted, std::ostream* out) {
    *out << planted.name;
}

const Planted PLANTED[] = {
    {"Nothing", [](Sample&) {}, nullptr},
    {"Sprite",
     [](Sample& s) {
         Put<Sprite>("Coin", s.root, {0, 0}, {40, 40}, 0).SetSpriteName("coin");
     },
     "Coin: the picture \"coin\" is missing"},
    {"Texture", [](Sample& s) { s.ok.SetTexture(nullptr); }, "Ok: its picture is missing"},
    {"Placeholder", [](Sample& s) { s.title.SetText("Costs {0:N0}"); }, "still holds a placeholder"},
    {"LineBreak", [](Sample& s) { s.title.SetText("One\\nTwo"); }, "shows a \\n"},
    {"Letter", [](Sample& s) { s.title.SetText("Hello \U00013000"); }, "U+13000"},
    {"CutOff",
     [](Sample& s) {
         s.title.SetOverflow(Label::Overflow::Clamp);
         s.title.SetWidth(80);
     },
     "is cut off"},
    {"Shrunk", [](Sample& s) { s.title.SetSize(50, 12); }, "too small to read"},
    {"Overlap",
     [](Sample& s) {
         Put<Label>("Hint", s.window.Object(), {20, 150}, {400, 30}, 2).SetText("Choose one");
     },
     "runs into"},
    {"DarkOnDark",
     [](Sample& s) {
         s.title.SetColor({0.2f, 0.2f, 0.3f, 1});
     },
     "can't be read on its ground"},
    {"HalfOnWhite",
     [](Sample& s) {
         // Color{} is white, and the plate lies behind only the right part of the title. One
         // unreadable stretch is enough for the complaint.
         PutPlate("Glare", s.root, {100, 150}, {200, 60}, 1).SetColor({});
     },
     "can't be read on its ground"},
    {"Outlined",
     [](Sample& s) {
         s.window.SetColor({});
         // The navy outline keeps the letters readable although the window behind them has just
         // turned white.
         s.title.SetEffect(Label::Effect::Outline8, NAVY, {2, 2});
     },
     nullptr},
    {"UnderItsWindow", [](Sample& s) { s.title.SetDepth(0); }, "is drawn under its own Window"},
    {"BehindAPopup",
     [](Sample& s) {
         PutPlate("Dim", s.root, {0, 0}, {2000, 2000}, 9).SetAlpha(0.9f);
     },
     nullptr},
    {"TextOffScreen",
     [](Sample& s) {
         s.title.Object().SetLocalPosition({620, 0, 0});
     },
     "\" is off the screen"},
    {"ButtonOffScreen", [](Sample& s) { s.MoveOk(900, 0); }, "Ok: the button is off the screen"},
    {"ButtonOffAWideScreen", [](Sample& s) { s.MoveOk(0, -320); }, "Ok: the button is off the screen at 20:9"},
    {"ButtonOnTheEdge",
     [](Sample& s) {
         // The sides are given as left, bottom, right, top: 200 wide and from 10 to 70 above the
         // root's lower edge. Anchored like this the button follows the edge when the screen's
         // shape changes, which a fixed position does not.
         s.ok.SetAnchors({&s.root, 0.5f, -100}, {&s.root, 0, 10}, {&s.root, 0.5f, 100}, {&s.root, 0, 70});
     },
     nullptr},
    {"CoveredOnATallScreen",
     [](Sample& s) {
         // The bar spans 290 to 370 above the lower edge. At 4:3 the picture is 960 high, so that
         // is -190 to -110 from the middle and hides the button at -180 to -120. At 20:9, 576
         // high, it is 2 to 82 and misses the button.
         PutPlate("Bar", s.root, {0, 0}, {0, 0}, 5)
             .SetAnchors({&s.root, 0, 0}, {&s.root, 0, 290}, {&s.root, 1, 0}, {&s.root, 0, 370});
     },
     "Ok: the button is covered at 4:3"},
    {"Drawer",
     [](Sample& s) {
         // The whole window is parked beside the screen with its contents, which is accepted,
         // unlike a lone button that is out of reach.
         s.window.Object().SetLocalPosition({1000, 0, 0});
     },
     nullptr},
    {"SlidingIn",
     [](Sample& s) {
         // The button starts where ButtonOffScreen is a fault, but a running tween is bringing it
         // back, so no complaint is due.
         s.MoveOk(900, 0);
         TweenPosition::Begin(s.ok.Object(), 0.5f, {0, -150, 0});
     },
     nullptr},
    {"NoHandler", [](Sample& s) { s.ok.Object().Get<Button>()->ClickHandlers().Clear(); }, "has no handler"},
    {"NoTouchBox", [](Sample& s) { Scene::Destroy(s.ok.Object().Get<TouchBox>()); }, "has no touch box"},
    {"ButtonUnderItsWindow", [](Sample& s) { s.ok.SetDepth(0); }, "its own Window takes the button's touches"},
};

class PlantedFault : public testing::TestWithParam<Planted> {};

}  // namespace

TEST_P(PlantedFault, IsSeenAndNothingElse) {
    Sample sample;
    GetParam().plant(sample);
    std::vector<std::string> faults = LookForFaults(sample.bench, "planted/fault");
    // ElementsAre with one matcher demands exactly one fault, so a row fails as well if its change
    // brings a second complaint.
    if (GetParam().complaint)
        EXPECT_THAT(faults, testing::ElementsAre(testing::HasSubstr(GetParam().complaint)));
    else
        EXPECT_THAT(faults, testing::IsEmpty());
}
INSTANTIATE_TEST_SUITE_P(Look, PlantedFault, testing::ValuesIn(PLANTED), testing::PrintToStringParamName());

TEST(Look, SavesEachShapeFailsTheWalkAndLeavesTheScreenAsItWas) {
    Sample sample;
    sample.title.SetText("{0}");
    sample.bench.Step();
    Image before = sample.bench.Picture();
    // An older picture must go first, or the loads below could succeed without anything having
    // been saved.
    Files::Delete("run/screens/planted/saved.png");
    // The failure that Look reports is caught here and must name the title. The next call lists
    // the title as accepted, so a failure there would fail this test.
    EXPECT_NONFATAL_FAILURE(sample.bench.Look("planted/saved"), "Window/Title");
    sample.bench.Look("planted/saved", {"Window/Title"});
    EXPECT_EQ(Image::Load("run/screens/planted/saved.png").pixels, before.pixels);
    EXPECT_EQ(Image::Load("run/screens/planted/saved.4x3.png").height, 960);
    EXPECT_EQ(Image::Load("run/screens/planted/saved.20x9.png").height, 576);
    EXPECT_EQ(sample.bench.Picture().pixels, before.pixels);
}
