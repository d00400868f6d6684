/*
 * Plays the lobby's menu bar as a player would: buttons are touched by object name, time is
 * stepped forward, and the outcome is read from UIManager, the scene's objects and the settings. A
 * touch often just starts something, since screens are downloaded and servers answer later, so
 * many tests ask which request wins when two overlap. For that, answers or downloads are slowed
 * down and another button is touched in between. The last tests drive OpenWindow and SlideWindow
 * directly. Each test builds its own world, but static fields outlive it.
 */
#include "app/scene_manager.h"
#include "assets/bundle_data_manager.h"
#include "avatar/model/player_info.h"
#include "core/screens/touch_ctrl.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "core/waiting/open_window.h"
#include "core/widgets/slide_window.h"
#include "data/inventory/item_manager.h"
#include "events/event_hub.h"
#include "lobby/login/server_list.h"
#include "lobby/menu/menu_bar_lobby.h"
#include "net/request/net_loading.h"
#include "platform/bundle/bundle_cache.h"
#include "platform/device/settings.h"
#include "platform/ui/sprite.h"
#include "platform/ui/tweens.h"
#include "server/quests/quest_books.h"
#include "server/social/couples.h"
#include "server/social/pen_pals.h"
#include "shop/market/market_records.h"
#include "shop/scene/shop_scene_ctrl.h"
#include "social/fam/fam_world.h"
#include "social/mail/mail_system.h"
#include "social/quest_book.h"
#include "support/heard.h"
#include "support/lobby_world.h"
#include "support/this_test.h"

TEST(MenuBar, TheMoreMenuDropsDownInThreeColumns) {
    LobbyWorld world;
    Bench& bench = world.bench;
    EXPECT_FALSE(bench.Shows("MoreMenu"));
    world.Touch("MoreMenuButton");
    bench.Look("lobby/menu/more");
    EXPECT_EQ(bench.Find("QuaveraLab Button").LocalPosition(), glm::vec3(-80, -124, 0));
    EXPECT_EQ(bench.Get<Sprite>("MoreMenu/Base").Height(), 289);

    // One button fewer makes the rest move up. Columns are 80 apart and rows 81, so QuaveraLab
    // goes from the first column at y -124 to the last column of the row above at y -43, and the
    // base shrinks by that one row, 289 - 81 = 208.
    bench.Find("EventButton").SetActive(false);
    // The layout is worked out in OnStart, so it has to run again to notice the hidden button.
    Scene::FindFirst<MenuBar_Lobby>()->OnStart();
    bench.StepSeconds(1);  // or it would be the first touch's second tap
    world.Touch("MoreMenuButton");
    EXPECT_EQ(bench.Find("NoticeButton").LocalPosition(), glm::vec3(0, 38, 0));
    EXPECT_EQ(bench.Find("QuaveraLab Button").LocalPosition(), glm::vec3(80, -43, 0));
    EXPECT_EQ(bench.Get<Sprite>("MoreMenu/Base").Height(), 208);

    bench.Touch(glm::vec2(600, 300));
    EXPECT_FALSE(bench.Shows("MoreMenu")) << "a touch beside it closes it";
    world.Touch("MoreMenuButton");
    bench.PressKey(Key::Escape);
    EXPECT_FALSE(bench.Shows("MoreMenu") || UIManager::Inst()->IsPopupOpen()) << "the back key does so, too";
}

TEST(MenuBar, ABarWithoutTheMarketsButtonHidesTheMarket) {
    LobbyWorld world;
    EXPECT_FALSE(MarketUI_INI::MARKET_HIDE) << "the closed more menu doesn't count";
    Ref<MenuBar_Lobby> bar = Scene::FindFirst<MenuBar_Lobby>();
    // The button sits in the closed more menu and is therefore not visible in either case. What
    // counts is whether the button itself was switched off.
    bar->Object().FindDeep("MarKetButton")->SetActive(false);
    bar->OnCreate();
    // The flag is static and would stay set for the tests that follow in this process, so it is
    // read and put back to false in one go.
    EXPECT_TRUE(std::exchange(MarketUI_INI::MARKET_HIDE, false));
}

