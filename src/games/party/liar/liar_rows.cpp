/*
 * Describes the liars' game to the rest of the program as one row of settings: conditions for the
 * room, scene and objects to launch, screens, sounds, rules, result and network channel. LiarRow
 * fills the row, and the static registration at the end ties it to its game mode, so no other code
 * has to call it by name.
 */
#include "core/rules/game_mode.h"
#include "core/screens/background_types.h"
#include "core/screens/ui_type.h"
#include "core/sound/sound_effect.h"
#include "core/stage/stage_loader.h"
#include "core/tables/table_manager.h"
#include "core/texts/text_enum.h"
#include "games/common/party_cast.h"
#include "games/game_records.h"
#include "games/least_money.h"
#include "games/party/liar/net_component_liar.h"
#include "play/row/mode_row.h"
#include "play/scenes/ingame_classic_scene_ctrl.h"
#include "play/stage_records.h"
#include "room/start/line_ups.h"

class SceneCtrl_Liar : public InGame_ClassicSceneCtrl {
    COMPONENT(SceneCtrl_Liar)
};
REFLECT(SceneCtrl_Liar, InGame_ClassicSceneCtrl)

static std::optional<int> LeastForLiars(int, DiceGoodsType goods) {
    // The first argument is ignored: the least stake depends only on the kind of goods, looked up
    // in this mode's money table.
    return LeastMoney(TableManager::GetQuizMoneyData(GAMEMODE::QUIZ_LIAR_GOLD, goods));
}

static ModeRow LiarRow() {
    ModeRow row;
    row.room = {.others = {{LineUps::FourPlayers, TextEnum::StartGame_Error_Condition}},
                .stake = {LeastForLiars, DiceGoodsType::Gold, TextEnum::YutGame_MoneyEmpty},
                .choice = ModeRoom::Choice::Nothing,
                .stage = StageType::LIAR};
    row.launch = {.scene = SCENE::INGAME_LIAR,
                  .background = BGType::Liar,
                  .object = "CharManager_Lair",
                  .avatars = "CharManager_Liar",
                  .records = ModeLaunch::Records::None,
                  .clearsSingleGame = true,
                  .stopsMusic = false};
    row.buildUp = {.screens = {UITYPE::INGAME_SHORTCUT, UITYPE::LIAR_UI},
                   .hasWowEffect = false,
                   .loop = "IngameManager_Liar",
                   .loopObject = "Liar_Manager"};
    // Kept as a function, so the stage is looked up when somebody calls it and not while the row
    // is being built.
    row.buildUp.stage = [] { return StageLoader::Inst()->GetStageID(StageType::LIAR); };
    row.buildUp.stageNeed = StageNeed::Always;
    row.buildUp.lastPause = 0;
    row.buildUp.hasKeyNotes = false;
    row.buildUp.sounds = {eSoundEffect::Liar_bgm,      eSoundEffect::Liar_jobopen,    eSoundEffect::Liar_liarlose,
                          eSoundEffect::Liar_liaropen, eSoundEffect::Liar_WordResult, eSoundEffect::QZ_Timer,
                          eSoundEffect::RPS_coin,      eSoundEffect::Liar_roulette,   eSoundEffect::Liar_stamp,
                          eSoundEffect::Liar_Coin,     eSoundEffect::SE_SMTB_Roll};
    row.rules.showsSceneEarly = true;
    row.dancers = PartyCast::Motions();
    // Has to follow the line above, which fills the whole field and would overwrite the flag. The
    // same goes for the result's flags after OfStakes.
    row.dancers.havePoses = false;
    row.result = ModeResult::OfStakes();
    row.result.waitsForRows = true;
    row.result.isForGold = true;
    row.result.showsEntry = false;
    row.channel = MakeChannel<NetComponent_Liar>;
    return row;
}

// Hands over the function and not a finished row, since this object is constructed during static
// initialisation.
static const ModeRow::Registration LIAR_ROW({GAMEMODE::QUIZ_LIAR_GOLD}, LiarRow);
