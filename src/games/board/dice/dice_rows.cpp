#include "games/board/dice/dice_channel.h"
#include "play/row/mode_row.h"
#include "play/scenes/ingame_classic_scene_ctrl.h"

class Ingame_RPSSceneCtrl : public InGame_ClassicSceneCtrl {
    COMPONENT(Ingame_RPSSceneCtrl)
};
REFLECT(Ingame_RPSSceneCtrl, InGame_ClassicSceneCtrl)

static ModeRow DiceRow() {
    ModeRow row;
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
    row.buildUp.stageNeed = StageNeed::None;
    row.rules.pingsAtOnce = true;
    row.dancers.partyMotions = ModeDancers::PartyMotions::BoardGame;
    row.result = ModeResult::OfStakes();
    row.result.hasPlacings = false;
    row.channel = MakeChannel<DiceChannel>;
    return row;
}

static const ModeRow::Registration DICE_ROW({GAMEMODE::QUIZ_DICE_GOLD, GAMEMODE::QUIZ_DICE_BEAT}, DiceRow);
