#pragma once

#include "platform/physics/body2d.h"
#include "platform/physics/collider2d.h"

struct RayHit2D {
    Ref<Collider2D> collider;
    glm::vec2 point{0};
    glm::vec2 normal{0};
    float distance = 0;
};

// The flat world of bodies and colliders. It moves on with every fixed step of the frame.
namespace Physics2D {

void SetGravity(glm::vec2 gravity);  // (0, -9.81) unless set

// All layers meet unless told otherwise. Colliders on layers that don't meet ignore each other.
void SetLayersMeet(int layer, int other, bool doMeet);
bool DoLayersMeet(int layer, int other);

// The nearest collider in that direction. One that holds the origin isn't met.
std::optional<RayHit2D> RayCast(glm::vec2 origin, glm::vec2 direction,
                                float maxDistance = std::numeric_limits<float>::infinity());
std::optional<RayHit2D> RayCast(glm::vec2 origin, glm::vec2 direction, float maxDistance, uint32_t layers,
                                bool meetsTriggers = true);

}  // namespace Physics2D
