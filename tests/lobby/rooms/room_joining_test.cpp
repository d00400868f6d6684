/*
 * Covers the ways into a room and out again: by tile, number, password, quick join, rotation and
 * meeting tiles, creation, invitation and following another player. Each test builds its own world
 * of local servers, opens the rooms it needs, touches the screen as a player would and waits for a
 * message or a scene. Refusals, delays and dropped links are then set on the servers to show that
 * the player ends up in the right room or back in a usable lobby. Rooms are numbered per server in
 * the order they are opened, and many tests rely on that.
 */
#include "app/player_prefs_manager.h"
#include "core/rules/game_mode.h"
#include "core/screens/touch_ctrl.h"
#include "core/texts/text_enum.h"
#include "lobby/rooms/popup_quick_join.h"
#include "lobby/rooms/room_list_fixture.h"
#include "net/link/network_manager.h"
#include "net/request/net_loading.h"
#include "platform/device/settings.h"
#include "requests/rooms/net_scenario_together.h"

TEST(RoomJoining, ByTileAndAFullRoomAsASpectator) {
    RoomListWorld world;
    Local::Room& full = world.Open({.name = "Full"}, 6);
    // Six members fill the players' seats, so with the spectators' seats closed as well there is
    // no place left. Opening slot 2 later makes it the only one, which is why SlotNumber must be
    // 2.
    for (int slot = 0; slot < 8; ++slot) full.SetClosed(Local::Role::Spectator, slot, true);
    world.bench.Step(3);
    world.Touch("1. Full");
    EXPECT_TRUE(world.Says(TextEnum::Popup_Room_Error_Full));

    full.SetClosed(Local::Role::Spectator, 2, false);
    // Gives the refusal time to disappear before the tile is touched again. Other tests here wait
    // four seconds for the same reason.
    world.bench.StepSeconds(4);
    world.Touch("1. Full");
    ASSERT_TRUE(world.Reaches(SCENE::WAITINGROOM));
    EXPECT_EQ(world.Me().role, Local::Role::Spectator);
    EXPECT_EQ(PlayerInfo::Inst()->SlotNumber, 2);
    EXPECT_EQ(Server::Inst()->m_RoomNum, 1);
}

