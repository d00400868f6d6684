#pragma once

#include "platform/scene/callbacks.h"
#include "platform/scene/scene_object.h"

class Tween;
class Widget;

#define BUTTON_STATE_LIST(X) X(Normal, 0) X(Hover, 1) X(Pressed, 2) X(Disabled, 3)

// Runs its handlers when it is tapped, and shows by colour and picture what state it is in. Its colours tint the
// widget's own colour and leave its alpha alone; a state without a picture of its own shows the normal one.
class Button : public Component {
    COMPONENT(Button)
public:
    ENUM_IN_CLASS(State, BUTTON_STATE_LIST)

    CallbackList& ClickHandlers() { return m_onClick; }
    static Ref<Button> Current();  // the one whose handlers run
    Ref<Widget> Target() const;    // what shows its state

    State GetState() const { return m_state; }
    void SetState(State state, bool isImmediate = false);  // immediate: without the fade

    // Whether it can be touched: one that can't shows so.
    bool IsInteractive() const { return m_isInteractive; }
    void SetInteractive(bool isInteractive, bool isImmediate = false);

    const std::string& NormalSprite() const { return m_normalSprite; }
    // Shown at once when the button's state asks for it.
    void SetNormalSprite(const std::string& name);
    void SetPressedSprite(const std::string& name) { SetStateSprite(m_pressedSprite, name); }
    void SetDisabledSprite(const std::string& name) { SetStateSprite(m_disabledSprite, name); }
    void SetColors(const Color& hover, const Color& pressed, const Color& disabled);

    void OnPress(bool isPressed);
    void OnHover(bool isOver);
    void OnDragOver(Ref<SceneObject> dragged);
    void OnDragOut(Ref<SceneObject> dragged);
    void OnClick();

    void OnCreate() override;
    void OnStart() override;
    void OnFrame() override;
    void OnDisable() override;

private:
    void SetStateSprite(std::string& sprite, const std::string& name);
    const std::string& OwnSprite(State state) const;
    void ShowSprite();
    Color TintOf(State state) const;
    void ShowTint(const Color& tint);

    Ref<SceneObject> m_target;  // what changes its look; none: its own object
    Color m_hoverColor, m_pressedColor{0.8f, 0.8f, 0.8f, 1}, m_disabledColor{0.5f, 0.5f, 0.5f, 1};
    float m_fadeDuration = 0.1f;
    std::string m_normalSprite, m_hoverSprite, m_pressedSprite, m_disabledSprite;
    bool m_keepsSpriteSize = true;  // else each picture brings its own
    bool m_isInteractive = true;
    CallbackList m_onClick;

    State m_state = State::Normal;
    std::optional<std::string> m_shownSprite;
    Color m_baseColor, m_shownColor;  // the widget's own, and with the tint
    Color m_tint, m_fadeFrom;
    float m_fade = 1;  // how much of it is done
};

// Changes an object's scale or place while it is pressed or the mouse is over it.
class PressEffect : public Component {
    COMPONENT(PressEffect)
public:
    void OnPress(bool isPressed);
    void OnHover(bool isOver);
    void OnDisable() override;

protected:
    virtual Ref<Tween> FindTween(SceneObject& target) const = 0;
    virtual glm::vec3 Value(const SceneObject& target) const = 0;
    virtual void SetValue(SceneObject& target, glm::vec3 value) const = 0;
    virtual void MoveTo(SceneObject& target, glm::vec3 normal, glm::vec3 effect) const = 0;

    Ref<SceneObject> m_target;  // none: its own object
    glm::vec3 m_none{0}, m_hover{0}, m_pressed{0};
    float m_duration = 0.1f;

private:
    void Show(glm::vec3 effect);
    glm::vec3 m_normal{0};
    bool m_isAway = false;
};

class ButtonScale : public PressEffect {
    COMPONENT(ButtonScale)
public:
    ButtonScale() { m_none = m_hover = glm::vec3(1), m_pressed = {0.95f, 0.95f, 1}; }

protected:
    Ref<Tween> FindTween(SceneObject& target) const override;
    glm::vec3 Value(const SceneObject& target) const override { return target.LocalScale(); }
    void SetValue(SceneObject& target, glm::vec3 value) const override { target.SetLocalScale(value); }
    void MoveTo(SceneObject& target, glm::vec3 normal, glm::vec3 effect) const override;
};

class ButtonOffset : public PressEffect {
    COMPONENT(ButtonOffset)
public:
    ButtonOffset() { m_pressed = {2, -2, 0}; }

protected:
    Ref<Tween> FindTween(SceneObject& target) const override;
    glm::vec3 Value(const SceneObject& target) const override { return target.LocalPosition(); }
    void SetValue(SceneObject& target, glm::vec3 value) const override { target.SetLocalPosition(value); }
    void MoveTo(SceneObject& target, glm::vec3 normal, glm::vec3 effect) const override;
};
