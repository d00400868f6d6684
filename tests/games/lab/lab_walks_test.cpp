/*
 * Walks through the lab as a player does: open it, download a game, play it, leave it. LabWorld
 * gives the steps, Mark tells by a sprite name how far a card is, and SmallGame::Shown counts the
 * games that were opened. The walks disturb this path with slow or missing downloads, silent
 * servers, popups, scene changes and an empty purse, and check again and again that
 * IsLobbyAsBefore holds once the visit is over.
 */
#include <gmock/gmock-matchers.h>

#include "app/scene_manager.h"
#include "core/screens/touch_ctrl.h"
#include "core/screens/ui_type.h"
#include "data/catalogue/item_records.h"
#include "games/lab/quavera_lab.h"
#include "lab_world.h"
#include "net/request/net_loading.h"
#include "platform/device/device.h"
#include "platform/scene/scene.h"
#include "server/social/post_office.h"
#include "shop/items/item_slot.h"
#include "social/profile/character_info_ui.h"
#include "support/wanderer.h"

using testing::StartsWith;

// Sprite names that Mark returns: the first for a game that is ready to play, the second for one
// whose download hasn't begun.
static const std::string PLAY = "lab_popup_btn_play", WAITING = "wait_slot_music_down01";

TEST(LabWalk, ATouchDownloadsAGameAndTheNextOneOpensIt) {
    LabWorld world;
    Bench& bench = world.bench;
    world.OpenLab();
    bench.Look("games/lab/new");
    EXPECT_EQ(world.Mark("Cat"), WAITING);
    EXPECT_EQ(world.Mark("Runner"), WAITING);

    // Four seconds keep the download under way while the lab is closed and opened again below.
    world.content->Misbehave("redizuride_punch", {.seconds = 4});
    glm::vec3 place = bench.Find("Cards/Runner").Position();
    world.Touch("Cards/Cat");
    bench.StepSeconds(0.55);
    EXPECT_THAT(world.Mark("Cat"), StartsWith("wait_slot_music_down0"));
    // The sprite has the same beginning but is another picture, so the mark is moving.
    EXPECT_NE(world.Mark("Cat"), WAITING);
    EXPECT_EQ(bench.Find("Cards/Runner").Position(), place) << "what fits lies where it came to rest";
    // A second touch during the download must not ask for the file again; the single request is
    // checked below.
    bench.Touch("Cards/Cat");
    world.Touch("QUAVERA_LAB/Window/Close");
    EXPECT_FALSE(bench.Shows("QUAVERA_LAB"));
    world.OpenLab();
    bench.StepSeconds(0.35);
    EXPECT_NE(world.Mark("Cat"), WAITING) << "it is still on its way";
    bench.Look("games/lab/download");
    ASSERT_TRUE(bench.StepUntil([&] { return world.Mark("Cat") == "wait_slot_music_end08"; }));
    // The end of a download doesn't open the game by itself.
    EXPECT_EQ(SmallGame::Shown, 0) << "the player taps again";
    ASSERT_TRUE(world.CanPlay("Cat"));
    EXPECT_EQ(world.Requests("redizuride_punch"), 1u);

    world.Play("Cat");
    EXPECT_FALSE(Device::IsLandscape());
    EXPECT_FALSE(world.IsLobbyAsBefore());
    bench.Look("games/lab/small_cat");
    bench.Touch("SmallGame/Game/Leave");
    EXPECT_TRUE(world.IsLobbyAsBefore());
    EXPECT_FALSE(bench.Shows("SmallGame"));

    world.Download("Runner");
    // The runner comes in two parts, its menu and the game proper, and each is fetched once.
    EXPECT_EQ(world.Requests("beat_runner_menu"), 1u);
    EXPECT_EQ(world.Requests("beat_runner_ingame"), 1u);
    // What was downloaded must be found again by a client that starts afresh.
    world.RestartClient();
    world.OpenLab();
    EXPECT_EQ(world.Mark("Cat"), PLAY);
    EXPECT_EQ(world.Mark("Runner"), PLAY);
}

TEST(LabWalk, TheWalletLeadsToTheLab) {
    LabWorld world;
    CharacterInfo_UI::Inst()->Open(world.Account().uid);
    world.Touch("Tabs/Wallet");
    world.Touch("Card/Wallet/Arcade/Button");
    ASSERT_TRUE(world.Shows("QUAVERA_LAB"));
    world.Download("Runner");
    world.Play("Runner");
    world.bench.Look("games/lab/from_wallet");
    world.Touch("SmallGame/Game/Leave");
    EXPECT_TRUE(world.IsLobbyAsBefore());
}

