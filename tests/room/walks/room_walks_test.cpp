/*
 * Walks through the waiting room as a user would, by touching its buttons and sticks, with the
 * local server playing the other side. Most checks compare two views: what the client shows, and
 * what the server's room holds. A touch is answered only after some frames, so a test waits for a
 * picture, a count or a server state before it goes on. The scenarios cover a master and a guest,
 * the way into a song and back, a visit to the shop, and who stands where when others come in.
 */
#include "app/scene_manager.h"
#include "avatar/model/char_ctrl.h"
#include "avatar/model/char_info.h"
#include "core/rules/game_mode.h"
#include "platform/render/camera.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "room/state/waitingroom_state.h"
#include "room/users/user_info_room.h"
#include "room/walks/talking.h"
#include "server/items/belongings.h"
#include "server/rooms/crowd.h"
#include "support/scripted_room.h"
#include "support/song_world.h"
#include "support/wanderer.h"

using Local::Role;

static Waitingroom_State& ClientsRoom() {
    // Needs a room that is open: outside of it there is no state to refer to, which is why
    // ExpectLobby asks for the pointer itself.
    return *Waitingroom_State::Inst();
}

static bool BigButtonBecomes(LobbyWorld& world, const std::string& picture) {
    // The big button shows the player's part in the room, so its picture serves as the sign that a
    // change of master, role or readiness has arrived.
    return world.bench.StepUntil([&] { return world.bench.Get<Sprite>("START_BUTTON/Start").SpriteName() == picture; });
}

static void ExpectLobby(LobbyWorld& world) {
    world.bench.StepUntil([] { return SceneManager::NowScene() == SCENE::LOBBY; });
    world.GoToLobby();
    // Both sides must have let go: the server no longer has the account in a room, and the client
    // has dropped its room state.
    EXPECT_FALSE(world.servers.Get<Local::Rooms>().RoomOf(world.Account()));
    EXPECT_FALSE(Waitingroom_State::Inst());
}

static void LeaveByTouch(LobbyWorld& world) {
    world.Touch("ExitButton");
    world.Touch("Yes");
    ExpectLobby(world);
}

TEST(RoomWalk, AnEveningInOnesOwnRoom) {
    LobbyWorld world;
    Bench& bench = world.bench;
    world.servers.Get<Local::Crowd>().FillPeoplesRooms();
    world.Touch("Create room");
    ASSERT_TRUE(world.Shows("Joystick"));
    // The others come in and get ready one by one, hence the long limit.
    bench.StepUntil([] { return ClientsRoom().UserCount() > 3 && ClientsRoom().AllReady(); }, 60);
    Local::Room& room = *world.servers.Get<Local::Rooms>().RoomOf(world.Account());
    EXPECT_TRUE(BigButtonBecomes(world, "wait_btn_start_on"));
    bench.Look("room/full", {"runs into"});

    // Reads the place that the server holds for the player, not the one drawn on the client, so
    // the walk messages are tested as well.
    auto seenByOthers = [&] { return room.Find(world.Account().uid)->whereabouts->at; };
    glm::vec2 stick = bench.PlaceOf("Joystick/Out");
    bench.Press(stick);
    bench.Move(stick + glm::vec2(60, 0));
    bench.StepSeconds(1);
    bench.Release(stick);
    // Gives the halt time to be told; before that the server may still hold the place where the
    // walk began.
    bench.StepSeconds(1);
    EXPECT_NEAR(seenByOthers().x, 1.15, 0.15);

    constexpr glm::vec2 SKY{1000, 600};
    bench.Press(SKY);
    // Resting this long on free ground brings up the second stick, and the finger then drags it
    // down by 60 units.
    bench.StepSeconds(0.4);
    bench.Move(SKY + glm::vec2(0, -60));
    bench.StepSeconds(0.5);
    bench.Look("room/pop_stick", {"runs into"});
    bench.Release(SKY);
    bench.StepSeconds(1);
    // Dragging down leads towards negative z.
    EXPECT_LT(seenByOthers().z, -0.7);

    SayInRoom(world, "Good evening!");
    EXPECT_TRUE(ChatComesToShow(world, "Good evening!"));
    EXPECT_EQ(BalloonOver(*ClientsRoom().PlayerCharInfo()), "Good evening!");
    bench.Look("room/talking", {"runs into"});
    world.Touch("Macro");
    world.Touch("Line1/Send");
    EXPECT_TRUE(ChatComesToShow(world, "Let's dance!"));

    world.Touch("Fold");
    bench.StepSeconds(0.5);
    EXPECT_LT(bench.PlaceOf("Fold").y, 60);
    bench.Look("room/chat_folded", {"runs into", "Drawer/Chat"});
    world.Touch("Fold");

    bench.Press(SKY);
    bench.Press(SKY - glm::vec2(50, 0), 1);
    // The fingers go from 50 to 250 units apart, which narrows the view below its 20 degrees at
    // the start.
    bench.Move(SKY - glm::vec2(250, 0), 1);
    bench.Release(SKY - glm::vec2(250, 0), 1);
    bench.Release(SKY);
    EXPECT_LT(Camera::Main()->FieldOfView(), 20);

    world.Touch("Translate/Switch");
    // The switch trades the rows of slots for a strip of panels: the names in the rows fade out
    // while the panels take over.
    EXPECT_EQ(bench.Get<Label>("Row0/NameLabel").FinalAlpha(), 0);
    // Panels count from 1 and slots from 0, so the second panel belongs to slot 1.
    EXPECT_EQ(bench.Get<Label>("Player2/NameLabel").Text(), room.InSlot(Role::Player, 1)->account.name);
    world.Touch("Player2/LargePanel/CommunityButton");
    bench.Look("room/strip", {"NameTag"});
    world.Touch("CommunityPanel/Plate/Close");
    float nameHeight = bench.PlaceOf("Player1/NameLabel").y;
    world.Touch("Reduce");
    bench.Look("room/strip_low", {"NameTag"});
    // A second touch undoes the first, and the name has to return to exactly the height it had.
    world.Touch("Reduce");
    EXPECT_EQ(bench.PlaceOf("Player1/NameLabel").y, nameHeight);
    world.Touch("Translate/Switch");

    world.Touch("Photo");
    bench.Look("room/photo", {"NameTag"});
    world.Touch("Chat Button");
    bench.Look("room/photo_chat");
    // Closes the chat that was opened over the photo view; the view itself is left with its own
    // button.
    bench.PressKey(Key::Escape);
    world.Touch("Photo/Buttons/Back");
    LeaveByTouch(world);
}