TEST(RoomJoining, ByNumberAndPassword) {
    RoomListWorld world;
    world.Open({.name = "Playing"}).Start();
    world.Open({.name = "Fams", .mode = 18});
    world.Open({.name = "Meeting", .mode = 20});
    Local::Room& locked = world.Open({.name = "Locked", .isSecret = true, .password = "0815"});
    // Rooms 1 to 3 are the playing one and those of modes 18 and 20. The long number is 4294967296
    // + 4, so cut down to 32 bits it would lead to room 4, the locked one. It must be refused like
    // any number without a room.
    const std::pair<const char*, TextEnum> refusals[] = {
        {"", TextEnum::Popup_Room_InputRoomNumber}, {"77", TextEnum::Popup_Room_Error_NotIntoRoom},
        {"1", TextEnum::Popup_Room_NotWaitingRoom}, {"4294967300", TextEnum::Popup_Room_Error_NotIntoRoom},
        {"2", TextEnum::ModeError_NotFam},          {"3", TextEnum::Popup_Room_Error_NotIntoRoom}};
    for (auto [typed, text] : refusals) {
        // A refusal closes the popup, so it is opened anew for each case.
        world.Touch("By number");
        world.Fill("POPUP_NUMBERJOIN/Window/Input", typed);
        world.Touch("Confirm");
        EXPECT_TRUE(world.Says(text)) << typed;
        world.bench.StepSeconds(4);
        EXPECT_FALSE(world.bench.Shows("POPUP_NUMBERJOIN"));
    }

    world.Touch("By number");
    // Only the digits count: what is typed leads to room 4, which asks for its password.
    world.Fill("POPUP_NUMBERJOIN/Window/Input", "0a-4");
    world.bench.Look("lobby/rooms/number");
    world.Touch("Confirm");
    ASSERT_TRUE(world.Shows("POPUP_PASSWORD"));
    world.bench.Step(2);
    EXPECT_FALSE(world.bench.Shows("POPUP_NUMBERJOIN"));
    // Confirming with nothing typed has a message of its own, different from that for a wrong
    // password below.
    world.Touch("Confirm");
    EXPECT_TRUE(world.Says(TextEnum::EnterRoom_Error_7));
    world.bench.StepSeconds(4);

    world.Fill("POPUP_PASSWORD/Window/Input", "1234");
    world.bench.Look("lobby/rooms/password");
    world.Touch("Confirm");
    EXPECT_TRUE(world.Says(TextEnum::EnterRoom_Error_3));
    // Looks a second time, so that a message replaced shortly after it appeared would be caught.
    world.bench.StepSeconds(1);
    EXPECT_TRUE(world.Says(TextEnum::EnterRoom_Error_3)) << "and nothing takes its place";
    EXPECT_TRUE(world.IsInServersLobby());
    world.bench.StepSeconds(4);
    world.Touch("POPUP_PASSWORD/Window/Input");
    // The wrong password is still in the field after the refusal. Its four digits are deleted by
    // key, as a player would do it.
    for (int digit = 0; digit < 4; ++digit) world.bench.PressKey(Key::Backspace);
    world.bench.Type("0815");
    world.Touch("Confirm");
    ASSERT_TRUE(world.Reaches(SCENE::WAITINGROOM));
    EXPECT_EQ(world.OwnRoom(), &locked);
    EXPECT_FALSE(UIManager::Inst()->IsPopupOpen());
}

TEST(RoomJoining, ASecretRoomThatIsFullCanBeTriedAgain) {
    RoomListWorld world;
    Local::Room& locked = world.Open({.name = "Locked", .isSecret = true, .password = "0815"}, 6);
    world.Touch("1. Locked");
    ASSERT_TRUE(world.Shows("POPUP_PASSWORD"));
    // The seats are closed only once the popup is open, so the room fills up while the password is
    // being typed.
    for (int slot = 0; slot < 8; ++slot) locked.SetClosed(Local::Role::Spectator, slot, true);
    world.Fill("POPUP_PASSWORD/Window/Input", "0815");
    world.Touch("Confirm");
    EXPECT_TRUE(world.Says(TextEnum::EnterRoom_Error_4));
    locked.SetClosed(Local::Role::Spectator, 0, false);
    world.bench.StepSeconds(4);
    // Nothing is typed again: the popup and its password have to survive the refusal for this to
    // succeed.
    world.Touch("Confirm");
    EXPECT_TRUE(world.Reaches(SCENE::WAITINGROOM));
}

TEST(RoomJoining, QuickJoinTakesAnOpenRoomOfThisServerOrOpensOne) {
    RoomListWorld world;
    // Three rooms of mode 1 that quick join must pass over: one full, one secret, one on server 2.
    // Only the room of mode 2 can be joined.
    world.Open({.mode = 1}, 6);
    world.Open({.isSecret = true, .password = "1", .mode = 1});
    world.Open({.mode = 1}, 2, 2);
    Local::Room& bubbles = world.Open({.mode = 2});
    world.Touch("QuickJoin");
    ASSERT_TRUE(world.Shows("INDIVIDUAL_BUBBLE"));
    world.bench.Look("lobby/rooms/quick_join");
    EXPECT_FALSE(world.bench.Shows("QUIZ_KING"));
    world.Touch("INDIVIDUAL_BUBBLE");
    ASSERT_TRUE(world.Reaches(SCENE::WAITINGROOM));
    EXPECT_EQ(world.OwnRoom(), &bubbles);

    PlayerInfo::Inst()->LeaveWaitingRoom();
    ASSERT_TRUE(world.Reaches(SCENE::LOBBY));
    world.Touch("QuickJoin");
    world.Touch("INDIVIDUAL_CLASSIC");
    ASSERT_TRUE(world.Reaches(SCENE::WAITINGROOM));
    // The room on server 2 takes no number here, so this server has rooms 1 to 3 and the new one
    // becomes 4.
    EXPECT_EQ(world.OwnRoom()->number, 4u);
    EXPECT_EQ(world.OwnRoom()->options.mode, 1u);
    EXPECT_NE(world.OwnRoom()->options.song, 0u);
    EXPECT_EQ(PlayerPrefsManager::GetSettingGameMode(), GAMEMODE::INDIVIDUAL_CLASSIC);
}

