/*
 * Walks through the chat in rooms, the lobby, the shop and before a song, and checks what is
 * shown, kept, refused or given back. Tests write either as a player does, through Say, or by
 * raising chat events as if others had spoken. They then compare the histories of ChattingManager
 * with the marked-up text of the lists. A line the server doesn't confirm returns to the input
 * field after a while, and many tests step 16 seconds for that. Two tests put a phone's keyboard
 * in place and must take it away again. The last test checks the formats alone, without any world.
 */
#include <gmock/gmock.h>

#include "app/scene_manager.h"
#include "avatar/model/player_info.h"
#include "core/rules/custom_function_ui.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "core/waiting/waits.h"
#include "events/event_hub.h"
#include "platform/device/device.h"
#include "platform/device/settings.h"
#include "platform/device/text.h"
#include "platform/program/on_screen.h"
#include "platform/ui/input_field.h"
#include "platform/ui/label.h"
#include "platform/ui/panel.h"
#include "requests/rooms/net_component_chatting.h"
#include "requests/social/net_component_chat_channels.h"
#include "server/items/belongings.h"
#include "server/social/chat_channels.h"
#include "server/social/fam_office.h"
#include "server/social/friends.h"
#include "server/social/pen_pals.h"
#include "social/chat/chat_lines.h"
#include "social/chat/chatting_manager.h"
#include "social/chat/full_chat_window.h"
#include "social/contacts/connections_wrap.h"
#include "social/fam/fam_world.h"
#include "support/song_world.h"

using testing::EndsWith;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;
using testing::SizeIs;

