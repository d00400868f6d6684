#pragma once
#include "platform/scene/scene_object.h"

// Moves an avatar over the floor to a place, in a bow to one side (1 or -1), so that two can pass each other. Its
// height is left to the spotlight.
Routine Glide(Ref<SceneObject> avatar, glm::vec3 to, float side);
