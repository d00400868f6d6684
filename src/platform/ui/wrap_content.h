#pragma once

#include "platform/ui/handlers.h"

class Panel;
class ScrollView;

// Shows a list of any length with a few row objects, its children: those that leave the panel on one side come back on
// the other. A row's real index is its place in the whole list: 0, -1, -2 and so on downward, or 0, 1, 2 and so on to
// the right; its wrap index is its place among the rows.
class WrapContent : public Component {
    COMPONENT(WrapContent)
public:
    // Tells what a row shows from now on: the row, its wrap index, its real index.
    Handlers<SceneObject&, int, int>& ItemHandlers() { return m_onItem; }

    int ItemSize() const { return m_itemSize; }
    // Real indexes outside are never shown; equal ones set no limit.
    int MinIndex() const { return m_minIndex; }
    void SetRange(int minIndex, int maxIndex);
    const std::vector<Ref<SceneObject>>& Rows() const { return m_children; }

    void DataUpdate();  // has every row filled again where it is
    // The area of all rows in the panel's space, also of those that aren't shown now; nothing without limits.
    std::optional<Rect> Extent(const SceneObject& panel) const;

    void OnStart() override;
    void OnLateFrame() override;

    // The steps that lists build on and may replace.
    virtual void Move(Panel& panel);  // the panel shows another part
    virtual void SortByScrollPosition();
    virtual void SortByName();
    virtual void ResetChildPositions();  // from the first place on, in the present order
    virtual void Wrap();
    virtual void UpdateItem(SceneObject& row, int wrapIndex);

protected:
    int RealIndex(const SceneObject& row) const;

    int m_itemSize = 100;
    int m_minIndex = 0, m_maxIndex = 0;
    bool m_hidesInactive = false;  // inactive children are no rows
    Handlers<SceneObject&, int, int> m_onItem;
    Ref<ScrollView> m_scroll;
    std::vector<Ref<SceneObject>> m_children;

private:
    int Axis() const;
    void CollectRows();
    Panel* FindPanel();

    Ref<Panel> m_panel;
    bool m_isFirstWrap = true;
    std::optional<glm::vec2> m_center;  // of what the panel shows
};
