/*
 * Checks what happens to popups, questions, messages and notices when they are opened, answered,
 * replaced or taken away. The callbacks from Tell and TellAnswer append to the shared list told;
 * comparing the whole list catches an answer that is missing, doubled or out of order. Popups are
 * closed either by a touch on their button or by EventHub::ClosePopup, which acts as the back key.
 * Screens that load over several frames need WaitFor before they are looked at.
 */
#include <gtest/gtest.h>

#include "app/scene_manager.h"
#include "core/popups/ok_popup.h"
#include "core/popups/small_popups.h"
#include "core/popups/yes_or_no_popup.h"
#include "core/rules/game_mode.h"
#include "core/screens/touch_ctrl.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/waiting/busy.h"
#include "events/event_hub.h"
#include "platform/template/templates.h"
#include "platform/ui/button.h"
#include "platform/ui/label.h"
#include "platform/ui/panel.h"
#include "platform/ui/sprite.h"
#include "support/game_bench.h"
#include "support/heard.h"
#include "support/played_mode.h"
#include "support/this_test.h"

class PopupTest : public testing::Test {
protected:
    GameBench world;
    Bench& bench = world.bench;
    UIManager& ui = *UIManager::Inst();
    std::vector<std::string> told;
    Callback<void()> Tell(const char* what) {
        // Only the pointer is captured, so the text has to outlive the callback, as a literal
        // does.
        return {ThisTest(), [this, what] { told.push_back(what); }};
    }
    Callback<void(bool)> TellAnswer() {
        return {ThisTest(), [this](bool isYes) { told.push_back(isYes ? "yes" : "no"); }};
    }
};

TEST_F(PopupTest, TheOkPopupIsUsedAgain) {
    ui.Popup_OK("first", 0, 150, Tell("first"));
    // Takes over the popup that is already open. The callback of "first" is dropped with it: only
    // "second" is told below.
    ui.Popup_OK("second", 4, 1000, Tell("second"));
    Panel& panel = bench.Get<Panel>("Popup_Ok");
    EXPECT_EQ(panel.SortingOrder(), 4);
    EXPECT_EQ(panel.Depth(), 1000);
    EXPECT_TRUE(bench.Shows("second"));
    Heard closed(EventHub::OnSquence_PopupOK);
    bench.Touch("Popup_Ok/Close");
    EXPECT_EQ(told, std::vector<std::string>{"second"});
    EXPECT_EQ(closed.Count(), 1);
    EXPECT_FALSE(ui.IsPopupOpen());
    // Closing hides the popup but keeps it loaded for the next use.
    EXPECT_TRUE(ui.Loaded(UITYPE::POPUP_OK));

    // However often it was shown, the back key closes it once.
    ui.Popup_OK("third", 0, 150, Tell("third"));
    EventHub::ClosePopup();
    EventHub::ClosePopup();
    EXPECT_EQ(told, (std::vector<std::string>{"second", "third"}));
    EXPECT_EQ(closed.Count(), 2);
}

TEST_F(PopupTest, APopupMayOpenTheNextOne) {
    // The callback opens the same popup again while it is being closed; the closing must not hide
    // the new text.
    ui.Popup_OK("first", 0, 150, {ThisTest(), [this] { ui.Popup_OK("second", 0, 150, Tell("second")); }});
    EventHub::ClosePopup();
    EXPECT_TRUE(bench.Shows("second"));
    EventHub::ClosePopup();
    ui.Popup_YesOrNo("Really?", {ThisTest(), [this](bool isYes) {
                                     // Makes the recording callback and calls it at once, so the
                                     // answer is noted before the next question opens.
                                     TellAnswer()(isYes);
                                     ui.Popup_YesOrNo("Sure?", TellAnswer());
                                 }});
    bench.Touch("Popup_YesOrNo/Yes");
    EXPECT_TRUE(bench.Shows("Sure?"));
    bench.Touch("Popup_YesOrNo/No");
    EXPECT_EQ(told, (std::vector<std::string>{"second", "yes", "no"}));
}