TEST(RoomJoining, QuickJoinSellsThePassOfAModeThatNeedsOne) {
    RoomListWorld world;
    world.Touch("QuickJoin");
    ASSERT_TRUE(world.Shows("POPUP_QUICKJOIN"));
    // Selects by code, since the entry lies outside the visible part of the list.
    Scene::FindFirst<Popup_QuickJoin>()->Select(GAMEMODE::EXPLORER_BUBBLE);  // far down in the list
    ASSERT_TRUE(world.Shows("Explorer Pass (Bubble)", 5));
    world.bench.Look("lobby/rooms/pass");
    // Asking for the pass must not have opened a room yet. That happens only after the purchase.
    EXPECT_EQ(world.OwnRoom(), nullptr);
    world.Touch("BUYINGOPTION_COMMON/Window/Buy");
    ASSERT_TRUE(world.Reaches(SCENE::WAITINGROOM));
    EXPECT_EQ(world.OwnRoom()->options.mode, 43u);
}

TEST(RoomJoining, OnAnotherServerUnlessThatIsFull) {
    RoomListWorld world;
    Local::Room& far = world.Open({.name = "Far away"}, 2, 2);
    // A server counts as full at 250 players, and at 249 it still lets one in.
    Server::Inst()->CCU(2, 250);
    world.Touch("Far away");
    EXPECT_TRUE(world.Says(TextEnum::Server_Full));
    world.Touch("Popup_Ok/Close");

    Server::Inst()->CCU(2, 249);
    world.Touch("Far away");
    // Changing servers cuts the link for a while. The test stops at exactly that moment to see
    // that the interface is locked.
    ASSERT_TRUE(world.bench.StepUntil([] { return !NetworkManager::Inst()->IsConnected(); }));
    EXPECT_FALSE(TouchCtrl::EnableUI()) << "the shop would open without a server";
    ASSERT_TRUE(world.Reaches(SCENE::WAITINGROOM));
    EXPECT_EQ(world.OwnRoom(), &far);
    EXPECT_EQ(Server::Inst()->m_NowServer->UID, 2u);
}

TEST(RoomJoining, ARefusedRoomCanBeCreatedAgainAndOnlyOnce) {
    RoomListWorld world;
    world.servers.Rules.refusals = 1;
    world.Touch("Create room");
    EXPECT_TRUE(world.Says(TextEnum::Popup_Room_Error_CreateRoom));
    world.Touch("Popup_Ok/Close");
    // Touches are worth nothing until the refusal has been dealt with, so the test waits both for
    // the lobby and for the loading sign to go.
    ASSERT_TRUE(world.bench.StepUntil([&] { return world.IsInServersLobby() && !NetLoading::m_isNowLoading; }));

    // Clears the record of the refused attempt, so the count of 307 below holds only what comes
    // now.
    world.servers.Game.Forget();
    RoomListUI::Inst()->CreateRoom();
    // Called twice without a step in between, which is quicker than two taps could be. A single
    // request may go out.
    RoomListUI::Inst()->CreateRoom();
    EXPECT_TRUE(world.bench.StepUntil([] { return Settings::GetInt("CreateRoom", 0) == 1; }));
    ASSERT_TRUE(world.Reaches(SCENE::WAITINGROOM));
    EXPECT_EQ(world.servers.Game.Received(307).size(), 1u);
    EXPECT_TRUE(world.OwnRoom()->IsMaster(world.Me()));
    EXPECT_EQ(world.OwnRoom()->options.name, PlayerPrefsManager::GetRoomName());
}

