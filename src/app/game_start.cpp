/*
 * Readies the preferences and built-in templates and defines both scenes before loading the logo,
 * so that either can be loaded by name.
 */
#include "app/game_start.h"

#include "app/game_define.h"
#include "app/logo.h"
#include "app/main_scene.h"
#include "app/player_prefs_manager.h"
#include "platform/device/files.h"
#include "platform/scene/scene.h"
#include "platform/template/templates.h"

void StartGame() {
    PlayerPrefsManager::ProtectSecrets();
    Templates::AddFolder(Files::BuiltinFolder());
    Logo::DefineScene();
    MainScene::Define();
    Scene::Load(SceneString::Logo);
}
