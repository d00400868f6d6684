/*
 * Picks the child that belongs in the middle of a scroll view and sends the panel there with a
 * spring. Recenter runs at the start, on a later enabling and after a drag; it measures the active
 * children with WayTo and hands its choice to CenterOn. View has to succeed before WayTo is
 * called, since WayTo uses m_scrollView unchecked.
 */
#include "platform/ui/center_on_child.h"

#include "platform/ui/panel.h"
#include "platform/ui/scroll_view.h"

REFLECT(CenterOnChild, Component, FIELDS(m_springStrength, m_nextPageThreshold, m_onFinished), METHODS(Recenter))
REFLECT(CenterOnClick, Component, METHODS(OnClick))

Ref<ScrollView> CenterOnChild::View() {
    // The view is kept once found, so the drag handler is added just once; until then each call
    // searches again.
    if (m_scrollView) return m_scrollView;
    Ref<ScrollView> view = Object().GetInParents<ScrollView>(true);
    if (!view) return nullptr;
    m_scrollView = view;
    view->DragFinishedHandlers().Add(this, [this] { OnDragFinished(); });
    return view;
}

void CenterOnChild::OnStart() {
    Recenter();
}

void CenterOnChild::OnEnable() {
    // Before the view is known there is nothing to do: OnStart makes the first centring.
    if (m_scrollView) Recenter();
}

glm::vec2 CenterOnChild::WayTo(const SceneObject& child) const {
    Ref<Panel> panel = m_scrollView->GetPanel();
    if (!panel) return {0, 0};
    glm::vec4 clip = panel->FinalClip();
    glm::vec2 way = glm::vec2(panel->Object().ToLocal(child.Position())) - glm::vec2(clip);
    // An axis that the view can't scroll doesn't count in distances and isn't moved.
    for (int axis = 0; axis < 2; ++axis)
        if (!m_scrollView->MovesAlong(axis)) way[axis] = 0;
    return way;
}

void CenterOnChild::OnDragFinished() {
    // The handler stays with the view while this component is inactive, hence the check.
    if (IsActive()) Recenter();
}

void CenterOnChild::Recenter() {
    Ref<ScrollView> view = View();
    if (!view) return;
    // Momentum would carry the content on by a third of what it covers in a second.
    glm::vec2 rest = view->Momentum() / 3.f;
    view->SetMomentum({0, 0});
    Ref<SceneObject> nearest;
    float least = std::numeric_limits<float>::max();
    for (Ref<SceneObject> child : Object().Children()) {
        if (!child->IsActive()) continue;
        // At a momentum of 300 the content would go on by 100, so a child at -100 has distance 0
        // and wins.
        float distance = glm::length(WayTo(*child) + rest);
        if (distance < least) least = distance, nearest = child;
    }
    if (!nearest) return;
    Ref<SceneObject> former = m_centered;
    // Paging is for a drag that left the same child nearest; the way here is the one really
    // dragged, without momentum.
    if (m_nextPageThreshold > 0 && former && former == nearest) {
        glm::vec2 way = WayTo(*former);
        int axis = std::abs(way.x) > std::abs(way.y) ? 0 : 1;
        if (std::abs(way[axis]) > m_nextPageThreshold) {
            // The neighbour on the side that the finger uncovered.
            least = std::numeric_limits<float>::max();
            for (Ref<SceneObject> child : Object().Children()) {
                float place = WayTo(*child)[axis];
                // Keeps only children on the far side of the middle's direction: with the former
                // at -60, one at 140 passes and one at -260 doesn't. If none passes, the former is
                // centred again.
                if (child == former || !child->IsActive() || (place - way[axis]) * way[axis] >= 0) continue;
                if (std::abs(place) < least) least = std::abs(place), nearest = child;
            }
        }
    }
    CenterOn(*nearest);
}

void CenterOnChild::CenterOn(SceneObject& child) {
    Ref<ScrollView> view = View();
    if (!view) return;
    m_centered = child;
    SceneObject& panel = view->Object();
    // The panel moves against the way: a child 60 to the right of the middle takes it 60 to the
    // left.
    SpringPanel& spring =
        SpringPanel::Begin(panel, panel.LocalPosition() - glm::vec3(WayTo(child), 0), m_springStrength);
    if (!m_onFinished.IsEmpty()) spring.FinishedHandlers().AddOnce({this, [this] { m_onFinished.Run(); }});
    m_onCenter.Run(&child);
}

void CenterOnClick::OnClick() {
    if (auto center = Object().GetInParents<CenterOnChild>()) center->CenterOn(Object());
}
