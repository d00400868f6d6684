#include <gmock/gmock.h>

#include "support/song_world.h"

namespace {
using enum GAMEMODE;
const std::vector<std::string> ON_STAGE{"NameTag", "Lv. "};
class TitleWalk : public testing::TestWithParam<GAMEMODE> {};
INSTANTIATE_TEST_SUITE_P(, TitleWalk, testing::Values(TITLE_CLASSIC, TITLE_BUBBLE));

TEST_P(TitleWalk, Scratch) {
    bool isClassic = GetParam() == TITLE_CLASSIC;
    SongWorld world({.computers = 4, .mode = GetParam(), .choose = [=](Local::RoomOptions& room) { room.song = 4; }});
    std::string style = isClassic ? "classic" : "bubble";
    for (int second = 0; second < 9; ++second) {
        world.bench.SavePicture(fmt::format("screens/modes/title_match/{}_spin_{}.png", style, second));
        world.bench.StepSeconds(1);
    }
    for (int second = 1; second < 58; second += 7) {
        world.DanceTo(second);
        world.bench.SavePicture(fmt::format("screens/modes/title_match/{}_at_{:02}.png", style, second));
    }
    Dancer(world.bench).DanceUntil([&]{ return world.bench.Shows("TITLEMATCH_WINDOW/Vote"); });
    world.bench.StepSeconds(1);
    world.Touch("Place1/Vote");
    for (int second = 0; second < 26; second += 2) {
        world.bench.SavePicture(fmt::format("screens/modes/title_match/{}_vote_{:02}.png", style, second));
        world.bench.StepSeconds(2);
    }
}
}  // namespace
