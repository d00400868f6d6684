/*
 * Corrects the scale of the surrounding space until this object's world scale is m_unit, and sets
 * the camera to match.
 */
#include "games/party/suika/whale/steady_scale.h"

#include "platform/render/camera.h"
#include "platform/scene/scene_object.h"

REFLECT(SteadyScale, Component, FIELDS(m_space, m_camera, m_unit))

void SteadyScale::Fit() {
    constexpr float NEAR_ENOUGH = 1e-4f;
    // A world scale of 0.02 against a unit of 0.01 gives 0.5, which halves the space.
    float change = m_unit / Object().WorldScale().x;
    if (std::abs(change - 1) < NEAR_ENOUGH) return;
    float scale = m_space->LocalScale().x * change;
    m_space->SetLocalScale(glm::vec3(scale));
    m_camera->SetOrthographicSize(scale);  // the root makes the screen two high
    m_camera->SetLayerMask(1u << Object().Layer());
}
