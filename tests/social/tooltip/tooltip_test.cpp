/*
 * Opens the tooltip from a chat line, from a row of the room or by name, and checks which actions
 * it offers and where they lead. Comes waits for the finished tooltip, TouchAction builds on it,
 * and Possible reads the usable actions. Which ones these are depends on the place and on the
 * relation of the two players, so the tests change one of these and open the tooltip again to
 * compare. The last test covers a player who is unknown and a server that does not answer.
 */
#include "social/tooltip/user_tooltip_popup.h"

#include "app/scene_manager.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "events/event_hub.h"
#include "net/request/net_loading.h"
#include "platform/ui/input_field.h"
#include "platform/ui/touch_box.h"
#include "room/emotes/picker/emotion_ui.h"
#include "server/rooms/computer_players.h"
#include "server/social/friends.h"
#include "server/social/pen_pals.h"
#include "social/chat/full_chat_window.h"
#include "support/room_world.h"

namespace {

// Ends with a slash, so the name of an action can be added as it is.
constexpr const char* WINDOW = "POPUP_USERTOOLTIP/Window/";

// Both conditions are needed: the buttons have to be in view and the request for the player has to
// be over. It is false if that does not happen in time.
bool Comes(Bench& bench) {
    return bench.StepUntil([&] { return bench.Shows(std::string(WINDOW) + "Profile") && !NetLoading::m_isNowLoading; });
}

// The action is given as the message of the assertion, since a test calls this several times and
// the failed step would otherwise be hard to tell.
void TouchAction(Bench& bench, const std::string& action) {
    ASSERT_TRUE(Comes(bench)) << action;
    bench.Touch(WINDOW + action);
}

// Those that can be used, in the order of the window.
std::vector<std::string> Possible(Bench& bench) {
    std::vector<std::string> actions;
    for (const char* action :
         {"Profile", "Whisper", "Letter", "Together", "Emotion", "Trade", "Pet", "Block", "Friend"}) {
        std::string path = std::string(WINDOW) + action;
        // A button that is shown but disabled is not counted. The result keeps the order of the
        // list above, so tests can compare it with a plain list.
        if (bench.Shows(path) && bench.Get<TouchBox>(path).IsEnabled()) actions.push_back(action);
    }
    return actions;
}
using Actions = std::vector<std::string>;

TEST(Tooltip, ANameInTheChatLeadsToItsPlayer) {
    LobbyWorld world;
    Bench& bench = world.bench;
    GameAccount& marigold = Local::PenPal(world.servers, 0);
    // A reference to the server's own record, so the checks below see each change without asking
    // again.
    const Local::Relations& relations = world.Own<Local::Relations>();
    EventHub::Chat("Marigold", "Who dances with me?", ChatType::General);
    bench.Step(2);
    // The place found is that of the whole text, and the offset leads from there to the name
    // within it. It depends on the size and layout of the chat.
    bench.Touch(bench.PlaceOf("Chat/Lines/Text") + glm::vec2(-150, -21));
    ASSERT_TRUE(Comes(bench));
    bench.Look("social/tooltip/lobby");
    // In the lobby there is no Emotion, Trade or Pet.
    EXPECT_EQ(Possible(bench), (Actions{"Profile", "Whisper", "Letter", "Together", "Block", "Friend"}));
    TouchAction(bench, "Whisper");
    EXPECT_TRUE(FullChatWindow::Inst()->IsOpen());
    EXPECT_EQ(FullChatWindow::Inst()->GetTargetUserName(), "Marigold");
    bench.PressKey(Key::Escape);

    UserTooltipPopup::Open("Marigold");
    TouchAction(bench, "Letter");
    EXPECT_EQ(bench.Get<InputField>("MAIL_POPUP/Writing/Receiver").Value(), "Marigold");
    bench.PressKey(Key::Escape);

    UserTooltipPopup::Open("Marigold");
    TouchAction(bench, "Friend");
    EXPECT_TRUE(world.Shows("Marigold is now on your friends list.", 2));
    EXPECT_EQ(relations.friends, std::vector{marigold.uid});
    // Changed while the tooltip is closed, so the next opening has to fetch the new state.
    world.servers.Get<Local::Friends>().SetOnline(marigold, false);
    UserTooltipPopup::Open("Marigold");
    ASSERT_TRUE(Comes(bench));
    // Marigold is a friend by now and offline, so neither Friend nor Together is offered.
    EXPECT_EQ(Possible(bench), (Actions{"Profile", "Whisper", "Letter", "Block"}));
    TouchAction(bench, "Block");
    EXPECT_TRUE(bench.StepUntil([&] { return !bench.Shows("POPUP_USERTOOLTIP"); }));
    EXPECT_EQ(relations.blocks, std::vector{marigold.uid});
    // Blocking also ends the friendship.
    EXPECT_TRUE(relations.friends.empty());

    UserTooltipPopup::Open("Marigold");
    ASSERT_TRUE(Comes(bench));
    // Friend has come back and Block has gone. Together is offered again too, now that Marigold is
    // no longer a friend, although still set offline.
    EXPECT_EQ(Possible(bench), (Actions{"Profile", "Whisper", "Letter", "Together", "Friend"}));
    // For the player's own account nothing but the profile makes sense, and the uid is passed
    // along with the name.
    UserTooltipPopup::Open("Luna", world.Account().uid);
    bench.Step(2);
    EXPECT_EQ(Possible(bench), Actions{"Profile"});
}

TEST(Tooltip, LeadsIntoARoomWhereItCanDoMore) {
    LobbyWorld world;
    Bench& bench = world.bench;
    Local::Room& room = world.servers.Get<Local::ComputerPlayers>().OpenRoom(1, {}, 1);
    const std::string master = room.members.front().account.name;
    UserTooltipPopup::Open(master);
    TouchAction(bench, "Together");
    ASSERT_TRUE(bench.StepUntil(
        [] { return SceneManager::NowScene() == SCENE::WAITINGROOM && !SceneManager::Inst()->Loading(); }, 60));
    bench.StepSeconds(2);

    world.Touch("Row0/Background");
    ASSERT_TRUE(Comes(bench));
    bench.Look("social/tooltip/room");
    // Sharing a room adds Emotion and Trade to what the lobby offered.
    EXPECT_EQ(Possible(bench),
              (Actions{"Profile", "Whisper", "Letter", "Together", "Emotion", "Trade", "Block", "Friend"}));
    TouchAction(bench, "Profile");
    EXPECT_TRUE(bench.StepUntil([] { return UIManager::Inst()->State() == MenuState::CHACRATER_INFO; }));
    bench.StepSeconds(1);
    bench.PressKey(Key::Escape);
    // The card has to be gone before the next touch, or it would lie over the room's buttons.
    EXPECT_TRUE(bench.StepUntil([] { return UIManager::Inst()->State() == MenuState::NONE; }));
    bench.StepSeconds(1);
    world.Touch("Friends");
    EXPECT_TRUE(world.Shows("Add a friend", 2));
    bench.Look("social/friends/room", {"Drawer/Chat"});  // half of the chat lies below the window
    bench.PressKey(Key::Escape);
    bench.StepSeconds(1);

    world.Touch("Row0/Background");
    TouchAction(bench, "Trade");
    EXPECT_TRUE(world.Shows(TextManager::GetText(TextEnum::Trade_Msg_SellLevelLimit), 2));
    bench.StepSeconds(4);  // the message lies over the buttons
    // The refused trade has left the tooltip open, so it is not opened again. The emotion window,
    // in contrast, takes its place.
    TouchAction(bench, "Emotion");
    EXPECT_TRUE(bench.StepUntil([] { return EmotionUI::Loaded() && EmotionUI::Loaded()->IsOpen(); }));
    EXPECT_FALSE(bench.Shows("POPUP_USERTOOLTIP"));
}

TEST(Tooltip, APlayerThatCannotBeFoundEndsIt) {
    LobbyWorld world;
    UserTooltipPopup::Open("Nobody");
    EXPECT_TRUE(world.Shows(TextManager::GetText(TextEnum::Popup_ReqUID_Error), 2));
    EXPECT_FALSE(world.bench.Shows("POPUP_USERTOOLTIP"));
    EXPECT_FALSE(NetLoading::m_isNowLoading);

    // Replaces the server's answer to message 352 by one that does nothing, so the request stays
    // open.
    world.servers.Game.On(352, [](ServerSession&, BodyReader) {});
    UserTooltipPopup::Open("Marigold");
    world.bench.StepSeconds(5);
    // After 5 seconds the game still waits, and after 11 it has given up: the time limit has to
    // lie between the two.
    EXPECT_TRUE(NetLoading::m_isNowLoading);
    world.bench.Touch(world.bench.PlaceOf("MailButton"));  // whatever opened now would lie below the tooltip
    EXPECT_EQ(UIManager::Inst()->State(), MenuState::NONE);
    world.bench.StepSeconds(6);
    EXPECT_FALSE(NetLoading::m_isNowLoading);
    EXPECT_FALSE(UIManager::Inst()->Loaded(UITYPE::POPUP_USERTOOLTIP));
    // Giving up has to be told to the player and not just end the waiting.
    EXPECT_TRUE(UIManager::Inst()->IsShowing(UITYPE::POPUP_OK));
}

}  // namespace
