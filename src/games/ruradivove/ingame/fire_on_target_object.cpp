/*
 * Launches effects at the current target, taking them from a fixed set in turn; without a target
 * or effects a shot does nothing.
 */
#include "games/ruradivove/ingame/fire_on_target_object.h"

#include "platform/scene/scene_object.h"
#include "platform/stage/particle_system.h"

REFLECT(FireOnTargetObject, Component, FIELDS(m_particles))

void FireOnTargetObject::OnFire(glm::vec3 pos, float y, float force) {
    if (m_particles.empty() || !m_targetForm) return;
    ParticleSystem& effect = *m_particles[m_particleIndex];
    // With three effects the order is 0, 1, 2, 0.
    m_particleIndex = uint8_t((m_particleIndex + 1u) % m_particles.size());
    glm::vec3 target = m_targetForm->Position();
    effect.Object().SetPosition(pos);
    effect.Object().LookAt({target.x, y, target.z});
    effect.force.isOn = true;
    effect.force.y = force;
    effect.Play();
}
