#pragma once

#include "platform/scene/callbacks.h"
#include "platform/ui/ui_area.h"

class Panel;
class ProgressBar;
class ScrollView;
class WrapContent;
struct UiTouch;

#define SCROLL_MOVEMENT_LIST(X) X(Horizontal, 0) X(Vertical, 1) X(Unrestricted, 2)
#define SCROLL_EFFECT_LIST(X) X(None, 0) X(Momentum, 1) X(MomentumAndSpring, 2)
#define SCROLL_BARS_LIST(X) X(Always, 0) X(OnlyIfNeeded, 1) X(WhenDragging, 2)

// Lets fingers move what lies in the clipped panel on its object. Whatever is touched there needs a DragScrollView.
// The panel moves one way and its region the other; units are the panel's.
class ScrollView : public Component {
    COMPONENT(ScrollView)
public:
    ENUM_IN_CLASS(Movement, SCROLL_MOVEMENT_LIST)
    // After the finger has gone the content glides on, and beyond its end it springs back.
    ENUM_IN_CLASS(DragEffect, SCROLL_EFFECT_LIST)
    ENUM_IN_CLASS(ShowBars, SCROLL_BARS_LIST)

    Movement GetMovement() const { return m_movement; }
    bool MovesAlong(int axis) const { return m_movement == Movement::Unrestricted || int(m_movement) == axis; }
    void SetDragEffect(DragEffect effect) { m_dragEffect = effect; }
    void SetStaysIfFits(bool stays) { m_staysIfFits = stays; }
    // How far it glides; 35 is as fast as the finger.
    void SetMomentumAmount(float amount) { m_momentumAmount = amount; }
    void SetScrollBars(Ref<ProgressBar> horizontal, Ref<ProgressBar> vertical);

    CallbackList& DragStartedHandlers() { return m_onDragStarted; }
    CallbackList& DragFinishedHandlers() { return m_onDragFinished; }
    CallbackList& StoppedHandlers() { return m_onStopped; }  // neither finger nor momentum moves it any more

    Ref<Panel> GetPanel() const;
    bool IsDragging() const { return m_isDragging; }
    bool IsSpringing() const;
    glm::vec2 Momentum() const { return m_velocity; }  // units a second
    void SetMomentum(glm::vec2 velocity) { m_velocity = velocity; }
    bool Fits() const;  // nothing to scroll to

    // The area of its content in the panel's space; nothing for a list without ends.
    const std::optional<Rect>& Bounds() const;
    void InvalidateBounds() { m_hasBounds = false; }  // something was added or moved

    void ResetPosition();                 // shows the content's beginning: the corner that the pivot says
    void UpdatePosition();                // after the content has changed: keeps its place, if that still exists
    void SetDragAmount(glm::vec2 place);  // 0 the left and upper end, 1 the right and lower one
    void MoveRelative(glm::vec2 by);
    // Brings it back when it shows more than its content; false when there was no need to.
    bool RestrictWithinBounds(bool isImmediate);
    void DisableSpring();
    void UpdateScrollBars();

    // From what is touched.
    void Press(bool isPressed);
    void Drag();
    void Scroll(float steps);

    void OnCreate() override;
    void OnFrame() override;
    void OnDisable() override;

private:
    friend class WrapContent;
    glm::vec2 Excess() const;  // how far to move so that the content fills the region
    void FollowFinger();
    void Release();
    void Glide();
    void FadeBars();
    void ShowBar(ProgressBar* bar, int axis);
    void FollowBars();

    Movement m_movement = Movement::Vertical;
    DragEffect m_dragEffect = DragEffect::MomentumAndSpring;
    bool m_isRestricted = true;  // to where content fills the region
    bool m_staysIfFits = false;
    float m_momentumAmount = 35;
    float m_dragPower = 1;        // how far it follows the finger; 1 is with it
    float m_wheelFactor = 0.25f;  // the part of the region that one step of the wheel moves
    Pivot m_contentPivot = Pivot::TopLeft;
    Ref<ProgressBar> m_horizontalBar, m_verticalBar;
    ShowBars m_showBars = ShowBars::OnlyIfNeeded;
    CallbackList m_onDragStarted, m_onDragFinished, m_onStopped;

    Ref<WrapContent> m_wrap;
    mutable std::optional<Rect> m_bounds;
    mutable bool m_hasBounds = false;
    std::shared_ptr<UiTouch> m_touch;
    bool m_isDragging = false;
    bool m_isSettingBars = false;
    glm::vec2 m_lastFinger{0};  // pixels
    glm::vec2 m_velocity{0};
    struct Step {
        double time;
        glm::vec2 way;
    };
    std::deque<Step> m_steps;  // the finger's last ones
    float m_barAlpha = 1;
};

// Passes touches of its object on to the scroll view around it.
class DragScrollView : public Component {
    COMPONENT(DragScrollView)
public:
    void OnPress(bool isPressed);
    void OnDrag(glm::vec2 delta);
    void OnScroll(float steps);

private:
    ScrollView* View();
    Ref<ScrollView> m_scrollView;  // none: the nearest one above
};
