/*
 * Gathers the widgets of each panel into a batch of quads and draws it, clipped and faded. In the
 * AfterLate phase UpdateAll updates the anchors, then the panels' depths, hands widgets that moved
 * in the tree to their new panel and refreshes all contents. UpdateContent fills the widgets that
 * changed, and Place writes their corners into the batch; when they don't fit there, Rebuild makes
 * it anew. Collect then offers the batch's runs to a view, and Draw draws one of them. The list of
 * active panels and its order flag are shared, and a panel is in that list from OnEnable to
 * OnDisable.
 */
#include "platform/ui/panel.h"

#include <glm/gtc/matrix_inverse.hpp>

#include "platform/render/camera.h"
#include "platform/render/window.h"
#include "platform/scene/failure.h"
#include "platform/scene/frame_loop.h"
#include "platform/ui/label.h"
#include "platform/ui/root.h"
#include "platform/ui/ui_tools.h"

REFLECT(Panel, UiArea,
        FIELDS(m_alpha, m_depth, m_depthAbove, m_sortingOrder, m_queueMode, m_startingRenderQueue, m_clipping, m_clip,
               m_clipOffset, m_softness),
        METHODS(OnAnimated))

static std::vector<Panel*> s_activePanels;
// Cleared when a panel joins or its order may have changed; All sorts only then, so many changes
// in a row cost one sort.
static bool s_arePanelsSorted = true;
// Widgets whose panel was destroyed. They are held by Ref, as they may be gone themselves before
// UpdateAll looks for their new panel.
static std::vector<Ref<Widget>> s_homelessWidgets;

void Panel::OnEnable() {
    // The static is initialised once, so the first panel enabled joins UpdateAll to the frame and
    // later ones don't join it again.
    static const bool isJoined = (Engine::Join(Engine::Phase::AfterLate, &Panel::UpdateAll), true);
    (void)isJoined;
    static uint32_t s_count = 0;
    // Kept when the panel is switched off and on, so its place among panels of the same order and
    // depth stays.
    if (!m_serial) m_serial = ++s_count;
    UiArea::OnEnable();
    FollowOuterDepth();
    s_activePanels.push_back(this);
    s_arePanelsSorted = false;
    m_needsRebuild = true;
    Show();
}

void Panel::OnDisable() {
    MarkTreeChanged();
    std::erase(s_activePanels, this);
    Hide();
}

void Panel::OnDestroy() {
    // Its widgets may live on, under the next panel above.
    for (Widget* widget : Widgets()) {
        widget->m_drawnBy = nullptr;
        s_homelessWidgets.push_back(widget);
    }
    m_widgets.clear();
}

void Panel::SetAlpha(float alpha) {
    if (m_alpha == alpha) return;
    m_alpha = alpha;
    // One counter serves all panels: each sees at its next update that it differs and compares its
    // widgets' inherited alpha again.
    ++s_alphaVersion;
}

void Panel::SetDepth(int depth) {
    m_depth = depth;
    s_arePanelsSorted = false;
}

void Panel::FollowOuterDepth() {
    if (m_depthAbove == 0 || !GetPanel()) return;
    // Below a panel of depth 10, a m_depthAbove of 5 gives 15. This is asked in each UpdateAll,
    // and the comparison keeps an unchanged depth from causing a sort.
    if (int depth = GetPanel()->m_depth + m_depthAbove; depth != m_depth) SetDepth(depth);
    // On another layer it would be another camera's, and depths order only what one camera draws.
    if (int layer = GetPanel()->Object().Layer(); layer != Object().Layer()) Object().SetLayerDeep(layer);
}

void Panel::SetSortingOrder(int order) {
    m_sortingOrder = order;
    s_arePanelsSorted = false;
}

bool Panel::IsAbove(const Panel& other) const {
    if (m_sortingOrder != other.m_sortingOrder) return m_sortingOrder > other.m_sortingOrder;
    // The serial settles ties, the later panel being above, so equal depths don't change places
    // from frame to frame.
    return m_depth != other.m_depth ? m_depth > other.m_depth : m_serial > other.m_serial;
}

