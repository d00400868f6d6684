/*
 * Shows a value between 0 and 1 as a part of a foreground widget and lets fingers and keys change
 * it. Input to a Slider becomes a value in ValueUnderFinger or OnKey and goes through Set, which
 * redraws and runs the handlers. ScrollBar reuses this path, but draws a part of length m_size and
 * converts between its start and the value. While handlers run, s_currentBar names the bar they
 * belong to.
 */
#include "platform/ui/progress_bar.h"

#include "platform/render/camera.h"
#include "platform/ui/event_trigger.h"
#include "platform/ui/sprite.h"
#include "platform/ui/ui_input.h"

REFLECT(ProgressBar, Component, FIELDS(m_foreground, m_background, m_thumb, m_direction, m_value, m_steps, m_onChange),
        METHODS(Set))
REFLECT(Slider, ProgressBar, FIELDS(m_onRelease), METHODS(OnPress, OnDrag, OnKey))
REFLECT(ScrollBar, Slider, FIELDS(m_size), METHODS(OnPress))

static Ref<ProgressBar> s_currentBar;

Ref<ProgressBar> ProgressBar::Current() {
    return s_currentBar;
}

float ProgressBar::Value() const {
    if (m_steps < 2) return m_value;
    // Five steps allow 0, 0.25, 0.5, 0.75 and 1: a raw 0.3 becomes 1.2, rounds to 1 and gives
    // 0.25.
    return std::round(m_value * float(m_steps - 1)) / float(m_steps - 1);
}

void ProgressBar::Set(float value, bool isTold) {
    float before = Value();
    m_value = std::isfinite(value) ? std::clamp(value, 0.f, 1.f) : 0;
    // The rounded values are compared, so a drag within one step stores the raw value but neither
    // redraws nor tells anyone. Infinite values and NaN count as 0.
    if (Value() == before) return;
    Show();
    if (!isTold || m_onChange.IsEmpty()) return;
    CurrentScope scope(s_currentBar, this);
    m_onChange.Run();
}

float ProgressBar::Alpha() const {
    return m_foreground ? m_foreground->Alpha() : m_background ? m_background->Alpha() : 1;
}

void ProgressBar::SetAlpha(float alpha) {
    if (m_foreground) m_foreground->SetAlpha(alpha);
    if (m_background) m_background->SetAlpha(alpha);
}

void ProgressBar::Show() {
    ShowPart(0, Value());
}

void ProgressBar::ShowPart(float from, float to) {
    Widget* foreground = m_foreground.Get();
    if (!foreground) return;
    auto* picture = dynamic_cast<PictureWidget*>(foreground);
    float end = to;
    // A fill amount can only express a part that begins at 0; others go through the drawn part.
    if (picture && picture->GetType() == PictureWidget::Type::Filled && from == 0) {
        picture->SetFillAmount(to);
    } else {
        // Reversed, the part from 0 to 0.3 becomes 0.7 to 1. The thumb uses the `end` saved before
        // this swap and mirrors it itself, here to 0.7.
        if (IsReversed()) std::tie(from, to) = std::pair(1 - to, 1 - from);
        foreground->SetDrawnPart(IsUpright() ? glm::vec4(0, from, 1, to) : glm::vec4(from, 0, to, 1));
    }
    SceneObject* thumb = m_thumb.Get();
    if (!thumb) return;
    Rect rect = foreground->LocalRect();
    float place = IsReversed() ? 1 - end : end;
    glm::vec3 point(rect.x + rect.width * (IsUpright() ? 0.5f : place),
                    rect.y + rect.height * (IsUpright() ? place : 0.5f), 0);
    thumb->SetPosition(foreground->Object().ToWorld(point));
}

void Slider::OnStart() {
    ProgressBar::OnStart();
    if (m_foreground) Listen(&m_foreground->Object());
    if (m_background) Listen(&m_background->Object());
    Listen(m_thumb.Get());
}