// What the server, the system or a friend has to say lies above the game and takes touches there.
TEST(LabWalk, PopupsShowAboveAGameAndTheBackKeyLeavesIt) {
    LabWorld world;
    Bench& bench = world.bench;
    world.OpenLab();
    world.Download("Runner");
    bench.Touch("Cards/Runner");
    bench.Touch("Cards/Runner");  // once is enough
    ASSERT_TRUE(bench.StepUntil([] { return SmallGame::Shown == 1; }));
    // Two more seconds give the second touch time to open another game, if it could.
    bench.StepSeconds(2);
    EXPECT_EQ(SmallGame::Shown, 1);
    EXPECT_TRUE(Device::IsLandscape());

    UIManager::Inst()->Popup_Message("Hello from above");
    bench.StepSeconds(0.5);
    bench.Look("games/lab/message_above");
    UIManager::Inst()->Popup_OK("Read me first");
    bench.StepSeconds(0.5);
    bench.Look("games/lab/popup_above");
    bench.Touch("Popup_Ok/Close");
    bench.Step(5);
    EXPECT_FALSE(bench.Shows("Read me first"));
    UIManager::Inst()->Popup_OK("And me");
    // One press closes one layer: here the popup, further down the window for coins, and then the
    // game itself.
    bench.PressKey(Key::Escape);
    bench.Step(5);
    EXPECT_TRUE(LabGame::Playing()) << "the press went to the popup";

    // Entry 15 holds the arcade coins. With none left, Start brings up the window for buying some,
    // above the running game.
    world.Own<Local::Belongings>().coins[15] = 0;
    Scene::FindFirst<QuaveraLab>()->Start(UITYPE::BEAT_RUNNER_MENU);  // as the runner's menu does then
    ASSERT_TRUE(world.Shows("BUYINGOPTION_COMMON"));
    bench.Look("games/lab/coins_above");
    bench.PressKey(Key::Escape);
    bench.Step(5);
    EXPECT_FALSE(bench.Shows("BUYINGOPTION_COMMON"));
    EXPECT_TRUE(LabGame::Playing());

    bench.PressKey(Key::Escape);
    EXPECT_TRUE(world.IsLobbyAsBefore());
    // Leaving the game leads back to the lab, which is still open; a further press closes it.
    EXPECT_TRUE(bench.Shows("QUAVERA_LAB"));
    UIManager::Inst()->Popup_OK("Back in the lobby");
    bench.Step(20);
    bench.Touch("Popup_Ok/Close");
    bench.PressKey(Key::Escape);
    bench.Step(5);
    EXPECT_FALSE(bench.Shows("QUAVERA_LAB"));
    // The lobby's own button must take touches again after all this.
    world.Touch("MailButton");
}

TEST(LabWalk, WhateverDoesNotComeTheLobbyIsAsBefore) {
    LabWorld world;
    Bench& bench = world.bench;
    // Errors with these words are expected, because the walk makes a download fail.
    bench.AllowErrors("can't be had");
    // Tells whether a popup came within a minute, and closes it, so that the popup of one failure
    // can't pass for that of the next.
    auto isTold = [&] {
        bool isShown = bench.StepUntil([&] { return bench.Shows("Popup_Ok"); }, 60);
        world.Touch("Popup_Ok/Close");
        bench.Step(5);
        return isShown;
    };
    world.OpenLab();
    world.content->Misbehave("beat_runner_ingame", {.status = 404});
    world.Touch("Cards/Runner");
    EXPECT_TRUE(isTold());
    EXPECT_EQ(world.Mark("Runner"), WAITING) << "one of its two screens is missing";
    // The content server has to work again before the download is repeated.
    world.content->Behave();
    world.Download("Runner");

    SmallGame::IsGood = false;
    world.Touch("Cards/Runner");
    EXPECT_TRUE(isTold());
    EXPECT_FALSE(bench.Shows("SmallGame"));
    EXPECT_TRUE(world.IsLobbyAsBefore());

    // The flag is static and would outlast this walk, so it is set back.
    SmallGame::IsGood = true;
    constexpr uint16_t COINS = 305;
    // The trouble is chosen anew for each message: 305 gets no reply, while the others are
    // answered as usual.
    world.servers.Game.Watch([&](uint16_t type, BodyReader) {
        world.servers.Game.Misbehave(type == COINS ? Trouble::Silent : Trouble::None);
    });
    world.Touch("Cards/Runner");
    EXPECT_TRUE(isTold());
    // The watcher goes first, since another 305 would otherwise bring the silence back.
    world.servers.Game.Watch([](uint16_t, BodyReader) {});
    world.servers.Misbehave(Trouble::None);
    // Time for anything belated to open after the player was told of the failure.
    bench.StepSeconds(5);
    EXPECT_EQ(SceneManager::NowScene(), SCENE::LOBBY);
    EXPECT_TRUE(world.IsLobbyAsBefore());
    // A game that starts normally shows that the three failures left nothing behind.
    world.Play("Runner");
    EXPECT_TRUE(LabGame::Playing());
}

