/*
 * Enters the bridge quiz among the game modes. A registration object, built with the program's
 * other statics, ties the mode to a function that fills one row: what to launch, which screens and
 * loop to build, how results are kept and which channel carries the messages. The scene controller
 * adds nothing to the classic one but a type of its own.
 */
#include "core/rules/game_mode.h"
#include "core/screens/background_types.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "games/bridge/net_scenario_rudeva_bridge.h"
#include "play/row/mode_row.h"
#include "play/scenes/ingame_classic_scene_ctrl.h"
#include "room/info/game_info_bar.h"
#include "room/menu/chatting_window_fold.h"

class Ingame_RudevaBridgeSceneCtrl : public InGame_ClassicSceneCtrl {
    COMPONENT(Ingame_RudevaBridgeSceneCtrl)
};
REFLECT(Ingame_RudevaBridgeSceneCtrl, InGame_ClassicSceneCtrl)

namespace {

// The chat window is a waiting room's: nobody chooses a song here, and open it would lie on the river whose boats
// count.
Routine ClearTheView(Ref<InGameSceneCtrl>) {
    Ref<SceneObject> chat = UIManager::Inst()->UIObj(UITYPE::CHATWINDOW_WAITINGROOM);
    chat->GetInChildren<GameInfoBar>(true)->Object().SetActive(false);
    chat->GetInChildren<ChattingWindowFold>(true)->OnClick();
    co_return;
}

ModeRow RudevaBridge() {
    ModeRow row;
    row.launch.scene = SCENE::INGAME_RUDEVABRIDGE;
    row.launch.background = BGType::QUIZ_RUDEVABRIDGE;
    // The object, the avatars and the loop below are named by strings spelled like the classes, so
    // renaming a class means changing its string too.
    row.launch.object = row.launch.avatars = "CharManager_RudevaBridge";
    row.launch.records = ModeLaunch::Records::None;
    row.launch.clearsSingleGame = true;
    row.launch.stopsMusic = false;
    // ClearTheView looks up the chat window from this list, and the game loop's Begin looks up
    // RUDEVABRIDGE_UI, so both must stay in it.
    row.buildUp.screens = {UITYPE::RUDEVABRIDGE_UI, UITYPE::CHATWINDOW_WAITINGROOM, UITYPE::PLAYLIST_CONTROLLER};
    row.buildUp.hasWowEffect = false;
    row.buildUp.loop = "InGameManager_RudevaBridge";
    row.buildUp.loopObject = "RudevaBridge_Manager";
    row.buildUp.stageNeed = StageNeed::None;  // the table of the quizzes has it
    row.buildUp.lastPause = 0;
    row.buildUp.afterScreens = ClearTheView;
    row.rules.pingsAtOnce = true;
    row.result = ModeResult::OfQuiz();
    row.result.ground = 15;
    row.result.ownGame = ModeResult::OwnGame::Bridge;
    row.channel = MakeChannel<NetScenario_RudevaBridge>;
    return row;
}

const ModeRow::Registration BRIDGE_ROW({GAMEMODE::QUIZ_RUDEVABRIDGE}, RudevaBridge);

}  // namespace
