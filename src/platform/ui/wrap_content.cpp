/*
 * Keeps a few row objects around the middle of what a panel shows and moves them by whole rounds
 * as it scrolls. A row's position is the only record of its real index, so it must be set before
 * UpdateItem reports the row to the handlers. Starting collects and sorts the rows, lays them out
 * from place 0 and wraps them to the middle. After that each late frame wraps again if the middle
 * has moved. The scroll view is told whenever the list's area may have changed.
 */
#include "platform/ui/wrap_content.h"

#include "platform/ui/panel.h"
#include "platform/ui/scroll_view.h"
#include "platform/ui/ui_tools.h"

REFLECT(WrapContent, Component, FIELDS(m_itemSize, m_minIndex, m_maxIndex, m_hidesInactive, m_scroll),
        METHODS(DataUpdate, SortByName, SortByScrollPosition))

void WrapContent::SetRange(int minIndex, int maxIndex) {
    m_minIndex = minIndex;
    m_maxIndex = maxIndex;
    if (m_scroll) m_scroll->InvalidateBounds();
}

Panel* WrapContent::FindPanel() {
    if (!m_panel) m_panel = Object().GetInParents<Panel>(true);
    return m_panel.Get();
}

int WrapContent::Axis() const {
    // Without a scroll view the list runs vertically.
    return m_scroll && m_scroll->GetMovement() == ScrollView::Movement::Horizontal ? 0 : 1;
}

void WrapContent::OnStart() {
    if (!m_scroll) m_scroll = Object().GetInParents<ScrollView>(true);
    if (m_scroll) {
        m_scroll->m_wrap = this;
        m_scroll->InvalidateBounds();
    }
    // Sorting fills the row list that Wrap works on, so it has to come first.
    SortByScrollPosition();
    Wrap();
    if (m_scroll) m_scroll->UpdateScrollBars();  // only now the list's length is known
}

void WrapContent::OnLateFrame() {
    Panel* panel = FindPanel();
    if (!panel) return;
    // Whoever moves the panel or its region, the rows follow.
    Rect shown = panel->LocalRect();
    glm::vec2 center(
        Object().ToLocal(panel->Object().ToWorld({shown.x + shown.width / 2, shown.y + shown.height / 2, 0})));
    // The middle is measured in the list's own space, so moving the list counts as much as moving
    // the panel. The first time there is nothing to compare with and the rows are moved in any
    // case.
    if (m_center && glm::distance(*m_center, center) < 0.01f) return;
    m_center = center;
    Move(*panel);
}

void WrapContent::Move(Panel&) {
    Wrap();
}

void WrapContent::CollectRows() {
    // Only sorting comes through here: a child added later becomes a row with the next sort.
    m_children.clear();
    for (Ref<SceneObject> child : Object().Children())
        if (!m_hidesInactive || child->IsSelfActive()) m_children.push_back(child);
}

void WrapContent::SortByScrollPosition() {
    CollectRows();
    int axis = Axis();
    std::ranges::stable_sort(m_children, [axis](const Ref<SceneObject>& a, const Ref<SceneObject>& b) {
        float x = a->LocalPosition()[axis], y = b->LocalPosition()[axis];
        // Left to right, or from the top down, as y falls along a vertical list. Rows at the same
        // place keep their order as children.
        return axis == 0 ? x < y : x > y;
    });
    ResetChildPositions();
}

void WrapContent::SortByName() {
    CollectRows();
    std::ranges::stable_sort(
        m_children, [](const Ref<SceneObject>& a, const Ref<SceneObject>& b) { return a->Name() < b->Name(); });
    ResetChildPositions();
}

void WrapContent::ResetChildPositions() {
    int axis = Axis(), place = 0;
    for (const Ref<SceneObject>& child : m_children) {
        if (!child) continue;
        glm::vec3 position(0);
        // With a size of 100 the third row stands at y = -200, or at x = 200 in a horizontal list.
        // The other axes go back to 0.
        position[axis] = float((axis == 0 ? place : -place) * m_itemSize);
        child->SetLocalPosition(position);
        UpdateItem(*child, place++);
    }
}

