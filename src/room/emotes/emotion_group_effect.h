#pragma once
#include "platform/scene/component.h"

class ParticleSystem;

struct TimedEffect {
    Ref<ParticleSystem> effect;
    int frame = 0;
};
RECORD(TimedEffect, effect, frame)

// Particles on a group's board that go off at certain frames of its motion, each once.
class EmotionGroupEffect : public Component {
    COMPONENT(EmotionGroupEffect)
public:
    using EffectInfo = TimedEffect;

    void OnCreate() override;
    void OnFrame() override;
    void Play();

    std::vector<EffectInfo> effects;
    int standardFrame = 30;  // frames a second

private:
    std::vector<EffectInfo> listEffect;  // still to come
    float m_Time = 0;
    bool isPlay = false;
};
