/*
 * Launches a game of four quiz modes in turn, with three computers in the room, and expects
 * message 355 at the server within eight seconds, two less than the grace.
 */
#include "core/rules/game_mode.h"
#include "server/items/belongings.h"
#include "support/song_world.h"

// The server waits for who still loads; who is ready says so at once.
TEST(GameStart, NobodyHoldsBackTheirReport) {
    constexpr double GRACE_OF_SONGS = 10;
    SongWorld::Options options{.computers = 3,
                               .beforeScene = [](RoomWorld& room) { room.Own<Local::Belongings>().gold = 1000; }};
    for (GAMEMODE mode :
         {GAMEMODE::QUIZ_RUDEVABRIDGE, GAMEMODE::QUIZ_YUT_GOLD, GAMEMODE::QUIZ_ZOO_GOLD, GAMEMODE::QUIZ_DICE_GOLD}) {
        options.mode = mode;
        // A new world for each mode, so a report from the game before can't count.
        SongWorld world(options, SongWorld::Start::Later);
        world.Launch();
        auto hasReported = [&] { return !world.servers.Game.Received(355).empty(); };
        EXPECT_TRUE(world.bench.StepUntil(hasReported, GRACE_OF_SONGS - 2)) << EnumName(mode);
    }
}