int WrapContent::RealIndex(const SceneObject& row) const {
    // Rounding lets a row be slightly off its place: y = -298 at size 100 is still index -3. The
    // item size must not be 0.
    return int(std::lround(row.LocalPosition()[Axis()] / float(m_itemSize)));
}

void WrapContent::Wrap() {
    Panel* panel = FindPanel();
    // Destroyed rows go first, since the count of those left is the length of a round. The wrap
    // indexes behind them move up.
    std::erase_if(m_children, [](const Ref<SceneObject>& child) { return !child; });
    if (!panel || m_children.empty()) return;
    Rect shown = panel->LocalRect();
    int axis = Axis(), count = int(m_children.size());
    glm::vec3 middle = panel->Object().ToWorld({shown.x + shown.width / 2, shown.y + shown.height / 2, 0});
    // The middle in rows instead of units, so that it compares directly with real indexes.
    float center = Object().ToLocal(middle)[axis] / float(m_itemSize);
    // Taken after the return above: a pass without a panel or rows doesn't use up the first one,
    // which reports every row, moved or not.
    bool isFirst = std::exchange(m_isFirstWrap, false);
    for (int i = 0; i < count; ++i) {
        SceneObject& row = *m_children[size_t(i)];
        int index = RealIndex(row);
        // As many rounds as bring it next to the middle, or as few less as keep it within the list.
        float distance = (center - float(index)) / float(count);
        // With 5 rows and the middle at -7, the row at 0 is -1.4 rounds away and goes one round,
        // to -5. Moving by whole rounds keeps rows that began side by side from landing on the
        // same index.
        int rounds = std::abs(distance) < 0.51f ? 0 : int(std::lround(distance));  // half way, it stays where it is
        // Takes back one round at a time: with 5 rows, limits -6 to 0 and the middle at -12, the
        // row at -2 would go to -12, then -7, and in the end stays.
        auto isInside = [&](int place) {
            return m_minIndex == m_maxIndex || (place >= m_minIndex && place <= m_maxIndex);
        };
        while (rounds != 0 && !isInside(index + rounds * count)) rounds += rounds > 0 ? -1 : 1;
        if (rounds != 0) {
            glm::vec3 position = row.LocalPosition();
            position[axis] = float((index + rounds * count) * m_itemSize);
            row.SetLocalPosition(position);
        }
        if (rounds != 0 || isFirst) UpdateItem(row, i);
    }
}

void WrapContent::UpdateItem(SceneObject& row, int wrapIndex) {
    if (m_scroll) m_scroll->InvalidateBounds();
    m_onItem.Run(row, wrapIndex, RealIndex(row));
}

void WrapContent::DataUpdate() {
    for (size_t i = 0; i < m_children.size(); ++i)
        if (m_children[i]) UpdateItem(*m_children[i], int(i));
}

std::optional<Rect> WrapContent::Extent(const SceneObject& panel) const {
    if (m_minIndex == m_maxIndex) return {};
    std::optional<Rect> bounds = UiTools::Bounds(Object(), panel);
    // An empty area, unlike the nothing above: the list has limits but no row to measure.
    if (!bounds || m_children.empty()) return Rect();
    int low = std::numeric_limits<int>::max(), high = std::numeric_limits<int>::min();
    for (const Ref<SceneObject>& child : m_children) {
        if (!child) continue;
        low = std::min(low, RealIndex(*child));
        high = std::max(high, RealIndex(*child));
    }
    // The rows that aren't there now follow on both sides.
    float before = float(std::max(low - m_minIndex, 0) * m_itemSize),
          after = float(std::max(m_maxIndex - high, 0) * m_itemSize);
    // With limits -20 to 0, rows at -7 to -3 and a size of 100, 13 rows are missing before and 3
    // after: 1300 and 300 units. Lower indexes lie to the left or below, so the corner moves by
    // `before` and the size grows by both.
    if (Axis() == 0)
        bounds->x -= before, bounds->width += before + after;
    else
        bounds->y -= before, bounds->height += before + after;
    return bounds;
}
