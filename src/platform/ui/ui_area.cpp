/*
 * Works out what panels and widgets share: their corners, the alpha of all areas above them, the
 * nearest area and panel above, and the place that their anchors ask for. What lies above is
 * cached until the tree version changes. Areas with anchors enter one static list, and
 * UpdateAllAnchors goes through it in numbered passes, so that each area is placed at most once in
 * a pass and after those it depends on. The new rectangle goes to the derived class through
 * SetRectInParent.
 */
#include "platform/ui/ui_area.h"

#include "platform/ui/panel.h"

REFLECT(UiArea, Component, FIELDS(m_leftAnchor, m_rightAnchor, m_bottomAnchor, m_topAnchor, m_anchorUpdate))

glm::vec2 PivotOffset(Pivot pivot) {
    // The pivots count row by row from the top left: BottomRight is 8, so column 2 gives x = 1 and
    // row 2 gives y = 0.
    return {float(int(pivot) % 3) * 0.5f, 1 - float(int(pivot) / 3) * 0.5f};
}

// Active areas with anchors. Those that lose them or go drop out at the next pass.
static std::vector<Ref<UiArea>> s_anchoredAreas;

float UiArea::FinalAlpha() const {
    float alpha = Alpha();
    for (const UiArea* area = ParentArea(); area; area = area->ParentArea()) alpha *= area->Alpha();
    return alpha;
}

std::array<glm::vec3, 4> UiArea::WorldCorners() const {
    Rect rect = LocalRect();
    float right = rect.x + rect.width, top = rect.y + rect.height;
    const SceneObject& object = Object();
    return {object.ToWorld({rect.x, rect.y, 0}), object.ToWorld({rect.x, top, 0}), object.ToWorld({right, top, 0}),
            object.ToWorld({right, rect.y, 0})};
}

