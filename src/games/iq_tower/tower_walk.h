#pragma once
#include "platform/scene/routine.h"

class CharCtrl;
class Component;

namespace TowerWalk {

constexpr glm::vec3 TO_CAMERA{0, 0, -1}, AWAY{0, 0, 1};

// One straight piece; the longer, the slower it seems.
Routine Step(Ref<CharCtrl> walker, glm::vec3 from, glm::vec3 to);
// All of it, from the first point on. At the end the walker stands and looks at the camera.
Routine Along(Ref<CharCtrl> walker, std::vector<glm::vec3> points);
void Stand(CharCtrl& walker, glm::vec3 point);

}  // namespace TowerWalk
