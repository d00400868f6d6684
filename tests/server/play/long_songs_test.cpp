/*
 * Dances two charts with the same sound in one room, one after the other, through the client. The
 * first is danced to its result and checked in full; the second only has to begin and bring a
 * report.
 */
#include "core/rules/game_mode.h"
#include "support/song_world.h"

namespace {

constexpr uint32_t NIGHT_FERRY = 19, THE_SAME_HARDER = 20;

// Two charts of one sound, which the client has already when the second is danced.
TEST(LongSongs, ChartsThatShareASoundAreDancedOneAfterTheOther) {
    SongWorld world({.mode = GAMEMODE::INDIVIDUAL_CLASSIC,
                     .choose = [](Local::RoomOptions& options) { options.song = NIGHT_FERRY; }});
    // The shared pointer keeps the first game alive for the checks, whatever the room does with it
    // after the result.
    auto played = std::dynamic_pointer_cast<Local::SongGame>(world.Room().game);
    world.DanceToResult();
    const Local::Performance& dance = played->performances.begin()->second;
    EXPECT_EQ(dance.missions.size(), 18u);
    EXPECT_EQ(dance.score, played->song.maxScore);
    world.CloseResult();

    // The options are copied whole, so the second round differs from the first in its song only.
    Local::RoomOptions next = world.Room().options;
    next.song = THE_SAME_HARDER;
    world.Room().SetOptions(next);
    world.bench.StepSeconds(2);
    world.Launch();
    world.WaitForSong();
    // One reported mission is enough to show that the song runs, which saves dancing it to the
    // end.
    auto hasReported = [&] { return !world.Game().performances.begin()->second.missions.empty(); };
    EXPECT_TRUE(Dancer(world.bench).DanceUntil(hasReported, 30));
}

}  // namespace