std::span<Panel* const> Panel::All() {
    if (!std::exchange(s_arePanelsSorted, true))
        std::ranges::sort(s_activePanels, [](const Panel* a, const Panel* b) { return b->IsAbove(*a); });
    return s_activePanels;
}

void Panel::SetClipping(Clipping clipping) {
    m_clipping = clipping;
}
void Panel::SetBaseClip(const glm::vec4& centerAndSize) {
    m_clip = centerAndSize;
}
void Panel::SetClipOffset(glm::vec2 offset) {
    m_clipOffset = offset;
}
void Panel::SetClipSoftness(glm::vec2 softness) {
    m_softness = softness;
}

glm::vec4 Panel::FinalClip() const {
    if (m_clipping != Clipping::None) return m_clip + glm::vec4(m_clipOffset, 0, 0);
    // Without a region of its own it shows the whole screen, wherever the panel itself and its camera stand.
    if (!GetCamera()) return {0, 0, ScreenSize()};
    glm::vec2 low = UiTools::FromScreen({0, 0}, Object()), high = UiTools::FromScreen(ScreenSize(), Object());
    return {(low + high) / 2.f, high - low};
}

glm::vec2 Panel::ViewSize() const {
    glm::vec4 clip = FinalClip();
    return {clip.z, clip.w};
}

Rect Panel::LocalRect() const {
    // The region is kept as centre and size: a centre of 100 and a width of 60 give a left edge at
    // 70.
    glm::vec4 clip = FinalClip();
    return {clip.x - clip.z / 2, clip.y - clip.w / 2, clip.z, clip.w};
}

void Panel::SetRectInParent(const Rect& rect) {
    // The region follows; the panel's own place belongs to whoever scrolls it.
    if (m_clipping == Clipping::None) return;
    glm::vec3 position = Object().LocalPosition(), scale = Object().LocalScale();
    // A panel scaled to nothing has no region that would fill the rect, and the divisions below
    // need both scales.
    if (scale.x == 0 || scale.y == 0) return;
    // Takes out the panel's own place, scale and offset. For a rect from 0 to 200, a panel at 50
    // with scale 2 and offset 10 gets the centre (100 - 50) / 2 - 10 = 15 and the width 100.
    m_clip = {(rect.x + rect.width / 2 - position.x) / scale.x - m_clipOffset.x,
              (rect.y + rect.height / 2 - position.y) / scale.y - m_clipOffset.y, rect.width / scale.x,
              rect.height / scale.y};
}

glm::vec2 Panel::ConstrainOffset(glm::vec2 min, glm::vec2 max) const {
    glm::vec4 clip = FinalClip();
    glm::vec2 margin = IsClipping() ? m_softness : glm::vec2(0);
    glm::vec2 offset(0);
    for (int axis = 0; axis < 2; ++axis) {
        float low = clip[axis] - clip[axis + 2] / 2 + margin[axis],
              high = clip[axis] + clip[axis + 2] / 2 - margin[axis];
        // Content larger than the region covers it, smaller content stays inside.
        if (max[axis] - min[axis] > high - low) std::swap(low, high);
        bool isLarger = low > high;
        // After the swap high is the region's lower edge, so toLow and toHigh still lead to the
        // lower and the upper edge. In a region from 0 to 100, content from -20 to 30 moves by 20
        // to lie inside, while content from 10 to 210 moves by -10 to leave no gap at the lower
        // edge.
        float toLow = (isLarger ? high : low) - min[axis], toHigh = (isLarger ? low : high) - max[axis];
        if (isLarger ? toLow < 0 : toLow > 0)
            offset[axis] = toLow;
        else if (isLarger ? toHigh > 0 : toHigh < 0)
            offset[axis] = toHigh;
    }
    return offset;
}