TEST(RoomJoining, AnAnswerThatNoServerShouldGiveCountsAsARefusal) {
    RoomListWorld world;
    world.servers.Game.On(307, [](ServerSession& session, BodyReader) { session.Send(308, BodyWriter().U8(9)); });
    // The second round shows that the first has left nothing behind that would block another
    // attempt.
    for (int attempt = 0; attempt < 2; ++attempt) {
        world.Touch("Create room");
        ASSERT_TRUE(world.Says(TextEnum::Popup_Room_Error_CreateRoom));
        world.Touch("Popup_Ok/Close");
        world.bench.StepSeconds(2);
        EXPECT_TRUE(world.IsInServersLobby());
    }
}

TEST(RoomJoining, ARoomThatClosesWhileItIsEnteredLeavesTheLobbyAsItWas) {
    RoomListWorld world;
    Local::Room& closing = world.Open({.name = "Closing"});
    world.Open({.name = "Staying"});
    // The delay keeps the messages on their way long enough for the room to close in the middle of
    // the entry.
    world.servers.Misbehave(Trouble::Delay, 0.5);
    world.Touch("1. Closing");
    world.Rooms().Close(closing);
    EXPECT_TRUE(world.Says(TextEnum::EnterRoom_Error_2));
    world.servers.Misbehave(Trouble::None);
    world.bench.StepSeconds(1);
    EXPECT_TRUE(world.IsInServersLobby());
    // The number of the room that was never entered must be gone again, or the player would count
    // as being inside it.
    EXPECT_EQ(Server::Inst()->m_RoomNum, 0);
    world.bench.StepSeconds(4);
    // Entering another room afterwards proves that the failed attempt left no lock behind.
    world.Touch("2. Staying");
    EXPECT_TRUE(world.Reaches(SCENE::WAITINGROOM));
}

// Whoever opened the shop now would be in two places.
TEST(RoomJoining, NothingElseTakesTouchesOnTheWay) {
    for (const char* way : {"1. Disco", "Create room"}) {
        RoomListWorld world;
        world.Open({.name = "Disco"});
        world.servers.Misbehave(Trouble::Delay, 2);
        world.Touch(way);
        // Ends as soon as touches are accepted again or the room list is gone. If touches were let
        // through early, the scene would still be the lobby and the next check would fail.
        ASSERT_TRUE(world.bench.StepUntil([] { return TouchCtrl::IsOpen() || !RoomListUI::Inst(); }, 20)) << way;
        EXPECT_EQ(SceneManager::NowScene(), SCENE::WAITINGROOM) << way;
    }
}

TEST(RoomJoining, AnInvitationWaitsForTheWayThatThePlayerIsOn) {
    RoomListWorld world;
    world.Open({.name = "First"});
    Local::Room& second = world.Open({.name = "Second"});
    world.servers.Misbehave(Trouble::Delay, 1);
    world.Touch("1. First");
    // The invitation arrives while the entry into the first room is still delayed. It may neither
    // get lost nor break that entry off halfway, and the player has to end up in the second room.
    Scene::Create("Invite").Add<NetScenario_Together>().GotoMine(1, int(second.number), "");
    EXPECT_TRUE(world.bench.StepUntil([&] { return world.OwnRoom() == &second; }, 60));
    world.servers.Misbehave(Trouble::None);
    EXPECT_TRUE(world.Reaches(SCENE::WAITINGROOM));
    EXPECT_EQ(Server::Inst()->m_RoomNum, int(second.number));
}

