/*
 * Describes the Zoo mode to the rest of the program as one row: the line-up and stake it asks for,
 * the scene, screens and game loop it uses, and the channel for its messages. The static
 * registration at the end hands over the row's builder under the mode's key during static
 * initialization. Loop and objects are given as strings, so renaming one of them means changing it
 * here too.
 */
#include "core/rules/game_mode.h"
#include "core/screens/background_types.h"
#include "core/screens/ui_type.h"
#include "core/tables/table_manager.h"
#include "core/texts/text_enum.h"
#include "games/board/zoo/zoo_channel.h"
#include "games/common/party_cast.h"
#include "games/game_records.h"
#include "games/least_money.h"
#include "play/row/mode_row.h"
#include "play/scenes/ingame_classic_scene_ctrl.h"
#include "room/start/line_ups.h"

// Adds nothing to the classic scene but a type name of its own.
class Ingame_ZooSceneCtrl : public InGame_ClassicSceneCtrl {
    COMPONENT(Ingame_ZooSceneCtrl)
};
REFLECT(Ingame_ZooSceneCtrl, InGame_ClassicSceneCtrl)

static std::optional<int> LeastForZoo(int players, DiceGoodsType goods) {
    return LeastMoney(TableManager::GetZooMoneyData(players, goods));
}

static ModeRow ZooRow() {
    ModeRow row;
    row.room = {.others = {{LineUps::TwoPlayers, TextEnum::TitleMatch_Error01}},
                .stake = {LeastForZoo, DiceGoodsType::Gold, TextEnum::ZooZoo_MoneyEmpty, "ZooZoo"}};
    row.launch = {.scene = SCENE::INGAME_ZOO,
                  .background = BGType::QUIZ_Zoo,
                  .object = "CharManager_Zoo",
                  .avatars = "PartyCast",
                  .records = ModeLaunch::Records::None,
                  .clearsSingleGame = true};
    row.buildUp = {.screens = {UITYPE::INGAME_SHORTCUT, UITYPE::ZOO_UI},
                   .hasWowEffect = false,
                   .loop = "InGameManager_Zoo",
                   .loopObject = "ZooGame_Manager"};
    row.buildUp.stageNeed = StageNeed::None;
    row.rules.pingsAtOnce = true;
    row.dancers = PartyCast::Motions();
    // Must follow the line above, which would otherwise overwrite it.
    row.dancers.partyMotions = ModeDancers::PartyMotions::None;  // the game moves its avatars itself
    row.result = ModeResult::OfStakes();
    row.result.hasPlacings = false;
    row.channel = MakeChannel<ZooChannel>;
    return row;
}

static const ModeRow::Registration ZOO_ROW({GAMEMODE::QUIZ_ZOO_GOLD}, ZooRow);