bool Panel::Shows(glm::vec3 worldPoint) const {
    // Every clipping panel on the way up must contain the point, each in its own space.
    for (const Panel* panel = this; panel; panel = panel->GetPanel()) {
        if (panel->IsClipping() && !panel->LocalRect().Contains(glm::vec2(panel->Object().ToLocal(worldPoint))))
            return false;
    }
    return true;
}

std::span<Widget* const> Panel::Widgets() const {
    if (std::exchange(m_isSorted, true)) return m_widgets;
    // The gaps left by Remove go first, as the comparison reads every entry.
    std::erase(m_widgets, nullptr);
    auto isBelow = [](const Widget* a, const Widget* b) {
        return a->m_depth != b->m_depth ? a->m_depth < b->m_depth : a->m_serial < b->m_serial;
    };
    if (!std::ranges::is_sorted(m_widgets, isBelow)) std::ranges::sort(m_widgets, isBelow);
    // Remove finds a widget by this place, so it must match the list again once gaps are closed
    // and the order has changed.
    for (size_t i = 0; i < m_widgets.size(); ++i) m_widgets[i]->m_placeInPanel = i;
    return m_widgets;
}

int Panel::NextDepth() const {
    return Widgets().empty() ? 0 : Widgets().back()->m_depth + 1;
}

Camera* Panel::GetCamera() const {
    return Camera::ForLayer(Object().Layer());
}

void Panel::Add(Widget& widget) {
    if (widget.m_drawnBy == this) return;
    // Must come before m_placeInPanel is set below, since Remove uses it as the place in the
    // former panel's list.
    if (Panel* former = widget.m_drawnBy.Get()) former->Remove(widget);
    widget.m_drawnBy = this;
    widget.m_piece = -1;
    widget.m_placeInPanel = m_widgets.size();
    m_widgets.push_back(&widget);
    m_isSorted = false;
    m_needsRebuild = true;
}

void Panel::Remove(Widget& widget) {
    widget.m_drawnBy = nullptr;
    // Windows go as a whole: what is taken out leaves a gap until the list is used next.
    m_widgets[widget.m_placeInPanel] = nullptr;
    m_isSorted = false;
    m_needsRebuild = true;
}

void Panel::UpdateContents() {
    // Texts are drawn from a shared texture that may start afresh, and some in a font that the language decides.
    static uint32_t s_glyphs = 0, s_font = 0;
    // Filling a text may make the glyph texture start afresh, and then texts filled earlier point
    // into the old one. The second pass fills all labels again; there is no third, so the frame
    // goes on in any case.
    for (int pass = 0; pass < 2; ++pass) {
        if (s_glyphs != GlyphCache::Version() || s_font != Font::DefaultVersion()) {
            s_glyphs = GlyphCache::Version();
            s_font = Font::DefaultVersion();
            for (Panel* panel : s_activePanels)
                for (Widget* widget : panel->Widgets())
                    if (widget->Class().IsA(Label::StaticClass())) widget->MarkChanged();
        }
        for (Panel* panel : All()) panel->UpdateContent();
        if (s_glyphs == GlyphCache::Version()) break;
    }
}

void Panel::UpdateAll() {
    Root::UpdateAll();
    UiArea::UpdateAllAnchors();
    for (Panel* panel : s_activePanels) panel->FollowOuterDepth();
    // Widgets whose object was put elsewhere may belong to another panel.
    static uint32_t s_treeVersion = 0;
    if (s_treeVersion != TreeVersion()) {
        s_treeVersion = TreeVersion();
        // Collected first, because Add and Remove change the very lists that are walked here.
        std::vector<Widget*> moved;
        for (Panel* panel : s_activePanels)
            for (Widget* widget : panel->Widgets())
                if (widget->GetPanel() != panel) moved.push_back(widget);
        for (Ref<Widget> widget : std::exchange(s_homelessWidgets, {}))
            if (widget && widget->IsActive()) moved.push_back(widget.Get());
        for (Widget* widget : moved)
            if (Panel* panel = widget->GetPanel()) panel->Add(*widget);
    }
    UpdateContents();
    // Automatic panels get queues one after another, from the lowest panel up: if the first has 3
    // runs, it starts at 3000 and the next at 3003. The number of runs is known only after
    // UpdateContents.
    int queue = 3000;
    for (Panel* panel : All()) {
        if (panel->m_queueMode != RenderQueue::Automatic) continue;
        panel->m_startingRenderQueue = queue;
        queue += panel->m_batch.RunCount();
    }
}