TEST(MenuBar, ButtonsSayWhatThePlayerLacks) {
    LobbyWorld world;
    // The list takes its element type from the first entry, which is why that one spells out
    // std::pair and the others can be plain braces.
    for (auto [button, text] : {std::pair("QuestBookButton", TextEnum::QuestBook_NoQuestBook),
                                {"BlueprintButton", TextEnum::Blueprint_NoneBlueprint},
                                {"CoupleButton", TextEnum::Couple_IsNotCouple}}) {
        world.Touch(button);
        EXPECT_TRUE(world.Shows(TextManager::GetText(text), 2)) << button;
        world.bench.StepSeconds(5);
    }
}

TEST(MenuBar, ShopAndClosetLeadToTheirViews) {
    LobbyWorld world;
    // Both buttons lead to the same scene and differ in the tab they choose, 1 for InvenButton and
    // 0 for ShopButton.
    for (auto [button, tab] : {std::pair("InvenButton", 1), {"ShopButton", 0}}) {
        world.Touch(button);
        world.bench.StepUntil(
            [] { return SceneManager::NowScene() == SCENE::SHOP && !SceneManager::Inst()->Loading(); });
        // The default of -1 matters for tab 0: with a default of 0, a setting that was not written
        // at all would pass.
        EXPECT_EQ(Settings::GetInt("ShopState", -1), tab);
        EXPECT_EQ(int(ShopSceneCtrl::Inst()->State()), tab);
        EXPECT_FALSE(Scene::Find("Window_Char")) << "the lobby's avatar has gone with it";
        world.bench.StepSeconds(1);
        world.bench.PressKey(Key::Escape);
        // The next round needs the lobby again, because its button belongs to the lobby's bar.
        world.GoToLobby();
    }
}

TEST(MenuBar, TheBackKeyClosesAWindowAndAtLastAsksWhetherToLeave) {
    LobbyWorld world;
    // Each window has to be gone before the next button is touched. With both closed, the same key
    // leads on to the exit screen.
    for (auto [button, window] : {std::pair("Channel 1", "SERVER_LIST"), {"JukeBox/PlayList", "PLAYLIST_UI"}}) {
        world.Touch(button);
        ASSERT_TRUE(world.Shows(window));
        world.bench.Look(std::string("lobby/menu/") + window);
        world.bench.PressKey(Key::Escape);
        // The window's name is copied into the lambda under a name of its own, as some compilers
        // refuse to let a lambda capture a structured binding directly.
        world.bench.StepUntil([&, window = window] { return !world.bench.Shows(window); });
    }
    world.bench.PressKey(Key::Escape);
    world.bench.StepUntil([] { return UIManager::Inst()->IsShowing(UITYPE::EXIT); });
}

TEST(MenuBar, ASecondTapDoesNotCloseAWindowAgain) {
    LobbyWorld world;
    for (auto [button, window] : {std::pair("BoardButton", MenuState::FREEBOARD), {"MailButton", MenuState::MAIL}}) {
        // The point is looked up once while nothing is open. The taps then go to that same point,
        // whatever lies there by then.
        glm::vec2 place = world.bench.PlaceOf(button);
        // The state expected after a burst of three taps: open, closed, open again. The first
        // opening has to bring the screen and the third finds it there, so the taps meet the
        // opening at different moments.
        for (MenuState state : {window, MenuState::NONE, window}) {  // the last is loaded
            for (int tap = 0; tap < 3; ++tap) {
                world.bench.Touch(place);
                world.bench.StepSeconds(0.1);
            }
            // The pause also separates the bursts, so the next one starts with a fresh touch and
            // not with another quick tap.
            world.bench.StepSeconds(2);
            EXPECT_EQ(UIManager::Inst()->State(), state) << button;
        }
    }
}

