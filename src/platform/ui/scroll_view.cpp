/*
 * Scrolls the content of a panel by finger, wheel, bars or spring, while the clip region stays
 * where it is on the screen. A DragScrollView hands input to Press, Drag and Scroll, and OnFrame
 * then follows the finger or lets the remaining speed glide out. Excess measures how far the
 * content is out of place, and RestrictWithinBounds corrects that at once or through a
 * SpringPanel. The content's bounds are cached in the panel's own space: scrolling leaves them
 * valid, but a change of the content needs InvalidateBounds or UpdatePosition.
 */
#include "platform/ui/scroll_view.h"

#include "platform/render/camera.h"
#include "platform/scene/time.h"
#include "platform/ui/panel.h"
#include "platform/ui/progress_bar.h"
#include "platform/ui/spring.h"
#include "platform/ui/ui_input.h"
#include "platform/ui/ui_tools.h"
#include "platform/ui/wrap_content.h"

REFLECT(ScrollView, Component,
        FIELDS(m_movement, m_dragEffect, m_isRestricted, m_staysIfFits, m_momentumAmount, m_dragPower, m_wheelFactor,
               m_contentPivot, m_horizontalBar, m_verticalBar, m_showBars, m_onDragStarted, m_onDragFinished,
               m_onStopped),
        METHODS(ResetPosition, UpdatePosition))
REFLECT(DragScrollView, Component, FIELDS(m_scrollView), METHODS(OnPress, OnDrag, OnScroll))

// A glide loses two thirds of its speed in a third of a second, beyond the content's end in a twentieth.
constexpr float SCROLL_FRICTION = 3, SCROLL_END_FRICTION = 20, SCROLL_SPRING = 13;

Ref<Panel> ScrollView::GetPanel() const {
    return Object().Get<Panel>();
}

void ScrollView::SetScrollBars(Ref<ProgressBar> horizontal, Ref<ProgressBar> vertical) {
    m_horizontalBar = horizontal;
    m_verticalBar = vertical;
    for (Ref<ProgressBar> bar : {horizontal, vertical})
        if (bar) bar->ChangeHandlers().Add(this, [this] { FollowBars(); });
    UpdateScrollBars();
}

void ScrollView::OnCreate() {
    // A bar that begins unseen appears only when it is needed.
    if (Ref<ProgressBar> bar = m_verticalBar ? m_verticalBar : m_horizontalBar) m_barAlpha = bar->Alpha();
    // The bars may have been set as fields, so their handlers are added here.
    SetScrollBars(m_horizontalBar.Get(), m_verticalBar.Get());
}

const std::optional<Rect>& ScrollView::Bounds() const {
    // The exchange returns the old flag: when it was set the stored bounds still hold, otherwise
    // they are worked out once below.
    if (std::exchange(m_hasBounds, true)) return m_bounds;
    if (m_wrap) {
        m_bounds = m_wrap->Extent(Object());
    } else {
        m_bounds = UiTools::Bounds(Object(), Object());
        // Without content the area is an empty rectangle, since no value at all means a list
        // without ends.
        if (!m_bounds) m_bounds = Rect();
    }
    return m_bounds;
}

// The panel's own constraint serves content larger than the region; the loop replaces it for
// smaller content and clears it across the movement. The clip holds the centre in x and y and the
// size in z and w.
glm::vec2 ScrollView::Excess() const {
    Ref<Panel> panel = GetPanel();
    const std::optional<Rect>& bounds = Bounds();
    if (!panel || !bounds) return {0, 0};
    glm::vec2 low(bounds->x, bounds->y), high = low + glm::vec2(bounds->width, bounds->height);
    glm::vec2 excess = panel->ConstrainOffset(low, high), view = panel->ViewSize();
    glm::vec2 margin = panel->IsClipping() ? panel->ClipSoftness() : glm::vec2(0);
    glm::vec2 pivot = PivotOffset(m_contentPivot);
    glm::vec4 clip = panel->FinalClip();
    for (int axis = 0; axis < 2; ++axis) {
        if (!MovesAlong(axis)) {
            excess[axis] = 0;
        } else if (high[axis] - low[axis] <= view[axis] - 2 * margin[axis]) {
            // What is smaller than the region has one place: at its beginning.
            float start = clip[axis] - view[axis] / 2 + margin[axis], end = clip[axis] + view[axis] / 2 - margin[axis];
            // The pivot chooses between aligning the low and the high edges. With a region from
            // -200 to 200, content from 50 to 150 and a pivot of 1, it moves by 200 - 150 = 50, up
            // to the upper edge.
            excess[axis] = glm::mix(start - low[axis], end - high[axis], pivot[axis]);
        }
    }
    return excess;
}

