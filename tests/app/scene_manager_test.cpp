/*
 * Switches between scenes on a game bench and checks what survives a switch, what the loading
 * screen covers, which popups stay and what the back key closes. QuietSceneCtrl stands in for the
 * controllers of the places visited. Most tests travel with Go, which asks for a scene and steps
 * frames until it is current and its loading is over. While QuietSceneCtrl::IsHeld is true the
 * loading doesn't end, which lets a test look at the middle of a switch.
 */
#include "app/scene_manager.h"

#include <gtest/gtest.h>

#include "app/scene_list.h"
#include "assets/bundle_data_manager.h"
#include "assets/my_asset_bundle_manager.h"
#include "avatar/model/player_info.h"
#include "core/rules/game_mode.h"
#include "core/screens/soft_key.h"
#include "core/screens/touch_ctrl.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/texts/text_enum.h"
#include "core/waiting/busy.h"
#include "events/event_hub.h"
#include "net/request/net_loading.h"
#include "platform/device/device.h"
#include "platform/device/files.h"
#include "platform/device/settings.h"
#include "platform/scene/frame_loop.h"
#include "support/game_bench.h"
#include "support/heard.h"
#include "support/this_test.h"

class SceneManagerTest : public testing::Test {
protected:
    // Gives three screens a template with nothing but a panel. It is static because it runs while
    // world is being initialised, before the constructor's body.
    static GameBench::Options Screens() {
        GameBench::Options options;
        for (const char* name : {"SHOP", "CART", "SET_VISIBLE_KEYNOTEBUTTON"})
            options.templates[name] = R"({"name": "Screen", "components": [{"type": "Panel"}]})";
        return options;
    }
    SceneManagerTest() {
        for (SCENE scene : PLACES) SceneEntry::Use(scene, "QuietSceneCtrl");
    }
    ~SceneManagerTest() override {
        // The scene entries are shared between tests, so the replacement is taken out again for
        // the same list of places.
        for (SCENE scene : PLACES) SceneEntry::Use(scene, nullptr);
    }
    bool Go(SCENE scene, bool isLoading = true) {
        scenes.LoadScene(scene, isLoading, false);
        // Both conditions are needed: a scene becomes the current one while its loading is still
        // going on. The result is false if the bench gives up before that.
        return bench.StepUntil([&] { return SceneManager::NowScene() == scene && !scenes.Loading(); });
    }

    static constexpr SCENE PLACES[] = {SCENE::LOBBY, SCENE::SHOP, SCENE::WAITINGROOM, SCENE::INGAME_CLASSIC,
                                       SCENE::INGAME_MOLE_CLASSIC};
    // Must stand before bench, which is a reference into it: members are initialised in the order
    // of their declaration.
    GameBench world{Screens()};
    Bench& bench = world.bench;
    SceneManager& scenes = *SceneManager::Inst();
    UIManager& ui = *UIManager::Inst();
};

TEST(SceneGroups, EveryPlaceBelongsToOne) {
    for (const EnumEntry& entry : EnumInfoOf(SCENE()).entries) {
        SCENE scene = SCENE(entry.value);
        // IsIngame and IsIngameQuiz look at the current scene, so it has to be set before they are
        // asked. Added up, the three answers must make exactly 1, which catches a scene in no
        // group as well as one in two.
        SceneManager::SetNowScene(scene);
        EXPECT_EQ(SceneManager::IsMenu(scene) + SceneManager::IsIngame() + SceneManager::IsIngameQuiz(), 1)
            << entry.name;
        bool hasController = !(scene == SCENE::NONE || scene == SCENE::LOGO || scene == SCENE::SERVER_SELECT);
        const SceneEntry* place = SceneEntry::Find(scene);
        EXPECT_EQ(place && ClassInfo::Find(place->controller), hasController) << entry.name;
    }
    struct {
        SCENE scene;
        bool isIngame, isParty;
    } cases[] = {{SCENE::NONE, true, false},         {SCENE::SHOP, false, false},
                 {SCENE::INGAME_SUIKA, false, true}, {SCENE::INGAME_LIAR, true, false},
                 {SCENE::QUIZ_IQTOWER, false, true}, {SCENE::INGAME_ZOMBIE_CLASSIC, true, false}};
    for (const auto& [scene, isIngame, isParty] : cases) {
        SceneManager::SetNowScene(scene);
        EXPECT_EQ(SceneManager::IsIngame(), isIngame) << EnumName(scene);
        EXPECT_EQ(SceneManager::IsIngameQuiz(), isParty) << EnumName(scene);
    }
    // The current scene is static, so it is put back for the tests that follow.
    SceneManager::SetNowScene(SCENE::NONE);
}