TEST(MenuBar, WhatComesLateLeavesTheMenuThatIsOpenByThen) {
    LobbyWorld world;
    Bench& bench = world.bench;
    using Touches = std::vector<const char*>;
    // The market's button lies inside the more menu, so that way takes two touches. The trace
    // names the last button of the way.
    for (const Touches& way : {Touches{"RankingButton"}, {"NameTag"}, {"MoreMenuButton", "MarKetButton"}}) {
        SCOPED_TRACE(way.back());
        for (bool isLate : {false, true}) {  // the first time brings the screens
            // With answers held back by 2 and the mail touched after 0.5, the first menu's answer
            // arrives when the mail has already been asked for.
            if (isLate) world.servers.Game.Misbehave(Trouble::Delay, 2);
            for (const char* button : way) world.Touch(button);
            bench.StepSeconds(isLate ? 0.5 : 5);
            if (isLate) world.Touch("MailButton");
            bench.StepSeconds(isLate ? 15 : 0);
            // On time, the touched menu is open and fills the screen. Late, the mail stays and the
            // menu that was asked for first must not push it aside, even after 15 more seconds.
            EXPECT_EQ(UIManager::Inst()->State() == MenuState::MAIL, isLate);
            EXPECT_EQ(UIManager::Inst()->FullSizeMenu(), !isLate);
            // Without the reset, the next way's first round would also get delayed answers and
            // find its menu missing.
            world.servers.Game.Misbehave(Trouble::None);
            UIManager::Inst()->CloseSlideMenu();
            bench.StepSeconds(1);
        }
    }
}

// Makes the player one half of a couple by replacing the server's whole list with a single row.
// Without it the couple's button just tells the player that there is no partner, and no page is
// asked for. It is handed to a world as preparation, so the row exists before the test touches
// anything.
static void MakeCouple(LobbyWorld& world) {
    world.servers.Shared<Local::Couples>().all = {{.uid = 7,
                                                   .senderUid = world.Account().uid,
                                                   .receiverUid = Local::PenPal(world.servers, 1).uid,
                                                   .since = world.servers.Now()}};
}

TEST(MenuBar, TheCouplesPageAndTheServersTakeThePlaceOfTheMenuThatIsOpenByThen) {
    FamWorld world(3, MakeCouple);
    UIManager& ui = *UIManager::Inst();
    // The last column says whether a window that comes late replaces the mail that was opened
    // meanwhile.
    for (auto [button, type, state, takesPlace] :
         {std::tuple("BoardButton", UITYPE::COMMUNITY_BOARD, MenuState::FREEBOARD, false),
          {"FamButton", UITYPE::FAM_WINDOW, MenuState::FAM, false},
          {"CoupleButton", UITYPE::COUPLE_UI, MenuState::COUPLE_UI, true},
          {"Channel 1", UITYPE::SERVER_LIST, MenuState::SERVER_LIST, true}}) {
        SCOPED_TRACE(button);
        // The late round comes first, while the window still has to be brought in.
        for (bool isLate : {true, false}) {
            world.Touch(button);
            if (isLate) {
                ASSERT_TRUE(world.bench.StepUntil([&, type = type] { return ui.IsOnItsWay(type); }));
                // The mail is opened through its component and not by a touch, because touches are
                // held while the other window is on its way.
                ui.UIObj(UITYPE::MAIL_SYSTEM)->Get<MailSystem>()->Open();  // a slow download gives touches back
            }
            world.bench.StepSeconds(8);
            // Late, the board leaves MAIL in place while the server list ends as SERVER_LIST. On
            // time, every button ends in its own state.
            EXPECT_EQ(ui.State(), isLate && !takesPlace ? MenuState::MAIL : state);
            // State and window must agree: a state that was overwritten while the mail stayed open
            // underneath would fail here.
            EXPECT_EQ(ui.UIObj(UITYPE::MAIL_SYSTEM)->Get<MailSystem>()->IsOpen(), isLate && !takesPlace);
            ui.CloseSlideMenu();
            world.bench.StepSeconds(1);
        }
    }
}

