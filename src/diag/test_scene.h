#pragma once
#include "app/scene_type.h"
#include "avatar/model/look_types.h"
#include "platform/scene/scene_object.h"

class SceneManager;
enum class MISSION_JUDGE : int;

// Opens one of the game's scenes on its own, with a default player and without the log-in, for developers. Its engine
// scene is built like "Main" (MainScene::Build makes the interface), and carries this on an object.
class TestScene : public Component {
    COMPONENT(TestScene)
public:
    void OnCreate() override;
    void OnStart() override;
    void OnFrame() override;
    void CreatePlayer();

    SCENE m_Scene = SCENE::LOGO;  // may be changed at any time
    FIGURE m_Character = FIGURE::F4;
    bool m_HideMode = false, m_isAP = false;
    MISSION_JUDGE m_Judge{};
    std::string m_ContentServer;  // the live one, unless said

private:
    void Load();
    Routine Open();
    Routine LoadTables();

    Ref<SceneManager> m_SceneMgr;
    SCENE m_NowScene = SCENE::NONE;
    Routine m_opening;
};
