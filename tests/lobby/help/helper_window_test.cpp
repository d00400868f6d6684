/*
 * Follows the help pictures shown during the login, which change by themselves and go round to the
 * first again, until the scene moves on and the window goes away.
 */
#include "app/scene_manager.h"
#include "core/screens/ui_manager.h"
#include "platform/template/templates.h"
#include "platform/ui/sprite.h"
#include "support/game_bench.h"

TEST(HelperWindow, CyclesUntilTheLoginIsOver) {
    GameBench world;
    Bench& bench = world.bench;
    SceneManager::SetNowScene(SCENE::LOGIN);
    Ref<SceneObject> window = Templates::Create("Prefab/HelperWindow", &UIManager::Inst()->UIRoot());
    bench.Look("lobby/help");
    for (std::string page : {"shop_page_2", "shop_page_3", "waitingroom_page_1", "waitingroom_page_3",
                             "waitingroom_page_5", "shop_page_1"})
        EXPECT_TRUE(bench.StepUntil(
            [&] { return bench.Get<Sprite>("HelperWindow/Picture").SpriteName() == "help_" + page; }, 1.1));
    // The window is not closed by hand: one step after the scene has changed, the Ref to it reads
    // as false.
    SceneManager::SetNowScene(SCENE::LOBBY);
    bench.Step();
    EXPECT_FALSE(window);
}