TEST(MenuBar, TheMenuThatWasAskedForLastWins) {
    LobbyWorld world({.prepare = MakeCouple});
    using Touches = std::vector<const char*>;
    for (const Touches& way : {Touches{"MoreMenuButton", "MarKetButton"}, {"CoupleButton"}}) {
        SCOPED_TRACE(way.back());
        for (const char* button : way) world.Touch(button);
        // Decides when the friends window may open, so the test can hold back the later request
        // until the earlier one has had its chance. The lambda refers to this variable, so the
        // opening must be over before the round ends.
        bool isReady = false;
        OpenWindow<SlideWindow>(*Scene::FindFirst<MenuBar_Lobby>(),
                                {.type = UITYPE::MESSANGER,
                                 .isReady = {ThisTest(), [&](SlideWindow&) { return isReady; }},
                                 .then = [](SlideWindow& friends) { friends.Open(); }});
        world.bench.StepSeconds(8);  // in which the first one could come
        isReady = true;
        world.bench.StepSeconds(1);
        // The order of asking decides, not the order of arrival: the friends were asked for last
        // and are ready last, yet nothing may have taken their place.
        EXPECT_EQ(UIManager::Inst()->State(), MenuState::MESSANGER);
        EXPECT_FALSE(world.bench.Shows("COUPLE_UI"));
        UIManager::Inst()->CloseSlideMenu();
        world.bench.StepSeconds(1);
    }
}

TEST(MenuBar, AFamsPageIsAskedForWithItsButton) {
    FamWorld world(3);
    world.servers.Game.Misbehave(Trouble::Delay, 2);
    for (const char* button : {"RankingButton", "FamButton"}) {
        world.Touch(button);
        world.bench.StepSeconds(0.5);
    }
    // The wait stops at the first state other than NONE. A ranking that opened briefly and then
    // gave way to the fam's page would therefore be caught by the next check.
    EXPECT_TRUE(world.bench.StepUntil([] { return UIManager::Inst()->State() != MenuState::NONE; }, 20));
    EXPECT_EQ(UIManager::Inst()->State(), MenuState::FAM) << "and no ranking comes before it";
}

// For a single player the couple's button opens no window, so it must not call off the ranking
// that was asked for half a second earlier.
TEST(MenuBar, WhoeverIsSingleStillGetsTheMenuOnItsWay) {
    LobbyWorld world;
    world.servers.Game.Misbehave(Trouble::Delay, 2);
    for (const char* button : {"RankingButton", "CoupleButton"}) {
        world.Touch(button);
        world.bench.StepSeconds(0.5);
    }
    world.bench.StepSeconds(15);
    EXPECT_EQ(UIManager::Inst()->State(), MenuState::RANKING_LIST);
}

// A screen that the device has lost is fetched again.
static void SlowDown(LobbyWorld& world, const char* screen) {
    // Both steps are needed: with the cache still filled the screen would come from the device and
    // the slow download would not be met. Callers wait 15 seconds afterwards, well beyond the 8
    // set here.
    BundleCache::Clear();
    world.content->Misbehave(screen, {.seconds = 8});
}

TEST(MenuBar, AMenuOnItsWayCanBeAskedForAgain) {
    LobbyWorld world;
    SlowDown(world, "/ui/market_ui");
    // The market is asked for, then the mail, then the market again, all during the market's first
    // download. The second request must count although the first was overtaken.
    for (const char* button : {"MoreMenuButton", "MarKetButton", "MailButton", "MoreMenuButton", "MarKetButton"})
        world.Touch(button);
    // Guards the test itself: had the download ended before the last touch, nothing would have
    // overlapped.
    ASSERT_TRUE(UIManager::Inst()->IsOnItsWay(UITYPE::MARKET_UI));
    world.bench.StepSeconds(15);
    EXPECT_EQ(UIManager::Inst()->State(), MenuState::MARKET_UI);
}

TEST(MenuBar, TheListOfServersDoesNotFollowThePlayerIntoTheShop) {
    LobbyWorld world;
    SlowDown(world, "/ui/server_list");
    world.Touch("Channel 1");
    // The player may leave only after the download has begun, or there would be nothing to follow
    // into the shop.
    ASSERT_TRUE(world.bench.StepUntil([] { return UIManager::Inst()->IsOnItsWay(UITYPE::SERVER_LIST); }));
    world.Touch("ShopButton");
    world.bench.StepUntil([] { return SceneManager::NowScene() == SCENE::SHOP; });
    world.bench.StepSeconds(15);
    // Checks for loaded and not merely for shown, so a hidden copy in the shop's scene would fail
    // as well.
    EXPECT_FALSE(UIManager::Inst()->Loaded(UITYPE::SERVER_LIST));
}