// The place of a widget in its panel, from the steps between them alone: it stays the same to the last bit while the
// panel itself moves, as scrolling does.
static glm::mat4 PlaceIn(const SceneObject& object, const SceneObject& panel) {
    glm::mat4 place(1);
    for (const SceneObject* step = &object; step && step != &panel; step = step->Parent().Get()) {
        glm::mat3 turn = glm::mat3_cast(step->LocalRotation());
        glm::vec3 scale = step->LocalScale();
        glm::mat4 local(glm::vec4(turn[0] * scale.x, 0), glm::vec4(turn[1] * scale.y, 0),
                        glm::vec4(turn[2] * scale.z, 0), glm::vec4(step->LocalPosition(), 1));
        // Each parent's step goes in front, up to the panel but without it. A widget on the
        // panel's own object gets the unit matrix.
        place = step == &object ? local : local * place;
    }
    return place;
}

static float InheritedAlpha(const Widget& widget, const Panel& panel) {
    float alpha = 1;
    // Two areas of 0.5 in between give 0.25. The panel's own alpha is left out, as Draw applies it
    // to the whole batch; fading a panel so rewrites no corners.
    for (const UiArea* area = widget.ParentArea(); area && area != &panel; area = area->ParentArea())
        alpha *= area->Alpha();
    return alpha;
}

void Panel::UpdateContent() {
    // A rebuild asks for the alpha as well, since a widget just added may still have the value
    // from its former panel.
    bool isAlphaChanged = std::exchange(m_alphaVersion, s_alphaVersion) != s_alphaVersion || m_needsRebuild;
    int layer = Object().Layer();
    std::span<Widget* const> widgets = Widgets();
    for (Widget* widget : widgets) {
        SceneObject& object = widget->Object();
        bool isPlaced = false;
        if (widget->m_placeVersion != object.PlaceVersion()) {
            object.WorldMatrix();  // a version counts on only after its matrix was read
            widget->m_placeVersion = object.PlaceVersion();
            glm::mat4 place = PlaceIn(object, Object());
            // When only the panel has moved, the place compares equal and the corners in the batch
            // stay as they are.
            isPlaced = place != widget->m_toPanel;
            widget->m_toPanel = place;
        }
        if (object.Layer() != layer && widget->m_checksLayer) object.SetLayer(layer);
        if (isAlphaChanged) {
            float alpha = InheritedAlpha(*widget, *this);
            isPlaced |= alpha != widget->m_inheritedAlpha;
            widget->m_inheritedAlpha = alpha;
        }
        if (widget->m_isChanged) {
            // Cleared before the call, so that a change made during OnFill isn't lost.
            widget->m_isChanged = false;
            widget->m_quads.corners.clear();
            try {
                widget->OnFill(widget->m_quads);
            } catch (...) {
                // One widget without its picture must not take the others'.
                ReportFailure("OnFill", widget);
                // Corners written before the failure go too, and the widget stays without a
                // picture until it changes again.
                widget->m_quads.corners.clear();
            }
            isPlaced = true;
        }
        // Once a rebuild is due, writing would be wasted, as Rebuild places each widget itself.
        // The loop still goes on, for the remaining widgets must be filled before that.
        if (isPlaced && !m_needsRebuild && !Place(*widget)) m_needsRebuild = true;
    }
    if (m_needsRebuild) Rebuild();
}

