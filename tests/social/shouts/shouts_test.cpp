/*
 * Sends and receives shouts in the lobby and in rooms, and checks both sides: the items on the
 * server and the banner, chat and windows on the screen. Owning stocks the items before the world
 * starts, OpenWindow and Write lead to a text ready to be sent, and Has tells whether the item is
 * still there. Shouts of others are put straight into ChatChannels, so those tests need no window.
 * Tests with several messages let time pass between them, since a message or banner stays in view
 * for a while.
 */
#include "app/scene_manager.h"
#include "app/server.h"
#include "avatar/model/player_info.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "events/event_hub.h"
#include "platform/device/settings.h"
#include "platform/ui/button.h"
#include "platform/ui/input_field.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "platform/ui/ui_input.h"
#include "room/menu/menu_bar_waitingroom.h"
#include "room/menu/waiting_room_short_cut.h"
#include "server/items/belongings.h"
#include "server/rooms/computer_players.h"
#include "server/social/chat_channels.h"
#include "server/social/pen_pals.h"
#include "social/chat/chatting_manager.h"
#include "social/tooltip/user_tooltip_popup.h"
#include "support/room_world.h"

using Local::ChatChannels;

namespace {

// The items that are spent: ToServer takes a TO_ALL and ToChannel takes a TO_OWN.
constexpr uint32_t TO_ALL = 20, TO_OWN = 21;

// The counts are captured by value, because the lambda runs after this function has returned. A
// count of 0 stows nothing at all, so Has is false for that item.
LobbyWorld::Options Owning(uint32_t toAll, uint32_t toOwn) {
    return {.prepare = [=](LobbyWorld& world) {
        if (toAll) world.Own<Local::Belongings>().Stow(Local::ThingKind::GENERAL, TO_ALL, toAll);
        if (toOwn) world.Own<Local::Belongings>().Stow(Local::ThingKind::GENERAL, TO_OWN, toOwn);
    }};
}

// Signs the player in first, because a guest's shout is refused. The steps at the end give the
// window time to set itself up before a test fills it.
void OpenWindow(LobbyWorld& world) {
    PlayerInfo::Inst()->m_LoginType = LOGIN_TYPE::GOOGLE;
    world.Touch("CHAT_WINDOW/Chat/Shout");
    ASSERT_TRUE(world.Shows("SHOUT_WINDOW"));
    world.bench.Step(3);
}

// Puts the text into the field directly, without focus or keys, and replaces what was there.
void Write(LobbyWorld& world, const std::string& text) {
    world.bench.Get<InputField>("Preview/Text").SetValue(text);
}

// Find's result serves as a truth value. An item whose last piece was spent is gone from the
// belongings, so this turns false after one shout with a single piece.
bool Has(LobbyWorld& world, uint32_t item) {
    return world.Own<Local::Belongings>().Find(Local::ThingKind::GENERAL, item);
}

TEST(Shouts, BothKindsAreWrittenSpentAndHeard) {
    LobbyWorld world(Owning(2, 1));
    Bench& bench = world.bench;
    OpenWindow(world);
    world.Touch("Window/Headline");
    bench.Look("social/shouts/headlines");
    world.Touch("Proposal");
    world.Touch("Window/Color");
    bench.Look("social/shouts/colors");
    world.Touch("Colors/Yellow");
    // The brackets are part of the test, since labels read them as markup.
    Write(world, "Marry me, [Jasper]!");
    bench.Look("social/shouts/window");
    world.Touch("ToServer/Button");
    ASSERT_TRUE(world.Shows("SHOUT_POPUP/Edge/Banner", 2));
    // The opening bracket of the player's text comes back as its full-width twin, so the text
    // cannot begin a tag of its own. The closing one may stay. The only real tags are the chosen
    // colour in front and the [-] that ends it.
    EXPECT_EQ(bench.Get<Label>("Banner/Text").Text(), "[ffd34c]Marry me, ［Jasper]![-]");
    EXPECT_EQ(bench.Get<Sprite>("Banner/Headline").SpriteName(), "shout_instant_10propose");
    EXPECT_FALSE(bench.Get<Button>("Banner/Together").IsInteractive()) << "it is the player's own";
    bench.StepSeconds(0.6);
    bench.Look("social/shouts/own_banner");
    EXPECT_FALSE(UIManager::Inst()->Loaded(UITYPE::SHOUT_WINDOW));
    // Two were owned and one was spent.
    EXPECT_EQ(world.Own<Local::Belongings>().Find(Local::ThingKind::GENERAL, TO_ALL)->count, 1u);

    OpenWindow(world);
    EXPECT_EQ(bench.Get<Label>("Headline/Text").Text(), "Proposal") << "the last choice is kept";
    Write(world, "Anybody on this server?");
    world.Touch("ToChannel/Button");
    // The player had a single piece, so the wait ends when the server has taken the whole entry
    // away.
    EXPECT_TRUE(bench.StepUntil([&] { return !Has(world, TO_OWN); }));
    bench.Step(2);
    // The line in the history has more in front of the text, so only its end is compared,
    // including the tag that closes the colour.
    EXPECT_TRUE(ChattingManager::Inst()->GetHistory(ChatType::General)->back().ends_with("Anybody on this server?[-]"));
}

// Without an item the same button offers to buy one. After the purchase it has to change its
// picture and count while the window stays open.
TEST(Shouts, WhoHasNoneBuysThemOnTheSpot) {
    LobbyWorld world;
    OpenWindow(world);
    EXPECT_EQ(world.bench.Get<Button>("ToChannel/Button").NormalSprite(), "shout_btn_buying");
    world.bench.Look("social/shouts/without");
    world.Touch("ToChannel/Button");
    ASSERT_TRUE(world.Shows("BUYINGOPTION_COMMON"));
    world.bench.Look("social/shouts/buying");
    world.Touch("BUYINGOPTION_COMMON/Window/Buy");
    EXPECT_TRUE(world.bench.StepUntil([&] { return Has(world, TO_OWN); }));
    world.bench.StepSeconds(1);
    EXPECT_EQ(world.bench.Get<Label>("ToChannel/Button/Count/Text").Text(), "1");
    EXPECT_EQ(world.bench.Get<Button>("ToChannel/Button").NormalSprite(), "shout_btn_shoutout");
}

// One item is owned and has to survive all five refusals, and the text must stay in the field so
// that the player need not write it again.
TEST(Shouts, RefusalsKeepTheText) {
    LobbyWorld world(Owning(1, 0));
    Bench& bench = world.bench;
    OpenWindow(world);
    PlayerInfo& player = *PlayerInfo::Inst();
    struct Case {
        // The first brings about the reason for a refusal and the second takes it back, so that
        // the next case meets its own reason alone.
        std::function<void()> set, reset;
        const char* text;
        TextEnum told;
    };
    const Case cases[] = {{[&] { player.m_isBlockChatting = true; }, [&] { player.m_isBlockChatting = false; }, "Hi",
                           TextEnum::BlockChatting},
                          {[&] { player.m_LoginType = LOGIN_TYPE::GUEST; },
                           [&] { player.m_LoginType = LOGIN_TYPE::GOOGLE; }, "Hi", TextEnum::Shout_Error_Guest},
                          {[&] { player.m_isOnShout = false; }, [&] { player.m_isOnShout = true; }, "Hi",
                           TextEnum::Shout_Error_OptionOff},
                          {[] {}, [] {}, " \n", TextEnum::Shout_Error_NoneMsg},
                          {[&] { world.servers.Rules.refusals = 1; }, [] {}, "Hi", TextEnum::Shout_Error_Unknown}};
    for (const Case& one : cases) {
        one.set();
        Write(world, one.text);
        world.Touch("ToServer/Button");
        EXPECT_TRUE(world.Shows(TextManager::GetText(one.told), 2)) << EnumName(one.told);
        one.reset();
        EXPECT_EQ(bench.Get<InputField>("Preview/Text").Value(), one.text);
        // Without this pause the message of one case could still be in view when the next one
        // looks for its own.
        bench.StepSeconds(4);
    }
    EXPECT_TRUE(Has(world, TO_ALL));
}

// All three are sent at once and have to wait for each other. The checks come after about 1, 9 and
// 17 seconds, each while another banner is in view. The last sender is the host of an open room,
// so that joining has somewhere to lead.
TEST(Shouts, ThreeBannersFollowEachOtherAndOneLeadsToItsSender) {
    LobbyWorld world;
    Local::ComputerPlayers& computers = world.servers.Get<Local::ComputerPlayers>();
    Local::Room& room = computers.OpenRoom(1, {.name = "Disco"}, 1);
    GameAccount& host = room.members.front().account;
    ChatChannels& channels = world.servers.Get<ChatChannels>();
    for (const char* text : {"One", "Two"})
        channels.Broadcast(computers.Regular(GameAccount::MALE, 5), {ChatChannels::TO_ALL_SERVERS, 3, 1, text});
    channels.Broadcast(host, {ChatChannels::TO_ALL_SERVERS, 1, 5,
                              "Three: come into my room, there is a place for everybody who likes to dance"});
    // The bracket in the searched text is the end of the colour tag, so "]One" is found only where
    // the text begins right behind it.
    auto shows = [&](const char* start) {
        return world.bench.Get<Label>("Banner/Text").Text().find(start) != std::string::npos;
    };
    world.bench.StepSeconds(1);
    EXPECT_TRUE(shows("]One"));
    world.bench.StepSeconds(8);
    EXPECT_TRUE(shows("]Two"));
    world.bench.StepSeconds(8);
    EXPECT_TRUE(shows("]Three"));
    world.bench.Look("social/shouts/banner");
    // Asks what a touch on the banner's text would hit. Nothing at all is fine, and so is anything
    // that is not part of the banner; its button is the part that still has to work.
    SceneObject* below = UiInput::ObjectAt(world.bench.PlaceOf("Banner/Text")).object;
    EXPECT_FALSE(below && below->IsChildOf(world.bench.Find("Banner"))) << "it lets touches through";
    world.Touch("Banner/Together");
    EXPECT_TRUE(world.bench.StepUntil([&] { return Server::Inst()->m_RoomNum == int(room.number); }));
}

TEST(Shouts, InARoomATouchIsNotMeantForABannerThatSlidesIn) {
    RoomWorld world({.computers = 3});
    int room = Server::Inst()->m_RoomNum;
    world.servers.Get<ChatChannels>().Broadcast(
        world.servers.Get<Local::ComputerPlayers>().Regular(GameAccount::MALE, 9),
        {ChatChannels::TO_ALL_SERVERS, 1, 5, "My room has a free place, follow me!"});
    // Few enough steps that the banner is still sliding in. A touch at this moment was meant for
    // what lay there before, so it must neither change the room nor bring up a question.
    world.bench.Step(20);
    world.bench.Touch("Banner/Together");
    world.bench.StepSeconds(2);
    EXPECT_EQ(Server::Inst()->m_RoomNum, room);
    EXPECT_FALSE(UIManager::Inst()->IsAsking());
    world.bench.Look("social/shouts/in_room", {"runs into"});
}

TEST(Shouts, ADamagedChoiceGivesWayToTheFirst) {
    LobbyWorld world;
    // Written before the window opens, as the kept choices are read then. One value is too high
    // and the other negative, and both have to end at the first entry.
    Settings::SetInt("eHeadlineType", 99);
    Settings::SetInt("eTextColorType", -1);
    OpenWindow(world);
    EXPECT_EQ(world.bench.Get<Label>("Window/Headline/Text").Text(), "Join us");
    EXPECT_EQ(world.bench.Get<Sprite>("Window/Color/Tag").SpriteName(), "shout_filter_textcolor_tag01red");
}

// The photo button hides the interface, yet windows opened from the chat or a tooltip still have
// to appear and close. The order counts: the first part runs with the chat open and the last one
// without it.
TEST(Shouts, TheyCanBeWrittenWhileTheRoomsInterfaceIsHidden) {
    RoomWorld world;
    Bench& bench = world.bench;
    world.Touch("Photo");
    world.Touch("Chat Button");
    bench.StepSeconds(1);
    world.Touch("FULLCHAT_WINDOW/Landscape/Head/Shout");
    ASSERT_TRUE(world.Shows("SHOUT_WINDOW"));
    bench.Step(3);
    bench.Look("social/shouts/hidden_interface");
    world.Touch("SHOUT_WINDOW/Window/Close");
    bench.Step(3);
    EXPECT_FALSE(bench.Shows("SHOUT_WINDOW"));
    EXPECT_TRUE(Scene::FindFirst<WaitingRoomShortCut>()->m_isWindowOpened) << "the chat is still open";

    UserTooltipPopup::Open(Local::PenPal(world.servers, 0).name);
    bench.StepSeconds(1);
    world.Touch("POPUP_USERTOOLTIP/Window/Letter");
    bench.Step(3);
    world.Touch("MAIL_POPUP/Window/Close");
    EXPECT_FALSE(bench.Shows("MAIL_POPUP"));

    UserTooltipPopup::Open(Local::PenPal(world.servers, 0).name);
    bench.StepSeconds(1);
    world.Touch("POPUP_USERTOOLTIP/Window/Profile");
    bench.StepSeconds(3);
    world.Touch("CHARACTERINFO/Slide/Tabs/Close");
    // Opening the profile card has ended the hidden state, which is why Photo is touched again
    // below.
    EXPECT_FALSE(MenuBar_Waitingroom::IsUIHidden()) << "a card is no part of a picture";

    world.Touch("Photo");
    UserTooltipPopup::Open(Local::PenPal(world.servers, 0).name);
    bench.StepSeconds(1);
    world.Touch("POPUP_USERTOOLTIP/Window/Profile");
    EXPECT_TRUE(bench.StepUntil([] { return !MenuBar_Waitingroom::IsUIHidden(); })) << "nor without the chat";
}

TEST(Shouts, UprightTheWindowStandsOverGameAndChat) {
    RoomWorld world;
    world.Touch("Write");
    world.Touch("Rotate");
    world.bench.Turn(false);
    world.bench.Step(3);
    // The button is looked for in the upright form of the chat, so the chat has to be opened and
    // the device turned before.
    world.Touch("Portrait/Head/Shout");
    world.bench.StepSeconds(1);
    world.bench.Look("social/shouts/upright");
}

TEST(Shouts, ASongThatStartsLeavesNoWindowBehind) {
    // Not the master, so the song is started from the server's side while the player still has the
    // window open.
    RoomWorld world({.computers = 1, .isMaster = false});
    world.Touch("Chat/Shout");
    ASSERT_TRUE(world.Shows("SHOUT_WINDOW"));
    world.Room().Start();
    EXPECT_TRUE(
        world.bench.StepUntil([] { return SceneManager::InGameMode() && !SceneManager::Inst()->Loading(); }, 60));
    EXPECT_FALSE(UIManager::Inst()->Loaded(UITYPE::SHOUT_WINDOW));
    EXPECT_FALSE(world.bench.Shows("SHOUT_POPUP/Edge/Banner"));
}

TEST(Shouts, GamesTakeTheBannerAway) {
    LobbyWorld world;
    GameAccount& sender = world.servers.Get<Local::ComputerPlayers>().Regular(GameAccount::MALE, 0);
    // Sends a shout and tells whether a banner is in view shortly after. A banner that was already
    // there counts as well.
    auto shout = [&] {
        world.servers.Get<ChatChannels>().Broadcast(sender, {ChatChannels::TO_ALL_SERVERS, 0, 0, "Hello"});
        world.bench.Step(3);
        return world.bench.Shows("SHOUT_POPUP/Edge/Banner");
    };
    EXPECT_TRUE(shout());
    EventHub::HideShoutPopup();
    // Covers two things: the banner in view has to go, and the new shout must not bring up another
    // until they are allowed again.
    EXPECT_FALSE(shout());
    EventHub::ShowShoutPopup();
    EXPECT_TRUE(shout());
}

}  // namespace
