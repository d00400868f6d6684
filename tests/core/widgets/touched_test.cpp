/*
 * Tests widgets that react to touches, and a few helpers around them: buttons, menus, links in
 * text, input fields, the cover over a figure that is loading, layers, particles and a sign that
 * makes room for buttons. Make builds a widget from a template under the UI root and steps once,
 * after which the bench touches it by name or by place. Callbacks made by Tell write into one
 * shared list, so a test can check the order of events and not just their number. Tests that
 * change static game state put it back where later steps or tests depend on it.
 */
#include <gmock/gmock-matchers.h>
#include <gtest/gtest.h>

#include "app/app_records.h"
#include "app/scene_manager.h"
#include "avatar/model/player_info.h"
#include "core/screens/touch_ctrl.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/widgets/character_window_loading.h"
#include "core/widgets/custom_button_single.h"
#include "core/widgets/custom_ui_input.h"
#include "core/widgets/hyper_link.h"
#include "core/widgets/interface_helpers.h"
#include "core/widgets/next_menu_button.h"
#include "core/widgets/particle_manager.h"
#include "core/widgets/small_widgets.h"
#include "core/widgets/swipe.h"
#include "data/tables/binary_data_reader.h"
#include "events/event_hub.h"
#include "platform/template/templates.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "platform/ui/sprite_animation.h"
#include "platform/ui/touch_box.h"
#include "support/game_bench.h"
#include "support/heard.h"
#include "support/this_test.h"

using testing::ElementsAre;

// Widgets that answer touches.
class TouchedWidgets : public testing::Test {
protected:
    SceneObject& Make(const std::string& text) {
        Templates::AddText("test/widget", text);
        Ref<SceneObject> made = Templates::Create("test/widget", Scene::Find("UI Root"));
        made->SetLayerDeep(Layers::Index("LowerUI"));
        // One frame lets the new components start before a test looks at them or touches them.
        bench.Step();
        return *made;
    }
    Callback<void()> Tell(const std::string& what) {
        return {ThisTest(), [this, what] { told.push_back(what); }};
    }

    static GameBench::Options Screens() {
        GameBench::Options options;
        // A bare panel stands in for the tooltip screen, enough for the UI manager to load.
        options.templates["POPUP_USERTOOLTIP"] = R"({"name": "Tooltip", "components": [{"type": "Panel"}]})";
        return options;
    }
    GameBench world{Screens()};
    Bench& bench = world.bench;
    UIManager& ui = *UIManager::Inst();
    std::vector<std::string> told;
};

class HeldButton : public TouchedWidgets {
protected:
    // The button is 80 wide and centred on x, so buttons at -100 and 100 don't overlap. All four
    // of its events are noted under its name.
    CustomButtonSingle& MakeButton(const std::string& name, int x) {
        auto& button = *Make(fmt::format(R"({{"name": "{}", "position": [{}, 0], "components": [
            {{"type": "Sprite", "width": 80, "height": 80}}, {{"type": "TouchBox", "size": [80, 80, 0]}},
            {{"type": "CustomButtonSingle"}}]}})",
                                         name, x))
                            .Get<CustomButtonSingle>();
        button.SetSprite("normal", "pressed", "clicked");
        button.AddEvent(Tell(name + " click"));
        button.AddPressEvent(Tell(name + " press"));
        button.AddDepressEvent(Tell(name + " release"));
        button.AddCancelEvent(Tell(name + " cancel"));
        return button;
    }
    std::string Shown(const std::string& name) { return bench.Get<Sprite>(name).SpriteName(); }
};

TEST_F(HeldButton, OnlyOneIsHeldAtATime) {
    MakeButton("A", -100);
    MakeButton("B", 100);
    bench.Press(bench.PlaceOf("A"), 0);
    // A second finger on another button while A is held. B neither changes its picture nor tells
    // anything, not even when that finger is lifted.
    bench.Press(bench.PlaceOf("B"), 1);
    EXPECT_EQ(Shown("A"), "pressed");
    EXPECT_EQ(Shown("B"), "normal");
    bench.Release(bench.PlaceOf("B"), 1);
    bench.Release(bench.PlaceOf("A"), 0);
    EXPECT_EQ(Shown("A"), "clicked");
    bench.Touch("B");
    // The release is told before the click. B works normally once A has been let go.
    EXPECT_THAT(told, ElementsAre("A press", "A release", "A click", "B press", "B release", "B click"));
}