void Panel::Rebuild() {
    m_needsRebuild = false;
    m_batch.Clear();
    for (Widget* widget : Widgets()) {
        widget->m_piece = -1;
        // Four corners make a quad. 40 of them get room for 52, from (40 + 10 + 3) / 4 * 4, so
        // such a text can grow by three quads before the batch must be made anew.
        size_t count = widget->m_quads.corners.size();
        if (!count) continue;
        // Texts change their length all the time; a sprite keeps its one quad.
        size_t room = count <= 4 ? count : (count + count / 4 + 3) / 4 * 4;
        // Remembered for Place, which may overwrite the piece only while texture and material are
        // still these.
        widget->m_pieceTexture = widget->MainTexture();
        widget->m_pieceMaterial = widget->GetMaterial();
        widget->m_piece = m_batch.Add(widget->m_pieceTexture, widget->m_pieceMaterial, count, room);
        Place(*widget);
    }
}

// Writes the widget's corners into the batch; false when the batch has no room for them as it stands.
bool Panel::Place(Widget& widget) {
    std::span<const QuadCorner> corners = widget.m_quads.corners;
    // A widget without a piece was empty at the last rebuild or has just been added. As long as it
    // has no corners there is nothing to write.
    if (widget.m_piece < 0) return corners.empty();
    if (!m_batch.Fits(widget.m_piece, corners.size()) || widget.MainTexture() != widget.m_pieceTexture ||
        widget.GetMaterial() != widget.m_pieceMaterial)
        return false;
    std::span<QuadCorner> to = m_batch.Write(widget.m_piece, corners.size());
    const glm::mat4& m = widget.m_toPanel;
    // Only x and y are used: within its panel a widget is flat, whatever its own z says.
    glm::vec2 x(m[0]), y(m[1]), origin(m[3]);
    uint32_t fade = uint32_t(std::clamp(widget.m_inheritedAlpha, 0.f, 1.f) * 256 + 0.5f);
    for (size_t i = 0; i < to.size(); ++i) {
        const QuadCorner& from = corners[i];
        to[i].position = x * from.position.x + y * from.position.y + origin;
        to[i].uv = from.uv;
        // Only the top byte, the alpha, is scaled. A fade of 256 leaves 255 as it is, and 0.5,
        // which is 128, makes it 127.
        to[i].color = (from.color & 0xFFFFFF) | (((from.color >> 24) * fade) >> 8) << 24;
    }
    return true;
}

std::vector<ClipArea> Panel::Clips() const {
    std::vector<ClipArea> clips;
    for (const Panel* panel = this; panel; panel = panel->GetPanel()) {
        if (!panel->IsClipping()) continue;
        glm::mat4 fromBatch(1);
        // The batch is in this panel's space, so an outer region needs the way through the world
        // into its own panel's space; for this panel's own region the unit matrix does.
        if (panel != this) fromBatch = glm::affineInverse(panel->Object().WorldMatrix()) * Object().WorldMatrix();
        glm::vec4 clip = panel->FinalClip();
        clips.push_back({fromBatch, {clip.x, clip.y}, {clip.z, clip.w}, panel->m_softness});
    }
    return clips;
}

void Panel::Collect(const View& view, std::vector<Part>& parts) {
    if (!view.Sees(Object().Layer()) || m_batch.IsEmpty()) return;
    // Measured along the view's direction, so all points of a plane that faces the camera are
    // equally far.
    float distance = glm::dot(Object().Position() - view.position, view.forward);
    // Unless the queue is explicit, each run gets its own: run 2 of a panel that starts at 3000
    // has 3002.
    for (int run = 0; run < m_batch.RunCount(); ++run)
        parts.push_back({.sortingOrder = m_sortingOrder,
                         .renderQueue = m_startingRenderQueue + (m_queueMode == RenderQueue::Explicit ? 0 : run),
                         .distance = distance,
                         .index = run});
}

void Panel::Draw(const View& view, const Part& part) {
    float alpha = FinalAlpha();
    if (alpha < 0.001f) return;
    m_batch.Draw(part.index, view, Object().WorldMatrix(), alpha, Clips());
}
