/*
 * Checks what the Escape key closes, and in which order. The first test opens a pile of windows,
 * menus and pages from the bottom up and then presses the key until the pile is gone, checking
 * after each press that one thing went and the rest stayed. `FromTheTop` holds the expected order,
 * so it is walked backwards to open and forwards to close. The second test is about a running
 * game, where the key asks about leaving the game or about quitting the program.
 */
#include <gtest/gtest.h>

#include "app/scene_manager.h"
#include "avatar/model/player_info.h"
#include "core/screens/ingame_shortcut.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/widgets/closed_by_back.h"
#include "lobby/options/option_select_window.h"
#include "lobby/tutorial/tutorial_manager.h"
#include "room/emotes/picker/emotion_ui.h"
#include "room/menu/menu_bar_waitingroom.h"
#include "room/options/mode_setting.h"
#include "social/mail/mail_popup.h"
#include "support/game_bench.h"
#include "support/room_world.h"

namespace {

// Both functions run long after the list is built, so they look up their window at the time of the
// call.
struct Opened {
    const char* name;
    std::function<void()> open;
    std::function<bool()> isOpen;
};

Opened Screen(const char* name, UITYPE type) {
    return {name, [type] { UIManager::Inst()->CreateUI(type); }, [type] { return UIManager::Inst()->Loaded(type); }};
}

std::vector<Opened> FromTheTop() {
    UIManager& ui = *UIManager::Inst();
    // A function, because the options window doesn't exist yet when the list is built. Capturing
    // the reference `ui` binds to the manager itself and outlives this call; `options` and
    // `openPage` are locals and have to be captured by value.
    auto options = [&ui] { return ui.UIObj(UITYPE::OPTION_SLECET_POPUP)->Get<OptionSelectWindow>(); };
    auto openLesson = [&ui] {
        ui.UIObj(UITYPE::TUTORIAL_UI)->Get<TutorialManager>()->SetTutorialMode(eTutorialMode::SYNC, nullptr);
    };
    auto openPage = [&ui] { ui.SetState(MenuState::COUPLE_UI); };
    // An entry closes before those after it, and may rely on them, since they are opened earlier:
    // the options' help needs the options window. Its check asks `Loaded` first, as that window is
    // gone one press later.
    return {
        {"question", [&ui] { ui.Popup_OK("So be it"); }, [&ui] { return ui.IsAsking(); }},
        Screen("offer to another player", UITYPE::TRADE_SELL_WINDOW),
        Screen("account link", UITYPE::ACCOUNT_UI),
        Screen("purchase", UITYPE::BUYINGOPTION_COMMON),
        Screen("credits", UITYPE::STAFF_ROLL),
        Screen("other credits", UITYPE::STAFF_ROLL2),
        {"calibration", openLesson, [&ui] { return ui.Loaded(UITYPE::SYNC_UI); }},
        {"options' help", [=] { options()->OnHelpPopup(1, false); },
         [&ui] { return ui.Loaded(UITYPE::OPTION_SLECET_POPUP) && ui.UIRoot().FindDeep("HelpPopup")->IsActive(); }},
        {"options", [&ui] { ui.PopupUI(UITYPE::OPTION_SLECET_POPUP); },
         [&ui] { return ui.Loaded(UITYPE::OPTION_SLECET_POPUP); }},
        {"letter", [] { Scene::FindFirst<MailPopup>(true)->SendMail("Jasper"); },
         [] { return bool(Scene::FindFirst<MailPopup>()); }},
        {"panel", [] { Scene::Create("Panel").Add<ClosedByBack>(); }, [] { return bool(Scene::Find("Panel")); }},
        Screen("item picker", UITYPE::ITEM_WINDOW),
        Screen("prize of a punching room", UITYPE::ROOM_PUNCHING_HOST),
        Screen("chat lines", UITYPE::MACRO_WINDOW),
        Screen("blueprint", UITYPE::BLUEPRINT_POPUP),
        Screen("blueprints", UITYPE::BLUEPRINT_MANAGER),
        {"emotes", [&ui] { ui.OpenEmotionWindow("Luna", PlayerInfo::Inst()->m_UID, FIGURE()); },
         [] { return EmotionUI::Loaded()->IsOpen(); }},
        {"room's options", [=] { ModeSetting::Inst()->Popup(TAPTYPE::Mode), openPage(); },  // it has closed the page
         [] { return ModeSetting::Inst()->m_isOpen; }},
        Screen("saved looks", UITYPE::COORDINATION),
        {"page", openPage, [&ui] { return ui.State() != MenuState::NONE; }},
        {"More menu", [] { MenuBar_Waitingroom::Inst()->MoreMenuButton(); },
         [] { return MenuBar_Waitingroom::Inst()->IsMoreMenuOpen(); }},
    };
}

}  // namespace

TEST(BackKey, ClosesOneThingAtATimeFromTheTop) {
    RoomWorld world;
    // Not part of the pile: the calibration entry calls `SetTutorialMode` on this screen, so it
    // must be there first.
    UIManager::Inst()->CreateUI(UITYPE::TUTORIAL_UI);
    world.bench.StepUntil([] { return UIManager::Inst()->Loaded(UITYPE::TUTORIAL_UI); });
    std::vector<Opened> things = FromTheTop();
    for (auto thing = things.rbegin(); thing != things.rend(); ++thing) {
        thing->open();
        ASSERT_TRUE(world.bench.StepUntil(thing->isOpen, 5)) << thing->name;
    }
    for (auto top = things.begin(); top != things.end(); ++top) {
        world.bench.PressKey(Key::Escape);
        world.bench.Step(2);
        // The first open entry has to be the one right below: index 1 after the first press. After
        // the last press nothing is open, and both sides are `end()`.
        auto stillOpen = std::ranges::find_if(things, [](const Opened& thing) { return thing.isOpen(); });
        ASSERT_EQ(stillOpen, top + 1) << "after the press for the " << top->name;
        for (auto below = top + 1; below != things.end(); ++below)
            ASSERT_TRUE(below->isOpen()) << "the " << below->name << " went with the " << top->name;
    }
    world.bench.PressKey(Key::Escape);
    EXPECT_TRUE(world.Shows("Popup_YesOrNo", 2)) << "whether to leave the room";
}

TEST(BackKey, LeavesOnlyAGameThatIsPlayedAlone) {
    GameBench world;
    Scene::Create("SoftKey").Add<SoftKey>();
    SceneManager::SetNowScene(SCENE::INGAME_CLASSIC);
    UIManager& ui = *UIManager::Inst();
    ui.CreateUI(UITYPE::INGAME_SHORTCUT);
    ASSERT_TRUE(world.WaitFor(UITYPE::INGAME_SHORTCUT));
    world.bench.Step();
    for (bool isAlone : {false, true}) {
        ui.UIObj(UITYPE::INGAME_SHORTCUT)->Get<Ingame_Shortcut>()->SetActive_Exit(isAlone);
        world.bench.PressKey(Key::Escape);
        EXPECT_EQ(ui.IsAsking(), isAlone) << "whether to leave the game";
        EXPECT_EQ(ui.IsShowing(UITYPE::EXIT), !isAlone) << "whether to quit the program";
        // Takes back what the first press brought up, so that the next round starts without a
        // popup.
        world.bench.PressKey(Key::Escape);
        ASSERT_FALSE(ui.IsPopupOpen());
    }
}