TEST(RoomJoining, ALeaveThatWasPutOffResumesItsOwnJourney) {
    RoomListWorld world;
    world.Open({.name = "Later"});
    // A purchase in progress holds back the leaving of the lobby. After 20 seconds nothing has
    // moved, and once the flag is cleared the journey goes on without another touch.
    PlayerInfo::Inst()->NowBuying = true;
    world.Touch("1. Later");
    world.bench.StepSeconds(20);
    EXPECT_EQ(world.OwnRoom(), nullptr);
    PlayerInfo::Inst()->NowBuying = false;
    EXPECT_TRUE(world.Reaches(SCENE::WAITINGROOM));
}

TEST(RoomJoining, ALobbyThatOpensAtTheSecondTryIsEntered) {
    RoomListWorld world;
    // Empty means that no answer has come yet, which is something else than an answer of false.
    std::optional<bool> isThere;
    world.servers.Rules.refusals = 1;
    RoomListUI::Inst()->LeaveRoom({PlayerInfo::Inst(), [&](bool isIn) { isThere = isIn; }});
    world.bench.StepUntil([&] { return isThere.has_value(); });
    EXPECT_EQ(isThere, true);
    EXPECT_TRUE(world.IsInServersLobby());
}

TEST(RoomJoining, WithoutAWayBackTheGameStartsAgain) {
    // Either request is refused with the number that follows it. As the player then has no lobby
    // to return to, confirming the message takes the room list away altogether.
    for (uint16_t type : {309, 312}) {
        RoomListWorld world;
        world.Open({.name = "Door"});
        world.servers.Game.On(type,
                              [=](ServerSession& session, BodyReader) { session.Send(type + 1, BodyWriter().U8(2)); });
        world.Touch("1. Door");
        ASSERT_TRUE(world.Says(TextEnum::EnterRoom_Error_ToLobby)) << type;
        EXPECT_FALSE(NetLoading::m_isNowLoading);
        world.Touch("Popup_Ok/Close");
        EXPECT_TRUE(world.bench.StepUntil([] { return !RoomListUI::Inst(); }));
    }
}

TEST(RoomJoining, TheRotationTileJoinsItsLikeOnAnyServer) {
    RoomListWorld world({.prepare = OnWeekday(2)});
    // Both rooms carry the same password, so only the mode tells them apart. The one that fits is
    // on server 2, and it must be preferred to the wrong one close by.
    Local::Room& far = world.Open({.isSecret = true, .password = "VELDSPAN", .mode = 28}, 3, 2);
    world.Open({.isSecret = true, .password = "VELDSPAN", .mode = 29}, 3);
    // Neither room appears in the list, so the tile is the only way in here.
    EXPECT_THAT(world.Listed(), testing::IsEmpty());
    world.Touch("Today");
    ASSERT_TRUE(world.Reaches(SCENE::WAITINGROOM));
    EXPECT_EQ(world.OwnRoom(), &far);
    EXPECT_TRUE(PlayerInfo::Inst()->InRotationRoom);
    EXPECT_EQ(PlayerInfo::Inst()->nowRotationMode, RotationGameMode::TEAM);
}

TEST(RoomJoining, AtMidnightTheRotationTileTurnsToTheNextDay) {
    RoomListWorld world({.prepare = OnWeekday(2)});
    // The lobby stays open across midnight. The tile has to notice the new day by itself, and SMTB
    // follows where the test above finds TEAM.
    world.PassMidnight();
    world.Touch("Today");
    ASSERT_TRUE(world.Reaches(SCENE::WAITINGROOM));
    EXPECT_EQ(PlayerInfo::Inst()->nowRotationMode, RotationGameMode::SMTB);
}

TEST(RoomJoining, TheDiceDayWantsItsStake) {
    RoomListWorld world({.prepare = OnWeekday(0)});
    PlayerInfo::Inst()->SetGameMoney(0);
    world.servers.Game.Forget();
    world.Touch("Today");
    EXPECT_TRUE(world.Shows("POPUP_MESSAGE"));
    // The missing stake is noticed before anything is sent, so the server never hears of an
    // attempt to enter.
    EXPECT_TRUE(world.servers.Game.Received(309).empty());
}

