/*
 * Loads the logo, then clears away the asset bundles, their loader and itself a second later.
 */
#include "app/goto_logo.h"

#include "app/game_define.h"
#include "assets/asset_bundle_loader.h"
#include "core/screens/touch_ctrl.h"
#include "core/screens/ui_manager.h"
#include "platform/scene/scene.h"

REFLECT(GotoLogo, Component, METHODS(OnClear))

void GotoLogo::OnStart() {
    TouchCtrl::setTouchUI(true);  // whatever has gone wrong meanwhile
    // Without this the scene load would take the object along, and OnClear would never run.
    Scene::KeepOnLoad(Object());
    Scene::Load(SceneString::Logo);
    CallLater("OnClear", 1);
}

void GotoLogo::OnClear() {
    UIManager::IngamePlaying = false;
    if (auto loader = Scene::FindFirst<AssetBundleLoader>(true)) {
        loader->UnloadALL();
        Scene::Destroy(&loader->Object());
    }
    Scene::Destroy(&Object());
}
