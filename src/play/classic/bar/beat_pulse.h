/*
 * Keeps the timing of a flash in one base class, while two small subclasses supply the tween and
 * how much of the flash time it takes.
 */
#pragma once
#include "platform/scene/component.h"

class Tween;

// Takes a tween to its end and back on every slot's beat.
class BeatPulse : public Component {
    COMPONENT(BeatPulse)
public:
    void OnCreate() override;
    void Play();

protected:
    virtual Tween& PulsingTween() const = 0;
    virtual float ShareOfFlash() const = 0;

private:
    void SetBPM(float _bpm, float _bpmLevel);
};

class InGame_Lamp : public BeatPulse {
    COMPONENT(InGame_Lamp)

    Tween& PulsingTween() const override;
    float ShareOfFlash() const override { return 1; }

    Ref<Tween> m_LampAlpha;
};

class KeynoteBar_Ani : public BeatPulse {
    COMPONENT(KeynoteBar_Ani)

    Tween& PulsingTween() const override;
    // Half as long as the lamp's flash: 0.15 s against 0.3 s at 120 BPM.
    float ShareOfFlash() const override { return 0.5f; }

    Ref<Tween> m_BaseScale;
};
