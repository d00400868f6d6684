#include <gmock/gmock.h>

#include "app/scene_manager.h"
#include "events/event_hub.h"
#include "platform/scene/scene.h"
#include "platform/ui/label.h"
#include "play/loop/play_loop.h"
#include "play/net/net_scenario_ingame.h"
#include "play/result/game_result.h"
#include "support/heard.h"
#include "support/team_world.h"

namespace {

class SurvivalWalk : public testing::TestWithParam<GAMEMODE> {
protected:
    static bool IsClassic() { return GetParam() == GAMEMODE::TEAM_CLASSIC; }
    static std::string Picture(const std::string& name) {
        return fmt::format("modes/team/{}_{}", IsClassic() ? "classic" : "bubble", name);
    }
};
INSTANTIATE_TEST_SUITE_P(, SurvivalWalk, testing::Values(GAMEMODE::TEAM_CLASSIC, GAMEMODE::TEAM_BUBBLE),
                         [](const auto& style) { return style.index == 0 ? "Classic" : "Bubble"; });

TEST_P(SurvivalWalk, ThreeAgainstThreeFromTheRoomToTheResult) {
    TeamWorld world(GetParam());
    Bench& bench = world.bench;
    bench.Look(Picture("intro"), {"NameTag"});
    for (int second : {10, 18, 26, 34, 42, 50}) {
        world.DanceTo(second);
        bench.SavePicture("screens/" + Picture(fmt::format("at_{}", second)));
    }
    world.DanceToResult();
    bench.StepSeconds(2);
    bench.Look(Picture("result"));
    world.CloseResult();
    EXPECT_FALSE(Scene::FindFirst<NetScenario_Ingame>() || Scene::FindFirst<PlayLoop>());
}

}  // namespace