TEST(RoomWalk, TheMasterRulesTheSlots) {
    RoomWorld world({.computers = 2});
    world.Touch("Row5/Background");
    // Waits for the server's list and not for the picture, since the second touch has to find the
    // slot really closed to open it again.
    world.bench.StepUntil([&] { return world.Room().closedSlots.contains({Role::Player, 5}); });
    world.Touch("Row5/Background");
    world.bench.StepUntil([&] { return world.Room().closedSlots.empty(); });

    world.Touch("Row2/Out");
    world.Touch("Yes");
    world.bench.StepUntil([] { return ClientsRoom().UserCount() == 2; });
    EXPECT_FALSE(world.Room().InSlot(Role::Player, 2));

    world.Touch("Row0/Master");
    // First the button of the master, then the heir: the room now belongs to the computer in slot
    // 1, and the player becomes a guest who isn't ready.
    world.Touch("Row1/Change");
    EXPECT_TRUE(BigButtonBecomes(world, "wait_btn_ready_off"));
    EXPECT_TRUE(world.Room().IsMaster(world.Computer(0)));
    world.bench.StepSeconds(0.5);
    EXPECT_EQ(world.bench.Get<Sprite>("Row1/Status").SpriteName(), "wait_slot_status_master");
    EXPECT_EQ(world.bench.Get<Sprite>("Row0/Status").SpriteName(), "wait_slot_status_ready_off");
    LeaveByTouch(world);
}

TEST(RoomWalk, AfterTheSongAllAreBackWhereTheyWere) {
    SongWorld world({.computers = 2, .mode = GAMEMODE::INDIVIDUAL_CLASSIC}, SongWorld::Start::Later);
    // Closes an empty slot before the song, to see afterwards whether the lock has survived.
    world.Touch("Row4/Background");
    glm::vec2 stick = world.bench.PlaceOf("Joystick/Out");
    world.bench.Drag(stick, stick + glm::vec2(-60, 0), 1);
    world.bench.StepSeconds(1);
    glm::vec3 place = ClientsRoom().GetCharPos(world.Account().uid);
    // The walk must have led somewhere, or finding the player at the same place later would prove
    // little.
    ASSERT_LT(place.x, -0.5);
    ASSERT_TRUE(BigButtonBecomes(world, "wait_btn_start_on"));
    world.Touch("START_BUTTON/Start");
    world.WaitForSong();
    world.DanceToResult();
    world.CloseResult();

    EXPECT_TRUE(BigButtonBecomes(world, "wait_btn_start_on"));
    for (Local::Member* member : world.Room().Players())
        EXPECT_EQ(world.bench.Get<Label>(fmt::format("Row{}/NameLabel", member->slot)).Text(), member->account.name);
    EXPECT_EQ(world.bench.Get<Sprite>("Row4/Background").SpriteName(), "wait_slot_locked");
    EXPECT_NEAR(ClientsRoom().GetCharPos(world.Account().uid).x, place.x, 0.01);
    world.bench.Look("room/after_the_song", {"runs into"});
}

