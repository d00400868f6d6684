/*
 * Looks up an object by name, path or shown text and works out the pixel at its middle, through
 * the first camera that draws its layer.
 */
#include "platform/program/on_screen.h"

#include "platform/render/camera.h"
#include "platform/scene/scene.h"
#include "platform/ui/label.h"

namespace OnScreen {

Ref<SceneObject> Find(std::string_view what) {
    // A name or path wins over a label that shows the same text.
    if (Ref<SceneObject> object = Scene::Find(what)) return object;
    // Of several the one on top: that is the one a finger meets.
    Ref<Label> best;
    for (Ref<Label> label : Scene::FindAll<Label>())
        if (label->Text() == what && label->IsVisible() && (!best || label->IsAbove(*best))) best = label;
    return best ? &best->Object() : nullptr;
}

glm::vec2 Middle(const SceneObject& object) {
    // Without a UiArea the object's own position serves.
    glm::vec3 middle = object.Position();
    if (auto area = object.Get<UiArea>()) {
        Rect rect = area->LocalRect();
        middle = object.ToWorld({rect.x + rect.width / 2, rect.y + rect.height / 2, 0});
    }
    const Camera* camera = Camera::ForLayer(object.Layer());
    if (!camera) throw Error("No camera shows " + object.Path());
    return glm::vec2(camera->WorldToScreen(middle));
}

}  // namespace OnScreen
