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
    row.dancers.partyMotions = ModeDancers::PartyMotions::BoardGame;
    row.windows = {.areOnTop = true, .areKept = true, .awaitEmotes = true};
    row.result = ModeResult::OfStakes();
    row.result.hasPlacings = false;
    row.result.loserPaysTotal = true;
    row.result.teamGrounds = {22, 19, 20, 21};
    row.channel = MakeChannel<YutChannel>;
    return row;
}

static ModeRow YutForBeat() {
    ModeRow row = YutRow();
    row.result.teamGrounds = {25, 24, 23, 21};
    row.result.goodsTagShift = -17;
    return row;
}

static const ModeRow::Registration YUT_ROWS[] = {{{GAMEMODE::QUIZ_YUT_GOLD}, YutRow},
                                                 {{GAMEMODE::QUIZ_YUT_BEAT}, YutForBeat}};
