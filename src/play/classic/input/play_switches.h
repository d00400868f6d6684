#pragma once
#include "platform/scene/component.h"

// A switch on the play screen, which the device remembers. It is off at first.
class PlaySwitch : public Component {
    COMPONENT(PlaySwitch)
public:
    void OnCreate() override;
    void OnClick() { Set(!m_isOn); }
    void Set(bool isOn);

private:
    virtual const char* Setting() const = 0;
    virtual const char* SpriteStem() const = 0;  // without its "_on" or "_off"

    bool m_isOn = false;
};

class InputChange_Classic : public PlaySwitch {
    COMPONENT(InputChange_Classic)
public:
    const char* Setting() const override { return "CtrlPad"; }
    const char* SpriteStem() const override { return "btn_gamepad"; }
};

class Vibrate : public PlaySwitch {
    COMPONENT(Vibrate)
public:
    const char* Setting() const override { return "Vibrate"; }
    const char* SpriteStem() const override { return "option_vibration"; }
};
