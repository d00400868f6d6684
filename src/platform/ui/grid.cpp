/*
 * Places an object's children in rows and columns. Reposition collects and sorts them, lets Grid
 * or Table arrange them, then fits the result into the panel or refreshes its scroll view, and
 * runs the handlers last. Grid has cells of one fixed size and can move children smoothly; Table
 * measures the children, sizes its columns and rows to fit, and arranges again when the list of
 * children changes.
 */
#include "platform/ui/grid.h"

#include <numeric>

#include "platform/ui/panel.h"
#include "platform/ui/scroll_view.h"
#include "platform/ui/spring.h"
#include "platform/ui/ui_input.h"
#include "platform/ui/ui_tools.h"

REFLECT(UiLayout, Component, FIELDS(m_sorting, m_pivot, m_hidesInactive, m_keepsWithinPanel, m_onReposition),
        METHODS(Reposition))
REFLECT(Grid, UiLayout, FIELDS(m_arrangement, m_cellWidth, m_cellHeight, m_maxPerLine, m_animatesSmoothly))
REFLECT(Table, UiLayout, FIELDS(m_columns, m_direction, m_cellAlignment, m_padding, m_usesOwnSizes))

std::vector<SceneObject*> UiLayout::GetChildList() const {
    std::vector<SceneObject*> children;
    for (Ref<SceneObject> child : Object().Children())
        if (!m_hidesInactive || child->IsSelfActive()) children.push_back(child.Get());
    // The sort is stable, so children with equal names or places keep their order among
    // themselves.
    auto sort = [&](auto comesFirst) { std::ranges::stable_sort(children, comesFirst); };
    switch (m_sorting) {
        case LayoutSorting::None:
            break;
        case LayoutSorting::Alphabetic:
            sort([](const SceneObject* a, const SceneObject* b) { return a->Name() < b->Name(); });
            break;
        case LayoutSorting::Horizontal:
            sort(
                [](const SceneObject* a, const SceneObject* b) { return a->LocalPosition().x < b->LocalPosition().x; });
            break;
        case LayoutSorting::Vertical:
            // Compares with "greater", since y grows upwards and the topmost child comes first.
            sort(
                [](const SceneObject* a, const SceneObject* b) { return a->LocalPosition().y > b->LocalPosition().y; });
            break;
    }
    return children;
}

void UiLayout::OnStart() {
    Reposition();
}

void UiLayout::OnFrame() {
    if (std::exchange(m_isDue, false)) Reposition();
}

void UiLayout::Reposition() {
    // A direct call also settles a pending one, so OnFrame doesn't repeat the work.
    m_isDue = false;
    Arrange(GetChildList());
    if (Ref<Panel> panel = Object().GetInParents<Panel>()) {
        auto view = panel->Object().Get<ScrollView>();
        // Content of a scroll view may be larger than the panel, so it isn't pushed back inside.
        if (m_keepsWithinPanel && !view) {
            if (std::optional<Rect> bounds = UiTools::Bounds(Object(), panel->Object())) {
                glm::vec2 low(bounds->x, bounds->y), high = low + glm::vec2(bounds->width, bounds->height);
                glm::vec3 by(panel->ConstrainOffset(low, high), 0);
                // The correction is in the panel's space, so the position is taken there, shifted
                // and turned back into a world position.
                Object().SetPosition(panel->Object().ToWorld(panel->Object().ToLocal(Object().Position()) + by));
            }
        }
        // The children have moved, so the old bounds must go before the scroll bars are worked
        // out.
        if (view) view->InvalidateBounds(), view->UpdateScrollBars();
    }
    m_onReposition.Run();
}

void Grid::OnStart() {
    UiLayout::OnStart();
    // Set after the first layout, so that children take their first places at once and only later
    // changes are animated.
    m_hasStarted = true;
}