TEST_F(HeldButton, LeavingItCancels) {
    MakeButton("A", 0);
    // The button reaches 40 to each side of its middle, so 200 to the right is well outside.
    glm::vec2 inside = bench.PlaceOf("A"), outside = inside + glm::vec2(200, 0);
    bench.Press(inside);
    bench.Move(outside);
    EXPECT_EQ(Shown("A"), "normal");
    // Coming back doesn't revive a cancelled press: lifting the finger inside gives neither a
    // release nor a click.
    bench.Move(inside);
    bench.Release(inside);
    EXPECT_EQ(Shown("A"), "normal");
    EXPECT_THAT(told, ElementsAre("A press", "A cancel"));
    bench.Touch("A");
    EXPECT_EQ(told.back(), "A click");
}

TEST_F(HeldButton, AnUntouchableOneOnlyLooksLikeAButton) {
    MakeButton("A", 0).SetTouchable(false);
    bench.Touch("A");
    // The pictures still change, but no callback runs and the UI manager learns of no clicked
    // button.
    EXPECT_EQ(Shown("A"), "clicked");
    EXPECT_TRUE(told.empty());
    EXPECT_EQ(ui.ClickButton(), nullptr);
}

TEST_F(TouchedWidgets, TheNextSceneBeginsWithTheChosenMenu) {
    const char* menu = R"({"name": "Menu", "children": [
        {"name": "First"}, {"name": "Second"},
        {"name": "Swap", "components": [{"type": "TouchBox", "size": [80, 80, 0]}, {"type": "Button"},
            {"type": "NextMenuButton", "MenuGroupArray": ["First", "Second"]}]}]})";
    SceneObject& object = Make(menu);
    auto places = [](SceneObject& of) {
        return std::vector{of.FindChild("First")->LocalPosition().y, of.FindChild("Second")->LocalPosition().y};
    };
    EXPECT_THAT(places(object), ElementsAre(0, -74));
    auto& button = *object.FindChild("Swap")->Get<NextMenuButton>();
    button.Next();
    // Ignored, because the first move is still under way; the menus go up by one place of 74, not
    // two.
    button.Next();  // too early
    bench.StepSeconds(0.3);
    EXPECT_THAT(places(object), ElementsAre(74, 0));
    // A second menu from the same template starts where the first was left, since the choice is
    // kept outside the widget.
    EXPECT_THAT(places(Make(menu)), ElementsAre(74, 0));
    // The choice is static, so it is set back for the tests that follow.
    SceneManager::IsFirstMenu = true;
}

TEST_F(TouchedWidgets, LeavingASingleGameIsAskedFirst) {
    Make(R"({"name": "Exit", "components": [{"type": "Sprite", "width": 80, "height": 80},
        {"type": "TouchBox", "size": [80, 80, 0]}, {"type": "Single_Exit"}]})");
    bench.Touch("Exit");
    // The picture stays switched on for as long as the question is open, and "No" switches it off
    // again.
    EXPECT_EQ(bench.Get<Sprite>("Exit").SpriteName(), "option_exit_on");
    bench.Touch("Popup_YesOrNo/No");
    EXPECT_EQ(bench.Get<Sprite>("Exit").SpriteName(), "option_exit_off");
    EXPECT_FALSE(ui.IsPopupOpen());
}

// Counts followed links in place of what the base class does in OnTooltip. REFLECT below lets
// templates create it by its type name.
class CountedLinks : public HyperLinkLabel {
    COMPONENT(CountedLinks)
public:
    void OnTooltip() override { ++followed; }
    int followed = 0;
};
REFLECT(CountedLinks, HyperLinkLabel)

TEST_F(TouchedWidgets, NamesInTextsLeadToTheirPlayers) {
    // The name is repeated to make the link long, so that a touch in the middle of the object
    // meets it.
    Make(R"({"name": "Chat", "components": [{"type": "TouchBox", "size": [600, 60, 0]}, {"type": "CountedLinks"},
        {"type": "Label", "text": "[url=Mina]Mina Mina Mina Mina[/url]", "fontSize": 40, "width": 600, "height": 60}]})");
    SceneManager::SetNowScene(SCENE::INGAME_CLASSIC);
    bench.Touch("Chat");
    EXPECT_FALSE(ui.IsPopupOpen()) << "in a game names are only names";
    SceneManager::SetNowScene(SCENE::LOBBY);
    PlayerInfo::Inst()->InRankingMatchRoom = true;
    bench.Touch("Chat");
    EXPECT_TRUE(world.WaitFor(UITYPE::POPUP_MESSAGE));
    // In a ranking match room the tap is answered with a message and the link isn't followed.
    EXPECT_EQ(bench.Get<CountedLinks>("Chat").followed, 0);
    PlayerInfo::Inst()->InRankingMatchRoom = false;
    ui.AllPopupClose();
    bench.Touch("Chat");
    EXPECT_EQ(bench.Get<CountedLinks>("Chat").followed, 1);
    // The tooltip opens although OnTooltip is replaced here, so opening it doesn't depend on that
    // method.
    EXPECT_TRUE(world.WaitFor(UITYPE::POPUP_USERTOOLTIP));
}