TEST_F(PopupTest, WhoeverTapsOnAndOnHasNotReadTheQuestion) {
    ui.Popup_YesOrNo("Really?", {ThisTest(), [this](bool) { ui.Popup_YesOrNo("Sure?", TellAnswer()); }});
    bench.StepSeconds(1);
    glm::vec2 yes = bench.PlaceOf("Popup_YesOrNo/Yes");
    // 24 taps, with presses of three lengths and 0.4 seconds between them. The first answers
    // "Really?"; the other 23 fall on "Sure?" and must not answer it. Only after a rest of 0.9
    // seconds, 0.4 from the last round and 0.5 below, does a touch count.
    for (double held : {0., 0.15, 0.3})
        for (int tap = 0; tap < 8; ++tap) {
            bench.Press(yes);
            bench.StepSeconds(held);
            bench.Release(yes);
            bench.StepSeconds(0.4);
        }
    EXPECT_TRUE(bench.Shows("Sure?"));
    bench.StepSeconds(0.5);
    bench.Touch(yes);
    EXPECT_EQ(told, std::vector<std::string>{"yes"});
}

TEST_F(PopupTest, AQuestionThatIsTakenAwayIsAnsweredNoOnce) {
    ui.Popup_YesOrNo("Join?", TellAnswer());
    ui.PopupClose(UITYPE::POPUP_YESORNO);
    // The question was answered with no when it was taken away, so this must not answer it again.
    EventHub::ClosePopup();
    // The exchange also empties the list, so that the second half starts from nothing.
    EXPECT_EQ(std::exchange(told, {}), std::vector<std::string>{"no"});
    // Out of sight with the whole interface, it is still open.
    ui.Popup_YesOrNo("Join?", TellAnswer());
    ui.ActiveUIRoot(false);
    ui.ActiveUIRoot(true);
    EventHub::ClosePopup();
    EXPECT_EQ(told, std::vector<std::string>{"no"});
}

TEST_F(PopupTest, WithTheCloseOptionOnlyOthersCloseIt) {
    // The last argument is the close option: the popup's own button then does nothing, and
    // ClosePopup still works.
    ui.Popup_OK("wait", 0, 150, Tell("closed"), true);
    bench.Touch("Popup_Ok/Close");
    EXPECT_TRUE(ui.IsPopupOpen() && told.empty());
    EventHub::ClosePopup();
    EXPECT_EQ(told, std::vector<std::string>{"closed"});
}

TEST_F(PopupTest, TheOkPopupGrowsWithItsText) {
    ui.Popup_OK("1\n2\n3");
    int height = bench.Get<Sprite>("Popup_Ok/Sprite").Height();
    float button = bench.Find("Popup_Ok/Close").LocalPosition().y;
    ui.Popup_OK("1\n2\n3\n4\n5\n6");
    int grown = bench.Get<Sprite>("Popup_Ok/Sprite").Height() - height;
    EXPECT_GE(grown, 60);
    // The box grows to both sides of its middle, so the button moves down by half. The half is a
    // whole number: 60 and 61 both give 30.
    EXPECT_EQ(bench.Find("Popup_Ok/Close").LocalPosition().y, button - float(grown / 2));
    ui.Popup_OK("1");
    // One line needs as much height as three, so the box has a least height, and it returns to it
    // after a longer text.
    EXPECT_EQ(bench.Get<Sprite>("Popup_Ok/Sprite").Height(), height);
}

TEST_F(PopupTest, AQuestionShowsTheButtonsThatItIsAskedWith) {
    ui.Popup_YesOrNo("again?", {}, YesNoPopup_ButtonType::DailyChallenge);
    EXPECT_EQ(bench.Get<Button>("Popup_YesOrNo/Yes").NormalSprite(), "chlg_popup_btn_yes");
    // Asked without a type, the reused popup has to go back from the challenge's buttons to the
    // usual ones.
    ui.Popup_YesOrNo("again?");
    EXPECT_EQ(bench.Get<Button>("Popup_YesOrNo/Yes").NormalSprite(), "popup_btn_yes");
    ui.Popup_YesOrNo_MidSize("long", TellAnswer());
    bench.Touch("Popup_YesOrNo_line6/No");
    EXPECT_FALSE(bench.Shows("Popup_YesOrNo_line6"));
    // The middle-sized question is a popup of its own: answering it leaves the earlier one open.
    EXPECT_TRUE(bench.Shows("Popup_YesOrNo"));
}

TEST_F(PopupTest, MessagesWaitForTheirTemplateAndFadeAway) {
    ui.Popup_Message("first");
    // Both texts arrive before the template is loaded; the later one is shown when it is there.
    ui.Popup_Message("second");
    ASSERT_TRUE(world.WaitFor(UITYPE::POPUP_MESSAGE));
    bench.Step(2);
    EXPECT_TRUE(bench.Shows("second"));
    EXPECT_TRUE(ui.IsPopupOpen());
    bench.Look("core/popups/message");
    EXPECT_TRUE(bench.StepUntil([&] { return !ui.IsPopupOpen(); }, 3));
    ui.Popup_Message("third");
    // No waiting this time, since the template is loaded by now.
    EXPECT_TRUE(bench.Shows("third"));
}