void Slider::Listen(Ref<SceneObject> object) {
    if (!object || object == &Object()) return;
    EventListener& listener = EventListener::On(*object);
    // Removing first keeps a repeated call from adding the handlers twice.
    listener.Press.Remove(this);
    listener.Drag.Remove(this);
    listener.Press.Add(this,
                       [this](SceneObject*, bool isPressed) { UiInput::Tell(&Object(), "OnPress", {isPressed}); });
    listener.Drag.Add(this, [this](SceneObject*, glm::vec2 delta) { OnDrag(delta); });
}

float Slider::ValueUnderFinger() const {
    const Widget* bar = m_foreground ? m_foreground.Get() : m_background.Get();
    const Camera* camera = UiInput::CurrentCamera();
    if (!bar || !camera) return m_value;
    Ray ray = camera->ScreenRay(UiInput::LastPosition());
    const SceneObject& object = bar->Object();
    // Where the finger's line meets the bar's plane.
    glm::vec3 from = object.ToLocal(ray.origin), along = object.ToLocal(ray.origin + ray.direction) - from;
    // In the bar's space its plane is z = 0: with from.z = -10 and along.z = 2 the point is from +
    // 5 * along. A line parallel to the plane would divide by zero, so its origin is used.
    glm::vec3 point = std::abs(along.z) > 1e-9f ? from - along * (from.z / along.z) : from;
    Rect rect = bar->LocalRect();
    float length = IsUpright() ? rect.height : rect.width;
    float place = length > 0 ? (IsUpright() ? point.y - rect.y : point.x - rect.x) / length : 0;
    // The result may lie outside 0 to 1; Set clamps it.
    return IsReversed() ? 1 - place : place;
}

void Slider::Follow() {
    Set(ValueUnderFinger());
}

void Slider::OnPress(bool isPressed) {
    if (!IsEnabled()) return;
    if (isPressed) {
        Follow();
        return;
    }
    CurrentScope<ProgressBar> scope(s_currentBar, this);
    m_onRelease.Run();
}

void Slider::OnDrag(glm::vec2) {
    if (IsEnabled()) Follow();
}

void Slider::OnKey(Key key) {
    if (!IsEnabled()) return;
    float step = m_steps > 1 ? 1 / float(m_steps - 1) : 0.125f;
    // Steps start from the rounded value. In a reversed bar the signs swap, so that the thumb
    // still moves the way the key points.
    if (key == (IsUpright() ? Key::Down : Key::Left)) Set(Value() + (IsReversed() ? step : -step));
    if (key == (IsUpright() ? Key::Up : Key::Right)) Set(Value() + (IsReversed() ? -step : step));
}

void ScrollBar::SetSize(float size) {
    size = std::clamp(size, 0.f, 1.f);
    if (size == m_size) return;
    m_size = size;
    Show();
}

void ScrollBar::Show() {
    // With size 0.2 and value 0.5 the part runs from 0.4 to 0.6.
    float start = Value() * (1 - m_size);
    ShowPart(start, start + m_size);
}

void ScrollBar::OnPress(bool isPressed) {
    if (isPressed) {
        // The visible part stays under the finger that takes it; a tap beside it brings its middle there.
        float start = Value() * (1 - m_size);
        // In that example a finger at 0.45 gives a grip of 0.05; one at 0.9 lies outside the part
        // and gets half the size, 0.1. The grip must be set before Slider::OnPress, because Follow
        // subtracts it.
        m_grip = ValueUnderFinger() - start;
        if (m_grip < 0 || m_grip > m_size) m_grip = m_size / 2;
    }
    Slider::OnPress(isPressed);
}

void ScrollBar::Follow() {
    // Inverts the formula in Show: a finger at 0.65 with grip 0.05 and size 0.2 gives 0.6 / 0.8 =
    // 0.75. At size 1 there is no room to move and the divisor would be 0.
    if (m_size < 1) Set((ValueUnderFinger() - m_grip) / (1 - m_size));
}
