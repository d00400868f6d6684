#pragma once

#include "platform/scene/callbacks.h"
#include "platform/ui/ui_area.h"

#define ARRANGEMENT_LIST(X) X(Horizontal, 0) X(Vertical, 1) X(CellSnap, 2)
#define LAYOUT_SORTING_LIST(X) X(None, 0) X(Alphabetic, 1) X(Horizontal, 2) X(Vertical, 3)
ENUM(LayoutSorting, LAYOUT_SORTING_LIST)

// What layouts of children have in common.
class UiLayout : public Component {
    COMPONENT(UiLayout)
public:
    void Reposition();                                      // at once
    void SetRepositionNow(bool isDue) { m_isDue = isDue; }  // with the next frame
    void SetSorting(LayoutSorting sorting) { m_sorting = sorting; }

    std::vector<SceneObject*> GetChildList() const;  // those that are laid out, in order
    size_t Count() const { return GetChildList().size(); }

    void OnStart() override;
    void OnFrame() override;

protected:
    virtual void Arrange(std::span<SceneObject* const> children) = 0;

    LayoutSorting m_sorting = LayoutSorting::None;
    Pivot m_pivot = Pivot::TopLeft;
    bool m_hidesInactive = true;  // inactive children take no place
    bool m_keepsWithinPanel = false;
    CallbackList m_onReposition;

private:
    bool m_isDue = false;
};

// Lays its children out in cells of one size. CellSnap only moves each one to the nearest cell.
class Grid : public UiLayout {
    COMPONENT(Grid)
public:
    ENUM_IN_CLASS(Arrangement, ARRANGEMENT_LIST)

    void SetArrangement(Arrangement arrangement) { m_arrangement = arrangement; }
    void SetCellSize(float width, float height) { m_cellWidth = width, m_cellHeight = height; }
    void SetMaxPerLine(int count) { m_maxPerLine = count; }  // 0: all in one line
    void SetAnimates(bool animates) { m_animatesSmoothly = animates; }

    void OnStart() override;

protected:
    void Arrange(std::span<SceneObject* const> children) override;

private:
    Arrangement m_arrangement = Arrangement::Horizontal;
    float m_cellWidth = 200, m_cellHeight = 200;
    int m_maxPerLine = 0;
    bool m_animatesSmoothly = false;
    bool m_hasStarted = false;
};

#define TABLE_DIRECTION_LIST(X) X(Down, 0) X(Up, 1)

// Lays its children out by their own sizes: each column as wide as its widest one, each row as high as its highest.
class Table : public UiLayout {
    COMPONENT(Table)
public:
    ENUM_IN_CLASS(Direction, TABLE_DIRECTION_LIST)

    void SetColumns(int count) { m_columns = count; }  // 0: all in one row
    void SetPadding(glm::vec2 padding) { m_padding = padding; }

    void OnLateFrame() override;  // closes ranks by itself when a child comes, goes, is shown or hidden

protected:
    void Arrange(std::span<SceneObject* const> children) override;

private:
    int m_columns = 0;
    Direction m_direction = Direction::Down;
    Pivot m_cellAlignment = Pivot::TopLeft;  // of a child within its cell
    glm::vec2 m_padding{0, 0};               // around each child
    bool m_usesOwnSizes = false;             // of the children's widgets, without what sticks out of them
    std::vector<Ref<SceneObject>> m_arranged;
};