// An axis that it does not move along counts as fitting, and half a unit too much is forgiven. A
// list without ends never fits.
bool ScrollView::Fits() const {
    Ref<Panel> panel = GetPanel();
    const std::optional<Rect>& bounds = Bounds();
    if (!panel || !bounds) return false;
    glm::vec2 view = panel->ViewSize() - (panel->IsClipping() ? 2.f * panel->ClipSoftness() : glm::vec2(0));
    return (!MovesAlong(0) || bounds->width <= view.x + 0.5f) && (!MovesAlong(1) || bounds->height <= view.y + 0.5f);
}

void ScrollView::MoveRelative(glm::vec2 by) {
    if (by == glm::vec2(0)) return;
    Object().SetLocalPosition(Object().LocalPosition() + glm::vec3(by, 0));
    // The offset goes the opposite way by the same amount, or the visible region would travel
    // along with the content.
    if (Ref<Panel> panel = GetPanel()) panel->SetClipOffset(panel->ClipOffset() - by);
    UpdateScrollBars();
}

// Less than a tenth of a unit counts as in place. Otherwise the speed is dropped first, so that no
// glide works against the correction. It relies on the cached bounds.
bool ScrollView::RestrictWithinBounds(bool isImmediate) {
    glm::vec2 excess = Excess();
    if (glm::length(excess) < 0.1f) return false;
    m_velocity = {0, 0};
    if (isImmediate || m_dragEffect != DragEffect::MomentumAndSpring)
        MoveRelative(excess);
    else
        SpringPanel::Begin(Object(), glm::round(Object().LocalPosition() + glm::vec3(excess, 0)), SCROLL_SPRING);
    return true;
}

bool ScrollView::IsSpringing() const {
    Ref<SpringPanel> spring = Object().Get<SpringPanel>();
    return spring && spring->IsEnabled();
}

void ScrollView::DisableSpring() {
    if (Ref<SpringPanel> spring = Object().Get<SpringPanel>()) spring->SetEnabled(false);
}

void ScrollView::ResetPosition() {
    glm::vec2 pivot = PivotOffset(m_contentPivot);
    // The pivot counts upwards and the drag amount downwards, hence the 1 - y.
    SetDragAmount({pivot.x, 1 - pivot.y});
}

// Works from the bounds and the region, not from the present place, so a glide or spring under way
// is ended first.
void ScrollView::SetDragAmount(glm::vec2 place) {
    Ref<Panel> panel = GetPanel();
    if (!panel) return;
    DisableSpring();
    m_velocity = {0, 0};
    InvalidateBounds();
    const std::optional<Rect>& bounds = Bounds();
    if (!bounds) return;
    place.y = 1 - place.y;
    glm::vec4 clip = panel->FinalClip();
    glm::vec2 margin = panel->IsClipping() ? panel->ClipSoftness() : glm::vec2(0);
    glm::vec2 low(bounds->x, bounds->y), high = low + glm::vec2(bounds->width, bounds->height), by(0);
    // For content from -800 to 200 in a region from -200 to 200, the edges ask for moves of 600
    // and 0. A place of 0.25 from the top has become 0.75, which gives 150: a quarter of the
    // hidden 600.
    for (int axis = 0; axis < 2; ++axis) {
        if (!MovesAlong(axis)) continue;
        float start = clip[axis] - clip[axis + 2] / 2 + margin[axis],
              end = clip[axis] + clip[axis + 2] / 2 - margin[axis];
        by[axis] = glm::mix(start - low[axis], end - high[axis], place[axis]);
    }
    MoveRelative(by);
    if (m_isRestricted) MoveRelative(Excess());
    // MoveRelative returns early when there is nothing to move, but the bars may still need the
    // new bounds.
    UpdateScrollBars();
}

void ScrollView::UpdatePosition() {
    InvalidateBounds();
    // A finger may be holding the content beyond its end, so it is not pulled back during a drag.
    if (m_isRestricted && !m_isDragging) RestrictWithinBounds(true);
    UpdateScrollBars();
}

void ScrollView::UpdateScrollBars() {
    if (!m_horizontalBar && !m_verticalBar) return;
    // While this is set FollowBars ignores the bars, which would otherwise scroll the view in
    // return.
    m_isSettingBars = true;
    ShowBar(m_horizontalBar.Get(), 0);
    ShowBar(m_verticalBar.Get(), 1);
    m_isSettingBars = false;
}

