/*
 * Tests the life of screens in `UIManager`: loading, removal on the way, failure, and release of
 * the bundles they came from. Loading is asynchronous, so the tests ask for a screen and then step
 * the world until it is there. Two things are watched throughout: whether touch is free again
 * through `TouchCtrl::EnableUI`, and how many copies hang below the UI root. The last part covers
 * menu states, the held button and windows that never finish opening.
 */
#include "core/screens/ui_manager.h"

#include <gtest/gtest.h>

#include "assets/bundle_data_manager.h"
#include "core/screens/touch_ctrl.h"
#include "core/screens/ui_type.h"
#include "core/time/yielders.h"
#include "core/waiting/busy.h"
#include "events/event_hub.h"
#include "platform/ui/panel.h"
#include "support/game_bench.h"
#include "support/heard.h"

// Each type gets this same template, so a loaded copy is called "Screen" whatever was asked for,
// and `CountOf("Screen")` finds it.
static constexpr const char* PLAIN_SCREEN = R"({"name": "Screen", "components": [{"type": "Panel"}]})";

class UIManagerTest : public testing::Test {
protected:
    static GameBench::Options Screens() {
        GameBench::Options options;
        for (const char* name : {"SHOP", "CART", "NOTICE_UI", "TUTORIAL_UI", "EMOTION"})
            options.templates[name] = PLAIN_SCREEN;
        return options;
    }
    // Looks at direct children of the root only, which is where loaded screens are put.
    static int CountOf(const char* name) {
        int count = 0;
        for (Ref<SceneObject> child : Scene::Find("UI Root")->Children()) count += child->Name() == name;
        return count;
    }

    GameBench world{Screens()};
    UIManager& ui = *UIManager::Inst();
};

TEST_F(UIManagerTest, AScreenIsLoadedOnceAndReleased) {
    ui.CreateUI(UITYPE::SHOP);
    ui.CreateUI(UITYPE::SHOP);
    EXPECT_TRUE(ui.UILoading());
    ASSERT_TRUE(world.WaitFor(UITYPE::SHOP));
    EXPECT_FALSE(ui.UILoading());
    EXPECT_EQ(ui.UIObj(UITYPE::SHOP)->Parent(), Scene::Find("UI Root"));
    EXPECT_EQ(CountOf("Screen"), 1);
    ui.Remove(UITYPE::SHOP);
    world.bench.Step();
    EXPECT_EQ(CountOf("Screen"), 0);
    EXPECT_FALSE(ui.Loaded(UITYPE::SHOP));
    EXPECT_TRUE(world.bench.StepUntil([] { return BundleDataManager::Inst()->BundleCount() == 0; }));
}

TEST_F(UIManagerTest, AScreenThatIsRemovedOnItsWayNeverComes) {
    // The second argument blocks touch while the screen loads. Each load holds its own block, so
    // removing one of two doesn't free the interface.
    ui.CreateUI(UITYPE::SHOP, true);
    ui.CreateUI(UITYPE::CART, true);
    EXPECT_FALSE(TouchCtrl::EnableUI());
    ui.Remove(UITYPE::SHOP);
    EXPECT_FALSE(TouchCtrl::EnableUI()) << "the other one still blocks";
    ui.Remove(UITYPE::CART);
    EXPECT_TRUE(TouchCtrl::EnableUI());
    EXPECT_FALSE(ui.UILoading());
    // The same screen again, while the first load is still under way.
    ui.CreateUI(UITYPE::SHOP, true);
    ASSERT_TRUE(world.WaitFor(UITYPE::SHOP));
    EXPECT_TRUE(TouchCtrl::EnableUI());
    // Leaves time for the first, abandoned load to come in; it must not add a second copy.
    world.bench.StepSeconds(1);
    EXPECT_EQ(CountOf("Screen"), 1);
    ui.Remove(UITYPE::SHOP);
    EXPECT_TRUE(world.bench.StepUntil([] { return BundleDataManager::Inst()->BundleCount() == 0; }));
}

TEST_F(UIManagerTest, ACopyThatComesTooLateIsReleased) {
    ui.CreateUI(UITYPE::SHOP, true);
    SceneObject& own = Scene::Create("Own");
    // Takes the place of SHOP while its load is still running. The loaded copy then has to go,
    // along with its bundle, and `own` stays.
    ui.AddUI(UITYPE::SHOP, own);
    EXPECT_TRUE(world.bench.StepUntil([&] { return !ui.UILoading(); }));
    world.bench.Step();
    EXPECT_EQ(BundleDataManager::Inst()->BundleCount(), 0u);
    EXPECT_EQ(ui.UIObj(UITYPE::SHOP), &own);
    EXPECT_EQ(CountOf("Screen"), 0);
    EXPECT_TRUE(TouchCtrl::EnableUI());
}

