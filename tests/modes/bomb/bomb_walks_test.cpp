#include <gmock/gmock.h>

#include "avatar/model/player_info.h"
#include "core/screens/ui_manager.h"
#include "core/sound/sound_manager.h"
#include "core/stage/stage_loader.h"
#include "events/event_hub.h"
#include "modes/bomb/dancers/char_ctrl_bomb.h"
#include "platform/scene/scene.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "play/loop/play_loop.h"
#include "play/net/net_scenario_ingame.h"
#include "play/result/game_result.h"
#include "play/stage/dancers/char_manager_ingame.h"
#include "play/stage/light/spotlight_manager.h"
#include "server/bomb/bomb_game.h"
#include "server/rooms/rooms.h"
#include "server/social/fam_office.h"
#include "support/heard.h"
#include "support/team_world.h"
#include "support/wanderer.h"

namespace {

using enum GAMEMODE;

const std::vector<std::string> OVER_THE_STAGE{"NameTag", "Lv. "};

struct BombWorld : TeamWorld {
    using TeamWorld::TeamWorld;
    Local::BombGame& Game() { return dynamic_cast<Local::BombGame&>(SongWorld::Game()); }
    Ref<CharCtrl_Bomb> DancerIn(int slot) { return CharManager_Ingame::Find()->GetCharCtrl(slot).As<CharCtrl_Bomb>(); }
    std::vector<uint32_t> Holders() {
        std::vector<uint32_t> uids;
        for (const auto& [slot, dancer] : CharManager_Ingame::Find()->GetCharCtrl())
            if (dancer.As<CharCtrl_Bomb>()->HasBomb()) uids.push_back(dancer->UID());
        return uids;
    }
};

class BombWalk : public testing::TestWithParam<GAMEMODE> {
protected:
    static bool IsClassic() { return GetParam() == BOMB_CLASSIC; }
    static std::string Picture(const std::string& name) {
        return fmt::format("modes/bomb/{}_{}", IsClassic() ? "classic" : "bubble", name);
    }
};
INSTANTIATE_TEST_SUITE_P(, BombWalk, testing::Values(BOMB_CLASSIC, BOMB_BUBBLE),
                         [](const auto& style) { return style.param == BOMB_CLASSIC ? "Classic" : "Bubble"; });

TEST_P(BombWalk, ToTheSongsEnd) {
    BombWorld world(GetParam());
    Bench& bench = world.bench;
    bench.Look(Picture("start"), OVER_THE_STAGE);
    for (int second : {6, 10, 14, 18, 22, 26, 30, 34, 42}) {
        world.DanceTo(second);
        bench.SavePicture("screens/" + Picture(fmt::format("at_{:02}", second)));
        EXPECT_EQ(world.Holders(), std::vector{world.Game().holder});
    }
    world.DanceToResult();
    bench.StepSeconds(2);
    bench.Look(Picture("result"));
    world.CloseResult();
}

}  // namespace
