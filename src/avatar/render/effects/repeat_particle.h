#pragma once
#include "platform/scene/component.h"

class ParticleSystem;

// Plays a particle effect again and again.
class RepeatParticle : public Component {
    COMPONENT(RepeatParticle)
public:
    void PlayParticle();
    void Repeat();

    Ref<ParticleSystem> MainParticle;
    float RepeatTime = 0;
    bool Looping = false;
    int Counting = 0;  // how many more times after the first repeat, unless it loops
};
