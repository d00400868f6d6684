/*
 * Touches the buttons of the waiting room and checks what they refuse, offer or hide, depending on
 * the mode, the player's readiness, who is master and how the teams are filled. The scripted tests
 * set option and Self, call Enter, and pass later changes on with SendOption, Announce or Leave.
 * The invite test runs a RoomWorld instead, where a computer player really joins. The last tests
 * hide the interface and check that it returns with the back key or the next scene.
 */
#include "app/scene_manager.h"
#include "core/screens/ui_manager.h"
#include "events/event_hub.h"
#include "platform/render/camera.h"
#include "platform/ui/sprite.h"
#include "room/menu/menu_bar_waitingroom.h"
#include "room/state/waitingroom_state.h"
#include "server/social/friends.h"
#include "server/social/pen_pals.h"
#include "support/room_world.h"
#include "support/scripted_room.h"

// The four seconds leave time for a scene change, had the touch begun one, so the check for the
// waiting room means more than that nothing happened at once.
static void ExpectMessage(ScriptedRoom& room, const std::string& button, const std::string& text) {
    room.Touch(button);
    EXPECT_TRUE(room.Shows(text, 1)) << button;
    room.bench.StepSeconds(4);
    EXPECT_EQ(SceneManager::NowScene(), SCENE::WAITINGROOM);
}

TEST(RoomMenu, AReadyPlayerStaysAsTheyAre) {
    ScriptedRoom room;
    // Mode 9 has two teams, so there is a SelectTeamB to touch. The options and the players are
    // set before Enter so that the room starts with them.
    room.option.mode = 9;
    room.Self().isMaster = false;
    room.Self().isReady = true;
    room.Add({.uid = 102, .name = "Milo", .slot = 1, .isMaster = true});
    room.Enter();
    ExpectMessage(room, "SelectTeamB", "You can't change teams while you are ready.");
    ExpectMessage(room, "ShopButton", "You can't shop while you are ready.");
    ExpectMessage(room, "InvenButton", "You can't shop while you are ready.");
    ExpectMessage(room, "CoordiButton", "You can't change your look while you are ready.");
    // The blueprint button lies inside this menu, which has to be opened first.
    room.Touch("MoreMenuButton");
    ExpectMessage(room, "BlueprintButton", "You can't craft while you are ready.");
    room.Touch("ExitButton");
    ExpectMessage(room, "Yes", "You can't leave while you are ready.");
    // In mode 43 the same button chooses a class, so only the wording of the refusal changes.
    room.option.mode = 43;
    room.SendOption();
    ExpectMessage(room, "SelectTeamB", "You can't change your class while you are ready.");
    // None of the refused touches may have sent this request to the server.
    EXPECT_TRUE(room.Heard(363).empty());
}

TEST(RoomMenu, AGuestOfAPunchingRoomMayOnlyLeaveIt) {
    ScriptedRoom room;
    room.option.mode = 22;
    room.option.password = "1234";
    room.Self().isMaster = false;
    room.Add({.uid = 102, .name = "Milo", .slot = 1, .isMaster = true});
    room.Enter();
    for (const char* button : {"ShopButton", "OpenRoomOption"})
        ExpectMessage(room, button, "You can't do this during the event.");
    // Inviting is taken away altogether, while the options button stays in place with a locked
    // picture and answers with the message.
    EXPECT_FALSE(room.bench.Shows("Button/Invite"));
    EXPECT_EQ(room.bench.Get<Sprite>("OpenRoomOption").SpriteName(), "navi_wait_locked");
    room.Touch("ExitButton");
    room.Touch("Yes");
    EXPECT_TRUE(room.bench.StepUntil([] { return SceneManager::NowScene() == SCENE::LOBBY; }, 30));
}

