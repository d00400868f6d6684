/*
 * Measures, frame by frame, the box around the visible widgets of an enabled component, and turns
 * the boxes into areas as a given camera sees them at a distance of 1. OnFrame writes m_outline on
 * the interface's plane, and SeenBy gathers the outlines of all in s_all into s_seen, which
 * SignOverHead uses to step aside. The areas are kept for one viewer until s_viewer is cleared.
 * The returned reference is to shared data, so asking for another camera overwrites what an
 * earlier caller holds.
 */
#include "avatar/tags/names_keep_off.h"

#include "platform/render/camera.h"
#include "platform/ui/widget.h"

REFLECT(NamesKeepOff, Component)

// This runs in every frame of a song, for up to a hundred widgets. So each is measured roughly before it is asked
// whether it shows, and a camera is asked once for all.

static std::vector<const NamesKeepOff*> s_all;
// Compared by address and not followed here; null makes the next SeenBy gather anew.
static const Camera* s_viewer = nullptr;
static BoardsSeen s_seen;  // by it

void NamesKeepOff::OnEnable() {
    s_all.push_back(this);
}

void NamesKeepOff::OnDisable() {
    std::erase(s_all, this);
    m_outline.reset();
    // Else the kept areas would still hold this row until the next frame.
    s_viewer = nullptr;
}

void NamesKeepOff::OnFrame() {
    s_viewer = nullptr;
    if (std::exchange(m_treeVersion, SceneObject::TreeVersion()) != SceneObject::TreeVersion()) {
        // A ground is as large as what shows of its texts.
        m_widgets = Object().GetAll<Widget>();
        if (m_widgets.empty()) m_widgets = Object().GetAllInChildren<Widget>(true);
    }
    // Turned inside out, so that the first visible widget sets both corners.
    glm::vec2 low(std::numeric_limits<float>::max()), high(std::numeric_limits<float>::lowest());
    for (const Ref<Widget>& reference : m_widgets) {
        const Widget* widget = reference.Get();
        if (!widget || !widget->IsActive() || widget->Alpha() == 0) continue;
        Rect rect = widget->LocalRect();
        const glm::mat4& place = widget->Object().WorldMatrix();
        // Half of each side as it lies in the world. A widget of 100 by 40, turned by 90 degrees
        // at scale 1, gives x = (0, 50) and y = (-20, 0), so half is (20, 50): an upright box
        // around the turned one.
        glm::vec2 x = glm::vec2(place[0]) * (rect.width / 2), y = glm::vec2(place[1]) * (rect.height / 2);
        glm::vec2 centre(place * glm::vec4(rect.x + rect.width / 2, rect.y + rect.height / 2, 0, 1));
        glm::vec2 half = glm::abs(x) + glm::abs(y);
        glm::vec2 lowest = glm::min(low, centre - half), highest = glm::max(high, centre + half);
        // A widget within the bounds so far can't change them, whether it shows or not. The bounds
        // grow only after IsVisible has agreed.
        if ((lowest == low && highest == high) || !widget->IsVisible()) continue;
        low = lowest;
        high = highest;
    }
    m_outline.reset();
    // If nothing shows, low.x is still the largest float, and the outline stays none.
    if (low.x < high.x) m_outline = Rect{low.x, low.y, high.x - low.x, high.y - low.y};
}

const BoardsSeen& NamesKeepOff::SeenBy(const Camera& viewer) {
    // Half of the view's width at a distance of 1: 90 degrees and an aspect of 1.5 give 1 * 1.5.
    // It is set before the early return, so a zoom counts even while the areas are kept.
    s_seen.edge = std::tan(glm::radians(viewer.FieldOfView()) / 2) * viewer.Aspect();
    if (std::exchange(s_viewer, &viewer) == &viewer) return s_seen;
    // From a pixel to a point at depth 1 before the viewer, then into the viewer's own axes.
    auto seen = [&viewer, turn = glm::conjugate(viewer.Object().Rotation())](glm::vec3 pixel) {
        glm::vec3 part = viewer.ScreenToViewport(pixel);
        return glm::vec2(turn * (viewer.ViewportToWorld({part.x, part.y, 1}) - viewer.Object().Position()));
    };
    s_seen.areas.clear();
    const Camera* shownBy = nullptr;
    glm::vec2 origin(0), unit(1);  // of the interface, which its camera looks straight at
    for (const NamesKeepOff* row : s_all) {
        const Camera* camera = row->m_outline ? Camera::ForLayer(row->Object().Layer()) : nullptr;
        if (!camera) continue;
        // Two points give the shift and the scale for a whole camera, so rows that follow each
        // other with the same camera share them. With origin.x 0.1 and unit.x 0.001, an outline at
        // x 200 is seen at 0.3.
        if (std::exchange(shownBy, camera) != camera) {
            origin = seen(camera->WorldToScreen({0, 0, 0}));
            unit = seen(camera->WorldToScreen({1, 1, 0})) - origin;
        }
        const Rect& outline = *row->m_outline;
        s_seen.areas.push_back({origin.x + outline.x * unit.x, origin.y + outline.y * unit.y, outline.width * unit.x,
                                outline.height * unit.y});
    }
    return s_seen;
}