TEST_F(SceneManagerTest, AMessageThatLeadsOnStaysUntilItIsRead) {
    bool hasLedOn = false;
    ASSERT_TRUE(Go(SCENE::LOBBY));
    ui.Popup_OK("There is no room left.", 0, 150, {ThisTest(), [&] { hasLedOn = true; }});
    ASSERT_TRUE(Go(SCENE::WAITINGROOM));
    EXPECT_TRUE(bench.Shows("There is no room left."));
    EXPECT_FALSE(hasLedOn);
    bench.Touch("Popup_Ok/Close");
    EXPECT_TRUE(hasLedOn);

    // This message has no handler, so nothing would be lost with it, and the switch closes it.
    ui.Popup_OK("The room is full.");
    ASSERT_TRUE(Go(SCENE::LOBBY));
    EXPECT_FALSE(ui.IsPopupOpen());
}

TEST_F(SceneManagerTest, AFingerThatDrumsOnALoadingAnswersNoQuestion) {
    QuietSceneCtrl::IsHeld = true;
    scenes.LoadScene(SCENE::LOBBY, true, false);
    bench.StepUntil([] { return SceneManager::NowScene() == SCENE::LOBBY; });
    bench.StepSeconds(1);
    std::optional<bool> answer;
    ui.Popup_YesOrNo("Leave?", {ThisTest(), [&](bool isYes) { answer = isYes; }});
    // The places are touched right after the question has opened, and neither button may answer. A
    // second later the same No works although the loading is still held, so the time since the
    // question counts and not the end of the loading.
    for (const char* button : {"Popup_YesOrNo/Yes", "Popup_YesOrNo/No"}) bench.Touch(bench.PlaceOf(button));
    EXPECT_EQ(answer, std::nullopt);
    bench.StepSeconds(1);
    bench.Touch("Popup_YesOrNo/No");
    EXPECT_EQ(answer, false);
    // The flag is static; left on, it would hold up the loadings of later tests.
    QuietSceneCtrl::IsHeld = false;
}

TEST_F(SceneManagerTest, OnAFullDeviceThePlayerDancesOn) {
    Scene::Create("Assets").Add<MyAssetBundleManager>();
    ASSERT_TRUE(Go(SCENE::LOBBY));
    Files::CreateFolder(Files::DataFolder() + "/CurrentABInfo.xml.temp/full");  // so that it can't be written
    bench.AllowErrors("CurrentABInfo.xml: can't be written");
    ASSERT_TRUE(Go(SCENE::INGAME_CLASSIC));
    // The failed write is only logged on the way into a game. No message may interrupt the dance.
    EXPECT_FALSE(ui.IsPopupOpen());
    ui.Popup_OK(TextEnum::Network_Diconnect, +[] {});
    ASSERT_TRUE(Go(SCENE::LOBBY));
    EXPECT_TRUE(ui.IsPopupOpen()) << "its button leads on";
}

TEST_F(SceneManagerTest, AFullDeviceThatIsToldAfterAPauseEndsTheGame) {
    Scene::Create("Assets").Add<MyAssetBundleManager>();
    BundleDataManager::Inst();
    Files::CreateFolder(Files::DataFolder() + "/CurrentABInfo.xml.temp/full");
    bench.AllowErrors("CurrentABInfo.xml: can't be written");
    // No scene is switched here: the pause and the return alone bring up the message, and closing
    // it quits the game.
    Engine::SetPaused(true);
    Engine::SetPaused(false);
    bench.Touch("Popup_Ok/Close");
    EXPECT_TRUE(Device::IsQuitting());
}

TEST_F(SceneManagerTest, ASceneTakesWhatItMadeWithIt) {
    ASSERT_TRUE(Go(SCENE::LOBBY));
    // The two AddScene calls tie a screen and an object to the current scene. CART and other are
    // made without them and must outlive the switch.
    scenes.CreateUI_AddScene(UITYPE::SHOP);
    ui.CreateUI(UITYPE::CART);
    ASSERT_TRUE(world.WaitFor(UITYPE::SHOP) && world.WaitFor(UITYPE::CART));
    Ref<SceneObject> own = Scene::Create("own"), other = Scene::Create("other");
    scenes.GameObject_AddScene(own.Get());
    ASSERT_TRUE(Go(SCENE::WAITINGROOM));
    bench.Step();
    EXPECT_FALSE(ui.Loaded(UITYPE::SHOP) || own);
    EXPECT_TRUE(ui.Loaded(UITYPE::CART) && other);
    EXPECT_EQ(SceneManager::PreScene(), SCENE::LOBBY);
    EXPECT_FALSE(Scene::Find("BGCam")) << "the room fills the screen itself";
}

TEST_F(SceneManagerTest, TheLoadingScreenCoversTheSwitch) {
    QuietSceneCtrl::IsHeld = true;
    scenes.LoadScene(SCENE::LOBBY, true, false);
    bench.StepUntil([] { return SceneManager::NowScene() == SCENE::LOBBY; });
    bench.StepSeconds(1);
    EXPECT_TRUE(bench.Shows("LoadingScene") && scenes.Loading());
    QuietSceneCtrl::IsHeld = false;
    EXPECT_TRUE(bench.StepUntil([&] { return !bench.Shows("LoadingScene"); }, 1));

    // The second switch overtakes the first.
    QuietSceneCtrl::IsHeld = true;
    // This switch is still held when the next one begins. The loading screen must close once for
    // both and not wait for the one that was overtaken.
    scenes.LoadScene(SCENE::SHOP, true, false);
    bench.Step(5);
    QuietSceneCtrl::IsHeld = false;
    ASSERT_TRUE(Go(SCENE::WAITINGROOM));
    EXPECT_TRUE(bench.StepUntil([&] { return !bench.Shows("LoadingScene"); }, 1));
}

