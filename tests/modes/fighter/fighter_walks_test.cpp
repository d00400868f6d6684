#include <gmock/gmock.h>

#include "avatar/model/player_info.h"
#include "avatar/model/user_info.h"
#include "events/event_hub.h"
#include "modes/fighter/dancers/char_ctrl_dance_fighter.h"
#include "modes/fighter/hud/dance_fighter_manager.h"
#include "modes/team/board/score_manager_classic_ts.h"
#include "platform/scene/scene.h"
#include "platform/stage/animator.h"
#include "platform/ui/label.h"
#include "play/loop/play_loop.h"
#include "play/stage/dancers/char_manager_ingame.h"
#include "server/fighter/fighter_game.h"
#include "server/rooms/crowd.h"
#include "support/heard.h"
#include "support/team_world.h"
#include "support/wanderer.h"

namespace {

using enum GAMEMODE;

const std::vector<std::string> ON_STAGE{"NameTag", "Lv. "};

// Three against three by keys, or two against two by touch.
struct FighterWorld : TeamWorld {
    explicit FighterWorld(GAMEMODE mode, Start start = Start::AtOnce)
        : TeamWorld({.computers = mode == DANCE_FIGHTER_CLASSIC ? 5 : 3, .mode = mode}, start) {}
    Local::FighterGame& Duel() { return dynamic_cast<Local::FighterGame&>(Game()); }
};

class FighterTest : public testing::TestWithParam<GAMEMODE> {
protected:
    static bool IsClassic() { return GetParam() == DANCE_FIGHTER_CLASSIC; }
    static std::string Picture(const std::string& name) {
        return fmt::format("modes/fighter/{}_{}", IsClassic() ? "classic" : "bubble", name);
    }
    static bool IsEnding() { return Scene::Find("Outro") && Scene::Find("Outro")->IsActive(); }
};
using FighterWalk = FighterTest;
using FighterBadDay = FighterTest;
auto StyleName = [](const auto& style) { return style.param == DANCE_FIGHTER_CLASSIC ? "Classic" : "Bubble"; };
INSTANTIATE_TEST_SUITE_P(, FighterWalk, testing::Values(DANCE_FIGHTER_CLASSIC, DANCE_FIGHTER_BUBBLE), StyleName);
INSTANTIATE_TEST_SUITE_P(, FighterBadDay, testing::Values(DANCE_FIGHTER_CLASSIC, DANCE_FIGHTER_BUBBLE), StyleName);

TEST_P(FighterWalk, FromTheOpeningToTheResult) {
    FighterWorld world(GetParam());
    Bench& bench = world.bench;
    for (double second : {0.3, 1.2, 1.4, 1.8}) {
        bench.StepUntil([&] { return TeamWorld::PlayLength() >= second - 2; }, 5);
        bench.SavePicture("screens/" + Picture(fmt::format("opening_{}", int(second * 10))));
    }
    for (int second : {1, 3, 5, 8, 9, 11, 13, 16, 17, 19, 21, 24, 30, 38}) {
        world.DanceTo(second);
        bench.SavePicture("screens/" + Picture(fmt::format("at_{:02}", second)));
    }
    ASSERT_TRUE(Dancer(bench).DanceUntil([] { return IsEnding(); }));
    bench.StepSeconds(2);
    bench.Look(Picture("ending"), ON_STAGE);
    world.WaitForResult();
    bench.StepSeconds(2);
    bench.Look(Picture("result"));
    world.CloseResult();
}

}  // namespace