TEST_F(TouchedWidgets, TheTextFieldTellsThatTheKeyboardComes) {
    Make(R"({"name": "Field", "components": [{"type": "TouchBox", "size": [300, 60, 0]},
        {"type": "CustomUIInput", "label": "Text"}],
        "children": [{"name": "Text", "components": [{"type": "Label", "text": "Say something", "width": 300, "height": 60}]}]})");
    // Has to listen before the first touch, or the event of that touch would be missed.
    Heard opened(EventHub::OnKeyboardOpen);
    bench.Touch("Field");
    bench.Touch("Field");  // now it is the selected one
    EXPECT_GE(opened.Count(), 1);
    bench.Type("hello");
    // The label's text "Say something" is only a hint and doesn't become part of the value.
    EXPECT_EQ(bench.Get<CustomUIInput>("Field").Value(), "hello");
}

TEST_F(TouchedWidgets, AFigureThatIsDressedIsCovered) {
    ui.CreateUI(UITYPE::CHARACTER_WINDOW_LOADING);
    ASSERT_TRUE(world.WaitFor(UITYPE::CHARACTER_WINDOW_LOADING));
    SceneObject& cover = CharacterWindowLoading::Inst()->Object();
    using enum FigureSpinner::ShowPoint;
    EXPECT_FALSE(cover.IsActive());
    FigureSpinner brief = FigureSpinner::NoTouch();
    // Two spinners now share one cover. The one that began first decides where the sign stands,
    // -330, and whether touches are blocked.
    FigureSpinner slow = FigureSpinner::Over(nullptr, FamPreview);  // the first one is shown
    EXPECT_FALSE(TouchCtrl::EnableUI());
    // The picture is held back at first; 0.2 s later it is there.
    EXPECT_FALSE(cover.FindChild("Loading/Picture")->IsActive());
    bench.StepSeconds(0.2);
    EXPECT_TRUE(bench.Shows("Loading/Picture")) << "or nobody would know why no tap counts";
    EXPECT_EQ(cover.FindChild("Loading")->LocalPosition().x, -330);

    brief.End();
    EXPECT_TRUE(TouchCtrl::EnableUI());
    EXPECT_TRUE(bench.Shows("Loading/Picture")) << "the other figure isn't dressed yet";
    bench.StepSeconds(0.3);
    // With the first spinner gone, the sign moves to the place of the one that remains.
    EXPECT_EQ(cover.FindChild("Loading")->LocalPosition().x, 330);
    bench.Look("core/widgets/character_window_loading");

    brief = FigureSpinner::NoTouch();
    // This spinner would block touches if it were the shown one, but the slow one came before it,
    // so touches stay allowed.
    EXPECT_TRUE(TouchCtrl::EnableUI());
    brief.End();
    // Ending the later spinner must not uncover the figure that the slow one still waits for. The
    // cover goes with the last of them.
    EXPECT_TRUE(cover.IsActive());
    slow.End();
    EXPECT_FALSE(cover.IsActive());
}

TEST_F(TouchedWidgets, AnObjectStaysOnItsLayer) {
    SceneObject& object =
        Make(R"({"name": "Kept", "layer": "LowerUI", "components": [{"type": "FixedLayer", "Layer": "LowerUI"}],
        "children": [{"name": "Child"}]})");
    int lower = Layers::Index("LowerUI"), upper = Layers::Index("UpperUI");
    object.FindChild("Child")->SetLayer(upper);
    bench.Step();
    // A child may leave the layer by itself: the widget watches the layer of its own object.
    EXPECT_EQ(object.FindChild("Child")->Layer(), upper);
    object.SetLayer(upper);
    bench.Step();
    EXPECT_EQ(object.Layer(), lower);
    // Once the object itself has been moved, the whole tree is put back, and the child loses the
    // layer it was given above.
    EXPECT_EQ(object.FindChild("Child")->Layer(), lower);
}

TEST_F(TouchedWidgets, ParticlesAreFoundByTypeAndName) {
    auto& manager = Scene::Create("ParticleManager").Add<ParticleManager>();
    auto row = std::make_shared<ParticleData>();
    row->abInfo = world.Picture("boss");
    // Rows are keyed by name, and the enum value AppearBoss finds the row of the same name.
    BinaryDataReader::dicParticleTable["AppearBoss"] = row;
    manager.LoadTable();
    EXPECT_EQ(manager.GetParticleInfo(PARTICLE_TYPE::AppearBoss), row->abInfo);
    EXPECT_EQ(manager.GetParticleInfo("unknown"), nullptr);
    // A type without a row is reported as an error, while the unknown name above just gave null.
    bench.ExpectError("no row Transformation");
    EXPECT_EQ(manager.GetParticleInfo(PARTICLE_TYPE::Transformation), nullptr);
    BinaryDataReader::dicParticleTable.clear();
    int first = ParticleManager::ParticleID();
    EXPECT_EQ(ParticleManager::ParticleID(), first + 1);
}

