#pragma once
#include "platform/scene/component.h"

class Sprite;
struct UiTouch;

// Something that a stick, or two buttons, move to the left and right.
class StickReceiver_Horizontal : public Component {
    COMPONENT(StickReceiver_Horizontal)
public:
    void OnFrame() override;  // an override ends with it
    virtual void MoveLeft() {}
    virtual void MoveRight() {}
    void OnLeft(bool isPressed) { onMoveLeft = isPressed; }
    void OnRight(bool isPressed) { onMoveRight = isPressed; }

    bool isActive = false;  // it takes a new press of the stick
    bool onMoveLeft = false, onMoveRight = false;
};

// A knob that one finger drags to either side.
class StickHandler_Horizontal : public Component {
    COMPONENT(StickHandler_Horizontal)
public:
#define STICK_STATE_LIST(X) X(LEFT, -1) X(CENTER, 0) X(RIGHT, 1)
    ENUM_IN_CLASS(STATE, STICK_STATE_LIST)

    void OnCreate() override;
    void OnFrame() override;
    void OnPress(bool isPressed);

private:
    void LetGo();
    void SetState(STATE state);

    Ref<StickReceiver_Horizontal> m_receiver;
    Ref<Sprite> m_stickSprite;
    std::string m_stickSpriteNormal, m_stickSpriteClick;
    float m_stickRadius = 60;

    glm::vec3 m_spriteCenter{0};
    std::shared_ptr<UiTouch> m_touch;  // the finger that holds the knob
    STATE m_currentState = STATE::CENTER;
};