TEST(RoomMenu, OffersTheTeamsOfTheMode) {
    ScriptedRoom room;
    room.Self().team = 1;
    room.Enter();
    // Switches the running room to a mode and counts the team buttons on the screen, so a single
    // number tells whether none, two or three are offered.
    auto offered = [&](uint32_t mode) {
        room.option.mode = mode;
        room.SendOption();
        return std::ranges::count_if(std::array{"SelectTeamA", "SelectTeamB", "SelectTeamC"},
                                     [&](const char* button) { return room.bench.Shows(button); });
    };
    EXPECT_EQ(offered(2), 0);
    EXPECT_EQ(offered(9), 2);
    EXPECT_EQ(offered(15), 3);
    auto placeOf = [&](const char* button) { return room.bench.PlaceOf(button).x; };
    // Three buttons must stand at equal distances, give or take one unit.
    EXPECT_NEAR(placeOf("SelectTeamC") - placeOf("SelectTeamB"), placeOf("SelectTeamB") - placeOf("SelectTeamA"), 1);
    EXPECT_EQ(offered(67), 0);
    EXPECT_EQ(offered(49), 2);
    // In mode 49 the third button depends on who is there. It appears once Milo and Nora are both
    // in team 2, and it goes when Nora leaves.
    room.Announce({.uid = 102, .name = "Milo", .slot = 1, .team = 2});
    room.Announce({.uid = 103, .name = "Nora", .slot = 2, .team = 2});
    EXPECT_TRUE(room.bench.Shows("SelectTeamC"));
    room.Leave(103);
    room.Settle();
    EXPECT_FALSE(room.bench.Shows("SelectTeamC"));

    // Open comes first and closed second, so the buttons have to vanish and then return.
    for (bool isPageOpen : {true, false}) {
        EventHub::FullSlideMenu(isPageOpen);
        EXPECT_EQ(room.bench.Shows("SelectTeamA"), !isPageOpen);
    }
}

TEST(RoomMenu, TheInviteButtonBringsAFriend) {
    // The friendship is written on the server's side before the world starts, so that the invite
    // list already has somebody to offer.
    RoomWorld world({.player = {.prepare = [](LobbyWorld& world) {
                         world.Own<Local::Relations>().friends = {Local::PenPal(world.servers, 0).uid};
                     }}});
    const std::string& friendsName = Local::PenPal(world.servers, 0).name;
    world.Touch("Button/Invite");
    world.Touch(friendsName);
    world.Touch("Writing/Message");
    world.bench.Type("Dance with me");
    world.bench.Look("room/invite");
    world.Touch("Writing/Send");
    // The count goes from one to two only when the invited friend has come in.
    world.bench.StepUntil([] { return Waitingroom_State::Inst()->UserCount() == 2; });
    EXPECT_EQ(world.Computer(0).account.name, friendsName);
}

// Two fingers: one leaves the room, and the other one hides its interface.
TEST(RoomMenu, WhatIsHiddenOnTheWayOutIsBackInTheNextScene) {
    ScriptedRoom room;
    room.Enter();
    // The change of scene is only begun here. RemoveUI follows without a step in between, so the
    // interface is hidden while the room is on its way out.
    SceneManager::Inst()->LoadScene(SCENE::LOBBY, true, false);
    MenuBar_Waitingroom::Inst()->RemoveUI();
    room.bench.StepSeconds(5);
    // A camera with an empty layer mask draws nothing, so a mask left at 0 would leave the next
    // scene without an interface.
    EXPECT_NE(UIManager::Inst()->UIRoot().FindChild("UICamera")->Get<Camera>()->LayerMask(), 0u);
    EXPECT_EQ(UIManager::Inst()->State(), MenuState::NONE);
}

TEST(RoomMenu, TheHiddenInterfaceComesBackByTheBackKeyAndWithAnotherScene) {
    ScriptedRoom room;
    room.Enter();
    // The place is noted while the button is visible, because the touch below goes to the bare
    // spot after Photo has hidden it.
    glm::vec2 start = room.bench.PlaceOf("START_BUTTON/Start");
    room.Touch("Photo");
    room.bench.Touch(start);
    EXPECT_TRUE(room.Heard(320).empty()) << "a hidden button took a touch";
    // The back key is used up by bringing the interface back and must not open a popup as well.
    room.bench.PressKey(Key::Escape);
    EXPECT_FALSE(MenuBar_Waitingroom::IsUIHidden());
    EXPECT_FALSE(UIManager::Inst()->IsPopupOpen());

    // Hidden a second time, the interface now has to come back through the change of scene alone.
    room.Touch("Photo");
    SceneManager::Inst()->LoadScene(SCENE::LOBBY, true, false);
    room.bench.StepSeconds(5);
    EXPECT_EQ(UIManager::Inst()->State(), MenuState::NONE);
    EXPECT_FALSE(Scene::Find("PopJoystick") || Scene::Find("ShortCut"));
}
