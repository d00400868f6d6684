#pragma once

#include "platform/physics/collider.h"

// Rays against the active colliders.
namespace Physics {

constexpr float UNLIMITED = std::numeric_limits<float>::infinity();

// Every layer but "Ignore Raycast".
uint32_t DefaultLayers();

std::optional<RayHit> RayCast(const Ray& ray, float maxDistance = UNLIMITED, uint32_t layers = DefaultLayers());
std::vector<RayHit> RayCastAll(const Ray& ray, float maxDistance = UNLIMITED,
                               uint32_t layers = DefaultLayers());  // nearest first

}  // namespace Physics
