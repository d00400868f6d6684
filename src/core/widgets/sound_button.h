#pragma once
#include "core/sound/sound_effect.h"
#include "platform/scene/component.h"

class Sprite;

// Sounds when it is tapped.
class SoundButton : public Component {
    COMPONENT(SoundButton)
public:
    void OnClick();

private:
    eSoundEffect playSE = eSoundEffect::SE_ButtonType1;
};

// Has another picture while it is held.
class SoundButton_ChangeSprite : public SoundButton {
    COMPONENT(SoundButton_ChangeSprite)
public:
    void OnPress(bool isPressed);

private:
    std::string Normal, Click;
    Ref<Sprite> Button;
};
