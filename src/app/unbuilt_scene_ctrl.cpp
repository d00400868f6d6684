/*
 * Shows a screen with the present scene's name and one button, which leads back to the previous
 * scene or quits. The scene completes even if the screen can't be made.
 */
#include "app/unbuilt_scene_ctrl.h"

#include "app/scene_manager.h"
#include "platform/device/device.h"
#include "platform/template/templates.h"
#include "platform/ui/button.h"
#include "platform/ui/label.h"

REFLECT(UnbuiltSceneCtrl, SceneCtrl)

// The road from the log-in is one-way.
static bool CanGoBack() {
    return SceneManager::PreScene() >= SCENE::LOBBY;
}

Routine UnbuiltSceneCtrl::SceneProgress() {
    if (Ref<SceneObject> screen = Templates::Create("Prefab/UnbuiltScene", Scene::Find("UI Root"))) {
        // Hands the screen to the scene, which takes it down with itself.
        AddObj(screen);
        screen->FindChild("Text")->Get<Label>()->SetText(
            fmt::format("{} is not built yet.", EnumName(SceneManager::NowScene())));
        screen->FindChild("Leave/Text")->Get<Label>()->SetText(CanGoBack() ? "Back" : "Quit");
        screen->FindChild("Leave")->Get<Button>()->ClickHandlers().Add(this, [this] { Leave(); });
    }
    co_await NextFrame();
    LoadingComplete();
}

void UnbuiltSceneCtrl::Leave() {
    // The same test as for the button's text, so it does what it says.
    if (CanGoBack())
        SceneManager::Inst()->LoadScene(SceneManager::PreScene(), true, false);
    else
        Device::Quit();
}
