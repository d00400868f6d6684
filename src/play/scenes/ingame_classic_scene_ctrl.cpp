#include "play/scenes/ingame_classic_scene_ctrl.h"

#include "platform/scene/scene.h"
#include "play/loop/play_loop.h"
#include "play/net/net_scenario_ingame.h"
#include "play/row/mode_row.h"
#include "play/stage/cameras/camera_ctrl_base.h"

REFLECT(InGame_ClassicSceneCtrl, InGameSceneCtrl)

Routine InGame_ClassicSceneCtrl::BuildGame() {
    SceneObject& object = Scene::Create(m_buildUp->loopObject);
    AddObj(object);
    Ref<GameLoop> loop = m_loop = AddNamed<GameLoop>(object, m_buildUp->loop);
    Ref<CameraCtrl_Base> camera = MakeCamera();
    if (Ref<PlayLoop> song = loop.As<PlayLoop>()) song->SetCameraCtrl(camera);
    Step("camera");
    loop->SetNetScenario(m_net);
    // A loop that can't load gives the game up by itself, and the scene goes with it.
    co_await Until([loop] { return !loop->m_NowLoading; });
    Step("start time");
}
