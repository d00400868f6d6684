#pragma once
#include "platform/scene/component.h"

// A short jolt of the view.
class Spectrum_ShakeCamera : public Component {
    COMPONENT(Spectrum_ShakeCamera)
public:
    void Play(int shakeType);  // 1 a strike's impact, 3 the cat is hit

private:
    Routine Shake(glm::vec3 vector);

    Ref<SceneObject> targetCamera;
    Routine coPlay;
};
