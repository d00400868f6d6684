/*
 * Checks the lobby's room list against rooms that the local servers open, change and close, and
 * against raw records and quiz announcements sent straight to the client. Tests act on the server
 * side or by touch, step the bench, then compare the listed titles or visible labels. The weekday
 * is pinned where a test's menus or pictures depend on the day.
 */
#include "core/texts/text_enum.h"
#include "events/event_hub.h"
#include "lobby/rooms/room_list_fixture.h"
#include "platform/ui/label.h"
#include "requests/quiz_event_info.h"
#include "server/rooms/crowd.h"
#include "server/rooms/room_messages.h"

using testing::ElementsAre;

// Rooms of two servers share one list here. What is listed changes with the rooms' state, but only
// while no touch is being handled, and talk rooms have a list of their own.
TEST(RoomList, FollowsRoomsThatOpenFillStartAndClose) {
    RoomListWorld world({.prepare = OnWeekday(1)});
    world.bench.Look("lobby/rooms/empty");
    Local::Room& first = world.Open({.name = "First"});
    world.Open({.name = "Locked", .isSecret = true, .password = "1"});
    Local::Room& third = world.Open({.name = "Third", .mode = 1});
    world.Open({.name = "Premium", .premium = 501});
    // The arguments after the options are players and server, so this room has three players on
    // server 2.
    world.Open({.name = "Far away"}, 3, 2);
    world.Open({.name = "Far and locked", .isSecret = true, .password = "1"}, 1, 2);
    world.Open({.name = "Duel", .mode = 5});
    world.Open({.name = "Chat", .mode = Local::Mode::TALK});
    // The premium room leads, and the locked one follows the open ones of its own server. The
    // locked room of the other server, the duel and the talk room are left out altogether.
    EXPECT_THAT(world.Listed(), ElementsAre("Premium", "First", "Third", "Locked", "Far away"));

    world.servers.Get<Local::ComputerPlayers>().Add(third);
    third.SetClosed(Local::Role::Player, 5, true);
    first.Start();
    // A room that has started stays listed but drops to the end.
    EXPECT_THAT(world.Listed(), ElementsAre("Premium", "Third", "Locked", "Far away", "First"));
    // Room 3 opened with two players and got one more from Add(). The closed place does not count
    // as a player.
    EXPECT_EQ(RoomListUI::Inst()->GetRoomInfo(3)->m_UserCount, 3);
    world.bench.Look("lobby/rooms/list");

    world.bench.Drag({750, 200}, {750, 500});
    world.bench.StepSeconds(1);
    world.Touch("1. First");  // it plays
    world.Rooms().Close(third);
    // Find() takes the server first and then the number, so this is "Far away", the first room
    // opened on server 2.
    world.Rooms().Close(*world.Rooms().Find(2, 1));
    world.bench.Step(3);
    // The closing has reached the client by now, but the rows wait. One second later the same room
    // has to be gone.
    EXPECT_TRUE(world.bench.Shows("3. Third")) << "nothing moves under a finger";
    world.bench.StepSeconds(1);
    EXPECT_THAT(world.Listed(), ElementsAre("Premium", "Locked", "First"));
    EXPECT_FALSE(world.bench.Shows("3. Third"));
    // Touching a room that plays must not have taken the player out of the lobby.
    EXPECT_TRUE(world.IsInServersLobby());

    world.Touch("Talk rooms");
    EXPECT_THAT(world.Listed(), ElementsAre("Chat"));
    EXPECT_FALSE(world.bench.Shows("QuickJoin"));
    world.bench.Look("lobby/rooms/talk");
    world.Touch("Game rooms");
    EXPECT_TRUE(world.Shows("QuickJoin"));
}

TEST(RoomList, ForgetsRoomsThatCloseWhileNobodyTellsOfThem) {
    RoomListWorld world({.prepare = OnWeekday(1)});
    Local::Room& first = world.Open({.name = "First"});
    world.Open({.name = "Second"});
    Ref<RoomListUI> list = RoomListUI::Inst();
    // While the list is inactive it misses the closing of the first room, so only the fresh
    // request below can correct it. A request that merely added rooms would leave "First"
    // standing.
    list->Object().SetActive(false);
    world.bench.Step(3);
    world.Rooms().Close(first);
    world.bench.Step(3);
    list->Object().SetActive(true);
    list->ReqRoomList();
    EXPECT_THAT(world.Listed(), ElementsAre("Second"));
    EXPECT_TRUE(world.bench.Shows("QuickJoin"));
}

