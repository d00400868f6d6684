/*
 * Plays one prison song in each of two styles and leaves pictures and printed lines to look at; it
 * has no expectations of its own. Dancing fills the time between pictures, and the printed line
 * sets the server's bomb and locks beside the picture of the same moment. The end of the song, or
 * second 130 at the latest, leads on to the closing pictures.
 */
#include <gmock/gmock.h>

#include "platform/scene/scene.h"
#include "play/loop/play_loop.h"
#include "server/prison/prison_game.h"
#include "support/song_world.h"

namespace {

using enum GAMEMODE;

class PrisonWalk : public testing::TestWithParam<GAMEMODE> {
protected:
    // The style is part of the name, so the two runs don't overwrite each other's pictures.
    static std::string Picture(const std::string& name) {
        return fmt::format("modes/prison/{}_{}", GetParam() == EXPLORER_ZODARAZO_CLASSIC ? "classic" : "bubble", name);
    }
};
INSTANTIATE_TEST_SUITE_P(, PrisonWalk, testing::Values(EXPLORER_ZODARAZO_CLASSIC, EXPLORER_ZODARAZO_BUBBLE),
                         [](const auto& style) {
                             return style.param == EXPLORER_ZODARAZO_CLASSIC ? "Classic" : "Bubble";
                         });

TEST_P(PrisonWalk, Sketch) {
    SongWorld world({.computers = 5, .mode = GetParam(), .choose = [](Local::RoomOptions& room) { room.song = 21; }});
    Bench& bench = world.bench;
    auto& game = dynamic_cast<Local::PrisonGame&>(world.Game());
    for (int i = 0; i < 3; ++i) {
        bench.SavePicture("screens/" + Picture(fmt::format("intro{}", i)));
        bench.StepSeconds(2);
    }
    for (int second = 4; second < 130; second += 4) {
        // Stops at the next fourth second or at the song's end. The end is asked for again below,
        // as no picture should be taken then.
        Dancer(bench).DanceUntil([&] { return SongWorld::PlayLength() >= second || Scene::FindFirst<PlayLoop>()->HasEnded(); });
        if (Scene::FindFirst<PlayLoop>()->HasEnded()) break;
        bench.SavePicture("screens/" + Picture(fmt::format("at_{:03}", second)));
        std::string state;
        // Adds each prisoner's open locks in hexadecimal, with a mark if it is free: 0x1f and free
        // gives 1f!.
        for (const auto& [uid, prisoner] : game.prisoners)
            state += fmt::format(" {:x}{}", prisoner.openLocks, prisoner.isFree ? "!" : "");
        // Times are in units of 100 ns, so 50,000,000 left are printed as 5 s. Without a bomb it
        // prints 0.
        fmt::print("{} s: {} of {}, {}\n", second, game.bombEnd ? double(game.bombEnd - world.servers.Now()) / 1e7 : 0,
                   game.bombSeconds, state);
    }
    for (int i = 0; i < 4; ++i) bench.StepSeconds(1), bench.SavePicture("screens/" + Picture(fmt::format("end{}", i)));
    world.WaitForResult();
    bench.StepSeconds(2);
    bench.SavePicture("screens/" + Picture("result"));
}

}  // namespace
