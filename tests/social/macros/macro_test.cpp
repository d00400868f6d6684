/*
 * Walks through the window of ready-made chat lines in a room: editing, sending, opening it, and
 * buying further pages. The texts live in the device's Settings as base64 under Macro and a
 * running number, six to a page, while the server keeps the bought pages and the cash. Tests
 * therefore look at both, besides the labels on the screen.
 */
#include "avatar/model/player_info.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "platform/device/settings.h"
#include "platform/ui/button.h"
#include "platform/ui/input_field.h"
#include "platform/ui/label.h"
#include "room/menu/waiting_room_short_cut.h"
#include "server/items/belongings.h"
#include "server/lobby/options.h"
#include "social/macros/macro_popup.h"
#include "support/room_world.h"

namespace MacroWalk {

void Open(LobbyWorld& world) {
    world.Touch("Macro");
    ASSERT_TRUE(world.Shows("MACRO_WINDOW", 5));
    world.bench.Step(2);
}

// Clears the old text first, then types the new one; Return ends the editing and hands the line
// over to be checked and stored.
void Edit(LobbyWorld& world, const std::string& line, const std::string& text) {
    world.Touch(line + "/Edit");
    world.bench.Get<InputField>("MACRO_WINDOW/Window/Editor").SetValue("");
    world.bench.Type(text);
    world.bench.PressKey(Key::Return);
}

// Only asks and confirms. Whether the page was really bought is left to the caller, so it also
// serves the tests in which it isn't.
void BuyPage(LobbyWorld& world) {
    world.Touch("MACRO_WINDOW/Window/Add");
    EXPECT_TRUE(world.Shows("Get more lines for 150 cash?", 2));
    world.Touch("Popup_YesOrNo/Yes");
    world.bench.StepSeconds(1);
}

RoomWorld::Options WithCash(uint32_t cash) {
    return {.player = {.prepare = [cash](LobbyWorld& world) { world.Own<Local::Belongings>().cash = cash; }}};
}

TEST(Macros, ALineIsEditedKeptAndSent) {
    RoomWorld world;
    Bench& bench = world.bench;
    Settings::SetString("Macro2", "not*base64");
    Settings::SetInt("MACRO_TAP_INDEX", 9);
    Open(world);
    EXPECT_EQ(bench.Get<Label>("Line2/Text").Text(), "Well played!");
    EXPECT_TRUE(Settings::Has("Macro5"));
    Edit(world, "Line0", "Hi");
    EXPECT_EQ(Settings::GetString("Macro0"), "SGk=");
    // 25 characters are typed and 20 stay. The opening bracket is replaced by a full-width one.
    Edit(world, "Line1", "[b]4567890123456789012345");
    EXPECT_EQ(bench.Get<Label>("Line1/Text").Text(), "［b]45678901234567890");
    world.Touch("Line3/Edit");
    bench.Look("social/macros/editing");
    Edit(world, "Line0", "  ");
    EXPECT_TRUE(world.Shows("Write something first.", 2));
    EXPECT_EQ(Settings::GetString("Macro0"), "SGk=");
    bench.StepSeconds(5);

    world.Touch("Line2/Send");
    EXPECT_FALSE(MacroPopup::Loaded());
    EXPECT_TRUE(world.Shows("Well played!", 2)) << "in the balloon";
    Open(world);
    bench.PressKey(Key::Escape);
    EXPECT_FALSE(MacroPopup::Loaded());
}

TEST(Macros, ASecondTapDoesNotCloseThemAgain) {
    RoomWorld world;
    glm::vec2 button = world.bench.PlaceOf("Macro");
    // Each double tap counts as one: the first opens the window, the next closes it.
    for (bool isOpen : {true, false}) {
        world.bench.TouchTwice(button);
        world.bench.StepSeconds(1);
        EXPECT_EQ(MacroPopup::Loaded() != nullptr, isOpen);
    }
}

TEST(Macros, TwoMorePagesCanBeBought) {
    RoomWorld world(WithCash(400));
    Bench& bench = world.bench;
    Open(world);
    EXPECT_FALSE(bench.Shows("MACRO_WINDOW/Window/2"));
    BuyPage(world);
    EXPECT_EQ(Settings::GetInt("MACRO_TAP_INDEX"), 2);
    bench.Look("social/macros/second_page");
    Edit(world, "Line1", "Hi");
    EXPECT_EQ(Settings::GetString("Macro7"), "SGk=");
    BuyPage(world);
    EXPECT_FALSE(bench.Shows("MACRO_WINDOW/Window/Add"));
    // Buying moves on to the new page, so the second has to be chosen again.
    world.Touch("MACRO_WINDOW/Window/2");
    EXPECT_EQ(bench.Get<Label>("Line1/Text").Text(), "Hi");

    world.RestartServers();
    EXPECT_EQ(PlayerInfo::Inst()->m_macroLevel, 2);
    // Two pages at 150 each leave 400 - 300 = 100.
    EXPECT_EQ(world.Own<Local::Belongings>().cash, 100u);
}

TEST(Macros, TheyShowWhileTheRoomsInterfaceIsHidden) {
    RoomWorld world;
    Bench& bench = world.bench;
    world.Touch("Photo");
    world.Touch("Macro Button");
    ASSERT_TRUE(world.Shows("MACRO_WINDOW", 5));
    bench.Look("social/macros/hidden_interface");
    // The button's sprite and the flag have to follow the window, also when it is closed by its
    // own Exit.
    EXPECT_EQ(bench.Get<Button>("Macro Button").NormalSprite(), "option_macro_on");
    EXPECT_TRUE(Scene::FindFirst<WaitingRoomShortCut>()->m_isWindowOpened);
    world.Touch("MACRO_WINDOW/Window/Exit");
    EXPECT_EQ(bench.Get<Button>("Macro Button").NormalSprite(), "option_macro_off");
    EXPECT_FALSE(Scene::FindFirst<WaitingRoomShortCut>()->m_isWindowOpened);
}

TEST(Macros, NoPageWithoutMoney) {
    // One less than the price of 150.
    RoomWorld world(WithCash(149));
    Open(world);
    BuyPage(world);
    EXPECT_TRUE(world.Shows(TextManager::GetText(TextEnum::Shop_Buy_Error_Money), 2));
}

TEST(Macros, AnUnknownResultAddsNoPage) {
    RoomWorld world(WithCash(400));
    // Answers the purchase with a result that the client doesn't know, which must not count as
    // success.
    world.servers.Game.On(385, [](ServerSession& session, BodyReader) { session.Send(386, BodyWriter().U8(99)); });
    Open(world);
    BuyPage(world);
    EXPECT_EQ(PlayerInfo::Inst()->m_macroLevel, 0);
}

}  // namespace MacroWalk
