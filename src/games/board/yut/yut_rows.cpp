#include "core/rules/game_mode.h"
#include "core/screens/ui_type.h"
#include "games/board/yut/yut_channel.h"
#include "play/row/mode_row.h"
#include "play/scenes/ingame_classic_scene_ctrl.h"

class Ingame_YutSceneCtrl : public InGame_ClassicSceneCtrl {
    COMPONENT(Ingame_YutSceneCtrl)
};
REFLECT(Ingame_YutSceneCtrl, InGame_ClassicSceneCtrl)

static ModeRow YutRow() {
    ModeRow row;
    row.launch = {.scene = SCENE::INGAME_YUT,
                  .background = BGType::QUIZ_Yut,
                  .object = "CharManager_Yut",
                  .avatars = "CharManager_Yut",
                  .records = ModeLaunch::Records::None,
                  .clearsSingleGame = true,
                  .stopsMusic = false};
    row.buildUp = {.screens = {UITYPE::INGAME_SHORTCUT, UITYPE::PLAYLIST_CONTROLLER, UITYPE::EMOTION, UITYPE::YUT_UI},
                   .hasWowEffect = false,
                   .loop = "InGameManager_Yut",
                   .loopObject = "YutGame_Manager",
                   .camera = "Camera/YUT_CameraCtrl"};
    row.buildUp.stageNeed = StageNeed::None;
    row.rules.pingsAtOnce = true;
    row.channel = MakeChannel<YutChannel>;
    return row;
}

static const ModeRow::Registration YUT_ROW({GAMEMODE::QUIZ_YUT_GOLD, GAMEMODE::QUIZ_YUT_BEAT}, YutRow);