void Grid::Arrange(std::span<SceneObject* const> children) {
    // Without a limit all children share one line; at least 1 keeps the division below valid when
    // there are none.
    int perLine = m_maxPerLine > 0 ? m_maxPerLine : std::max(int(children.size()), 1);
    // Rounds up: 7 children at 3 per line make (7 + 2) / 3 = 3 lines.
    int lines = (int(children.size()) + perLine - 1) / perLine, longest = std::min(perLine, int(children.size()));
    bool isHorizontal = m_arrangement != Arrangement::Vertical;
    glm::vec2 cells = isHorizontal ? glm::vec2(longest, lines) : glm::vec2(lines, longest);
    // The pivot is the cell that stays at the origin.
    glm::vec2 pivot = PivotOffset(m_pivot);
    // Three by two cells of 100 by 50 with a pivot of (0.5, 0.5) give a shift of (100, -25): the
    // first cell lies at (-100, 25) and the last at (100, -25).
    glm::vec2 shift(pivot.x * std::max(cells.x - 1, 0.f) * m_cellWidth,
                    0 - (1 - pivot.y) * std::max(cells.y - 1, 0.f) * m_cellHeight);
    for (size_t i = 0; i < children.size(); ++i) {
        SceneObject& child = *children[i];
        glm::vec3 position = child.LocalPosition();
        // Snapping ignores the order and moves each child to the nearest multiple: with a width of
        // 100, 130 becomes 100 and 160 becomes 200. A size of 0 leaves that axis alone.
        if (m_arrangement == Arrangement::CellSnap) {
            if (m_cellWidth > 0) position.x = std::round(position.x / m_cellWidth) * m_cellWidth;
            if (m_cellHeight > 0) position.y = std::round(position.y / m_cellHeight) * m_cellHeight;
        } else {
            int step = int(i) % perLine, line = int(i) / perLine;
            position.x = float(isHorizontal ? step : line) * m_cellWidth - shift.x;
            position.y = 0 - float(isHorizontal ? line : step) * m_cellHeight - shift.y;
        }
        if (m_animatesSmoothly && m_hasStarted && child.IsActive() &&
            glm::distance(position, child.LocalPosition()) > 0.01f) {
            SpringPosition::Begin(child, position, 15);
        } else {
            // A spring still running from an earlier layout would pull the child away again.
            if (auto spring = child.Get<SpringPosition>()) spring->SetEnabled(false);
            child.SetLocalPosition(position);
        }
    }
}

void Table::OnLateFrame() {
    // Notices children that were added, removed, reordered or hidden, but not ones that changed
    // size; those need a call of Reposition.
    if (!std::ranges::equal(m_arranged, GetChildList())) Reposition();
}

void Table::Arrange(std::span<SceneObject* const> children) {
    // Noted even when the list is empty, or OnLateFrame would arrange again on every frame.
    m_arranged.assign(children.begin(), children.end());
    if (children.empty()) return;
    size_t columns = m_columns > 0 ? size_t(m_columns) : children.size(),
           rows = (children.size() + columns - 1) / columns;
    std::vector<Rect> bounds(children.size());
    // Columns that no child reaches get no width, so they don't shift the pivot.
    std::vector<float> widths(std::min(columns, children.size())), heights(rows);
    for (size_t i = 0; i < children.size(); ++i) {
        const SceneObject& child = *children[i];
        glm::vec3 scale = child.LocalScale();
        Ref<Widget> widget = m_usesOwnSizes ? child.Get<Widget>() : nullptr;
        Rect own = widget ? widget->LocalRect() : UiTools::Bounds(child, child, !m_hidesInactive).value_or(Rect());
        // Measured in the child's own space, so its scale is applied to get its size in the table.
        // A child without bounds counts as empty but still gets its padding.
        bounds[i] = {own.x * scale.x, own.y * scale.y, own.width * scale.x, own.height * scale.y};
        widths[i % columns] = std::max(widths[i % columns], bounds[i].width + 2 * m_padding.x);
        heights[i / columns] = std::max(heights[i / columns], bounds[i].height + 2 * m_padding.y);
    }
    float width = std::accumulate(widths.begin(), widths.end(), 0.f);
    float height = std::accumulate(heights.begin(), heights.end(), 0.f);
    glm::vec2 pivot = PivotOffset(m_pivot), alignment = PivotOffset(m_cellAlignment);
    // The upper left corner of the whole, then of each cell.
    float left = -pivot.x * width, top = (1 - pivot.y) * height, x = left, y = top;
    // Going up, y starts at the bottom and each row adds its height before it is placed; going
    // down, the height is taken off after the row. Either way y is the top of the current row.
    if (m_direction == Direction::Up) y = top - height;
    for (size_t i = 0; i < children.size(); ++i) {
        size_t column = i % columns, row = i / columns;
        if (column == 0) {
            x = left;
            if (m_direction == Direction::Up) y += heights[row];
        }
        const Rect& own = bounds[i];
        float spareX = widths[column] - 2 * m_padding.x - own.width,
              spareY = heights[row] - 2 * m_padding.y - own.height;
        glm::vec3 position = children[i]->LocalPosition();
        // Subtracting own.x aligns the visible rectangle, not the origin. In a column of 110 with
        // padding 5, a child 80 wide with own.x of -40 and alignment 0.5 has 20 to spare and lands
        // at x + 5 + 10 + 40 = x + 55, the middle.
        position.x = x + m_padding.x + spareX * alignment.x - own.x;
        position.y = y - m_padding.y - spareY * (1 - alignment.y) - own.height - own.y;
        children[i]->SetLocalPosition(position);
        x += widths[column];
        if (column + 1 == columns && m_direction == Direction::Down) y -= heights[row];
    }
}