TEST(RoomWalk, AStartThatComesWhileTheRoomIsBuiltIsKept) {
    ScriptedRoom room;
    room.option.mode = 1;
    // Only begins to enter, because the message has to fall into the time before the room is
    // ready.
    room.StartEntering();
    room.bench.StepUntil([] { return Waitingroom_State::Inst() && ClientsRoom().UserCount() == 1; }, 30);
    // The room's state already exists and knows the player, but the scene is still loading.
    ASSERT_TRUE(SceneManager::Inst()->Loading());
    // The start comes twice. It has to wait until the room is built, and the copy must not disturb
    // the way into the song.
    for (int copy = 0; copy < 2; ++copy) room.Send(322, BodyWriter().Text("2026/01/01-12:00:00:000", 60).U32(0).U32(7));
    room.bench.StepUntil([] { return SceneManager::NowScene() == SCENE::INGAME_CLASSIC; });
    // The room counts as the scene before the song, so the start didn't cut its loading short.
    EXPECT_EQ(SceneManager::PreScene(), SCENE::WAITINGROOM);
}

TEST(RoomWalk, AGuestChoosesATeamGetsReadyAndIsPutOut) {
    // The master is told not to start, or the song could begin as soon as the guest is ready.
    RoomWorld world({.computers = 2, .mode = GAMEMODE::TEAM_BUBBLE, .isMaster = false, .manners = {.starts = false}});
    // Picks whichever team the player isn't in, so that the touch always asks for a change.
    uint8_t other = world.Me().team == 1 ? 2 : 1;
    world.Touch(other == 1 ? "SelectTeamA" : "SelectTeamB");
    world.Touch("START_BUTTON/Start");
    EXPECT_TRUE(BigButtonBecomes(world, "wait_btn_ready_on"));
    EXPECT_EQ(world.Me().team, other);
    EXPECT_TRUE(world.Me().isReady);
    world.bench.Look("room/guest_ready");

    world.Room().Kick(world.Me());
    ExpectLobby(world);
    world.bench.Look("room/put_out");
}

TEST(RoomWalk, AGuestInheritsTheRoom) {
    RoomWorld world({.computers = 1, .isMaster = false, .manners = {.starts = false}});
    world.Touch("START_BUTTON/Start");
    EXPECT_TRUE(BigButtonBecomes(world, "wait_btn_ready_on"));
    // The master leaves on the server's side, and the guest, who was ready, must turn into a
    // master who can start.
    world.servers.Get<Local::Rooms>().Leave(world.Computer(0).account);
    EXPECT_TRUE(BigButtonBecomes(world, "wait_btn_start_on"));
    world.Touch("Row3/Background");
    // Closing a slot is the master's right, so this shows that the server, too, takes the player
    // for the master.
    world.bench.StepUntil([&] { return world.Room().closedSlots.size() == 1; });
    LeaveByTouch(world);
}

TEST(RoomWalk, AGuestWatchesForAWhile) {
    RoomWorld world({.computers = 2, .isMaster = false, .manners = {.starts = false}});
    uint32_t uid = world.Account().uid;
    glm::vec2 stick = world.bench.PlaceOf("Joystick/Out");
    // Walks away first, so the place compared at the end isn't simply the one where a player comes
    // in.
    world.bench.Drag(stick, stick + glm::vec2(60, 0), 1);
    UserInfo_Room::Inst()->ChangeAlterRoom(ENTER_TYPE::OBSERVER);
    EXPECT_TRUE(BigButtonBecomes(world, "wait_btn_spectate"));
    // The same button means something else to a spectator, and must not make them ready.
    world.Touch("START_BUTTON/Start");
    EXPECT_FALSE(world.Me().isReady);
    EXPECT_FALSE(ClientsRoom().PlayerCharInfo());
    EXPECT_EQ(world.bench.Get<Label>("Observer/Count/Text").Text(), "1");
    world.bench.Look("room/watching");

    UserInfo_Room::Inst()->ChangeAlterRoom(ENTER_TYPE::PLAYER);
    EXPECT_TRUE(BigButtonBecomes(world, "wait_btn_ready_off"));
    world.bench.StepSeconds(2);
    EXPECT_EQ(world.bench.Get<Label>("Observer/Count/Text").Text(), "0");
    glm::vec3 here = ClientsRoom().GetCharPos(uid);
    // The avatar was gone while the player watched. Its new place has to be the one the server
    // tells the others.
    EXPECT_NEAR(world.Me().whereabouts->at.x, here.x, 0.01) << "the others see the player somewhere else";
}

