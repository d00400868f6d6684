#include "support/screen_places.h"

#include "platform/render/camera.h"
#include "platform/ui/panel.h"
#include "platform/ui/touch_box.h"
#include "platform/ui/ui_input.h"

namespace ScreenPlaces {

std::optional<Rect> Of(const SceneObject& object, const Rect& area) {
    const Camera* camera = Camera::ForLayer(object.Layer());
    if (!camera || camera->Target()) return std::nullopt;
    glm::vec2 low(std::numeric_limits<float>::max()), high(std::numeric_limits<float>::lowest());
    for (float x : {area.x, area.x + area.width})
        for (float y : {area.y, area.y + area.height}) {
            glm::vec2 corner(camera->WorldToScreen(object.ToWorld({x, y, 0})));
            low = glm::min(low, corner);
            high = glm::max(high, corner);
        }
    return Rect{low.x, low.y, high.x - low.x, high.y - low.y};
}

std::optional<Rect> Of(const Widget& widget) {
    return Of(widget.Object(), widget.DrawnRect());
}

std::optional<Rect> Of(const TouchBox& box) {
    glm::vec3 corner = box.Center() - box.Size() / 2.f;
    return Of(box.Object(), {corner.x, corner.y, box.Size().x, box.Size().y});
}

Rect Screen() {
    return {0, 0, float(ScreenSize().x), float(ScreenSize().y)};
}

Rect Common(const Rect& a, const Rect& b) {
    float x = std::max(a.x, b.x), y = std::max(a.y, b.y);
    return {x, y, std::max(std::min(a.x + a.width, b.x + b.width) - x, 0.f),
            std::max(std::min(a.y + a.height, b.y + b.height) - y, 0.f)};
}

Rect Around(const Rect& a, const Rect& b) {
    float x = std::min(a.x, b.x), y = std::min(a.y, b.y);
    return {x, y, std::max(a.x + a.width, b.x + b.width) - x, std::max(a.y + a.height, b.y + b.height) - y};
}

float ShareIn(const Rect& area, const Rect& frame) {
    Rect common = Common(area, frame);
    return common.width * common.height / std::max(area.width * area.height, 1e-6f);
}

bool IsDrawnOver(const Widget& upper, const Widget& lower) {
    const Camera *first = Camera::ForLayer(upper.Object().Layer()), *second = Camera::ForLayer(lower.Object().Layer());
    if (first && second && first != second) return first->Depth() > second->Depth();
    return upper.IsAbove(lower);
}

std::optional<glm::vec2> WhereToTouch(const TouchBox& box) {
    std::optional<Rect> whole = Of(box);
    if (!whole) return std::nullopt;
    Rect area = Common(*whole, Screen());
    if (area.width < 1 || area.height < 1) return std::nullopt;
    for (float across : {0.5f, 0.1f, 0.9f})
        for (float up : {0.5f, 0.1f, 0.9f}) {
            glm::vec2 place(area.x + area.width * across, area.y + area.height * up);
            if (UiInput::ObjectAt(place).object == &box.Object()) return place;
        }
    return std::nullopt;
}

}  // namespace ScreenPlaces
