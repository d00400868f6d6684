/*
 * Helpers for trees of interface objects: switching them on and off, measuring them, fitting touch
 * boxes, finding screen places and timing springs. They keep no state between calls. Switching on
 * and measuring both walk down the children by recursion, and the touch box helper falls back on
 * the measuring one.
 */
#include "platform/ui/ui_tools.h"

#include "platform/render/camera.h"
#include "platform/ui/touch_box.h"

namespace UiTools {

void SetActive(SceneObject& object, bool isActive) {
    // Children go first, so the tree below is ready when the object itself comes on. Switching off
    // touches the object alone and leaves the children's own flags as they were.
    if (isActive)
        for (size_t i = 0; i < object.ChildCount(); ++i) SetActive(object.Child(i), true);
    object.SetActive(isActive);
}

std::optional<Rect> Bounds(const SceneObject& object, const SceneObject& space, bool withInactive) {
    glm::vec2 low(std::numeric_limits<float>::max()), high(std::numeric_limits<float>::lowest());
    // One matrix for all, as lists ask for their rows' bounds while they scroll.
    const glm::mat4& spacePlace = space.WorldMatrix();
    // Only the turning and scaling part is inverted. The shift is taken off each corner beforehand
    // through `origin`.
    glm::mat3 toSpace = glm::inverse(glm::mat3(spacePlace));
    glm::vec3 origin(spacePlace[3]);
    auto add = [&](auto& self, const SceneObject& at) -> void {
        // An inactive object ends the walk here, so nothing below it is measured either.
        if (!withInactive && !at.IsActive()) return;
        for (size_t i = 0; i < at.ComponentCount(); ++i) {
            Component* component = &at.ComponentAt(i);
            if (!component->IsEnabled() || !component->Class().IsA(Widget::StaticClass())) continue;
            for (glm::vec3 corner : static_cast<Widget*>(component)->WorldCorners()) {
                glm::vec2 point(toSpace * (corner - origin));
                low = glm::min(low, point);
                high = glm::max(high, point);
            }
        }
        for (size_t i = 0; i < at.ChildCount(); ++i) self(self, at.Child(i));
    };
    add(add, object);
    // Still crossed over means that no corner was added. A widget of size zero does add corners
    // and gives an empty rectangle instead of nothing.
    if (low.x > high.x) return {};
    return Rect{low.x, low.y, high.x - low.x, high.y - low.y};
}

TouchBox& AddTouchBox(SceneObject& object) {
    TouchBox& box = object.GetOrAdd<TouchBox>();
    if (Ref<Widget> widget = object.Get<Widget>()) {
        // The box has to exist by now: this call fits it at once and would find nothing to fit
        // otherwise.
        widget->SetResizesTouchBox(true);
    } else if (std::optional<Rect> rect = Bounds(object, object)) {
        // From corner and size to centre and size: {-20, 0, 100, 50} gives the centre (30, 25).
        // Without widgets the box stays as it was.
        box.Set({rect->x + rect->width / 2, rect->y + rect->height / 2, 0}, {rect->width, rect->height, 0});
    }
    return box;
}

glm::vec2 FromScreen(glm::vec2 pixels, const SceneObject& space) {
    const Camera* camera = Camera::ForLayer(space.Layer());
    if (!camera) return {0, 0};
    // The object's own depth before the camera, so that the point found lies as far away as the
    // object does.
    float distance = camera->WorldToViewport(space.Position()).z;
    return glm::vec2(space.ToLocal(camera->ScreenToWorld({pixels, distance})));
}

float SpringPart(float strength, float seconds) {
    // What remains of the way multiplies from step to step: at strength 10, two steps of 0.05 s
    // leave 0.607 * 0.607 = 0.368, as one of 0.1 s does. A pause longer than a second counts as
    // one second.
    return 1 - std::exp(-strength * std::clamp(seconds, 0.f, 1.f));
}

}  // namespace UiTools