TEST(RoomWalk, WhoComesInSeesAWalkerWhereItIs) {
    RoomWorld world({.computers = 1, .manners = {.isLively = true}});
    Local::Member& walker = world.Computer(0);
    // Waits for a computer that is in the middle of a walk; a time of 0 would mean that it stands.
    ASSERT_TRUE(world.bench.StepUntil([&] { return walker.whereabouts && walker.whereabouts->since != 0; }, 120));
    // Sends the places again as someone coming in would get them, with a walk that is already
    // under way.
    world.Room().TellWhereabouts(world.Me());
    for (int frame = 0; frame < 10; ++frame, world.bench.Step()) {
        // Read anew in each frame, because the walker may turn meanwhile and then starts from
        // another place.
        Local::Spot start = walker.whereabouts->at;
        glm::vec3 here = ClientsRoom().GetCharPos(walker.Uid());
        // Counting the time of the walk from a wrong beginning would throw the avatar far ahead,
        // which a limit of one unit reveals.
        ASSERT_LT(std::hypot(here.x - start.x, here.z - start.z), 1) << "it has only just begun to walk";
    }
}

TEST(RoomWalk, ANewcomerStandsBesideWhoHasTheirPlace) {
    constexpr Local::Spot PLACE_OF_THE_SECOND{1.05f, 0.5f};
    RoomWorld world;
    // Puts the master where the second player would stand, before that player comes in.
    world.Room().Move(world.Me(), {PLACE_OF_THE_SECOND, {0, -1}}, Local::Room::IS_PLACED);
    world.bench.StepSeconds(1);
    uint32_t newcomer = world.AddComputer().Uid();
    world.bench.StepSeconds(3);
    glm::vec3 own = ClientsRoom().GetCharPos(world.Me().Uid()), other = ClientsRoom().GetCharPos(newcomer);
    // The two must stand apart, with more than 0.6 units between them on the ground.
    EXPECT_GT(std::hypot(own.x - other.x, own.z - other.z), 0.6f);
}

TEST(RoomWalk, AVisitToTheShopChangesNothing) {
    constexpr uint32_t FLYING_CARPET = 2045;  // which turns its rider
    auto mount = [](LobbyWorld& world) {
        world.Own<Local::Belongings>().Add(Local::ThingKind::ACCESSORY, FLYING_CARPET).isUsed = true;
    };
    RoomWorld world({.computers = 1,
                     .choose = [](Local::RoomOptions& room) { room.isRandomSong = true; },
                     .player = {.prepare = mount}});
    // Looks the avatar up on each call, so the direction after the shop is read from whichever
    // avatar stands in the room then.
    auto ahead = [&] { return ClientsRoom().GetCharInfo(world.Account().uid)->Object().Forward(); };
    world.bench.StepSeconds(2);
    glm::vec3 before = ahead();
    uint32_t song = world.Room().options.song;
    world.Touch("ShopButton");
    world.bench.StepUntil([] { return SceneManager::NowScene() == SCENE::SHOP && !SceneManager::Inst()->Loading(); },
                          60);
    world.bench.StepSeconds(1);
    // Someone comes in while the player is in the shop, and the slow servers then delay the way
    // back; the room must still count all three.
    world.AddComputer();
    world.servers.Misbehave(Trouble::Delay, 2);
    world.bench.PressKey(Key::Escape);
    world.WaitForRoom();
    EXPECT_EQ(ClientsRoom().UserCount(), 3);
    // The room plays a random song, but coming back must not draw another one.
    EXPECT_EQ(world.Room().options.song, song);
    world.bench.StepSeconds(5);
    // The carpet turns its rider, and putting the rider on it again must not add a second turn.
    EXPECT_LT(glm::distance(ahead(), before), 0.01f);
}

// Three lively guests who don't get ready by themselves, in a room with teams, make the ground for
// wandering about.
struct LivelyRoom : RoomWorld {
    LivelyRoom()
        : RoomWorld(
              {.computers = 3, .mode = GAMEMODE::TEAM_BUBBLE, .manners = {.getsReady = false, .isLively = true}}) {}
};
WANDER(WaitingRoom, LivelyRoom, )