TEST(RoomList, ScrollsThroughALivelyServerAndKeepsItsMenus) {
    RoomListWorld world({.prepare = OnWeekday(0)});
    world.servers.Get<Local::Crowd>().KeepRoomsAlive();
    EXPECT_EQ(world.Listed().size(), 10u);  // two of the dozen are talk and punching rooms
    world.bench.Look("lobby/rooms/crowd");
    for (int pull = 0; pull < 2; ++pull) world.bench.Drag({750, 200}, {750, 600});
    // Lets the list come to rest after the two pulls before its menus are looked for.
    world.bench.StepSeconds(2);
    EXPECT_TRUE(world.bench.Shows("Hot potato"));
    world.bench.Look("lobby/rooms/scrolled");

    // Two minutes of rooms coming and going must neither empty the server nor break the list for
    // the scrolling and the touch that follow.
    world.bench.StepSeconds(120);
    EXPECT_GE(world.Rooms().All().size(), 10u);
    for (int pull = 0; pull < 2; ++pull) world.bench.Drag({750, 600}, {750, 200});
    world.bench.StepSeconds(2);
    world.Touch("QuickJoin");
    EXPECT_TRUE(world.Shows("POPUP_QUICKJOIN"));
}

TEST(RoomList, SkipsRecordsThatMakeNoSense) {
    RoomListWorld world;
    // A real record serves as the pattern, so that each push below differs from a valid one only
    // in its number, one byte and perhaps its length.
    std::vector<uint8_t> good = Local::DescribeForList(world.Open({.name = "Good"})).Bytes();
    auto push = [&](uint8_t number, size_t place, uint8_t value, size_t size = 111) {
        std::vector<uint8_t> record = good;
        record[0] = number;
        record[place] = value;
        // The byte is written before the cut, so `place` has to lie within the full record even
        // when `size` is smaller.
        record.resize(size);
        world.servers.Game.SendAll(317, BodyWriter().U8(1).Raw(record));
    };
    push(2, 66, 47);    // no such mode
    push(5, 4, 0, 90);  // cut short
    push(0, 4, 0);      // the lobby's number
    // The record itself is good this time, but it follows a leading 9 where the others have a 1,
    // and it must not add a room either.
    world.servers.Game.SendAll(317, BodyWriter().U8(9).Raw(good));
    EXPECT_THAT(world.Listed(), ElementsAre("Good"));

    push(3, 74, 7);   // more players than places
    push(4, 78, 9);   // a place in a state of the server's own looks empty
    push(6, 70, 99);  // a premium room that the table lacks looks like the usual one
    // The good room and numbers 3, 4 and 6 make four. Odd contents are tolerated as long as the
    // record can be read, while the three pushes before them left nothing behind.
    EXPECT_EQ(world.Listed().size(), 4u);
    world.bench.Look("lobby/rooms/unknown_place");
}

TEST(RoomList, TheShopsTilesShareRowsWithTheDaysAndWithRooms) {
    RoomListWorld world({.prepare = OnWeekday(5)});
    world.Open({.name = "A room"});
    RoomListUI& list = *RoomListUI::Inst();
    // Opening the shop swaps the tiles in the list, and closing it has to bring the ordinary rows
    // back, with the room among them.
    list.OpenVaruvasShop();
    world.bench.Step(2);
    world.bench.Look("lobby/rooms/shops");
    EXPECT_LT(world.bench.PlaceOf("PackageShop").x, world.bench.PlaceOf("Male").x);
    // An equal height means that the two tiles stand in the same row.
    EXPECT_EQ(world.bench.PlaceOf("VaruvasShop").y, world.bench.PlaceOf("Right").y);
    list.CloseVaruvasShop();
    world.bench.Step(2);
    EXPECT_FALSE(world.bench.Shows("VaruvasShop"));
    EXPECT_TRUE(world.bench.Shows("1. A room"));
}

