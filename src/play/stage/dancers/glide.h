#pragma once
#include "platform/scene/scene_object.h"

// These move an avatar over the floor. Its height is left to the spotlight.

void StepTo(SceneObject& avatar, glm::vec3 to);  // at once
// In a bow to one side, 1 or -1, so that two can pass each other.
Routine Glide(Ref<SceneObject> avatar, glm::vec3 to, float side);
