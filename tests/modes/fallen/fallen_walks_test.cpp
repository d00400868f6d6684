#include <gmock/gmock.h>

#include "avatar/model/player_info.h"
#include "fallen_world.h"
#include "modes/fallen/fallen_stage.h"
#include "platform/scene/scene.h"
#include "platform/scene/time.h"
#include "platform/ui/sprite.h"
#include "play/loop/play_loop.h"
#include "play/stage/dancers/char_ctrl_ingame.h"
#include "play/stage/dancers/char_manager_ingame.h"
#include "support/heard.h"
#include "support/own_room.h"
#include "support/wanderer.h"

namespace {

using enum GAMEMODE;

const std::vector<std::string> ON_STAGE{"NameTag", "Lv. "};

class FallenWalk : public testing::TestWithParam<GAMEMODE> {
protected:
    static bool IsFrozenWorld() { return GetParam() == FROZEN_WORLD_CLASSIC || GetParam() == FROZEN_WORLD_BUBBLE; }
    static bool IsClassic() { return !CustomFunction::IsBubbleMode(GetParam()); }
    static std::string Picture(const std::string& name) {
        return fmt::format("modes/{}/{}_{}", IsFrozenWorld() ? "frozen_world" : "zombie", IsClassic() ? "classic" : "bubble",
                           name);
    }
    static std::string Outcome(Bench& bench) {
        return bench.Get<Sprite>(IsFrozenWorld() ? "FROZEN_WORLD_UI/Over/Result" : "ZOMBIE_INGAME_UI/Over/Result")
            .SpriteName();
    }
    static bool IsOver() { return Scene::FindFirst<PlayLoop>()->HasEnded(); }
};
INSTANTIATE_TEST_SUITE_P(, FallenWalk,
                         testing::Values(FROZEN_WORLD_CLASSIC, FROZEN_WORLD_BUBBLE, ZOMBIE_CLASSIC, ZOMBIE_BUBBLE),
                         [](const auto& mode) { return std::string(EnumName(mode.param)); });

TEST_P(FallenWalk, WhoFallsPlaysOnAndWinsWithTheOthers) {
    FallenWorld world({.computers = 4, .mode = GetParam(), .choose = [](auto& room) { room.song = 4; }});
    Bench& bench = world.bench;
    bench.StepSeconds(1);
    bench.Look(Picture("intro"), ON_STAGE);
    bench.StepSeconds(1.5);
    bench.SavePicture("screens/" + Picture("intro2"));
    world.DanceTo(12);
    bench.Look(Picture("dance"), ON_STAGE);

    world.LetOwnFall();
    ASSERT_TRUE(Dancer(bench).DanceUntil([] { return PlayerInfo::Inst()->IsDied; }));
    bench.StepSeconds(0.4);
    bench.SavePicture("screens/" + Picture("hit"));
    ASSERT_TRUE(Dancer(bench).DanceUntil([end = SongWorld::PlayLength() + 4] { return SongWorld::PlayLength() > end; }));
    bench.Look(Picture("fallen"), ON_STAGE);
    world.servers.Game.Forget();
    world.DanceTo(40);
    EXPECT_FALSE(world.servers.Game.Received(345).empty());

    ASSERT_TRUE(Dancer(bench).DanceUntil(IsOver));
    bench.StepSeconds(2.5);
    bench.Look(Picture("won"), ON_STAGE);
    EXPECT_TRUE(Outcome(bench).ends_with("success"));
    EXPECT_FALSE(CharManager_Ingame::Find()->GetCharCtrl(0)->m_isZombie);
    world.WaitForResult();
    bench.StepSeconds(2);
    bench.Look(Picture("result"));
    world.CloseResult();
    SongWorld::ExpectNothingLeft({"UI Background"});
}

TEST_P(FallenWalk, TheGameEndsWhenNobodyIsLeft) {
    FallenWorld world({.computers = 2, .mode = GetParam()});
    Bench& bench = world.bench;
    world.DanceTo(10);
    world.LetFall([](const Local::Member&) { return true; });
    ASSERT_TRUE(Dancer(bench).DanceUntil(IsOver, 30));
    double end = Time::RealSinceStart();
    bench.StepSeconds(0.5);
    EXPECT_EQ(world.servers.Game.Received(323).size(), IsFrozenWorld() ? 1u : 0u);
    ASSERT_TRUE(bench.StepUntil([&] { return Outcome(bench).ends_with("fail"); }, 10));
    EXPECT_NEAR(Time::RealSinceStart() - end, GetParam() == ZOMBIE_BUBBLE ? 2 : 3, 0.3);
    bench.StepSeconds(1);
    bench.Look(Picture("lost"), ON_STAGE);
    world.WaitForResult();
    world.CloseResult();
}

}  // namespace
