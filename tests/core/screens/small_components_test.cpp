/*
 * Tests three small components, each on a template written in the test: an object that switches
 * itself off after a time, a spinner that counts requests, and the exit button of a running game.
 * Their state is read from whether the object or its child is active.
 */
#include <gtest/gtest.h>

#include "app/scene_manager.h"
#include "core/rules/game_mode.h"
#include "core/screens/ingame_shortcut.h"
#include "core/screens/load_ui.h"
#include "core/time/time_over_object.h"
#include "platform/device/settings.h"
#include "platform/template/templates.h"
#include "support/bench.h"

TEST(TimeOverObject, CountsFromEachActivation) {
    Bench bench;
    Templates::AddText("late", R"({"name": "late", "components": [{"type": "TimeOverObject", "time": 2}]})");
    SceneObject& object = *Templates::Create("late");
    // Each round checks at 1.9 and at 2.1 seconds. Had the time of the first round been carried
    // over, the object would go off too early in the second.
    for (int i = 0; i < 2; ++i) {
        bench.StepSeconds(1.9);
        EXPECT_TRUE(object.IsActive());
        bench.StepSeconds(0.2);
        EXPECT_FALSE(object.IsActive());
        object.SetActive(true);
    }
}

TEST(NetLoadUI, TurnsUntilTheLastRequestHasEnded) {
    Bench bench;
    Templates::AddText("spinner", R"({"name": "spinner", "components": [
        {"type": "TweenRotation", "style": "Loop"}, {"type": "NetLoadUI", "TRotation": "/"}]})");
    SceneObject& object = *Templates::Create("spinner");
    EXPECT_FALSE(object.IsActive());
    NetLoadUI& spinner = *NetLoadUI::Inst();
    spinner.StartLoading();
    spinner.StartLoading();
    spinner.EndLoading();
    EXPECT_TRUE(object.IsActive());
    spinner.EndLoading();
    // One end too many. The count must stop at zero: at -1, the next start would only bring it
    // back to 0 and the spinner would stay hidden.
    spinner.EndLoading();
    EXPECT_FALSE(object.IsActive());
    spinner.StartLoading();
    EXPECT_TRUE(object.IsActive());
}

TEST(IngameShortcut, OnlyWhoPlaysAloneMayLeave) {
    // The second case keeps the two answers apart: the game counts as single, yet its mode hides
    // the button.
    struct {
        int single;
        GAMEMODE mode;
        bool isShown, isSingle;
    } cases[] = {{1, GAMEMODE::INDIVIDUAL_CLASSIC, true, true},
                 {1, GAMEMODE::TEAM_NPC_BUBBLE, false, true},
                 {0, GAMEMODE::INDIVIDUAL_CLASSIC, false, false}};
    for (const auto& [single, mode, isShown, isSingle] : cases) {
        Bench bench;
        Templates::AddText("shortcut", R"({"name": "shortcut", "components": [
            {"type": "Ingame_Shortcut", "ExitButton": "Exit"}], "children": [{"name": "Exit"}]})");
        Settings::SetInt("SingleGame", single);
        Settings::SetInt("GameMode", int(mode));
        SceneObject& object = *Templates::Create("shortcut");
        bench.Step();
        EXPECT_EQ(object.Child(0).IsActive(), isShown) << EnumName(mode);
        EXPECT_EQ(object.Get<Ingame_Shortcut>()->IsSingleGame(), isSingle) << EnumName(mode);
    }
}
