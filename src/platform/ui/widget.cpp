/*
 * Gives an object a size, pivot, colour and depth, and tells the panel that draws it what is out
 * of date. Enabling joins a panel, which is made if there is none, and disabling leaves it. The
 * setters decide how much work follows: a new depth makes the panel sort and rebuild, a new colour
 * sets the widget's own flag, a new shape goes through MarkChanged, which derived classes may
 * extend. LocalRect, made from size and pivot, is what the drawn part, the touch box and the pivot
 * shift are worked out from.
 */
#include "platform/ui/widget.h"

#include "platform/render/material.h"
#include "platform/ui/panel.h"
#include "platform/ui/root.h"
#include "platform/ui/touch_box.h"

REFLECT(Widget, UiArea,
        FIELDS(m_width, m_height, m_depth, m_color, m_pivot, m_aspect, m_aspectRatio, m_drawnPart, m_resizesTouchBox,
               m_checksLayer, m_material),
        METHODS(OnAnimated))

void Widget::OnEnable() {
    UiArea::OnEnable();
    Panel* panel = GetPanel();
    if (!panel) {
        // A widget without a panel would never be seen: its root draws it.
        Ref<Root> root = Root::Above(Object());
        // Without a root above, the topmost object of the tree gets the panel.
        panel = &(root ? root->Object() : Object().Root()).Add<Panel>();
    }
    panel->Add(*this);
    if (m_resizesTouchBox) ResizeTouchBox();
}

void Widget::OnDisable() {
    if (Panel* panel = m_drawnBy.Get()) panel->Remove(*this);
}

void Widget::SetSize(int width, int height) {
    // The bound side is worked out anew and the value passed for it is dropped: at ratio 2, a
    // width of 101 gives a height of 51. So SetWidth has no say on a widget based on its height.
    if (m_aspect == Aspect::BasedOnWidth) height = int(std::lround(float(width) / m_aspectRatio));
    if (m_aspect == Aspect::BasedOnHeight) width = int(std::lround(float(height) * m_aspectRatio));
    width = std::max(width, 0);
    height = std::max(height, 0);
    if (width == m_width && height == m_height) return;
    m_width = width;
    m_height = height;
    if (m_resizesTouchBox) ResizeTouchBox();
    MarkChanged();
}

void Widget::SetDepth(int depth) {
    if (m_depth == depth) return;
    m_depth = depth;
    // The widget's own quads stay valid; only their order within the panel changes.
    if (Panel* panel = m_drawnBy.Get()) panel->m_isSorted = false, panel->m_needsRebuild = true;
}

// A new tint doesn't reach the children. The alpha version, shared by all panels, therefore rises
// only when the alpha differs and there are children to inherit it.
void Widget::SetColor(const Color& color) {
    if (m_color == color) return;
    // Everything below a widget fades with it.
    if (m_color.a != color.a && Object().ChildCount()) ++Panel::s_alphaVersion;
    m_color = color;
    m_isChanged = true;  // its shape stays
}

void Widget::SetRawPivot(Pivot pivot) {
    if (m_pivot == pivot) return;
    m_pivot = pivot;
    if (m_resizesTouchBox) ResizeTouchBox();
    MarkChanged();
}

void Widget::SetPivot(Pivot pivot) {
    if (m_pivot == pivot) return;
    Rect before = LocalRect();
    SetRawPivot(pivot);
    Rect after = LocalRect();
    // The shift is in the widget's own units, while the position is in the parent's, so it is
    // scaled first and then turned. At width 100, a pivot going from 0.5 to 0 across moves the
    // object by -50 - 0 = -50.
    glm::vec3 move = glm::vec3(before.x - after.x, before.y - after.y, 0) * Object().LocalScale();
    Object().SetLocalPosition(Object().LocalPosition() + Object().LocalRotation() * move);
}

Rect Widget::LocalRect() const {
    float width = float(Width()), height = float(Height());
    glm::vec2 pivot = PivotOffset(m_pivot);
    // The pivot is a fraction of the size and lies at the object's origin: (0.5, 0.5) of 100 x 100
    // gives {-50, -50, 100, 100}.
    return {-pivot.x * width, -pivot.y * height, width, height};
}