static void AnnounceQuiz(EventRoomState state, DateTime time) {
    // The 12 turns up in the menus as the number of people waiting or playing, and the 5000 as the
    // prize in gold.
    EventHub::QuizEventInfo(std::make_shared<QuizEventInfo>(state, time, 12, eItemType::Item_Gold, 5000));
}

TEST(RoomList, OffersTheQuizEventDuringItsLastTenMinutes) {
    RoomListWorld world;
    // 11 minutes are 660 seconds, just outside the ten minutes in which the event is offered.
    AnnounceQuiz(EventRoomState::Enter, TimeManager::GetDateTime().AddSeconds(11 * 60));
    EXPECT_FALSE(world.bench.Shows("SecretMenu"));
    // 570 seconds are nine and a half minutes, and the label rounds down to 9. The half minute
    // also keeps the text from changing while the test waits for it.
    AnnounceQuiz(EventRoomState::Enter, TimeManager::GetDateTime().AddSeconds(9 * 60 + 30));
    EXPECT_TRUE(world.Shows("Quiz in 9 min, 12 waiting"));
    world.bench.Look("lobby/rooms/quiz_event");
    world.Touch("SecretMenu/QuizEvent/Enter");  // our server has no such room
    EXPECT_TRUE(world.Says(TextEnum::EnterRoom_Error_2));
    // Once the quiz plays, the offer disappears from an ordinary server's list.
    AnnounceQuiz(EventRoomState::Playing, TimeManager::GetDateTime());
    EXPECT_FALSE(world.bench.Shows("SecretMenu"));
}

TEST(RoomList, TheQuizServerHasItsOwnMenus) {
    RoomListWorld world;
    Local::Room& far = world.Open({.name = "Quiz night", .mode = 23}, 2, 1000);
    RoomInfo stale(1000);  // as if listed, and closed since
    // One above the only room's number, so the server is sure to find no such room.
    stale.m_RoomID = int(far.number) + 1;
    stale.m_SlotState = {SlotState::Open};
    // Entering a room elsewhere changes the server first. The entry then fails, and the player has
    // to end up in the quiz server's lobby with the reason still shown.
    RoomEntry::EnterElsewhere(stale, "", true);
    ASSERT_TRUE(world.Shows("IQTower"));
    ASSERT_TRUE(world.Reaches(SCENE::LOBBY));
    EXPECT_TRUE(world.Says(TextEnum::EnterRoom_Error_2)) << "the reason comes along";
    EXPECT_THAT(world.Listed(), ElementsAre("Quiz night"));
    EXPECT_FALSE(world.bench.Shows("RotationMenu") || world.bench.Shows("MeetingRoomMenu"));
    EXPECT_TRUE(world.bench.Shows("No quiz today"));

    DateTime now = TimeManager::GetDateTime();
    // Seconds are not taken off, so this can lie up to 59 seconds after midnight. At 14:20:30 it
    // takes off 51600 seconds and lands on 0:00:30, and adding 300 still reads 0:05.
    DateTime midnight = now.AddSeconds(-(now.Hour() * 3600 + now.Minute() * 60));
    // The three hours cover the turns of a twelve-hour clock: midnight stays 0, noon stays 12 but
    // is p.m., and 21 becomes 9.
    for (auto [hour, text] :
         {std::pair(0, "Starts at 0:05 a.m."), {12, "Starts at 12:05 p.m."}, {21, "Starts at 9:05 p.m."}}) {
        AnnounceQuiz(EventRoomState::Ready, midnight.AddSeconds(hour * 3600 + 300));
        EXPECT_TRUE(world.bench.Shows(text)) << text;
    }
    world.bench.StepSeconds(3);  // the message lies over the menu
    world.Touch("QuizMenu/QuizEvent/Enter");
    // The last announcement was still Ready, so Enter answers with a message instead of letting
    // the player in.
    EXPECT_TRUE(world.Says(TextEnum::QuizEvent_StatePopup01));
    AnnounceQuiz(EventRoomState::Playing, now);
    EXPECT_TRUE(world.bench.Shows("5000 gold, 12 playing"));
    world.bench.StepSeconds(4);
    world.bench.Look("lobby/rooms/quiz_server");
}
