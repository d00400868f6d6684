/*
 * Turns touch messages into a state, a look and a run of handlers. The press, hover and drag
 * methods choose the state; SetState swaps the picture at once and starts a fade of the tint,
 * which OnFrame carries on. What was last put on the widget is remembered, so that a picture or
 * colour set by somebody else is noticed and becomes the normal one. PressEffect moves an object
 * away from its rest value and back with tweens, and its subclasses say which value that is.
 */
#include "platform/ui/button.h"

#include "platform/scene/time.h"
#include "platform/ui/sprite.h"
#include "platform/ui/touch_box.h"
#include "platform/ui/tweens.h"
#include "platform/ui/ui_input.h"

REFLECT(Button, Component,
        FIELDS(m_target, m_hoverColor, m_pressedColor, m_disabledColor, m_fadeDuration, m_normalSprite, m_hoverSprite,
               m_pressedSprite, m_disabledSprite, m_keepsSpriteSize, m_isInteractive, m_onClick),
        METHODS(OnPress, OnHover, OnDragOver, OnDragOut, OnClick))
REFLECT(PressEffect, Component, FIELDS(m_target, m_hover, m_pressed, m_duration), METHODS(OnPress, OnHover))
REFLECT(ButtonScale, PressEffect)
REFLECT(ButtonOffset, PressEffect)

static Ref<Button> s_currentButton;

Ref<Button> Button::Current() {
    return s_currentButton;
}

// Without a target the button's own object is used; either may have no widget, so callers check
// the result.
Ref<Widget> Button::Target() const {
    return (m_target ? *m_target : Object()).Get<Widget>();
}

void Button::OnCreate() {
    // A template may leave the picture to the button.
    Ref<Sprite> sprite = Target().As<Sprite>();
    // Only a sprite that names no picture is filled, so one chosen in the template stays.
    if (sprite && sprite->SpriteName().empty() && !m_normalSprite.empty()) SetNormalSprite(m_normalSprite);
}

void Button::OnStart() {
    // The state begins as Normal whatever the template says, so a button that can't be touched has
    // its state, touch box and look brought into line here, without a fade.
    if (!m_isInteractive) SetInteractive(false, true);
}

const std::string& Button::OwnSprite(State state) const {
    return state == State::Hover      ? m_hoverSprite
           : state == State::Pressed  ? m_pressedSprite
           : state == State::Disabled ? m_disabledSprite
                                      : m_normalSprite;
}

// With normal "a" and pressed "b", "b" is shown while pressed. If other code then puts "c" there,
// it differs from m_shownSprite, becomes the normal picture and stays after the release.
void Button::ShowSprite() {
    Ref<Sprite> sprite = Target().As<Sprite>();
    if (!sprite) return;
    // What somebody else has put there is the normal picture from now on.
    if (m_shownSprite ? sprite->SpriteName() != *m_shownSprite : m_normalSprite.empty())
        m_normalSprite = sprite->SpriteName();
    const std::string& own = OwnSprite(m_state);
    m_shownSprite = own.empty() ? m_normalSprite : own;
    // Leaving here also keeps the widget's size as it is when the picture doesn't change.
    if (sprite->SpriteName() == *m_shownSprite) return;
    sprite->SetSpriteName(*m_shownSprite);
    if (!m_keepsSpriteSize) sprite->MakePixelPerfect();
}

void Button::SetNormalSprite(const std::string& name) {
    m_normalSprite = name;
    Ref<Sprite> sprite = Target().As<Sprite>();
    // While the state shows a picture of its own, the new name is only stored; ShowSprite brings
    // it up when the state changes.
    if (!sprite || (m_state != State::Normal && !OwnSprite(m_state).empty())) return;
    m_shownSprite = name;
    sprite->SetSpriteName(name);
    if (!m_keepsSpriteSize) sprite->MakePixelPerfect();
}

void Button::SetStateSprite(std::string& sprite, const std::string& name) {
    sprite = name;
    // In the normal state no state's picture is visible. Otherwise ShowSprite sorts out whether
    // the changed one is in use, and falls back to the normal picture if it was emptied.
    if (m_state != State::Normal) ShowSprite();
}

void Button::SetColors(const Color& hover, const Color& pressed, const Color& disabled) {
    m_hoverColor = hover;
    m_pressedColor = pressed;
    m_disabledColor = disabled;
    if (m_state != State::Normal) ShowTint(TintOf(m_state));
}

// The normal state has the default Color, which ShowTint also reads as the sign that nothing is
// tinted.
Color Button::TintOf(State state) const {
    return state == State::Hover      ? m_hoverColor
           : state == State::Pressed  ? m_pressedColor
           : state == State::Disabled ? m_disabledColor
                                      : Color();
}

// Each tint is applied to the remembered base colour, not to what the widget shows, or tints would
// pile up: a base of 1 shows 0.8 when pressed and then 0.5 when disabled, not 0.4. Alpha is left
// out of the comparison, so a widget that is being faded doesn't count as recoloured.
void Button::ShowTint(const Color& tint) {
    Ref<Widget> widget = Target();
    if (!widget) return;
    Color now = widget->GetColor();
    // Somebody gave it another colour meanwhile, or nothing was tinted yet.
    if (now.WithAlpha(1) != m_shownColor.WithAlpha(1) || m_tint == Color()) m_baseColor = now;
    m_tint = tint;
    m_shownColor = (m_baseColor * tint).WithAlpha(now.a);
    widget->SetColor(m_shownColor);
}