TEST_F(PopupTest, AMessagesTimeBeginsWhenTheLoadingScreenHasGone) {
    ui.Loading(true);
    bench.Step(2);
    ui.Popup_Message("sent out");
    ASSERT_TRUE(world.WaitFor(UITYPE::POPUP_MESSAGE));
    // Five seconds is longer than a message lasts. It is still there 1.4 seconds after the loading
    // screen has gone and has faded by 2.4, so the time before didn't count.
    bench.StepSeconds(5);
    ui.Loading(false);
    bench.StepSeconds(1.4);
    EXPECT_TRUE(bench.Shows("sent out"));
    bench.StepSeconds(1);
    EXPECT_FALSE(bench.Shows("sent out"));
}

TEST_F(PopupTest, AMessageFadesInItsOwnTimeWhateverIsAsked) {
    ui.Popup_Message("nothing is lost");
    ASSERT_TRUE(world.WaitFor(UITYPE::POPUP_MESSAGE));
    bench.Step(2);
    ui.Popup_YesOrNo("really?");
    bench.StepSeconds(1);
    EXPECT_TRUE(bench.Shows("nothing is lost"));
    bench.Look("core/popups/message_and_question");
    // The question stays open all the while, yet the message is gone after about 2.5 seconds as
    // usual.
    bench.StepSeconds(1.5);
    EXPECT_FALSE(bench.Shows("nothing is lost"));
}

TEST_F(PopupTest, AMessageIsReadBesideWhatTheNetworkSays) {
    ui.Popup_OK("the connection is slow", 4, 10000);
    ui.Popup_Message("bought after all");
    ASSERT_TRUE(world.WaitFor(UITYPE::POPUP_MESSAGE));
    bench.Step(3);
    bench.Look("core/popups/message_and_notice");
    // A touch on the message takes away the message alone, although the popup beside it was opened
    // with a depth of 10000.
    bench.Touch("POPUP_MESSAGE/Line/Base");
    EXPECT_FALSE(bench.Shows("bought after all"));
    EXPECT_TRUE(bench.Shows("the connection is slow"));
}

TEST_F(PopupTest, NoticesPassOneAfterTheOther) {
    SceneManager::SetNowScene(SCENE::INGAME_CLASSIC);
    // Sent during a classic game, this notice is discarded and not kept for the lobby.
    ui.Notice("dropped", NoticeType::Normal);
    SceneManager::SetNowScene(SCENE::LOBBY);
    ui.Notice("one", NoticeType::Normal);
    ui.Notice("two", NoticeType::Rare);
    ASSERT_TRUE(world.WaitFor(UITYPE::NOTICE));
    EXPECT_TRUE(bench.StepUntil([&] { return bench.Shows("one"); }, 2));
    EXPECT_FALSE(bench.Shows("two"));
    EXPECT_TRUE(bench.StepUntil([&] { return bench.Shows("two"); }, 12));
    EXPECT_TRUE(bench.StepUntil([&] { return !ui.Loaded(UITYPE::NOTICE); }, 12));
}

// The quiz games move notices up, away from their questions.
TEST_F(PopupTest, NoticesStayOnTheScreen) {
    SceneManager::SetNowScene(SCENE::INGAME_QUIZ_KING);
    ui.Notice("one", NoticeType::Normal);
    ui.ItemNotice("two");
    ASSERT_TRUE(world.WaitFor(UITYPE::NOTICE) && world.WaitFor(UITYPE::ITEM_NOTICE_POPUP));
    bench.Step(2);
    auto edge = [&](const char* bar, float side) {
        // The place is the middle of the bar, so half the height is added for the upper edge and
        // subtracted for the lower one: a bar 80 high at 600 reaches from 560 to 640.
        return bench.PlaceOf(bar).y + side * float(bench.Get<Sprite>(bar).Height()) / 2;
    };
    EXPECT_LE(edge("NOTICE/Bar/Base", 1), 720);
    EXPECT_LE(edge("ITEM_NOTICE_POPUP/Base", 1), edge("NOTICE/Bar/Base", -1));
    bench.StepSeconds(1);
    bench.Look("core/popups/notices");
}