TEST(MenuBar, AnotherServerIsNamedOnceThePlayerIsThere) {
    LobbyWorld world;
    world.Touch("Channel 1");
    world.Touch("Channel 2");
    world.bench.StepUntil([] { return SceneManager::Inst()->Loading(); });
    world.GoToLobby();
    // The list has an entry with this name too. The path tells the bar's own label from an entry
    // of a list that was left open.
    EXPECT_EQ(world.bench.Find("Channel 2").Path().find("SERVER_LIST"), std::string::npos);
    EXPECT_EQ(UIManager::Inst()->State(), MenuState::NONE);
}

TEST(MenuBar, BadgesFollowTheNews) {
    LobbyWorld world;
    auto alphas = [&] {
        return std::pair(world.bench.Get<Sprite>("MsnNotify").Alpha(), world.bench.Get<Sprite>("MailNotify").Alpha());
    };
    // Flags first, event second: the badges are read right after the event with no frame between,
    // so they must change while it is being raised.
    UIManager::Inst()->MsnNotifyOn = true, UIManager::Inst()->MailNotifyOn = false;
    EventHub::RefreshNew();
    EXPECT_EQ(alphas(), std::pair(1.f, 0.f));
    UIManager::Inst()->MsnNotifyOn = false, UIManager::Inst()->MailNotifyOn = true;
    EventHub::RefreshNew();
    EXPECT_EQ(alphas(), std::pair(0.f, 1.f));
}

TEST(MenuBar, TheQuestButtonAndTheTreasureShowTheEquippedBook) {
    LobbyWorld world({.prepare = [](LobbyWorld& world) {
        // The book has to be on the server before the client starts, for the button and the
        // treasure are checked without any further news.
        world.Own<Local::QuestBooks>().books.push_back({.id = 4, .uid = 1, .isEquipped = true});
    }});
    EXPECT_TRUE(world.bench.Shows("BeatInTreasure"));
    EXPECT_EQ(world.bench.Get<Sprite>("QuestBookButton").SpriteName(), "navi_quest_btn");
    Sprite& badge = world.bench.Get<Sprite>("QuestBookNotify");
    EXPECT_EQ(badge.Alpha(), 0);
    for (auto [state, sprite] : {std::pair(3, "navi_quest_done"), {4, "navi_quest_expire"}}) {
        // Changes the client's own copy of the book and not the server's. State 3 must show the
        // done badge and state 4 the expired one.
        ItemManager::Func()->GetEquipQuestBook()->state = uint8_t(state);
        EventHub::RefreshNew();
        EXPECT_EQ(std::pair(badge.Alpha(), badge.SpriteName()), std::pair(1.f, std::string(sprite)));
    }
    world.bench.Look("lobby/menu/quest_book");
}

TEST(OpenWindow, TheWaitEndsWithAWindowThatIsClosedBeforeItIsReady) {
    LobbyWorld world;
    bool wasCalled = false;
    Routine opening = OpenWindow<ServerList>(*Scene::FindFirst<MenuBar_Lobby>(),
                                             {.type = UITYPE::SERVER_LIST,
                                              .isReady = [](ServerList&) { return false; },
                                              .then = {ThisTest(), [&](ServerList&) { wasCalled = true; }}});
    world.bench.StepSeconds(2);
    EXPECT_EQ(NetLoading::Inst()->GetLoadingCount(), 1);
    Scene::FindFirst<ServerList>()->Close();
    world.bench.Step(3);
    EXPECT_FALSE(opening.IsRunning());
    EXPECT_FALSE(wasCalled);
    // The wait had raised the count to 1. Ending without taking that back would leave the loading
    // sign on for good.
    EXPECT_EQ(NetLoading::Inst()->GetLoadingCount(), 0);
}

