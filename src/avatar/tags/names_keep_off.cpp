#include "avatar/tags/names_keep_off.h"

#include "platform/render/camera.h"
#include "platform/ui/widget.h"

REFLECT(NamesKeepOff, Component)

static std::vector<const NamesKeepOff*> s_all;

void NamesKeepOff::OnEnable() {
    s_all.push_back(this);
}

void NamesKeepOff::OnDisable() {
    std::erase(s_all, this);
    m_onScreen.reset();
}

void NamesKeepOff::OnFrame() {
    m_onScreen.reset();
    const Camera* camera = Camera::ForLayer(Object().Layer());
    if (!camera) return;
    glm::vec2 low(std::numeric_limits<float>::max()), high(std::numeric_limits<float>::lowest());
    // A ground is as large as what shows of its texts.
    Ref<Widget> ground = Object().Get<Widget>();
    for (const Ref<Widget>& widget : ground ? std::vector{ground} : Object().GetAllInChildren<Widget>()) {
        if (!widget->IsVisible()) continue;
        for (glm::vec3 corner : widget->WorldCorners()) {
            glm::vec2 pixel(camera->WorldToScreen(corner));
            low = glm::min(low, pixel);
            high = glm::max(high, pixel);
        }
    }
    if (low.x < high.x) m_onScreen = Rect{low.x, low.y, high.x - low.x, high.y - low.y};
}

std::vector<Rect> NamesKeepOff::SeenBy(const Camera& viewer) {
    auto seen = [&, turn = glm::conjugate(viewer.Object().Rotation())](glm::vec2 pixel) {
        glm::vec3 part = viewer.ScreenToViewport({pixel, 1});
        return glm::vec2(turn * (viewer.ViewportToWorld({part.x, part.y, 1}) - viewer.Object().Position()));
    };
    std::vector<Rect> areas;
    for (const NamesKeepOff* row : s_all) {
        if (!row->m_onScreen) continue;
        const Rect& pixels = *row->m_onScreen;
        glm::vec2 low = seen({pixels.x, pixels.y});
        glm::vec2 high = seen({pixels.x + pixels.width, pixels.y + pixels.height});
        areas.push_back({low.x, low.y, high.x - low.x, high.y - low.y});
    }
    return areas;
}
