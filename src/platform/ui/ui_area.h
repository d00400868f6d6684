#pragma once

#include "platform/scene/scene.h"

class Panel;

// One side of an area that is tied to another object: a fraction across the target's own area (0 left or bottom,
// 1 right or top) plus units.
struct Anchor {
    Ref<SceneObject> target;
    float relative = 0;
    int absolute = 0;
};
RECORD(Anchor, target, relative, absolute)

#define PIVOT_LIST(X) \
    X(TopLeft, 0)     \
    X(Top, 1) X(TopRight, 2) X(Left, 3) X(Center, 4) X(Right, 5) X(BottomLeft, 6) X(Bottom, 7) X(BottomRight, 8)
ENUM(Pivot, PIVOT_LIST)
// Where the pivot lies across the area: (0, 0) lower left, (1, 1) upper right.
glm::vec2 PivotOffset(Pivot pivot);

#define ANCHOR_UPDATE_LIST(X) X(OnEnable, 0) X(EveryFrame, 1) X(OnStart, 2)

// What panels and widgets have in common: a rectangle, an alpha that also counts for all below, and anchors.
class UiArea : public Component {
    COMPONENT(UiArea)
public:
    ENUM_IN_CLASS(AnchorUpdate, ANCHOR_UPDATE_LIST)

    virtual float Alpha() const = 0;
    virtual void SetAlpha(float alpha) = 0;
    float FinalAlpha() const;  // with every area above

    // The rectangle in its object's own space.
    virtual Rect LocalRect() const = 0;
    // Lower left, upper left, upper right, lower right.
    std::array<glm::vec3, 4> WorldCorners() const;
    // The smallest upright rectangle around it in another object's space.
    Rect RectIn(const SceneObject& space) const;

    // The panel that draws it; for a panel the one around it, if any.
    Panel* GetPanel() const;
    UiArea* ParentArea() const;

    void SetAnchors(const Anchor& left, const Anchor& bottom, const Anchor& right, const Anchor& top);
    bool IsAnchored() const;
    // Ties all sides to the target's own, so many units further right and up. None: unties them.
    void SetAnchor(Ref<SceneObject> target, int left = 0, int bottom = 0, int right = 0, int top = 0);
    void UpdateAnchors();  // at once

    void OnEnable() override;
    void OnStart() override;

protected:
    // Takes the rectangle that its anchors ask for, in its parent's space.
    virtual void SetRectInParent(const Rect& rect) = 0;

    // What lies above an area may have changed.
    static void MarkTreeChanged() { ++s_areaVersion; }

private:
    friend class Panel;
    void FindAbove() const;
    void ListAnchors();
    void UpdateAnchorsInPass(uint32_t pass);
    static void UpdateAllAnchors();
    static UiArea* AreaOf(const SceneObject& target);
    static uint32_t TreeVersion() { return SceneObject::TreeVersion() + s_areaVersion; }
    static inline uint32_t s_areaVersion = 0;

    Anchor m_leftAnchor, m_rightAnchor, m_bottomAnchor, m_topAnchor;
    AnchorUpdate m_anchorUpdate = AnchorUpdate::EveryFrame;
    bool m_isAnchorListed = false;
    uint32_t m_anchorPass = 0;

    // What lies above, as long as nothing in the tree has changed its place.
    mutable uint32_t m_treeVersion = 0;
    mutable Ref<Panel> m_panel;
    mutable Ref<UiArea> m_parentArea;
};