TEST_F(UIManagerTest, AScreenThatCantBeHadDoesntLockTheInterface) {
    world.server.Misbehave("/shop", {.status = 404});
    world.bench.ExpectError("can't be had");
    ui.CreateUI(UITYPE::SHOP, true);
    world.bench.StepUntil([&] { return !ui.UILoading(); });
    EXPECT_TRUE(TouchCtrl::EnableUI());
    // A failure isn't kept: once the server answers again, the same screen can be loaded.
    world.server.Behave();
    ui.CreateUI(UITYPE::SHOP);
    EXPECT_TRUE(world.WaitFor(UITYPE::SHOP));

    world.bench.ExpectError("UITYPE::NONE has no row");
    ui.CreateUI(UITYPE::NONE, true);
    EXPECT_TRUE(TouchCtrl::EnableUI());
}

TEST_F(UIManagerTest, TheBackKeysWindowsCloseInTheirOwnOrder) {
    for (UITYPE type : {UITYPE::TUTORIAL_UI, UITYPE::NOTICE_UI}) {
        ui.CreateUI(type);
        ASSERT_TRUE(world.WaitFor(type));
    }
    // A hidden window still counts as loaded, so it is the one that a single `CloseOtherUI`
    // removes.
    ui.UIObj(UITYPE::NOTICE_UI)->SetActive(false);
    EXPECT_TRUE(ui.OtherUI());
    ui.CloseOtherUI();
    EXPECT_FALSE(ui.Loaded(UITYPE::NOTICE_UI));
    EXPECT_TRUE(ui.Loaded(UITYPE::TUTORIAL_UI));
}

TEST_F(UIManagerTest, SlideMenusTellTheirLayer) {
    Heard layers(EventHub::OnChangeUILayer);
    // The full-screen chat sends no layer event, and neither does the way back from it, while
    // leaving FAM for NONE does.
    ui.SetState(MenuState::FULLSCREEN_CHAT);
    ui.SetState(MenuState::NONE);
    EXPECT_EQ(layers.Count(), 0);
    ui.SetState(MenuState::RANKING_LIST);
    EXPECT_TRUE(ui.FullSizeMenu() && ui.HalfSizeMenu());
    // A menu whose window is gone can't close itself.
    ui.SetState(MenuState::FAM);
    // No FAM window was ever loaded here, so the manager has to reset the state by itself, or the
    // menu would stay open for good.
    ui.CloseSlideMenu();
    EXPECT_EQ(ui.State(), MenuState::NONE);
    EXPECT_EQ(layers.All(),
              (std::vector<std::tuple<MenuState>>{MenuState::RANKING_LIST, MenuState::FAM, MenuState::NONE}));
}

TEST_F(UIManagerTest, TheHeldButtonIsFreeOnceNoFingerIsDown) {
    world.bench.Press({10, 10});
    ui.SetClickButton(Scene::Find("UI Root"));
    world.bench.StepSeconds(0.5);
    EXPECT_TRUE(ui.ClickButton());
    world.bench.Release({10, 10});
    world.bench.StepSeconds(0.2);
    EXPECT_FALSE(ui.ClickButton());
}

// Opens in steps, one of which never ends.
class StuckOpener : public Component {
    COMPONENT(StuckOpener)
public:
    Routine Open(bool isAnswered) {
        // Lives in the routine's frame, so touch stays blocked until the routine ends or is
        // destroyed.
        Busy noTouch = Busy::NoTouch();
        co_await Yielders::GetSecond(1);
        co_await Until([isAnswered] { return isAnswered; });
    }
};
REFLECT(StuckOpener, Component)

TEST_F(UIManagerTest, AWindowThatDoesntGetOpenIsGivenUp) {
    auto& opener = Scene::Create("Opener").Add<StuckOpener>();
    ui.CreateUI(UITYPE::SHOP);
    ASSERT_TRUE(world.WaitFor(UITYPE::SHOP));
    ui.WatchOpening(UITYPE::SHOP, opener.Open(true));
    // Longer than the limit for opening. This routine ended after one second, so the window has to
    // be left alone.
    world.bench.StepSeconds(40);
    EXPECT_TRUE(ui.Loaded(UITYPE::SHOP));

    world.bench.ExpectError("SHOP has not opened");
    ui.WatchOpening(UITYPE::SHOP, opener.Open(false));
    // After 20 seconds the opening is still waited for, after 31 it has been given up: the block
    // is gone, the window removed and a popup shown.
    world.bench.StepSeconds(20);
    EXPECT_FALSE(TouchCtrl::EnableUI());
    world.bench.StepSeconds(11);
    EXPECT_TRUE(TouchCtrl::EnableUI());
    EXPECT_FALSE(ui.Loaded(UITYPE::SHOP));
    EXPECT_TRUE(ui.IsPopupOpen()) << "the player is told";
}
