/*
 * Registers the build function of the Main scene and, when that runs, sets up two UI roots, a
 * background under the lower one and an object that carries the SceneManager. The manager is
 * created last, so the roots and the background already exist when it is added.
 */
#include "app/main_scene.h"

#include "app/game_define.h"
#include "app/scene_manager.h"
#include "platform/render/camera.h"
#include "platform/template/templates.h"
#include "platform/ui/panel.h"
#include "platform/ui/root.h"
#include "platform/ui/sprite.h"

namespace MainScene {

// Behind everything else, with a camera of its own that is switched off where a scene fills the screen itself.
static void MakeBackground(SceneObject& root) {
    int layer = Layers::Index("BG");
    SceneObject& eye = Scene::Create("BGCam", &root);
    eye.SetLayer(layer);
    Camera& camera = eye.Add<Camera>();
    camera.SetOrthographic(true);
    camera.SetOrthographicSize(1);
    camera.SetClipPlanes(-10, 10);
    // The mask is a set of bits: layer 5 would give 1u << 5 = 32, and the camera then takes in
    // that one layer.
    camera.SetLayerMask(1u << layer);
    camera.SetDepth(-10);
    eye.Add<Panel>().SetDepth(-1000);
    SceneObject& picture = Scene::Create("BG", &eye);
    picture.SetLayer(layer);
    picture.Add<TextureWidget>().SetSize(1280, 720);
}

static SceneObject& MakeRoot(const char* name, const char* layer, float depth) {
    SceneObject& root = Root::Create(name, layer, depth).Object();
    root.FindChild("Camera")->SetName("UICamera");
    Templates::Create("Prefab/Blank", &root)->SetLayerDeep(root.Layer());
    return root;
}

void Build() {
    SceneObject& root = MakeRoot("UI Root", "LowerUI", 10);
    MakeRoot("UpperUI Root", "UpperUI", 20);
    MakeBackground(root);
    Scene::Create("SceneManager").Add<SceneManager>();
}

void Define() {
    Scene::Define(SceneString::Main, &Build);
}

}  // namespace MainScene
