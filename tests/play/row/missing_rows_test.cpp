/*
 * Asks MissingRows and the loading screen whether what the tables of scenes and modes name is
 * really there. The first two tests compare the list of texts that MissingRows returns, once for
 * the tables as they stand and once with a scene and a mode that name things in vain. The other
 * two walk the entries of GAMEMODE, so a new mode is tested with no change here: it needs rules on
 * the servers and, if its row has a launch object, a tip on its loading screen.
 */
#include "play/row/missing_rows.h"

#include <gmock/gmock-matchers.h>

#include "app/scene_list.h"
#include "core/rules/game_mode.h"
#include "core/screens/background_types.h"
#include "core/screens/ui_manager.h"
#include "data/tables/binary_data_reader.h"
#include "platform/device/files.h"
#include "platform/template/templates.h"
#include "platform/ui/label.h"
#include "play/row/mode_row.h"
#include "server/rooms/mode_rules.h"
#include "support/every_table.h"
#include "support/game_bench.h"
#include "support/sample_world.h"

TEST(MissingRows, NoModeAndNoSceneLacksAny) {
    Bench bench;
    Templates::AddFolder(Files::BuiltinFolder());
    EXPECT_THAT(MissingRows(), testing::ElementsAre());
}

TEST(MissingRows, WhatIsNamedInVainIsTold) {
    Bench bench;
    Templates::AddFolder(Files::BuiltinFolder());
    SceneEntry::Use(SCENE::SHOP, "NoSuchSceneCtrl");
    // Starts from a classic row and spoils three fields, which gives three of the four texts
    // expected below; the remaining one is the scene's.
    ModeRow::Use(GAMEMODE::MOLE_CLASSIC, [] {
        ModeRow row = ModeRow::PlainClassic();
        row.launch.scene = SCENE::NONE;
        row.buildUp.loop = "NoSuchLoop";
        row.buildUp.camera = "Camera/NoSuchCamera";
        return row;
    });
    using testing::AllOf, testing::HasSubstr;
    // ElementsAre wants exactly four texts in this order, so one more text or another order fails
    // too.
    EXPECT_THAT(
        MissingRows(),
        testing::ElementsAre(AllOf(HasSubstr("SCENE::SHOP in src/app/scene_list.cpp"), HasSubstr("NoSuchSceneCtrl")),
                             HasSubstr("GAMEMODE::MOLE_CLASSIC has no launch.scene"), HasSubstr("NoSuchLoop"),
                             HasSubstr("builtin/Camera/NoSuchCamera.json")));
    SceneEntry::Use(SCENE::SHOP, nullptr);
    ModeRow::Use(GAMEMODE::MOLE_CLASSIC, nullptr);
}

TEST(MissingRows, TheServersKnowEveryMode) {
    auto modes = Local::ModeRules::OfAllModes();
    // The entry with value 0 passes without rules.
    for (const EnumEntry& mode : EnumInfoOf(GAMEMODE{}).entries)
        EXPECT_TRUE(mode.value == 0 || modes.contains(uint32_t(mode.value)))
            << "GAMEMODE::" << mode.name << " has no rules on the servers: see server/play/README.md";
}

TEST(MissingRows, EveryModeTellsItsRulesWhileItLoads) {
    GameBench world;
    SampleWorld::LoadTables();
    BinaryDataReader::dicBGTextureInfo.clear();  // pictures play no part here
    BinaryDataReader::listNoticeLarge.clear();
    UIManager::Inst()->Loading(true);  // the first one of a run is always plain
    world.bench.Step(2);
    std::set<std::string> tips;
    // The lines of all kinds share one set, so a tip of any kind passes, but a text from elsewhere
    // does not.
    for (const auto& [kind, lines] : BinaryDataReader::dicLoadingToolTip) tips.insert(lines.begin(), lines.end());
    for (const EnumEntry& mode : EnumInfoOf(GAMEMODE{}).entries) {
        const ModeRow* row = ModeRow::Find(GAMEMODE(mode.value));
        if (!row || !row->launch.object) continue;
        UIManager::Inst()->SetLoadingBg(row->launch.background);
        UIManager::Inst()->Loading(true);
        world.bench.Step(2);
        const Label& tip = world.bench.Get<Label>("LoadingScene/Tip/Text");
        EXPECT_TRUE(tip.Alpha() > 0 && tips.contains(tip.Text()))
            << "GAMEMODE::" << mode.name << " has the background BGType::" << EnumName(row->launch.background)
            << ", which needs a kind of the same name in ELOADINGSCENETYPE_LIST (src/core/screens/loading_process.h) "
               "and that kind's number in content/tables/loadingtooltip.xml";
    }
    ClearTables();
}