// The value is the part of the hidden length that lies before the region, counted from the top for
// the vertical bar. With content from -800 to 200 and a region from -350 to 50, 150 of 600 are
// above, so the value is 0.25 and the size 400 / 1000 = 0.4. Up to half a unit hidden counts as
// none, which also avoids dividing by 0.
void ScrollView::ShowBar(ProgressBar* bar, int axis) {
    Ref<Panel> panel = GetPanel();
    const std::optional<Rect>& bounds = Bounds();
    if (!bar || !panel || !bounds) return;
    glm::vec4 clip = panel->FinalClip();
    float margin = panel->IsClipping() ? panel->ClipSoftness()[axis] : 0, view = clip[axis + 2] - 2 * margin;
    float low = axis ? bounds->y : bounds->x, length = axis ? bounds->height : bounds->width;
    float viewLow = clip[axis] - view / 2;
    float before = axis ? low + length - viewLow - view : viewLow - low, hidden = length - view;
    if (auto* scrollBar = dynamic_cast<ScrollBar*>(bar)) scrollBar->SetSize(hidden > 0.5f ? view / length : 1);
    bar->Set(hidden > 0.5f ? before / hidden : 0, false);
}

void ScrollView::FollowBars() {
    if (m_isSettingBars) return;
    glm::vec2 place(m_horizontalBar ? m_horizontalBar->Value() : 0, m_verticalBar ? m_verticalBar->Value() : 0);
    SetDragAmount(place);
}

// One touch owns the view until it is released; further fingers are ignored, and so is the release
// of a touch that it does not hold.
void ScrollView::Press(bool isPressed) {
    const std::shared_ptr<UiTouch>& touch = UiInput::CurrentTouch();
    if (!isPressed) {
        if (m_touch && m_touch == touch) Release();
        return;
    }
    if (!IsEnabled() || m_touch || !touch) return;
    m_touch = touch;
    // A tap that stops a glide does nothing else.
    if (glm::length(m_velocity) > 50) touch->mayClick = false;
    m_velocity = {0, 0};
    m_steps.clear();
    DisableSpring();
    InvalidateBounds();
}

void ScrollView::Drag() {
    if (!m_touch || m_touch != UiInput::CurrentTouch() || !IsEnabled()) return;
    if (!m_isDragging) {
        if (m_staysIfFits && Fits()) return;
        m_touch->mayClick = false;
        m_isDragging = true;
        // The first step starts at the touch's drag start, so the way made since then is caught
        // up.
        m_lastFinger = m_touch->dragStart;
        m_onDragStarted.Run();
    }
    FollowFinger();
}

// Drag and OnFrame may both call this in one frame; the second call finds the finger where it was
// and does nothing. Both points are converted in the parent's space, because the panel's own moves
// with the content.
void ScrollView::FollowFinger() {
    if (m_touch->position == m_lastFinger) return;
    const SceneObject& space = *Object().Parent();  // in which the panel moves
    glm::vec2 way = UiTools::FromScreen(m_touch->position, space) - UiTools::FromScreen(m_lastFinger, space);
    way *= m_dragPower;
    m_lastFinger = m_touch->position;
    glm::vec2 excess = m_isRestricted ? Excess() : glm::vec2(0);
    for (int axis = 0; axis < 2; ++axis) {
        if (!MovesAlong(axis)) way[axis] = 0;
        // Beyond the end it follows reluctantly.
        if (excess[axis] * way[axis] < 0) way[axis] /= 2;
    }
    MoveRelative(way);
    if (m_isRestricted && m_dragEffect != DragEffect::MomentumAndSpring) MoveRelative(Excess());
    // A step carries the time at which it began, so that Release divides by the whole duration,
    // the oldest step's included.
    m_steps.push_back({Time::RealSinceStart() - double(Time::UnscaledDelta()), way});
    if (m_steps.size() > 16) m_steps.pop_front();
}

// Takes in the finger's last movement while the touch is still held, then turns the recent steps
// into a speed.
void ScrollView::Release() {
    if (m_isDragging) FollowFinger();
    m_touch = nullptr;
    bool wasDragging = std::exchange(m_isDragging, false);
    if (wasDragging && m_dragEffect != DragEffect::None) {
        // A finger that rested before it left throws nothing.
        double now = Time::RealSinceStart();
        while (!m_steps.empty() && m_steps.front().time < now - 0.1) m_steps.pop_front();
        glm::vec2 way(0);
        for (const Step& step : m_steps) way += step.way;
        // A way of 60 units in the last 0.1 seconds gives 600 units a second, which a momentum
        // amount of 35 leaves as it is.
        if (!m_steps.empty()) m_velocity = way / std::max(float(now - m_steps.front().time), 0.01f);
        m_velocity *= m_momentumAmount / 35;
    }
    // Beyond the end this clears the speed just computed, so the stopped handlers run below and
    // not after a glide.
    if (m_isRestricted) RestrictWithinBounds(false);
    if (wasDragging) m_onDragFinished.Run();
    if (wasDragging && m_velocity == glm::vec2(0)) m_onStopped.Run();
}