TEST(OpenWindow, ASlowDownloadGivesTouchesBack) {
    LobbyWorld world;
    OpenWindow(*Scene::FindFirst<MenuBar_Lobby>(), {.type = UITYPE::SERVER_LIST, .hold = Busy::NoTouch});
    BundleDataManager::Inst()->StopRoutines();  // it doesn't come to its end
    // Touches are still held at 29 seconds and free at 31, so the limit lies between the two.
    world.bench.StepSeconds(29);
    EXPECT_FALSE(TouchCtrl::IsOpen());
    world.bench.StepSeconds(2);
    EXPECT_TRUE(TouchCtrl::IsOpen());
    // Giving touches back doesn't end the wait: it still counts as loading.
    EXPECT_EQ(NetLoading::Inst()->GetLoadingCount(), 1);
}

TEST(OpenWindow, NothingComesWhenItsOpenerHasGone) {
    LobbyWorld world;
    SceneObject& host = Scene::Create("Host");
    auto open = [&] {
        // The opener is a component of the host, so switching the host off takes the opener out of
        // action. GetOrAdd lets the second call use the same component.
        return OpenWindow<ServerList>(host.GetOrAdd<TweenPosition>(),
                                      {.type = UITYPE::SERVER_LIST, .then = {ThisTest(), [](ServerList&) {}}});
    };
    open();
    // Switched off right after asking, so the window must not appear at all. In the second round
    // the host goes when the window is already there, and then the window stays.
    host.SetActive(false);
    world.bench.StepSeconds(2);
    EXPECT_FALSE(UIManager::Inst()->Loaded(UITYPE::SERVER_LIST));
    host.SetActive(true);
    open();
    world.bench.StepSeconds(2);
    host.SetActive(false);
    world.bench.StepSeconds(1);
    EXPECT_TRUE(UIManager::Inst()->Loaded(UITYPE::SERVER_LIST)) << "it was filled";
}

// The smallest slide window there can be: it adds nothing but constructor arguments, so what the
// test sees is SlideWindow's own behaviour. The menu state is borrowed, as the real ranking takes
// no part here.
class FullDrawer : public SlideWindow {
    COMPONENT(FullDrawer)
public:
    FullDrawer() : SlideWindow(MenuState::RANKING_LIST, FULL) {}
};
REFLECT(FullDrawer, SlideWindow)

TEST(SlideWindow, IsTheOpenMenuUntilTheExitButtonClosesIt) {
    LobbyWorld world;
    Bench& bench = world.bench;
    SceneObject& object = Scene::Create("Drawer");
    // The slide is set up before the drawer is added, because the drawer goes to the slide's
    // starting point, x 900, as soon as it exists.
    TweenPosition& slide = object.Add<TweenPosition>();
    slide.SetFrom({900, 0, 0});
    slide.SetDuration(0.3f);
    FullDrawer& drawer = object.Add<FullDrawer>();
    EXPECT_EQ(object.LocalPosition().x, 900);

    drawer.Open();
    // A little more than the slide's 0.3 seconds, so the drawer has come to rest at 0.
    bench.StepSeconds(0.4);
    EXPECT_EQ(object.LocalPosition().x, 0);
    EXPECT_EQ(bench.Get<Sprite>("ExitButton").SpriteName(), "navi_basic_btn_exit");
    bench.Touch("ExitButton");
    EXPECT_EQ(UIManager::Inst()->State(), MenuState::NONE);
    // The exit button also serves the lobby itself. While a menu is open it must close that and
    // not ask whether to leave.
    EXPECT_FALSE(UIManager::Inst()->IsShowing(UITYPE::EXIT));

    // Reopened before the closing slide has ended. The end of that slide must not switch the
    // object off again.
    drawer.Open();  // on its way out
    bench.StepSeconds(1);
    EXPECT_TRUE(object.IsActive());
    // Destroyed while open, without a call to Close. The state and the button's picture must fall
    // back all the same, or the lobby would believe in a menu that no longer exists.
    Scene::Destroy(object);
    bench.Step();
    EXPECT_EQ(UIManager::Inst()->State(), MenuState::NONE);
    EXPECT_EQ(bench.Get<Sprite>("ExitButton").SpriteName(), "navi_basic_btn_backward");
}