void Widget::SetDrawnPart(const glm::vec4& part) {
    if (m_drawnPart == part) return;
    m_drawnPart = part;
    MarkChanged();
}

Rect Widget::DrawnRect() const {
    Rect rect = LocalRect();
    // The fractions name two corners, not a corner and a size: (0, 0, 0.25, 1) of a centred width
    // of 100 starts at -50 and is 25 wide.
    return {rect.x + rect.width * m_drawnPart.x, rect.y + rect.height * m_drawnPart.y,
            rect.width * (m_drawnPart.z - m_drawnPart.x), rect.height * (m_drawnPart.w - m_drawnPart.y)};
}

void Widget::SetResizesTouchBox(bool resizes) {
    // Switching it off leaves the box at its last size.
    m_resizesTouchBox = resizes;
    if (resizes) ResizeTouchBox();
}

void Widget::ResizeTouchBox() {
    Ref<TouchBox> box = Object().Get<TouchBox>();
    if (!box) return;
    Rect rect = LocalRect();
    box->Set({rect.x + rect.width / 2, rect.y + rect.height / 2, 0}, {rect.width, rect.height, 0});
}

void Widget::SetMaterial(std::shared_ptr<Material> material) {
    m_material = std::move(material);
    MarkChanged();
}

void Widget::MakePixelPerfect() {
    glm::vec3 position = Object().LocalPosition();
    // The size is in whole numbers already, so here only the place is rounded, and that in the
    // parent's space.
    Object().SetLocalPosition({std::round(position.x), std::round(position.y), std::round(position.z)});
}

void Widget::MarkChanged() {
    m_isChanged = true;
}

void Widget::OnAnimated() {
    // A clip writes past the setters, so what it changed isn't known: both the inherited alpha and
    // the shape count as changed.
    ++Panel::s_alphaVersion;
    MarkChanged();
}

bool Widget::IsVisible() const {
    if (!IsActive() || FinalAlpha() < 0.001f) return false;
    const Panel* panel = GetPanel();
    if (!panel || !panel->IsActive()) return false;
    // Panels can lie within panels, and each one that clips may hide the widget by itself.
    for (; panel; panel = panel->GetPanel()) {
        if (!panel->IsClipping()) continue;
        Rect own = RectIn(panel->Object());
        glm::vec4 clip = panel->FinalClip();
        // The clip is a centre and a size: {0, 0, 200, 100} reaches from -100 to 100 across. A
        // widget that only touches the edge, starting at x = 100, counts as outside.
        if (own.x >= clip.x + clip.z / 2 || own.x + own.width <= clip.x - clip.z / 2 || own.y >= clip.y + clip.w / 2 ||
            own.y + own.height <= clip.y - clip.w / 2)
            return false;
    }
    return true;
}

bool Widget::IsAbove(const Widget& other) const {
    const Panel *panel = GetPanel(), *otherPanel = other.GetPanel();
    // Between two panels the panels decide. A widget without one is above nothing that has one.
    if (panel != otherPanel) return panel && (!otherPanel || panel->IsAbove(*otherPanel));
    return m_depth != other.m_depth ? m_depth > other.m_depth : m_serial > other.m_serial;
}

void Widget::SetRectInParent(const Rect& rect) {
    glm::vec3 scale = Object().LocalScale();
    // The rectangle is in the parent's units and the size is not yet scaled: 150 wide at scale 1.5
    // means a size of 100. A scale of 0 gives size 0 instead of a division by zero.
    float width = scale.x != 0 ? rect.width / scale.x : 0, height = scale.y != 0 ? rect.height / scale.y : 0;
    SetSize(int(std::lround(width)), int(std::lround(height)));
    // The object stands at its pivot within the rectangle: x = 10, width 150 and pivot 0.5 put it
    // at 85. Its depth in z is kept.
    glm::vec2 pivot = PivotOffset(m_pivot);
    Object().SetLocalPosition(
        {rect.x + rect.width * pivot.x, rect.y + rect.height * pivot.y, Object().LocalPosition().z});
}
