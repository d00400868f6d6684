/*
 * Sends a ray from a camera through a screen position and reports the object of the collider it
 * hits, with the camera and the point.
 */
#include "platform/ui/world_touch.h"

#include "platform/physics/physics.h"
#include "platform/render/camera.h"
#include "platform/scene/scene.h"

REFLECT(WorldTouch, Component, FIELDS(m_layers))

UiInput::Hit WorldTouch::ObjectAt(Camera& camera, glm::vec2 position) const {
    uint32_t layers = camera.LayerMask() & Physics::DefaultLayers(), chosen = 0;
    for (const std::string& layer : m_layers) chosen |= 1u << Layers::Index(layer);
    // Named layers only narrow what the camera draws and physics allows; without names that mask
    // stays whole.
    if (chosen) layers &= chosen;
    std::optional<RayHit> hit = Physics::RayCast(camera.ScreenRay(position), Physics::UNLIMITED, layers);
    if (!hit) return {};
    return {&hit->collider->Object(), &camera, hit->point};
}
