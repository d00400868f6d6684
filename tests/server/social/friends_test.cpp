/*
 * Lets time pass for a computer that was asked for friendship, and checks that it goes offline,
 * comes back, and that a request reaches the player.
 */
#include "server/social/friends.h"

#include "server/rooms/rooms_fixture.h"
#include "server/social/pen_pals.h"

TEST_F(ServerRooms, ComputerPlayersComeAndGoAndAskForFriendship) {
    GameAccount& pal = Local::PenPal(world, 0);
    Local::PenPal(world, 1);
    Local::Friends& friends = world.Get<Local::Friends>();
    Local::Relations& mine = world.Of<Local::Relations>(*account);
    ASSERT_TRUE(friends.Ask(*account, pal));
    friends.KeepMeeting();
    EXPECT_TRUE(PumpUntil([&] { return !friends.IsOnline(pal); }, 3600));
    EXPECT_TRUE(PumpUntil([&] { return friends.IsOnline(pal); }, 3600));
    EXPECT_TRUE(PumpUntil([&] { return !mine.requests.empty(); }, 3600));
}
