/*
 * Moves a walker over straight pieces, a little in each frame.
 */
#include "games/iq_tower/tower_walk.h"

#include "avatar/model/char_ctrl.h"
#include "platform/scene/time.h"

namespace TowerWalk {

Routine Step(Ref<CharCtrl> walker, glm::vec3 from, glm::vec3 to) {
    constexpr float NO_WAY = 0.00001f;
    // The time grows with the square of the length: 1 unit takes 0.5 seconds, 2 units take 2.
    float length = glm::distance(from, to), seconds = 0.5f * length * length;
    if (length <= NO_WAY) co_return;
    for (float passed = 0; passed <= seconds; passed += Time::Delta()) {
        // The last frame may fall short of the end; the next piece or Stand sets the exact point.
        walker->SetPos(glm::mix(from, to, passed / seconds), (to - from) / length);
        co_await NextFrame();
    }
}

void Stand(CharCtrl& walker, glm::vec3 point) {
    walker.StartWalk(false);
    walker.SetPos(point, TO_CAMERA);
}

Routine Along(Ref<CharCtrl> walker, std::vector<glm::vec3> points) {
    walker->StartWalk(true);
    for (size_t i = 1; i < points.size(); ++i) co_await Step(walker, points[i - 1], points[i]);
    Stand(*walker, points.back());
}

}  // namespace TowerWalk
