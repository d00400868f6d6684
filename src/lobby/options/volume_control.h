#pragma once
#include "platform/scene/callback.h"
#include "platform/scene/component.h"
#include "platform/scene/routine.h"

class CustomButtonSingle;
class Label;
class Slider;

// A slider for one stored volume, between two buttons that step it, ever faster while they are held.
class VolumeControl : public Component {
    COMPONENT(VolumeControl)
public:
    void Init(const std::string& key, Callback<void(float volume)> onChange);  // only the player's changes are told
    int Percent() const;
    void Store() const;

    void OnSlide();

private:
    void BindButton(CustomButtonSingle& button, const std::string& sprite, int step, Routine& repeat);
    Routine Repeat(int step);
    bool Step(int step);  // false at the slider's end
    void ShowPercent();

    Ref<Slider> m_slider;
    Ref<CustomButtonSingle> m_up, m_down;
    Ref<Label> m_percent;

    std::string m_key;
    Callback<void(float)> m_onChange;
    Routine m_goingUp, m_goingDown;
};
