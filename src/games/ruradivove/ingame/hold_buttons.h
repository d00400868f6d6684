#pragma once
#include "platform/scene/component.h"

// A control that the game hears of when it is pressed and when it is let go.
class HoldButton : public Component {
    COMPONENT(HoldButton)
public:
    void OnPress(bool isPressed);

protected:
    virtual const char* Operation() const = 0;  // of the game's components, called with whether it is pressed

private:
    Ref<SceneObject> SceneController;  // carries them
};

class AttackButtonController : public HoldButton {
    COMPONENT(AttackButtonController)
protected:
    const char* Operation() const override { return "OnRightButton"; }
};

class DefenceButtonController : public HoldButton {
    COMPONENT(DefenceButtonController)
protected:
    const char* Operation() const override { return "OnLeftButton"; }
};