void ScrollView::Scroll(float steps) {
    Ref<Panel> panel = GetPanel();
    if (!IsEnabled() || !panel || (m_staysIfFits && Fits())) return;
    DisableSpring();
    InvalidateBounds();
    // The wheel moves one axis only, the vertical one where both are allowed.
    int axis = MovesAlong(1) ? 1 : 0;
    // As fast as it takes to glide that far.
    m_velocity[axis] += (axis ? -steps : steps) * m_wheelFactor * panel->ViewSize()[axis] * SCROLL_FRICTION;
}

void ScrollView::FadeBars() {
    if (m_showBars == ShowBars::Always || (!m_horizontalBar && !m_verticalBar)) return;
    bool isNeeded = m_showBars == ShowBars::WhenDragging ? m_isDragging || m_velocity != glm::vec2(0) : !Fits();
    // Unseen to full takes a sixth of a second, and back a third.
    float alpha = std::clamp(m_barAlpha + Time::UnscaledDelta() * (isNeeded ? 6.f : -3.f), 0.f, 1.f);
    if (alpha == m_barAlpha) return;
    m_barAlpha = alpha;
    if (m_horizontalBar) m_horizontalBar->SetAlpha(alpha);
    if (m_verticalBar) m_verticalBar->SetAlpha(alpha);
}

// Uses the exact integral of a speed that decays exponentially, so the distance does not depend on
// the frame rate: 300 units a second move 4.9 in a sixtieth.
void ScrollView::Glide() {
    float seconds = Time::UnscaledDelta();
    bool isBeyond = m_isRestricted && glm::length(Excess()) > 0.1f;
    float friction = isBeyond ? SCROLL_END_FRICTION : SCROLL_FRICTION, left = std::exp(-friction * seconds);
    MoveRelative(m_velocity * ((1 - left) / friction));
    m_velocity *= left;
    if (m_isRestricted && m_dragEffect != DragEffect::MomentumAndSpring) RestrictWithinBounds(true);
    // Beyond the end it gives up at a higher speed, so that the spring takes over sooner.
    if (glm::length(m_velocity) > (isBeyond ? 100.f : 10.f)) return;
    m_velocity = {0, 0};
    if (m_isRestricted) RestrictWithinBounds(false);
    // The speed is already 0 here, so a handler may set a new one and it will last.
    m_onStopped.Run();
}

void ScrollView::OnFrame() {
    FadeBars();
    if (m_touch) {
        // What was touched may have been put away meanwhile and hears nothing more of the finger.
        if (m_isDragging) FollowFinger();
        // The touch itself is asked, because the release may not arrive as an event.
        if (!m_touch->isDown) Release();
    } else if (m_velocity != glm::vec2(0)) {
        Glide();
    }
}

// Lets go of the touch without Release, so neither the finished nor the stopped handlers run.
void ScrollView::OnDisable() {
    m_touch = nullptr;
    m_isDragging = false;
    m_velocity = {0, 0};
    if (m_showBars == ShowBars::Always) return;
    // Nobody fades them while it is off, as it is for a list that has become short.
    m_barAlpha = 0;
    for (const Ref<ProgressBar>& bar : {m_horizontalBar, m_verticalBar})
        if (bar) bar->SetAlpha(0);
}

ScrollView* DragScrollView::View() {
    if (!m_scrollView) m_scrollView = Object().GetInParents<ScrollView>();
    return m_scrollView.Get();
}

void DragScrollView::OnPress(bool isPressed) {
    // Only a press is refused while disabled; a release passes, so that the view can let go of a
    // touch it took before.
    if (isPressed && !IsEnabled()) return;
    if (ScrollView* view = View()) view->Press(isPressed);
}

void DragScrollView::OnDrag(glm::vec2) {
    if (!IsEnabled()) return;
    if (ScrollView* view = View()) view->Drag();
}

void DragScrollView::OnScroll(float steps) {
    if (!IsEnabled()) return;
    if (ScrollView* view = View()) view->Scroll(steps);
}