TEST(RoomJoining, AMeetingHasThreeOfEachAndElseANewRoomOpens) {
    RoomListWorld world({.prepare = OnWeekday(5)});
    Local::Room& meeting = world.Open({.isSecret = true, .password = "QUORBLE", .mode = 20}, 0);
    // Three women fill their half of the meeting. The player who comes as a woman therefore gets a
    // new room of the same password, while the one who comes as a man still finds a place in this
    // one.
    for (int count = 0; count < 3; ++count)
        world.servers.Get<Local::ComputerPlayers>().Add(meeting, {}, Local::Role::Player, GameAccount::FEMALE);
    world.bench.Step(3);
    world.bench.Look("lobby/rooms/meeting_day");
    world.Touch("Female");
    ASSERT_TRUE(world.Reaches(SCENE::WAITINGROOM));
    EXPECT_EQ(world.OwnRoom()->options.name, TextManager::GetText(TextEnum::Meeting_Classic));
    EXPECT_EQ(world.OwnRoom()->options.password, "QUORBLE");
    EXPECT_TRUE(PlayerInfo::Inst()->InMeetingRoom);

    PlayerInfo::Inst()->LeaveWaitingRoom();
    ASSERT_TRUE(world.Reaches(SCENE::LOBBY));
    world.Touch("Male");
    ASSERT_TRUE(world.Reaches(SCENE::WAITINGROOM));
    EXPECT_EQ(world.OwnRoom(), &meeting);
    EXPECT_EQ(world.Me().meetingGender, 1);
}

// ---- Following

static void FollowPlayer(const std::string& name) {
    // Each search lives on an object of its own, which should be gone once the search has ended.
    // Two tests below look for it by this name.
    Scene::Create("Together").Add<NetScenario_Together>().FindUser(name);
}

// Takes the first member for the master, so the room must not be empty. The name is returned by
// reference and belongs to the account.
static const std::string& MasterOf(Local::Room& room) {
    return room.members.front().account.name;
}

TEST(Following, LeadsToAnotherServerAndThereToASpectatorsSeat) {
    RoomListWorld world;
    Local::Room& full = world.Open({}, 6, 2);
    FollowPlayer(MasterOf(full));
    ASSERT_TRUE(world.Reaches(SCENE::WAITINGROOM));
    EXPECT_EQ(world.OwnRoom(), &full);
    // All six players' seats are taken, so following leads to a spectator's seat instead of a
    // refusal.
    EXPECT_EQ(world.Me().role, Local::Role::Spectator);
    EXPECT_FALSE(Scene::Find("Together"));

    // The player already sits in that room, so the second search must end with a message and not
    // with a second entry.
    FollowPlayer(MasterOf(full));
    EXPECT_TRUE(world.Says(TextEnum::Together_SameRoom));
}

TEST(Following, AnInvitationBringsItsPasswordAndAFollowerIsAskedForIt) {
    RoomListWorld world;
    Local::Room& first = world.Open({.isSecret = true, .password = "11"});
    Local::Room& second = world.Open({.isSecret = true, .password = "22"});
    std::optional<bool> arrival;
    // Server, room number and password, then a callback that is told whether the player got in.
    Scene::Create("Invite").Add<NetScenario_Together>().GotoMine(
        1, 1, "11", {PlayerInfo::Inst(), [&](bool isInRoom) { arrival = isInRoom; }});
    ASSERT_TRUE(world.Reaches(SCENE::WAITINGROOM));
    EXPECT_EQ(world.OwnRoom(), &first);
    EXPECT_EQ(arrival, true);

    FollowPlayer(MasterOf(second));
    ASSERT_TRUE(world.Shows("POPUP_PASSWORD"));
    // The question for the password is raised on the way out of the first room and has to survive
    // the change of scene to the lobby.
    ASSERT_TRUE(world.Reaches(SCENE::LOBBY));
    world.Fill("POPUP_PASSWORD/Window/Input", "22");
    world.Touch("Confirm");
    ASSERT_TRUE(world.Reaches(SCENE::WAITINGROOM));
    EXPECT_EQ(world.OwnRoom(), &second);
}

