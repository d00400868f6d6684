#pragma once
#include "platform/scene/component.h"

class ParticleSystem;

// What a runner throws at its target: effects that are used in turn.
class FireOnTargetObject : public Component {
    COMPONENT(FireOnTargetObject)
public:
    void SetTarget(Ref<SceneObject> target) { m_targetForm = target; }
    // From a place in the world, toward the target at height y; `force` bends its way upward.
    void OnFire(glm::vec3 pos, float y, float force);

private:
    std::vector<Ref<ParticleSystem>> m_particles;
    Ref<SceneObject> m_targetForm;
    uint8_t m_particleIndex = 0;
};