namespace {

// The whole list is one label, so the result holds all rows, parted by line breaks and with their
// tags.
std::string RowsOf(Bench& bench, const std::string& list) {
    return bench.Get<Label>(list + "/Text").Text();
}

// Refers to the living history, so a later look at the same reference shows the lines that came
// since.
const std::vector<std::string>& History(ChatType type) {
    return *ChattingManager::Inst()->GetHistory(type);
}

// Types into whatever has the focus, so a field has to be chosen first. The three frames let the
// line go out and come back.
void Say(Bench& bench, const std::string& text) {
    bench.Type(text);
    bench.PressKey(Key::Return);
    bench.Step(3);
}

// A phone's keyboard that is 300 pixels high.
struct TallKeyboard : SoftKeyboard {
    // Keeps the session it returns, so a test can write into it as the phone would. A second
    // opening starts a new one.
    std::shared_ptr<KeyboardSession> Open(const KeyboardRequest&) override {
        return session = std::make_shared<KeyboardSession>();
    }
    bool Exists() const override { return true; }
    // Before the first opening there is no session, and that counts as closed. Close has no such
    // test and needs an opening first.
    bool IsOpen() const override { return session && session->isActive; }
    int Height() const override { return 300; }
    void Close() override { session->isActive = false; }
    std::shared_ptr<KeyboardSession> session;
};

TEST(ChatWalk, ALineGoesToTheRoomAndAFourthRepeatDoesNot) {
    RoomWorld world({.computers = 1});
    Bench& bench = world.bench;
    // Somebody else's line with tags in it. Below, its first bracket has become the wide one, so
    // the line can't colour the list.
    world.Room().Say(world.Computer(0), "[ff0000]#@BC#@ hello");
    world.Touch("Write");
    // Without their blanks all four are "ab", so the last one is the fourth of its kind and is
    // refused. The history then holds four lines: the computer player's and three of these, the
    // first of them at index 1.
    for (const char* text : {"a b", "ab", " ab", "a b "}) Say(bench, text);
    EXPECT_TRUE(world.Shows("You just said that.", 1));
    ASSERT_EQ(History(ChatType::General).size(), 4u);
    EXPECT_EQ(History(ChatType::General)[1], "#@Bold#@[0950b2][url=Luna][Luna］[/url][-]: a b");
    EXPECT_THAT(RowsOf(bench, "Landscape/Lists/GeneralChat"), HasSubstr(": ［ff0000]#@BC#@ hello\n[c][b][0950b2]"));

    // Goes through although only the size of the letters differs, so the comparison heeds that.
    Say(bench, "AB");
    // First lets the notice go, since the back key would close that instead of the window.
    bench.StepSeconds(4);
    bench.PressKey(Key::Escape);
    EXPECT_FALSE(FullChatWindow::Inst()->IsOpen());
    EXPECT_THAT(RowsOf(bench, "Chat/Lines"), EndsWith(": AB[/b]"));
    bench.Look("social/chat/room");
}

TEST(ChatWalk, ALineThatGetsLostComesBack) {
    RoomWorld world;
    Bench& bench = world.bench;
    auto written = [&] { return bench.Get<InputField>("Landscape/InputBar/InputBase/Message").Value(); };
    world.Touch("Write");
    world.servers.Game.Misbehave(Trouble::Silent);
    // The field is emptied at once, before anybody knows that the line is lost.
    Say(bench, "hello");
    EXPECT_EQ(written(), "");
    bench.Type("anybody?");
    // Long enough for the line to be given up. What has been typed meanwhile stays, and the lost
    // line waits.
    bench.StepSeconds(16);
    EXPECT_EQ(written(), "anybody?");
    world.servers.Game.Misbehave(Trouble::None);
    world.Touch("InputBar/Send");
    EXPECT_EQ(written(), "hello") << "it waits for an empty field";
    // Now the server answers, so nothing may come back after the same time, and both lines stand
    // in the history once.
    world.Touch("InputBar/Send");
    bench.StepSeconds(16);
    EXPECT_EQ(written(), "");
    EXPECT_THAT(History(ChatType::General), SizeIs(2));

    world.Touch("InputBase/Message");
    world.servers.Game.Misbehave(Trouble::Silent);
    Say(bench, "are you there?");
    // Here the line is given up while the window is closed, and the window then opens for a
    // whisper. The line has to wait for its own tab.
    FullChatWindow::Inst()->CloseFullChatWindow();
    bench.StepSeconds(16);
    FullChatWindow::Inst()->OpenFullChatWindow("Marigold");
    world.Touch("GeneralTab");
    EXPECT_EQ(written(), "are you there?") << "also when a whisper comes between";
    world.Touch("InputBar/Send");
    world.Touch("InputBase/Message");
    Say(bench, "hello?");
    // Two lines are on their way when the connection breaks. The server must behave again before
    // the reconnection, or that would go unanswered too.
    world.servers.Game.DropAll();
    world.servers.Game.Misbehave(Trouble::None);
    world.Touch("Lost/Reconnect");
    bench.StepUntil([] { return SceneManager::Inst()->Loading(); });
    world.GoToLobby();
    world.Touch("Chat/Write");
    bench.Step(30);
    EXPECT_EQ(written(), "are you there?") << "after the reconnection too";
    EXPECT_THAT(History(ChatType::General), IsEmpty()) << "but not what was said before";
    world.Touch("InputBar/Send");
    EXPECT_EQ(written(), "hello?") << "one after the other";
}

TEST(ChatWalk, OnlyTheUnheardLineComesBackAndJoinsNoOther) {
    RoomWorld world;
    Bench& bench = world.bench;
    world.Touch("Write");
    world.servers.Game.Misbehave(Trouble::Silent);
    Say(bench, "hello");
    Say(bench, "anybody?");
    // Stands in for the server's echo of the first line. It has the player's own name and the same
    // text, so that line counts as heard and only the second returns.
    EventHub::Chat(PlayerInfo::Inst()->m_Nickname, "hello", ChatType::General);
    bench.StepSeconds(16);
    InputField& field = bench.Get<InputField>("Landscape/InputBar/InputBase/Message");
    EXPECT_EQ(field.Value(), "anybody?");
    // Typing replaces a line that has come back. Otherwise the field would now hold "anybody?bye".
    bench.Type("bye");
    EXPECT_EQ(field.Value(), "bye");

    world.Touch("InputBar/Send");
    // The same once more, but with the loss noticed while the window is closed. The field is still
    // the same object when it opens again.
    FullChatWindow::Inst()->CloseFullChatWindow();
    bench.StepSeconds(16);
    world.Touch("Write");
    EXPECT_EQ(field.Value(), "bye");
    bench.SavePicture("screens/social/chat/lost_line");
    bench.Type("good night");
    EXPECT_EQ(field.Value(), "good night") << "also when it has waited for the window";
}

TEST(ChatWalk, WhatWasMeantForSomeIsNotOfferedToOthers) {
    FamWorld world(1);
    Bench& bench = world.bench;
    auto written = [&](const char* field) { return bench.Get<InputField>(field).Value(); };
    world.Touch("Write");
    world.Touch("FamTab");
    world.Touch("InputBase/Message");
    world.servers.Game.Misbehave(Trouble::Silent);
    Say(bench, "only for the fam");
    world.servers.Game.Misbehave(Trouble::None);
    // Leaves the tab before the loss is noticed. The general field has to stay empty, and the line
    // appears only back with the fam.
    world.Touch("GeneralTab");
    bench.StepSeconds(16);
    EXPECT_EQ(written("InputBase/Message"), "");
    world.Touch("FamTab");
    EXPECT_EQ(written("InputBase/Message"), "only for the fam");

    // The channels allow different lengths. Changing the tab shortens what is shown but not what
    // is kept, so the full line is there on the way back.
    std::string longLine(LONGEST_CHANNEL_LINE, 'x');
    bench.Get<InputField>("InputBase/Message").SetValue(longLine);
    world.Touch("GeneralTab");
    EXPECT_LT(written("InputBase/Message").size(), longLine.size()) << "the room hears no longer ones";
    world.Touch("FamTab");
    EXPECT_EQ(written("InputBase/Message"), longLine);

    FullChatWindow& window = *FullChatWindow::Inst();
    using Chat = FullChatWindow;
    // Three ways to leave a half-written whisper. After each one the window opens for somebody
    // else, who must not find the words meant for the first.
    for (void (Chat::*goOn)() : {&Chat::WhisperTap, &Chat::GeneralTap, &Chat::CloseFullChatWindow}) {
        window.OpenFullChatWindow("Marigold");
        bench.Get<InputField>("WhisperBase/WhisperText").SetValue("only for you");
        (window.*goOn)();
        window.OpenFullChatWindow("Jasper");
        EXPECT_EQ(written("WhisperBase/WhisperText"), "");
    }
}

TEST(ChatWalk, WhatIsRefusedAndWhatIsACommand) {
    RoomWorld world;
    world.Touch("Write");
    InputField& field = world.bench.Get<InputField>("InputBase/Message");
    // What is typed, what the player is told, and what is left in the field afterwards. An empty
    // line stays where it was, while a command is used up even if it fails. Both / and # begin
    // one.
    struct Case {
        const char *typed, *told, *left;
    };
    for (Case c :
         {Case{"  ", "Write something first.", "  "}, Case{"/trade Luna", "You can't trade with yourself.", ""},
          Case{"#trade Nobody", "There is no player with this name.", ""}}) {
        field.SetValue(c.typed);
        world.Touch("Send");
        EXPECT_TRUE(world.Shows(c.told, 2)) << c.typed;
        EXPECT_EQ(field.Value(), c.left);
        world.bench.StepSeconds(4);
    }
    // A slash alone is no command and is said like any line. It remains the only one in the
    // history, as the refused line and the coupon command below add nothing.
    field.SetValue("/");
    world.Touch("Send");
    world.bench.Step(3);
    ASSERT_EQ(History(ChatType::General).size(), 1u);

    world.Touch("FamTab");
    field.SetValue("anybody?");
    world.Touch("Send");
    EXPECT_TRUE(world.Shows("You aren't in a fam.", 2));
    world.bench.StepSeconds(4);
    world.Touch("GeneralTab");
    field.SetValue("#coupon");
    world.Touch("Send");
    EXPECT_FALSE(FullChatWindow::Inst()->IsOpen());
    EXPECT_EQ(History(ChatType::General).size(), 1u);
}

TEST(ChatWalk, AWhisperIsAnsweredAndItsRecipientKept) {
    LobbyWorld world;
    Bench& bench = world.bench;
    GameAccount& pal = Local::PenPal(world.servers, 0);
    // A shout from the same player. It may not get into the whispers, whose first line has to be
    // the one written below.
    world.servers.Get<Local::ChatChannels>().Broadcast(pal, {.headline = 3, .color = 0, .text = "Dance with me!"});
    world.Touch("Write");
    world.Touch("WhisperTab");
    ChattingManager::Inst()->InputChatting("Well played!");  // as a macro does
    // There is no recipient yet, so the line is held back and a name is asked for. The next text
    // goes into the name's field; the blank at its end is dropped, and then the line leaves by
    // itself.
    Say(bench, "psst");
    EXPECT_TRUE(world.Shows("Enter a name."));
    Say(bench, "Marigold ");  // as a phone's keyboard suggests it
    // Each whisper makes two lines, one's own and the answer: two now, four after the next.
    ASSERT_TRUE(bench.StepUntil([] { return History(ChatType::Whisper).size() == 2; }));
    EXPECT_THAT(History(ChatType::Whisper)[0], EndsWith("psst")) << "it needn't be written again";
    // Only 200 of the 250 letters are sent, as the third line shows.
    Say(bench, std::string(250, 'x'));
    ASSERT_TRUE(bench.StepUntil([] { return History(ChatType::Whisper).size() == 4; }));
    EXPECT_EQ(History(ChatType::Whisper)[2],
              "#@Bold#@#@BC#@[95ff00][url=Marigold][Marigold］[/url] ← you: " + std::string(200, 'x'));
    // A long line is broken into several rows, and each has to carry the colour itself.
    for (const std::string& row : Text::Split(RowsOf(bench, "Landscape/Lists/WhisperChat"), '\n'))
        EXPECT_THAT(row, HasSubstr("[95ff00]"));
    bench.Look("social/chat/whisper");

    world.Touch("GeneralTab");
    EventHub::Chat("Jasper", "Who is up for a song?", ChatType::General);
    EventHub::Chat("Jasper", "Fam meeting at eight", ChatType::Fam);
    EventHub::LoginFriend("Marigold", true);
    bench.Look("social/chat/window");
    world.Touch("Landscape/Head/Close");
    bench.Look("social/chat/lobby");
    EXPECT_EQ(FullChatWindow::Inst()->GetTargetUserName(), "Marigold");
    // The name stands there once, although two whispers went to it.
    EXPECT_EQ(PlayerInfo::Inst()->GetLastConnectUserList(), std::vector<std::string>{"Marigold"});
}

TEST(ChatWalk, ABlockedPlayerIsHeardOnlyWhenShouting) {
    LobbyWorld world({.prepare = [](LobbyWorld& world) {
        // Blocked before the lobby starts, so the client knows it from the beginning.
        world.Own<Local::Relations>().blocks = {Local::PenPal(world.servers, 1).uid};
    }});
    auto& channels = world.servers.Get<Local::ChatChannels>();
    GameAccount& jasper = Local::PenPal(world.servers, 1);
    channels.Whisper(jasper, world.Account(), "psst");
    // The block has to hold whether the name comes in capitals or in small letters, with the
    // number of the account or without it. Four messages go out by four ways, and only the shout
    // may be left in the history.
    world.servers.Tell(world.Account(), 392, BodyWriter().Text("JASPER", 60).CountedText("fam"));
    world.servers.Tell(world.Account(), 334, BodyWriter().U32(jasper.uid).Text("jasper", 60).CountedText("all"));
    channels.Broadcast(jasper, {.headline = 3, .color = 4, .text = "hey"});
    world.bench.Step(3);
    EXPECT_EQ(History(ChatType::General),
              std::vector<std::string>{"#@BC#@[8845e5]<Cheer>[url=Jasper][Jasper］[/url]: hey[-]"});
}

TEST(ChatWalk, UprightTheSelectorChoosesTheChannel) {
    RoomWorld world;
    Bench& bench = world.bench;
    world.Touch("Write");
    Say(bench, "Hello, upright!");
    world.Touch("Rotate");
    // The touch asks for the other direction; this plays the phone being turned. Later the same
    // two steps lead back.
    bench.Turn(false);
    bench.Step(3);
    EXPECT_THAT(RowsOf(bench, "Portrait/Lists/GeneralChat"), HasSubstr("Hello, upright!"));
    // 720 x 1280 pixels are 2275.6 units high, of which the game has 720 and the two rows 296.
    EXPECT_EQ(bench.Get<Label>("Portrait/Lists/GeneralChat/Text").Height(), 1259);
    bench.Look("social/chat/upright", {"SpeechBalloon"});  // the room is small there, and the list says it again
    world.Touch("Portrait/InputBar/Channel");
    bench.StepSeconds(0.3);
    // The list has to open beside its button, not where it would be when the phone lies flat.
    EXPECT_LT(glm::distance(bench.PlaceOf("Drop-down List/3"), bench.PlaceOf("Portrait/InputBar/Channel")), 90);
    world.Touch("Whisper");
    EXPECT_EQ(FullChatWindow::Inst()->GetCurrentChatType(), ChatType::Whisper);

    UIManager::Inst()->Popup_Message("A message can be read upright too.");
    bench.Look("social/chat/upright_message", {"SpeechBalloon"});
    UIManager::Inst()->Popup_YesOrNo("Can a question?");
    bench.Look("social/chat/upright_question", {"SpeechBalloon"});
    world.Touch("Popup_YesOrNo/No");
    bench.Step(3);

    world.Touch("Portrait/Head/Rotate");
    bench.Turn(true);
    EXPECT_TRUE(world.Shows("Landscape/Head/Close", 1));
}

TEST(ChatWalk, TheListsMakeRoomForAKeyboard) {
    LobbyWorld world;
    Bench& bench = world.bench;
    auto height = [&] { return bench.Get<Label>("Landscape/Lists/GeneralChat/Text").Height(); };
    world.Touch("Write");
    // 565 is the height without a keyboard; the other parts of the window take the remaining 155
    // of 720.
    EXPECT_EQ(height(), 565) << "a computer has none, whatever is stored";
    world.Touch("Landscape/Head/Close");

    Device::Use(std::make_unique<TallKeyboard>());
    world.Touch("Write");
    bench.Step(2);
    // The keyboard takes its 300 from the list, 565 - 300 = 265, and its height is stored in the
    // settings.
    EXPECT_EQ(height(), 265);
    EXPECT_EQ(bench.Find("Landscape/Lists").LocalPosition().y, -60);
    EXPECT_EQ(Settings::GetFloat("Keyboard_Height"), 300);
    glm::vec2 up = bench.PlaceOf("DragButton/Up");
    bench.Press(up);
    // Three steps of 5 make 15, which the list loses: 265 - 15 = 250. The 15 are stored apart from
    // the keyboard's own height.
    bench.StepSeconds(0.85);  // at once, after 0.5 s and after 0.75 s
    bench.Release(up);
    EXPECT_EQ(height(), 250);
    EXPECT_EQ(Settings::GetInt("CustomKeyboard_Height"), 15);
    bench.Look("social/chat/keyboard");

    // 4:3: the keyboard is 400 units high, and hides the 120 below the window first. The handle keeps to the finger.
    Window::Current()->Resize(960, 720);
    bench.Step(2);
    // 280 is what the keyboard covers of the window, 400 - 120. 155 is the height of the other
    // parts, and 15 comes from the button held before.
    EXPECT_EQ(height(), 720 - 280 - 155 - 15);
    glm::vec2 handle = bench.PlaceOf("DragButton");
    bench.Drag(handle, handle + glm::vec2(0, -30));
    EXPECT_LT(glm::distance(bench.PlaceOf("DragButton"), handle + glm::vec2(0, -30)), 1.5f);
    // Pulls the handle almost to the lower edge of the screen; it has to stop above the keyboard's
    // 300 pixels.
    bench.Drag(bench.PlaceOf("DragButton"), {handle.x, 5});
    EXPECT_GT(bench.PlaceOf("DragButton").y, 300) << "under the keyboard nobody could reach it any more";

    Device::Keyboard().Close();
    bench.Step(2);
    // With the keyboard closed, the stored 15 no longer count either.
    EXPECT_EQ(height(), 565);
    Device::Use(std::make_unique<SoftKeyboard>());  // or the next test would have it
}

TEST(ChatWalk, WhatIsHalfWrittenGoesWithThePhonesKeyboard) {
    LobbyWorld world;
    Bench& bench = world.bench;
    auto phone = std::make_unique<TallKeyboard>();
    // Taken before the keyboard is handed over. It is good until the last line puts another one in
    // place, so nothing may use it after that.
    TallKeyboard& keyboard = *phone;
    Device::Use(std::move(phone));
    FullChatWindow& window = *FullChatWindow::Inst();
    // Waits for the keyboard and then writes into its session, as a phone does. The field itself
    // learns of the text only in the frames that follow.
    auto type = [&](const char* text) {
        EXPECT_TRUE(bench.StepUntil([&] { return keyboard.IsOpen(); }));
        keyboard.session->text = text;
        bench.Step(2);
    };
    window.OpenFullChatWindow("Marigold");
    InputField& words = bench.Get<InputField>("WhisperBase/WhisperText");
    type("half a");
    // Moves on to the name without sending. The half-written words have to be taken over from the
    // keyboard before it serves another field.
    window.OpenKeyboardInWhisper(WhisperType::NAME);
    type("Jasper");
    EXPECT_EQ(words.Value(), "half a") << "it is for the new recipient";
    // Closing drops the words but keeps the recipient, even though the name was never confirmed.
    window.CloseFullChatWindow();
    EXPECT_EQ(words.Value(), "");
    EXPECT_EQ(window.GetTargetUserName(), "Jasper");
    Device::Use(std::make_unique<SoftKeyboard>());  // or the next test would have it
}

TEST(ChatWalk, TheTradeCommandAsksForAName) {
    RoomWorld world({.computers = 2});
    Bench& bench = world.bench;
    world.Touch("Write");
    Say(bench, "/trade");
    ASSERT_TRUE(world.Shows("CONNECTION_POPUP/Window/Name"));
    bench.StepSeconds(0.3);
    bench.Look("social/chat/name_picker");
    EXPECT_EQ(bench.Find("CONNECTION_POPUP/Contacts/Sheet").Get<Panel>()->Alpha(), 0);  // until it is folded out
    world.Touch("CONNECTION_POPUP/Contacts/Toggle");
    world.Touch("CONNECTION_POPUP/Contacts/Sheet/Room");
    const std::string& partner = world.Computer(1).account.name;
    bench.StepSeconds(0.3);
    // The rows have no paths that tell them apart, so the right one is found by its name and
    // touched in the middle.
    for (Ref<ConnectionsUser> row : Scene::FindAll<ConnectionsUser>())
        if (row->GetUser() == partner) bench.Touch(OnScreen::Middle(row->Object()));
    bench.Look("social/chat/trade_partner");
    EXPECT_EQ(bench.Get<InputField>("CONNECTION_POPUP/Window/Name").Value(), partner);
    EXPECT_TRUE(bench.Shows("1 / 1"));
    world.Touch("CONNECTION_POPUP/Window/Submit");
    bench.Step(3);
    // Submitting closes both the question and the chat. The back key, tried below, closes the
    // question alone.
    EXPECT_FALSE(bench.Shows("CONNECTION_POPUP"));
    EXPECT_FALSE(FullChatWindow::Inst()->IsOpen());
    EXPECT_TRUE(world.Shows(TextManager::GetText(TextEnum::Trade_NoneMaterial)));
    bench.StepSeconds(4);  // the back key would close the message first

    world.Touch("Write");
    Say(bench, "/trade");
    ASSERT_TRUE(world.Shows("CONNECTION_POPUP/Window/Name"));
    bench.PressKey(Key::Escape);
    bench.Step(2);
    EXPECT_FALSE(bench.Shows("CONNECTION_POPUP"));
    EXPECT_TRUE(FullChatWindow::Inst()->IsOpen());
}

TEST(ChatWalk, APartnerWhoIsFoundLateTakesNothingAway) {
    RoomWorld world({.computers = 1});
    Bench& bench = world.bench;
    world.Touch("Write");
    // Three seconds are enough to write on, close the chat and open the mail before the answer
    // comes. The late answer must change neither the screen that is open then nor the words in the
    // field.
    world.servers.Game.Misbehave(Trouble::Delay, 3);
    Say(bench, "/trade " + world.Computer(0).account.name);
    bench.Type("hello");
    world.Touch("Landscape/Head/Close");
    world.Touch("MailButton");
    ASSERT_TRUE(world.Shows(TextManager::GetText(TextEnum::Trade_NoneMaterial)));
    EXPECT_EQ(UIManager::Inst()->State(), MenuState::MAIL) << "or the back key would lead out of the room";
    bench.StepSeconds(4);
    bench.PressKey(Key::Escape);
    world.Touch("Write");
    EXPECT_EQ(bench.Get<InputField>("Landscape/InputBar/InputBase/Message").Value(), "hello");
}

TEST(ChatWalk, WhoIsBannedFromTheChatStillTalksToFamAndFriends) {
    RoomWorld world;
    Bench& bench = world.bench;
    auto& fams = world.servers.Get<Local::FamOffice>();
    const Local::Fam& fam = world.servers.Shared<Local::Fams>().all.emplace_back(Local::Fam{.uid = 7, .name = "Owls"});
    // Without a second member nobody could answer in the fam's channel.
    for (GameAccount* member : {&world.Account(), &Local::PenPal(world.servers, 0)}) fams.Join(*member, fam);
    world.servers.Rules.restriction = 6;
    // The lobby is already running, so the client doesn't know of the fam that was made on the
    // server just now. It has to be told by hand.
    PlayerInfo::Inst()->SetFam(FamTie::Member, fam.uid, fam.name);
    PlayerInfo::Inst()->m_isBlockChatting = true;
    for (ChatType channel : {ChatType::Fam, ChatType::Whisper, ChatType::General})
        ChattingManager::Inst()->InputChatting("to " + std::string(EnumName(channel)), channel, "Marigold");
    EXPECT_TRUE(world.Shows(TextManager::GetText(TextEnum::BlockChatting), 1));
    // The fam and the whisper have two lines each, the player's and an answer. The general history
    // repeats both, which makes four; the refused line is in none.
    EXPECT_TRUE(bench.StepUntil([] { return History(ChatType::Fam).size() == 2; }, 5)) << "a computer player answers";
    EXPECT_THAT(History(ChatType::Whisper), SizeIs(2));
    EXPECT_THAT(History(ChatType::General), SizeIs(4));
}

TEST(ChatWalk, ASongStartsUnderTheUprightChat) {
    SongWorld world({.computers = 1}, SongWorld::Start::Later);
    world.Touch("Write");
    world.Touch("Rotate");
    world.bench.Turn(false);
    world.bench.Step(3);
    ASSERT_TRUE(FullChatWindow::Inst()->IsOpen());
    // The start of the song turns the screen flat by itself. The phone follows only afterwards,
    // and the chat has to be gone when the song begins.
    world.Launch();
    EXPECT_TRUE(CustomFunction::IsLandscape());
    world.bench.Turn(true);
    world.WaitForSong();
    EXPECT_FALSE(FullChatWindow::Inst()->IsOpen());
    EXPECT_EQ(UIManager::Inst()->State(), MenuState::NONE);

    // With the chat switched off for songs, a whisper isn't even kept for later.
    PlayerInfo::Inst()->SetIsIngameChatting(false);
    world.servers.Get<Local::ChatChannels>().Whisper(Local::PenPal(world.servers, 0), world.Account(), "Call me");
    world.bench.Step(3);
    EXPECT_THAT(History(ChatType::Whisper), IsEmpty()) << "songs without chat let nothing in";
}

TEST(ChatWalk, TheShopsLineCallsWhoHasLeftARoom) {
    RoomWorld world;
    Bench& bench = world.bench;
    world.Touch("Shop");
    // The scene's name alone isn't enough: it can be the shop while loading still goes on.
    ASSERT_TRUE(bench.StepUntil(
        [] { return SceneManager::NowScene() == SCENE::SHOP && !SceneManager::Inst()->Loading(); }, 60));
    SceneManager::Inst()->CreateUI_AddScene(UITYPE::CHATTING_SHOP);
    ASSERT_TRUE(bench.StepUntil([] { return UIManager::Inst()->Loaded(UITYPE::CHATTING_SHOP); }));
    Widget& call = bench.Get<Widget>("CHATTING_SHOP/Chat/Button/Base");
    // That a friend logs in doesn't make the button call; a line that somebody says does.
    EventHub::LoginFriend("Marigold", true);
    bench.StepSeconds(0.1);
    EXPECT_EQ(call.Alpha(), 0);
    EventHub::Chat("Jasper", "Are you coming back?", ChatType::General);
    bench.StepSeconds(0.1);
    EXPECT_EQ(call.Alpha(), 1);
    bench.Look("social/chat/shop");
    EXPECT_EQ(RowsOf(bench, "CHATTING_SHOP/Chat/Line"),
              "[c][0950b2][url=Jasper][Jasper］[/url][-]: Are you coming back?");

    world.Touch("CHATTING_SHOP/Chat/Button");
    EXPECT_TRUE(FullChatWindow::Inst()->IsOpen());
    // The window is open now and shows the line itself, so the button has no reason to call.
    EventHub::Chat("Jasper", "Hello?", ChatType::General);
    bench.StepSeconds(0.1);
    EXPECT_EQ(call.Alpha(), 0);
}

TEST(ChatWalk, TheStripShowsALineForThreeSeconds) {
    LobbyWorld world;
    Bench& bench = world.bench;
    SceneManager::Inst()->CreateUI_AddScene(UITYPE::SHORTCHAT_WINDOW);
    ASSERT_TRUE(bench.StepUntil([] { return UIManager::Inst()->Loaded(UITYPE::SHORTCHAT_WINDOW); }));
    Panel& strip = bench.Get<Panel>("SHORTCHAT_WINDOW/Strip");
    // What the DJ says is kept in the general history but shown neither in the strip nor in the
    // lobby's lines.
    EventHub::Chat("DJ", "Faster!", ChatType::DJ);
    EXPECT_EQ(strip.Alpha(), 0);
    EventHub::Chat("Jasper", "one", ChatType::General);
    bench.StepSeconds(2);
    // The second line starts the three seconds anew. After 2.9 s it is still fully there, 4.9 s
    // after the first; at 3.1 s it has gone.
    EventHub::Whisper("Luna", "Jasper", "two", ChatType::Whisper);
    bench.StepSeconds(2.9);
    EXPECT_EQ(strip.Alpha(), 1);
    bench.StepSeconds(0.2);
    EXPECT_EQ(strip.Alpha(), 0);
    EXPECT_THAT(RowsOf(bench, "Chat/Lines"), Not(HasSubstr("Faster!")));
    EXPECT_EQ(History(ChatType::General)[0], "[0950b2][DJ］[-]: Faster!");

    // 101 lines, from 0 to 100. A history keeps a hundred, so 0 drops out and 1 is the oldest. The
    // general history got the same lines and lost all its earlier ones, so the two are equal.
    for (int line = 0; line < 101; ++line) EventHub::Chat("Jasper", std::to_string(line), ChatType::Couple);
    ASSERT_EQ(History(ChatType::Couple).size(), 100u);
    EXPECT_THAT(History(ChatType::Couple).front(), EndsWith(": 1[-]"));
    EXPECT_EQ(History(ChatType::General), History(ChatType::Couple));
}

TEST(ChatLinesTest, EachSurfaceHasItsFormat) {
    Bench bench;
    // The name decides which lines are one's own, and those are the bold ones in the table.
    Scene::Create("Player").Add<PlayerInfo>().m_Nickname = "Me";
    using enum ChatSurface;
    struct Case {
        ChatSurface surface;
        const char* name;
        ChatType type;
        const char* line;
    };
    // An empty result means that the surface doesn't show such a line. The strip has no links. In
    // a link the signs [ ] and % are written as %5B, %5D and %25, while the visible name gets wide
    // brackets instead.
    for (Case c : {
             Case{Bar, "Al", ChatType::General, "[0950b2][url=Al][Al］[/url][-]: hi"},
             Case{Bar, "A[b]l%", ChatType::General, "[0950b2][url=A%5Bb%5Dl%25][A［b］l%］[/url][-]: hi"},
             Case{Strip, "Me", ChatType::General, "[b][0950b2][Me］[-]: hi[/b]"},
             Case{Shop, "Me", ChatType::General, "[b][0950b2][url=Me][Me］[/url][-]: hi[/b]"},
             Case{Window, "Me", ChatType::Fam, "#@Bold#@#@BC#@[078c76][url=Me][Me］[/url]: hi[-]"},
             Case{Strip, "Al", ChatType::Couple, "[b226bf][Al］: hi[-]"},
             Case{Window, "Me", ChatType::DJ, "[0950b2][Me］[-]: hi"},
             Case{Bar, "Al", ChatType::DJ, ""},
             Case{Shop, "Al", ChatType::DJ, "[0950b2][url=Al][Al］[/url]: hi[-]"},
             Case{Bar, "Al", ChatType::Dbg, ""},
         })
        EXPECT_EQ(ChatLines::Said(c.surface, c.name, "hi", c.type), c.line);
    // There and back again has to give the same name. "50%5D%" already looks like an encoded one
    // and survives only if % itself is encoded too.
    for (const char* name : {"A[b]l", "][", "50%5D%", "Suki&Emre"})
        EXPECT_EQ(ChatLines::NameOfLink(ChatLines::LinkTo(name)), name);
}

}  // namespace
