#pragma once
#include "platform/scene/component.h"

class ParticleSystem;

// Makes the particles below it smaller while the screen is upright, as everything else on it is.
class ParticleScalerByScreen : public Component {
    COMPONENT(ParticleScalerByScreen)
public:
    void OnCreate() override;

    void SetParticleScale();    // as they are now, they fit the present screen
    void ResetParticleScale();  // after the screen has changed
    void OnRotateScreen(bool isPortrait) { ResetParticleScale(); }
    float Scale() const { return scale; }

private:
    void Collect();

    int width = 0, height = 0;  // of the screen that they were last scaled for
    float scale = 1;            // how large they are now, compared with how they were made
    float m_fullWidth = 0;      // of a screen on which they are as they were made
    std::vector<Ref<ParticleSystem>> particles;
    bool m_isCollected = false;
};

// Lets every particle system below it play for ever.
class ParticleLooper : public Component {
    COMPONENT(ParticleLooper)
public:
    void OnCreate() override;
};