TEST_F(SceneManagerTest, APopupWaitsForTheNextScene) {
    Heard ready(EventHub::OnSceneLoadComplate);
    // Lives until the end of the test, yet touches are allowed again after the switch: the arrival
    // in a scene lifts the block.
    Busy noTouch = Busy::NoTouch();
    scenes.SetPopup(POPUPTYPE::OK, TextEnum::Network_Slowness);
    ASSERT_TRUE(Go(SCENE::LOBBY));
    EXPECT_TRUE(bench.Shows("Popup_Ok"));
    EXPECT_EQ(ready.Count(), 1);
    EXPECT_TRUE(TouchCtrl::EnableUI());
    // The popup was meant for one arrival. The next switch closes it and doesn't bring it up
    // again.
    ASSERT_TRUE(Go(SCENE::SHOP));
    EXPECT_FALSE(bench.Shows("Popup_Ok"));
}

TEST_F(SceneManagerTest, WatchersMaySwitchTheKeyNotesOff) {
    PlayerInfo::Inst()->m_EnterType = ENTER_TYPE::OBSERVER;
    Settings::SetInt("GameMode", int(GAMEMODE::MOLE_CLASSIC));
    ASSERT_TRUE(Go(SCENE::INGAME_MOLE_CLASSIC));
    EXPECT_FALSE(ui.UILoading());
    // The test changes nothing but the scene, and here the watcher gets the button that was not
    // loading in the mole scene.
    ASSERT_TRUE(Go(SCENE::INGAME_CLASSIC));
    EXPECT_TRUE(world.WaitFor(UITYPE::SET_VISIBLE_KEYNOTEBUTTON));
}

TEST_F(SceneManagerTest, PlacesWithoutAControllerAreNoWayOut) {
    ASSERT_TRUE(Go(SCENE::LOBBY));
    bench.ExpectError("SCENE::SERVER_SELECT has no controller");
    scenes.LoadScene(SCENE::SERVER_SELECT, true, false);
    // No frame is stepped in between: the request is turned down at once and leaves the current
    // scene as it was.
    EXPECT_EQ(SceneManager::NowScene(), SCENE::LOBBY);
    EXPECT_FALSE(scenes.Loading());
}

class InnerPanel : public Component, public IBack {
    COMPONENT(InnerPanel)
public:
    // True tells the caller that the key has been used up. A closed panel returns false without
    // counting, so the key goes on to the next thing. isOpen isn't changed here, so one panel can
    // be closed more than once.
    bool BackClose() override { return isOpen && ++closed; }
    int closed = 0;
    bool isOpen = true;
};
REFLECT(InnerPanel, Component)

TEST_F(SceneManagerTest, TheBackKeyClosesOneThingAtATime) {
    auto& keys = Scene::Create("SoftKey").Add<SoftKey>();
    auto& first = Scene::Create("first").Add<InnerPanel>();
    auto& second = Scene::Create("second").Add<InnerPanel>();
    ASSERT_TRUE(Go(SCENE::LOBBY));
    ASSERT_TRUE(Go(SCENE::SHOP));
    bench.StepUntil([&] { return !bench.Shows("LoadingScene"); });
    ui.SetState(MenuState::COUPLE_UI);
    ui.Popup_OK("open");

    Busy busy = Busy::Spinner();
    bench.PressKey(Key::Escape);
    EXPECT_TRUE(ui.IsPopupOpen()) << "nothing happens while a request is out";
    // Ends the waiting even though busy is still alive, and from here on the key works.
    NetLoading::Inst()->InitLoading();

    keys.AddBackEvent(first);
    keys.AddBackEvent(second);
    // The popup goes first, before both panels, although they were added after it opened.
    bench.PressKey(Key::Escape);
    EXPECT_FALSE(ui.IsPopupOpen());
    Scene::Destroy(&second.Object());
    bench.Step();
    bench.PressKey(Key::Escape);
    EXPECT_EQ(first.closed, 1) << "the panel on top is gone by now";
    EXPECT_EQ(ui.State(), MenuState::COUPLE_UI);
    keys.AddBackEvent(first);
    // The panel is still registered but refuses the key, so the same press goes on and resets the
    // menu state.
    first.isOpen = false;  // closed by its own button
    bench.PressKey(Key::Escape);
    EXPECT_EQ(ui.State(), MenuState::NONE);
    // With nothing left to close, the key leaves the shop for the lobby. There is no place behind
    // the lobby, so the last press asks about leaving the game.
    bench.PressKey(Key::Escape);
    ASSERT_TRUE(bench.StepUntil([] { return SceneManager::NowScene() == SCENE::LOBBY; }));
    bench.StepUntil([&] { return !scenes.Loading(); });
    bench.PressKey(Key::Escape);
    EXPECT_TRUE(bench.Shows("Popup_Exit"));
}