// An invitation is one of these. The next scene neither sees nor hears anything of the game.
TEST(LabWalk, ASceneThatFollowsEndsTheVisit) {
    // The scene changes at three moments after the touch: almost at once, a little later, and
    // after three seconds.
    for (double seconds : {0.02, 0.7, 3.}) {
        LabWorld world;
        world.OpenLab();
        world.Download("Cat");
        world.bench.Touch("Cards/Cat");
        world.bench.StepSeconds(seconds);
        SceneManager::Inst()->LoadScene(SCENE::SHOP, true, false);
        ASSERT_TRUE(world.bench.StepUntil(
            [] { return SceneManager::NowScene() == SCENE::SHOP && !SceneManager::Inst()->Loading(); }, 60));
        // Whatever was still opening gets two seconds to appear in the shop, where it must not.
        world.bench.StepSeconds(2);
        EXPECT_TRUE(world.IsLobbyAsBefore()) << seconds;
        EXPECT_FALSE(world.bench.Shows("SmallGame")) << seconds;
        EXPECT_FALSE(world.bench.Shows("QUAVERA_LAB")) << seconds;
    }
}

TEST(LabWalk, WhoHasNoCoinBuysABoxOfThem) {
    LabWorld world({.coins = 0, .cash = 1000});
    Bench& bench = world.bench;
    world.OpenLab();
    world.Touch("Cards/Runner");
    ASSERT_TRUE(world.Shows("BUYINGOPTION_COMMON"));
    bench.Look("games/lab/coins");
    // The purse is checked before the download: the card is still waiting.
    EXPECT_EQ(world.Mark("Runner"), WAITING);
    world.Touch("BUYINGOPTION_COMMON/Window/Buy");
    ASSERT_TRUE(world.Shows("Popup_Ok"));
    bench.Look("games/lab/coins_bought");
    world.Touch("Popup_Ok/Close");
    ASSERT_TRUE(bench.StepUntil(
        [&] {
            // The shop must be the current scene, fully loaded, and open to touches before the
            // search is used.
            return SceneManager::NowScene() == SCENE::SHOP && !SceneManager::Inst()->Loading() && TouchCtrl::IsOpen();
        },
        60));
    bench.StepSeconds(2);
    bench.Look("games/lab/closet");
    bench.Touch("Tools/Search");
    bench.Type("Arcade");
    bench.Step(20);
    // A slot may have no item, so Info is tested before its name is read.
    for (Ref<ItemSlot> cell : Scene::FindAll<ItemSlot>())
        if (cell->Info() && cell->Info()->ItemName == "Arcade Coins") bench.Touch(cell->Object().Path() + "/Icon");
    bench.StepSeconds(1);
    EXPECT_TRUE(bench.Shows("Arcade coins") && bench.Shows("10"));
    bench.Look("games/lab/box");
    world.Touch("BOX_PREVIEW/Content/Window/Buttons/Open");
    // The coins in the box arrive as a letter, not straight in the purse.
    ASSERT_TRUE(bench.StepUntil([&] { return !world.Own<Local::Mailbox>().letters.empty(); }));
    bench.StepSeconds(2);
    bench.Look("games/lab/box_open");
    // The letter is kept by the server, so a client that starts afresh must show it too.
    world.RestartClient();
    world.Touch("MailButton");
    bench.StepSeconds(0.5);
    bench.Look("games/lab/coins_mailed");
    world.Touch("TakeAll");
    bench.StepSeconds(0.5);
    // The walk began with no coins, so these ten are the contents of the one box.
    EXPECT_EQ(world.Own<Local::Belongings>().coins[15], 10u);
}

WANDER(Lab, LabWorld, world.OpenLab())
