/*
 * Walks through the popup with a room's options and the one that invites a player, from the touch
 * that opens them to what the server holds afterwards. Input is set in the fields and confirmed by
 * touch, and each refusal is recognised by its text. The popups must also follow changes that
 * arrive while they are open. At the end a wanderer is let loose on a lobby full of rooms.
 */
#include <gmock/gmock.h>

#include "avatar/model/player_info.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "platform/ui/button.h"
#include "platform/ui/input_field.h"
#include "server/rooms/crowd.h"
#include "support/room_world.h"
#include "support/wanderer.h"

TEST(RoomOptionPopup, TheMasterChangesTitleAndPassword) {
    RoomWorld world;
    world.Touch("OpenRoomOption");
    ASSERT_TRUE(world.Shows("POPUP_ROOMOPTION"));
    world.bench.Look("lobby/rooms/room_option");
    EXPECT_EQ(world.bench.Get<InputField>("RoomTitle").Value(), world.Room().options.name);
    // Sets both fields each time, so nothing of the previous try is left over. The full paths name
    // the popup's own fields.
    auto confirm = [&](const std::string& title, const std::string& password) {
        world.bench.Get<InputField>("POPUP_ROOMOPTION/Window/RoomTitle").SetValue(title);
        world.bench.Get<InputField>("POPUP_ROOMOPTION/Window/Password").SetValue(password);
        world.Touch("Buttons/Confirm");
    };
    // Twelve Hangul syllables take 36 bytes in UTF-8, so the limit on titles has to count
    // characters. Thirteen are refused as too long, while twelve with a bad password are refused
    // for the password.
    const std::string twelve = "가나다라마바사아자차카타";
    const std::tuple<std::string, std::string, TextEnum> refusals[] = {
        {"  ", "", TextEnum::Popup_Room_InputRoomTitle},
        {"You nitwit", "", TextEnum::String_Error_Unserviceability},
        {twelve + "파", "", TextEnum::Popup_Room_OverName},
        {twelve, "12a", TextEnum::WaitingRoom_PasswordWarnning}};
    for (const auto& [title, password, text] : refusals) {
        confirm(title, password);
        EXPECT_TRUE(world.Shows(TextManager::GetText(text), 2)) << title;
        // Gives each message time to pass, so the next check does not meet an old one. The popup
        // stays open throughout, as the next try needs its fields.
        world.bench.StepSeconds(4);
    }
    confirm("[b]old", "0123");
    world.bench.Step(5);
    const Local::RoomOptions& options = world.Room().options;
    // The opening bracket is replaced by its full-width twin, so the title cannot work as markup
    // in a label. The password stays text and keeps its leading zero, and having one makes the
    // room secret.
    EXPECT_EQ(std::tuple(options.name, options.password, options.isSecret), std::tuple("［b]old", "0123", true));
    EXPECT_FALSE(world.bench.Shows("POPUP_ROOMOPTION"));
}

TEST(RoomOptionPopup, OthersOnlyLook) {
    RoomWorld world({.isMaster = false});
    world.Touch("OpenRoomOption");
    ASSERT_TRUE(world.Shows("POPUP_ROOMOPTION"));
    world.bench.Step();
    EXPECT_FALSE(world.bench.Get<Button>("Buttons/Confirm").IsInteractive());
    // Setting the option changes only the server's room. TellOptions() is what tells the client,
    // and the open popup has to take over the new title.
    world.Room().options.name = "Another title";
    world.Room().TellOptions();
    world.bench.Step(5);
    EXPECT_EQ(world.bench.Get<InputField>("RoomTitle").Value(), "Another title");
    // When the computer player that is master leaves, the player inherits the room, and the button
    // must come alive without the popup being opened again.
    world.servers.Get<Local::Rooms>().Leave(world.Computer(0).account);
    world.bench.Step(5);
    EXPECT_TRUE(world.bench.Get<Button>("Buttons/Confirm").IsInteractive()) << "as the new master";
    world.bench.PressKey(Key::Escape);
    EXPECT_FALSE(world.bench.Shows("POPUP_ROOMOPTION"));
}

TEST(InvitePopupWalk, StaysUntilTheServerTakesAName) {
    LobbyWorld world;
    // Gives the last try below a second account to find.
    world.servers.AddAccount("phone-2", "Milo", GameAccount::MALE);
    UIManager::Inst()->PopupUI(UITYPE::POPUP_INVITE);
    ASSERT_TRUE(world.Shows("POPUP_INVITE"));
    EXPECT_FALSE(world.bench.Get<Button>("Buttons/Confirm").IsInteractive());  // a guest
    world.Touch("Buttons/Cancel");

    // The popup was closed above and is opened anew, because the login decides whether its button
    // can be pressed.
    PlayerInfo::Inst()->m_LoginType = LOGIN_TYPE::GOOGLE;
    UIManager::Inst()->PopupUI(UITYPE::POPUP_INVITE);
    ASSERT_TRUE(world.Shows("POPUP_INVITE"));
    world.bench.Look("lobby/rooms/invite");
    // The order matters: the popup stays after a refusal and closes after the success, so the name
    // that works has to come last. Luna is the player's own name.
    const std::pair<const char*, TextEnum> tries[] = {{"", TextEnum::Invite_InputName},
                                                      {"Nobody", TextEnum::User_Error_NotFind},
                                                      {"Luna", TextEnum::Invite_UserError_Personally},
                                                      {"Milo", TextEnum::Invite_Success}};
    for (auto [name, text] : tries) {
        world.bench.Get<InputField>("POPUP_INVITE/Window/Input").SetValue(name);
        world.Touch("Buttons/Confirm");
        EXPECT_TRUE(world.Shows(TextManager::GetText(text), 2)) << name;
        world.bench.StepSeconds(4);
    }
    EXPECT_FALSE(world.bench.Shows("POPUP_INVITE"));
}

WANDER(RoomList, LobbyWorld, world.servers.Get<Local::Crowd>().KeepRoomsAlive())