TEST_F(PopupTest, TheLevelHasAsManyDigitsAsItNeeds) {
    ui.PopupUI(UITYPE::POPUP_LEVELUP);
    ASSERT_TRUE(world.WaitFor(UITYPE::POPUP_LEVELUP));
    struct {
        int level;
        std::string digits;
    } cases[] = {{7, "7"}, {12, "12"}, {105, "105"}};
    for (const auto& [level, digits] : cases) {
        ui.UIObj(UITYPE::POPUP_LEVELUP)->Get<LevelUp_Popup>()->LevelUP(level);
        // Sorted by x, the digits read from left to right whatever their objects are called.
        // Hidden digits are left out, so 7 gives "7" and not "007".
        std::map<float, std::string> shown;
        for (const char* name : {"Units", "Tens", "Hundreds"}) {
            Ref<SceneObject> digit = ui.UIObj(UITYPE::POPUP_LEVELUP)->FindChild(name);
            if (digit->IsActive()) shown[digit->LocalPosition().x] = digit->Get<Sprite>()->SpriteName().back();
        }
        std::string all;
        for (const auto& [x, digit] : shown) all += digit;
        EXPECT_EQ(all, digits);
    }
    EXPECT_TRUE(bench.StepUntil([&] { return !ui.Loaded(UITYPE::POPUP_LEVELUP); }, 5));
}

TEST_F(PopupTest, TheExitQuestionIsAnsweredThoughTouchesAreOff) {
    // Keeps touches off for as long as it lives, here to the end of the test. The exit question
    // has to take its answer all the same, and touches must still be off afterwards.
    Busy noTouch = Busy::NoTouch();
    ui.Popup_Exit();
    bench.Step();
    EXPECT_TRUE(ui.IsPopupOpen());
    bench.Touch("Popup_Exit/No");
    bench.Step();
    EXPECT_FALSE(ui.IsPopupOpen());
    EXPECT_FALSE(TouchCtrl::IsOpen());
    // The board game only hides it.
    SetPlayedMode(GAMEMODE::QUIZ_YUT_GOLD);
    // The second round proves that the hidden question can be shown again. In between, another
    // popup has to count as open and close by itself while the question stays loaded.
    for (int i = 0; i < 2; ++i) {
        ui.Popup_Exit();
        bench.Step();
        EXPECT_TRUE(ui.IsPopupOpen());
        EventHub::ClosePopup();  // the back key
        EXPECT_TRUE(ui.Loaded(UITYPE::EXIT));
        EXPECT_FALSE(ui.IsPopupOpen());
        ui.Popup_OK("meanwhile");
        EXPECT_TRUE(ui.IsPopupOpen());
        EventHub::ClosePopup();
        EXPECT_FALSE(ui.IsPopupOpen());
    }
}

// Full-size menus are drawn on the upper layer.
TEST_F(PopupTest, APopupShowsAboveTheMenuThatIsOpen) {
    // Creates the popup before the menu opens, so that the one shown later is a reused object
    // which has to change its layer.
    ui.Popup_OK("below");
    ui.PopupClose(UITYPE::POPUP_OK);
    SceneObject& menu = *Templates::Create("parts/shade", Scene::Find("UpperUI Root"));
    menu.SetLayerDeep(Layers::Index("UpperUI"));
    ui.SetState(MenuState::FAM);
    ui.Popup_OK("above", 0, 150, Tell("closed"));
    // The shade lies on the upper layer, so the touch reaches the button only if the popup is
    // above it.
    bench.Touch("Popup_Ok/Close");
    EXPECT_EQ(told, std::vector<std::string>{"closed"});
    ui.PopupUI(UITYPE::POPUP_LEVELUP);
    ASSERT_TRUE(world.WaitFor(UITYPE::POPUP_LEVELUP));
    EXPECT_EQ(bench.Find("POPUP_LEVELUP/Units").Layer(), Layers::Index("UpperUI"));
}

TEST_F(PopupTest, ANewSceneStartsWithoutPopups) {
    ui.Popup_YesOrNo("old?", TellAnswer());
    ui.PopupUI(UITYPE::POPUP_LEVELUP);
    ASSERT_TRUE(world.WaitFor(UITYPE::POPUP_LEVELUP));
    ui.AllPopupClose();
    EXPECT_FALSE(ui.IsPopupOpen());
    // The level popup is unloaded altogether, while the question is only hidden and stays ready
    // for use.
    EXPECT_FALSE(ui.Loaded(UITYPE::POPUP_LEVELUP));
    EXPECT_TRUE(ui.Loaded(UITYPE::POPUP_YESORNO));
}
