/*
 * Describes the dice game to the mode system, once for gold and once for beat. DiceRow fills one
 * ModeRow with the stake, scene, screens, loop and channel, and DICE_ROWS registers it under the
 * two game modes. The rows differ only in the goods and in the text for players who have too
 * little.
 */
#include "core/rules/game_mode.h"
#include "core/screens/background_types.h"
#include "core/screens/ui_type.h"
#include "core/tables/table_manager.h"
#include "core/texts/text_enum.h"
#include "games/board/dice/dice_channel.h"
#include "games/game_records.h"
#include "games/least_money.h"
#include "play/row/mode_row.h"
#include "play/scenes/ingame_classic_scene_ctrl.h"
#include "room/start/line_ups.h"

class Ingame_RPSSceneCtrl : public InGame_ClassicSceneCtrl {
    COMPONENT(Ingame_RPSSceneCtrl)
};
REFLECT(Ingame_RPSSceneCtrl, InGame_ClassicSceneCtrl)

// Whoever is alone needs as much as two do.
static std::optional<int> LeastForDice(int players, DiceGoodsType goods) {
    // One player gets the row for 2, while three get the row for 3.
    return LeastMoney(TableManager::GetDiceMoneyData(std::max(players, 2), goods));
}

// The differences are template arguments, so each row is made by a function that takes none.
template <DiceGoodsType GOODS, TextEnum TOO_POOR>
static ModeRow DiceRow() {
    ModeRow row;
    row.room = {.others = {{LineUps::TwoPlayers, TextEnum::TitleMatch_Error01}},
                .stake = {LeastForDice, GOODS, TOO_POOR, "DiceOfFate"},
                .title = "wait_week_board_mode_dice"};
    row.launch = {.scene = SCENE::INGAME_DICE,
                  .background = BGType::QUIZ_Dice,
                  .object = "CharManager_RPS",
                  .avatars = "CharManager_RPS",
                  .records = ModeLaunch::Records::None,
                  .clearsSingleGame = true,
                  .stopsMusic = false};
    row.buildUp = {.screens = {UITYPE::INGAME_SHORTCUT, UITYPE::PLAYLIST_CONTROLLER, UITYPE::EMOTION, UITYPE::RPS_UI},
                   .hasWowEffect = false,
                   .loop = "InGameManager_RPS",
                   .loopObject = "Quiz_Manager"};
    // Set after the whole of buildUp has been assigned, which would otherwise overwrite it.
    row.buildUp.stageNeed = StageNeed::None;
    row.rules.pingsAtOnce = true;
    row.dancers.partyMotions = ModeDancers::PartyMotions::BoardGame;
    // This replaces the whole result, so hasPlacings has to be changed afterwards.
    row.result = ModeResult::OfStakes();
    row.result.hasPlacings = false;
    // InGameManager_RPS asks the net scenario for exactly this channel type.
    row.channel = MakeChannel<DiceChannel>;
    return row;
}

static const ModeRow::Registration DICE_ROWS[] = {
    {{GAMEMODE::QUIZ_DICE_GOLD}, DiceRow<DiceGoodsType::Gold, TextEnum::Dice_GameStart_Warning_Gold>},
    {{GAMEMODE::QUIZ_DICE_BEAT}, DiceRow<DiceGoodsType::Beat, TextEnum::Dice_GameStart_Warning_Beat>},
};
