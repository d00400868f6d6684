#pragma once
#include "platform/scene/callbacks.h"
#include "platform/scene/component.h"

class Sprite;

// A button with two states.
class CustomToggleButton : public Component {
    COMPONENT(CustomToggleButton)
public:
    bool IsOpen() const { return m_IsOpen; }
    virtual void OnClick();
    virtual void Open() {}
    virtual void Close() {}

protected:
    bool m_IsOpen = false;
};

// Shows its state by its picture, and tells of each change.
class ToggleButton_Double : public CustomToggleButton {
    COMPONENT(ToggleButton_Double)
public:
    void Open() override { Show(OnSpriteName); }
    void Close() override { Show(OffSpriteName); }

private:
    void Show(const std::string& sprite);
    std::string OnSpriteName, OffSpriteName;
    CallbackList ToggleEvent;
};

class ToggleButton_Single : public CustomToggleButton {
    COMPONENT(ToggleButton_Single)
};
