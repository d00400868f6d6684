#pragma once

#include "platform/scene/scene_object.h"

// Finds things as a person looks for them: for tests and input scripts.
namespace OnScreen {

// An active object by its name or path, or the one that shows exactly this text; null when there is none.
Ref<SceneObject> Find(std::string_view what);
// The middle of what the object shows, in pixels from the lower left corner.
glm::vec2 Middle(const SceneObject& object);

}  // namespace OnScreen