Rect UiArea::RectIn(const SceneObject& space) const {
    // Starts inside out, so the first corner sets both bounds. All four corners are needed, as the
    // area may be turned in the other space.
    glm::vec2 low(std::numeric_limits<float>::max()), high(std::numeric_limits<float>::lowest());
    for (glm::vec3 corner : WorldCorners()) {
        glm::vec2 point(space.ToLocal(corner));
        low = glm::min(low, point);
        high = glm::max(high, point);
    }
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

void UiArea::FindAbove() const {
    // Noted even when nothing is found, so that a search without result isn't repeated until the
    // tree changes.
    m_treeVersion = TreeVersion();
    m_panel = nullptr;
    m_parentArea = nullptr;
    bool isPanel = Class().IsA(Panel::StaticClass());
    for (const SceneObject* object = &Object(); object; object = object->Parent().Get()) {
        Panel* panel = nullptr;
        UiArea* widget = nullptr;
        for (size_t i = 0; i < object->ComponentCount(); ++i) {
            Component* component = &object->ComponentAt(i);
            if (component->Class().IsA(Panel::StaticClass()))
                panel = static_cast<Panel*>(component);
            else if (!widget && component->Class().IsA(UiArea::StaticClass()))
                widget = static_cast<UiArea*>(component);
        }
        // On its own object a widget has the panel above it, and a panel has nothing.
        if (object == &Object()) widget = nullptr, panel = isPanel ? nullptr : panel;
        // The nearest area counts. Where one object has both, the widget comes first and finds the
        // panel as its own parent, so both alphas count once.
        if (!m_parentArea) m_parentArea = widget ? widget : panel;
        if (!panel) continue;
        m_panel = panel;
        break;
    }
}

Panel* UiArea::GetPanel() const {
    if (m_treeVersion != TreeVersion()) FindAbove();
    return m_panel.Get();
}

UiArea* UiArea::ParentArea() const {
    if (m_treeVersion != TreeVersion()) FindAbove();
    return m_parentArea.Get();
}

bool UiArea::IsAnchored() const {
    return m_leftAnchor.target || m_rightAnchor.target || m_bottomAnchor.target || m_topAnchor.target;
}

void UiArea::SetAnchor(Ref<SceneObject> target, int left, int bottom, int right, int top) {
    // Left and bottom go to the target's 0, right and top to its 1: with 10, 10, -10, -10 the area
    // lies 10 units inside the target on every side.
    SetAnchors({target, 0, left}, {target, 0, bottom}, {target, 1, right}, {target, 1, top});
}

void UiArea::SetAnchors(const Anchor& left, const Anchor& bottom, const Anchor& right, const Anchor& top) {
    m_leftAnchor = left;
    m_bottomAnchor = bottom;
    m_rightAnchor = right;
    m_topAnchor = top;
    ListAnchors();
    UpdateAnchors();
}

void UiArea::ListAnchors() {
    // The flag keeps an area from being listed twice. It is cleared when UpdateAllAnchors drops
    // the area.
    if (m_isAnchorListed || !IsAnchored()) return;
    m_isAnchorListed = true;
    s_anchoredAreas.push_back(this);
}

UiArea* UiArea::AreaOf(const SceneObject& target) {
    if (Ref<Widget> widget = target.Get<Widget>()) return widget.Get();
    return target.Get<Panel>().Get();
}

// What an area is tied to, and what it lies in, takes its place first.
void UiArea::UpdateAnchorsInPass(uint32_t pass) {
    // Marked before going on, so that areas tied to each other in a circle don't recurse for ever.
    if (std::exchange(m_anchorPass, pass) == pass) return;
    // Also for an area without anchors, since one further up may have some.
    if (UiArea* above = ParentArea()) above->UpdateAnchorsInPass(pass);
    if (!IsAnchored() || m_anchorUpdate != AnchorUpdate::EveryFrame || !IsActive()) return;
    for (const Anchor* anchor : {&m_leftAnchor, &m_bottomAnchor, &m_rightAnchor, &m_topAnchor})
        if (SceneObject* target = anchor->target.Get())
            if (UiArea* area = AreaOf(*target)) area->UpdateAnchorsInPass(pass);
    UpdateAnchors();
}

void UiArea::UpdateAllAnchors() {
    static uint32_t s_pass = 0;
    ++s_pass;
    std::erase_if(s_anchoredAreas, [](Ref<UiArea>& ref) {
        UiArea* area = ref.Get();
        if (!area) return true;
        if (area->IsActive() && area->IsAnchored()) return false;
        // Lets OnEnable or SetAnchors list the area again later.
        area->m_isAnchorListed = false;
        return true;
    });
    for (size_t i = 0; i < s_anchoredAreas.size(); ++i)
        if (UiArea* area = s_anchoredAreas[i].Get()) area->UpdateAnchorsInPass(s_pass);
}

void UiArea::UpdateAnchors() {
    if (!IsAnchored()) return;
    Ref<SceneObject> parent = Object().Parent();
    glm::vec3 position = Object().LocalPosition(), scale = Object().LocalScale();
    Rect own = LocalRect();
    // Left, bottom, right, top in the parent's space.
    glm::vec4 sides(position.x + own.x * scale.x, position.y + own.y * scale.y,
                    position.x + (own.x + own.width) * scale.x, position.y + (own.y + own.height) * scale.y);
    // In this order an odd side is a vertical one, and side + 2 lies across from it.
    const Anchor* anchors[] = {&m_leftAnchor, &m_bottomAnchor, &m_rightAnchor, &m_topAnchor};
    for (int side = 0; side < 4; ++side) {
        const Anchor& anchor = *anchors[side];
        SceneObject* target = anchor.target.Get();
        if (!target) continue;
        UiArea* area = AreaOf(*target);
        float low, high;
        if (area) {
            Rect rect;
            if (parent) {
                rect = area->RectIn(*parent);
            } else {
                auto corners = area->WorldCorners();
                rect = {corners[0].x, corners[0].y, corners[2].x - corners[0].x, corners[2].y - corners[0].y};
            }
            low = side % 2 ? rect.y : rect.x;
            high = side % 2 ? rect.y + rect.height : rect.x + rect.width;
        } else {
            glm::vec3 point = parent ? parent->ToLocal(target->Position()) : target->Position();
            // A target without an area is a point: low equals high, so the relative part has no
            // effect.
            low = high = side % 2 ? point.y : point.x;
        }
        // Halfway across a target from 100 to 300 with 10 units more gives 210.
        sides[side] = low + (high - low) * anchor.relative + float(anchor.absolute);
    }
    // A side that isn't tied keeps its distance from the one across, so the area moves as a whole.
    auto follow = [&](int low, int high, float size) {
        // With only the right side tied, to 300, and a width of 80, the left one comes to 220.
        // When both are tied, the area stretches instead.
        if (!anchors[low]->target && anchors[high]->target) sides[low] = sides[high] - size;
        if (!anchors[high]->target && anchors[low]->target) sides[high] = sides[low] + size;
    };
    follow(0, 2, own.width * scale.x);
    follow(1, 3, own.height * scale.y);
    SetRectInParent({sides[0], sides[1], sides[2] - sides[0], sides[3] - sides[1]});
}

void UiArea::OnEnable() {
    // Areas below may have cached another one as theirs. One without children that is no panel has
    // nobody to tell, and the caches stay valid.
    if (Object().ChildCount() || Class().IsA(Panel::StaticClass())) MarkTreeChanged();
    // An area that was inactive during a pass has been dropped from the list.
    ListAnchors();
    if (m_anchorUpdate != AnchorUpdate::OnStart) UpdateAnchors();
}

void UiArea::OnStart() {
    if (m_anchorUpdate == AnchorUpdate::OnStart) UpdateAnchors();
}