TEST_F(TouchedWidgets, ASpinLastsAsLongAsItsPictures) {
    // "other" is in the atlas but isn't part of the spin: ten pictures at 20 a second last 0.5 s,
    // and eleven would give 0.55.
    std::vector<SpriteData> sprites{{"other", 0, 0, 8, 8}};
    for (int i = 0; i < 10; ++i) sprites.push_back({fmt::format("navi_basic_btn_{}", i), 0, 0, 8, 8});
    SceneObject& object = Scene::Create("Spin", Scene::Find("UI Root"));
    object.Add<Sprite>().SetAtlas(
        std::make_shared<Atlas>("spin", std::make_shared<Texture>(Image(8, 8, {1, 1, 1, 1})), sprites));
    object.Add<SpriteAnimation>().SetFramesPerSecond(20);
    auto& spin = object.Add<SpinObject>();
    EXPECT_FLOAT_EQ(spin.SpinDuration(), 0.5f);
    bench.Step(10);
    // Until Spin is called no picture shows, even though the animation component is there.
    EXPECT_EQ(object.Get<Sprite>()->SpriteName(), "");
    spin.Spin();
    bench.StepSeconds(0.12);
    // 0.12 s at 20 pictures a second is 2.4, so the third picture, number 2, is up.
    EXPECT_EQ(object.Get<Sprite>()->SpriteName(), "navi_basic_btn_2");
}

TEST(SwipeTest, GoesByTheWay) {
    struct {
        glm::vec2 way;
        // The limit of 25 counts for each axis, not for the distance: (24, 24) is 33.9 long and
        // still a tap. Once the sideways part reaches the limit it decides, however far the finger
        // went up or down; without it a long way up or down means nothing.
        Swipe meant;
    } cases[] = {{{24, 24}, Swipe::Tap},  {{-24, -24}, Swipe::Tap},  {{0, 25}, Swipe::None},
                 {{-25, 0}, Swipe::Next}, {{-90, 200}, Swipe::Next}, {{25, 0}, Swipe::Back}};
    for (const auto& [way, meant] : cases) EXPECT_EQ(ReadSwipe({100, 100}, glm::vec2(100, 100) + way), meant);
}

TEST_F(TouchedWidgets, ASignStepsAsideForWhatComesBelowIt) {
    auto button = [&](const char* name, int x) -> SceneObject& {
        return Make(fmt::format(R"({{"name": "{}", "position": [{}, 0], "components": [
            {{"type": "Sprite", "width": 60, "height": 60}}, {{"type": "TouchBox", "size": [60, 60, 0]}},
            {{"type": "Button"}}]}})",
                                name, x));
    };
    // Lies under all three places and takes touches, but it is no button, so the sign doesn't give
    // way to it.
    Make(R"({"name": "Ground", "components": [
        {"type": "Sprite", "width": 900, "height": 400}, {"type": "TouchBox", "size": [900, 400, 0]}]})");
    // Covers -280 to -220, while the sign, 200 wide, would cover -400 to -200 at its first place.
    // It therefore starts at the second.
    button("Corner", -250);  // of the first place
    SceneObject& sign = Make(R"({"name": "Sign", "children": [{"name": "Banner", "components": [
        {"type": "Sprite", "width": 200, "height": 100, "depth": 9}, {"type": "TouchBox", "size": [200, 100, 0]}]}],
        "components": [{"type": "StepsAside", "sign": "./Banner", "places": [[-300, 0, 0], [0, 0, 0], [300, 0, 0]]}]})");
    EXPECT_EQ(sign.LocalPosition().x, 0);
    SceneObject& first = button("First", 0);
    bench.StepSeconds(0.5);
    EXPECT_EQ(sign.LocalPosition().x, 300);
    // Takes the third place while hiding First frees the second, so the sign has one place to go.
    button("Second", 300);
    first.SetActive(false);
    bench.StepSeconds(0.5);
    EXPECT_EQ(sign.LocalPosition().x, 0);
    first.SetActive(true);
    bench.StepSeconds(0.5);
    // All three places are now taken. The sign doesn't wander between them, and it can still be
    // touched.
    EXPECT_EQ(sign.LocalPosition().x, 0) << "it stays where no place is free";
    EXPECT_TRUE(sign.GetInChildren<TouchBox>()->IsEnabled());
}