TEST(Following, IntoARoomWithoutAFreePlaceEndsInTheLobby) {
    RoomListWorld world;
    Local::Room& full = world.Open({}, 6, 2);
    for (int slot = 0; slot < 8; ++slot) full.SetClosed(Local::Role::Spectator, slot, true);
    world.Touch("Create room");
    ASSERT_TRUE(world.Reaches(SCENE::WAITINGROOM));
    // The player gives up their own room to follow and cannot go back to it, so the refusal must
    // leave them properly in the lobby.
    FollowPlayer(MasterOf(full));
    EXPECT_TRUE(world.Says(TextEnum::EnterRoom_Error_4));
    ASSERT_TRUE(world.Reaches(SCENE::LOBBY));
    EXPECT_TRUE(world.IsInServersLobby());
}

TEST(Following, KeepsTheChoicesForTheNextOwnRoom) {
    RoomListWorld world;
    Local::Room& other = world.Open({.stage = 3});
    world.Touch("Create room");
    ASSERT_TRUE(world.Reaches(SCENE::WAITINGROOM));
    ASSERT_EQ(PlayerPrefsManager::GetSettingRandomStage(), 1);
    FollowPlayer(MasterOf(other));
    ASSERT_TRUE(world.bench.StepUntil([&] { return world.OwnRoom() == &other; }, 60));
    ASSERT_TRUE(world.Reaches(SCENE::WAITINGROOM));
    // The other room plays stage 3. Entering it must not overwrite the player's own stored choice,
    // which is still 1.
    EXPECT_EQ(PlayerPrefsManager::GetSettingRandomStage(), 1);
}

// The old room's screens are still there when the new one begins to tell of itself.
TEST(Following, DoesNothingUnaskedInTheNextRoom) {
    struct {
        const char* from;
        uint32_t mode;
    } cases[] = {{"Today", 2},       // in a rotation room everybody but its master gets ready by themselves
                 {"1. Crowd", 67}};  // against the computer's team whoever is one too many watches
    for (auto [from, mode] : cases) {
        RoomListWorld world({.prepare = OnWeekday(2)});
        // Five members leave one seat, so the player is the sixth when they come in by the tile.
        world.Open({.name = "Crowd"}, 5);
        Local::Room& next = world.Open({.mode = mode});
        world.Touch(from);
        ASSERT_TRUE(world.Reaches(SCENE::WAITINGROOM));
        // The delay stretches the change of rooms, so that news of the next room can meet screens
        // of the old one.
        world.servers.Misbehave(Trouble::Delay, 0.3);
        Scene::Create("Invite").Add<NetScenario_Together>().GotoMine(1, int(next.number), "");
        ASSERT_TRUE(world.bench.StepUntil([&] { return world.OwnRoom() == &next; }, 60));
        world.servers.Misbehave(Trouble::None);
        ASSERT_TRUE(world.Reaches(SCENE::WAITINGROOM));
        // Had the old room's rules been applied to the new one, the player would now be watching
        // or be ready without having asked for it.
        EXPECT_EQ(world.Me().role, Local::Role::Player) << mode;
        EXPECT_FALSE(world.Me().isReady) << mode;
    }
}