void Button::SetState(State state, bool isImmediate) {
    // An immediate call goes on even in the same state, since it may have to end a running fade.
    if (state == m_state && !isImmediate) return;
    m_state = state;
    ShowSprite();
    // Starts from the tint reached so far, so a change in the middle of a fade doesn't jump.
    m_fadeFrom = m_tint;
    // A duration of zero or less counts as done, which also keeps OnFrame from dividing by it.
    m_fade = isImmediate || m_fadeDuration <= 0 ? 1.f : 0.f;
    if (m_fade == 1 && m_tint != TintOf(state)) ShowTint(TintOf(state));
}

void Button::OnFrame() {
    if (m_fade >= 1) return;
    m_fade = std::min(m_fade + Time::UnscaledDelta() / m_fadeDuration, 1.f);
    // The goal is read anew on each frame, so colours changed during a fade are followed.
    Color tint = TintOf(m_state);
    if (m_tint != tint) ShowTint(Mix(m_fadeFrom, tint, m_fade));
}

void Button::SetInteractive(bool isInteractive, bool isImmediate) {
    m_isInteractive = isInteractive;
    if (Ref<TouchBox> box = Object().Get<TouchBox>()) box->SetEnabled(isInteractive);
    SetState(isInteractive ? State::Normal : State::Disabled, isImmediate);
}

void Button::OnDisable() {
    // The fade is ended here rather than left to OnFrame. A disabled look stays, and a button at
    // rest isn't touched.
    if (m_state != State::Disabled && (m_state != State::Normal || m_fade < 1)) SetState(State::Normal, true);
}

void Button::OnPress(bool isPressed) {
    if (!m_isInteractive || !IsEnabled()) return;
    // After a release the hover look returns only for a mouse that is still over the button;
    // otherwise it goes back to normal.
    SetState(isPressed                                                                               ? State::Pressed
             : UiInput::Hovered() == &Object() && UiInput::CurrentScheme() == UiInput::Scheme::Mouse ? State::Hover
                                                                                                     : State::Normal);
}

void Button::OnHover(bool isOver) {
    // A pressed button keeps its look until OnPress reports the release or the drag methods see
    // the finger leave.
    if (!m_isInteractive || !IsEnabled() || UiInput::IsPressed(Object())) return;
    SetState(isOver ? State::Hover : State::Normal);
}

// Reacts only to a drag of this very object: sliding off lifts the button, and coming back presses
// it again.
void Button::OnDragOver(Ref<SceneObject> dragged) {
    if (m_isInteractive && IsEnabled() && dragged == &Object()) SetState(State::Pressed);
}

void Button::OnDragOut(Ref<SceneObject> dragged) {
    if (m_isInteractive && IsEnabled() && dragged == &Object()) SetState(State::Normal);
}

void Button::OnClick() {
    if (!m_isInteractive || !IsEnabled()) return;
    CurrentScope scope(s_currentButton, this);
    m_onClick.Run();
}

// The rest value is read only when no effect is on and no tween is running. Otherwise a second
// press at scale 0.97 on the way back to 1 would take 0.97 for the rest, and the object would
// shrink a little more each time.
void PressEffect::Show(glm::vec3 effect) {
    SceneObject& target = m_target ? *m_target : Object();
    Ref<Tween> tween = FindTween(target);
    // Wherever it stands at rest is where it returns to.
    if (!m_isAway && !(tween && tween->IsEnabled())) m_normal = Value(target);
    m_isAway = effect != m_none;
    MoveTo(target, m_normal, effect);
}

void PressEffect::OnPress(bool isPressed) {
    if (IsEnabled()) Show(isPressed ? m_pressed : m_none);
}

void PressEffect::OnHover(bool isOver) {
    // Without a hover effect the message is dropped, or the mouse leaving a pressed object would
    // undo its pressed effect.
    if (IsEnabled() && m_hover != m_none) Show(isOver ? m_hover : m_none);
}

void PressEffect::OnDisable() {
    // A tween that is already on its way back is left to finish.
    if (!std::exchange(m_isAway, false)) return;
    SceneObject& target = m_target ? *m_target : Object();
    // Stopped before the value is set, or it would go on moving the object.
    if (Ref<Tween> tween = FindTween(target)) tween->SetEnabled(false);
    SetValue(target, m_normal);
}

Ref<Tween> ButtonScale::FindTween(SceneObject& target) const {
    return target.Get<TweenScale>();
}

// The effect is a factor, so a rest scale of 2 goes to 1.9 at 0.95, and 1 means no effect.
// FindTween has to look for the kind of tween begun here.
void ButtonScale::MoveTo(SceneObject& target, glm::vec3 normal, glm::vec3 effect) const {
    TweenScale::Begin(target, m_duration, normal * effect).SetMethod(Tween::Method::EaseInOut);
}

Ref<Tween> ButtonOffset::FindTween(SceneObject& target) const {
    return target.Get<TweenPosition>();
}

// The effect is added, so zero means none: from (100, 50) an offset of (2, -2) leads to (102, 48).
void ButtonOffset::MoveTo(SceneObject& target, glm::vec3 normal, glm::vec3 effect) const {
    TweenPosition::Begin(target, m_duration, normal + effect).SetMethod(Tween::Method::EaseInOut);
}
