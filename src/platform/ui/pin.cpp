/*
 * Places an object along each axis from optional edge distances and the rect of what surrounds it.
 * Follow compares Area with the rect kept in m_area and, on a difference, has PlaceAll place the
 * pins of the whole tree. Place then turns distances into a new clip region for a clipped panel,
 * or into size and position for other objects.
 */
#include "platform/ui/pin.h"

#include "platform/ui/panel.h"
#include "platform/ui/screen_frame.h"

REFLECT(Pin, Component, FIELDS(m_distances, m_area))

namespace {

Rect RectAround(glm::vec2 center, glm::vec2 size) {
    return {center.x - size.x / 2, center.y - size.y / 2, size.x, size.y};
}

Ref<Panel> ClippedPanelOf(const SceneObject& object) {
    Ref<Panel> panel = object.Get<Panel>();
    if (!panel || panel->GetClipping() == Panel::Clipping::None) return nullptr;
    return panel;
}

// A scrolling panel counts as it lies at rest.
std::optional<Rect> OwnRectOf(const SceneObject& object) {
    if (Ref<Panel> panel = ClippedPanelOf(object)) {
        glm::vec4 clip = panel->BaseClip();
        return RectAround({clip.x, clip.y}, {clip.z, clip.w});
    }
    if (Ref<Widget> widget = object.Get<Widget>()) return widget->LocalRect();
    return std::nullopt;
}

// Where something begins along one axis, and how long it is.
struct Stretch {
    float start, length;
};

// One distance moves the stretch, two also set its length. In an area from -640 of length 1280, 10
// and 20 give start -630 and length 1250; only 20 from the end with an own length of 100 gives
// start 520.
Stretch Pinned(Stretch own, Stretch area, std::optional<float> fromStart, std::optional<float> fromEnd) {
    if (fromStart && fromEnd) own.length = std::max(area.length - *fromStart - *fromEnd, 0.f);
    if (fromStart) return {area.start + *fromStart, own.length};
    if (fromEnd) return {area.start + area.length - *fromEnd - own.length, own.length};
    return own;
}

}  // namespace

std::optional<float> Pin::Distance(Side side) const {
    return std::isnan(m_distances[side]) ? std::nullopt : std::optional(m_distances[side]);
}

void Pin::SetDistance(Side side, std::optional<float> units) {
    m_distances[side] = units.value_or(std::numeric_limits<float>::quiet_NaN());
    m_area = {};
}

// An unclipped panel without a widget is passed over and the search goes on upward.
Rect Pin::Area() const {
    for (Ref<SceneObject> above = Object().Parent(); above; above = above->Parent()) {
        if (Ref<ScreenFrame> screen = above->Get<ScreenFrame>()) return RectAround({0, 0}, screen->Room());
        if (std::optional<Rect> rect = OwnRectOf(*above)) return *rect;
    }
    return RectAround({0, 0}, {1280, 720});
}

void Pin::Follow() {
    Rect area = Area();
    if (area.x != m_area.x || area.y != m_area.y || area.width != m_area.width || area.height != m_area.height)
        PlaceAll(Object());
}

// Outer pins must come first, because inner ones read the rects that these have just set.
void Pin::PlaceAll(SceneObject& tree) {
    for (Ref<Pin> pin : tree.GetAllInChildren<Pin>(true)) pin->Place();
}

void Pin::Place() {
    m_area = Area();
    Rect own = OwnRectOf(Object()).value_or(Rect());
    Ref<Panel> panel = ClippedPanelOf(Object());
    glm::vec3 position = Object().LocalPosition();
    glm::vec2 origin = glm::vec2(position) + (panel ? panel->ClipOffset() : glm::vec2(0));
    Stretch x = Pinned({origin.x + own.x, own.width}, {m_area.x, m_area.width}, Distance(Left), Distance(Right));
    Stretch y = Pinned({origin.y + own.y, own.height}, {m_area.y, m_area.height}, Distance(Bottom), Distance(Top));
    // A panel's own place tells how far it is scrolled: only its region moves.
    if (panel)
        return panel->SetBaseClip(
            {x.start + x.length / 2 - origin.x, y.start + y.length / 2 - origin.y, x.length, y.length});
    if (Ref<Widget> widget = Object().Get<Widget>()) {
        widget->SetSize(int(std::lround(x.length)), int(std::lround(y.length)));
        // The rect is read again because the new size can shift it around the object's origin.
        own = widget->LocalRect();
    }
    // An axis without distances keeps its position.
    if (Distance(Left) || Distance(Right)) position.x = x.start - own.x;
    if (Distance(Bottom) || Distance(Top)) position.y = y.start - own.y;
    Object().SetLocalPosition(position);
}