TEST(Following, FromTheShopTellsNothingOfTheOldRoomsGame) {
    RoomListWorld world;
    Local::Room& old = world.Open({.name = "Old"});
    Local::Room& next = world.Open({});
    world.Touch("1. Old");
    ASSERT_TRUE(world.Reaches(SCENE::WAITINGROOM));
    world.Touch("ShopButton");
    ASSERT_TRUE(world.Reaches(SCENE::SHOP));
    // The old room starts its game while the player is in the shop, and the invitation is sent
    // only after that. A message about a running game would then belong to a room they have
    // already left.
    old.Start();
    ASSERT_TRUE(world.bench.StepUntil([&] { return old.state == Local::Room::State::Playing; }, 120));
    world.bench.Step(3);
    Scene::Create("Invite").Add<NetScenario_Together>().GotoMine(1, int(next.number), "");
    ASSERT_TRUE(world.bench.StepUntil([&] { return world.OwnRoom() == &next; }, 60));
    ASSERT_TRUE(world.Reaches(SCENE::WAITINGROOM));
    EXPECT_FALSE(world.bench.Shows(TextManager::GetText(TextEnum::Popup_Room_NotWaitingRoom)));
}

// What is left of the way would keep the player in a room that has sent them out.
TEST(Following, EndsWithItsLink) {
    RoomListWorld world;
    Local::Room& far = world.Open({}, 2, 2);
    Scene::Create("Invite").Add<NetScenario_Together>().GotoMine(2, int(far.number), "");
    // The link is dropped as soon as the new server is entered and before the room is reached, so
    // the journey breaks off in the middle.
    ASSERT_TRUE(world.bench.StepUntil([] { return Server::Inst()->m_NowServer->UID == 2u; }, 60));
    world.servers.Game.DropAll();
    ASSERT_TRUE(world.Shows("Lost/Reconnect"));
    world.Touch("Lost/Reconnect");
    ASSERT_TRUE(world.Reaches(SCENE::LOBBY));
    world.Open({.name = "Here"}, 2, 2);
    world.Touch("2. Here");
    ASSERT_TRUE(world.Reaches(SCENE::WAITINGROOM));
    // Being sent out is the test for leftovers: if the broken journey still held on to its room,
    // the lobby would not be reached.
    world.OwnRoom()->Kick(world.Me());
    EXPECT_TRUE(world.Reaches(SCENE::LOBBY));
}

TEST(Following, SaysWhyNot) {
    RoomListWorld world({.level = 6});
    Local::Room& playing = world.Open({});
    playing.Start();
    Server::Inst()->CCU(2, 250);
    // The names are copied into the table, and the rooms stay open for the searches. Server 100
    // turns away a player of level 6, and server 2 has been set to 250, which is full.
    const std::pair<std::string, TextEnum> cases[] = {{"Nobody", TextEnum::Together_NotLoginUser},
                                                      {MasterOf(world.Open({}, 1, 100)), TextEnum::Server_Error_Novice},
                                                      {MasterOf(world.Open({}, 1, 2)), TextEnum::Server_Full}};
    for (const auto& [name, text] : cases) {
        FollowPlayer(name);
        EXPECT_TRUE(world.Says(text)) << name;
    }
    world.Touch("Popup_Ok/Close");
    // Here the search succeeds and the entry fails, because the game is running. The player must
    // still end up in the lobby.
    FollowPlayer(MasterOf(playing));
    EXPECT_TRUE(world.Says(TextEnum::EnterRoom_Error_1));
    ASSERT_TRUE(world.Reaches(SCENE::LOBBY));
    EXPECT_TRUE(world.IsInServersLobby());

    world.servers.Game.On(365, [](ServerSession&, BodyReader) {});
    FollowPlayer("Silence");
    // Without an answer the search gives up by itself. Touches are still blocked after 4.5 seconds
    // and free a second later, so the limit lies between the two.
    world.bench.StepSeconds(4.5);
    EXPECT_FALSE(TouchCtrl::IsOpen());
    world.bench.StepSeconds(1);
    EXPECT_TRUE(TouchCtrl::IsOpen());
    EXPECT_FALSE(Scene::Find("Together"));
}
