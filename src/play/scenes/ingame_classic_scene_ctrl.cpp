#include "play/scenes/ingame_classic_scene_ctrl.h"

#include "platform/scene/scene.h"
#include "play/classic/ingame_manager_classic.h"
#include "play/net/net_scenario_ingame.h"
#include "play/row/mode_row.h"
#include "play/stage/cameras/camera_ctrl_base.h"

REFLECT(InGame_ClassicSceneCtrl, InGameSceneCtrl)

Routine InGame_ClassicSceneCtrl::BuildGame() {
    SceneObject& object = Scene::Create(m_buildUp->loopObject);
    AddObj(object);
    Ref<InGameManager_Classic> loop = AddNamed<InGameManager_Classic>(object, m_buildUp->loop);
    m_loop = loop;
    loop->SetCameraCtrl(MakeCamera());
    Step("camera");
    loop->SetNetScenario(m_net);
    // A loop that can't load gives the game up by itself, and the scene goes with it.
    co_await Until([loop] { return !loop->m_NowLoading; });
    Step("start time");
}
