/*
 * Moves avatars over the floor, at once or in small timed steps.
 */
#include "play/stage/dancers/glide.h"

void StepTo(SceneObject& avatar, glm::vec3 to) {
    avatar.SetPosition({to.x, avatar.Position().y, to.z});
}

Routine Glide(Ref<SceneObject> avatar, glm::vec3 to, float side) {
    constexpr float STEP = 0.04f, BOW = 0.04f;
    glm::vec3 step = (to - avatar->Position()) * glm::vec3(STEP, 0, STEP);
    for (float progress = 0; progress <= 1; progress += STEP) {
        avatar->SetPosition(avatar->Position() + step + glm::vec3(progress <= 0.5f ? BOW * side : -BOW * side, 0, 0));
        co_await Seconds(0.01);
        // The avatar may be gone after the wait.
        if (!avatar) co_return;
    }
    // The steps and the bow needn't end exactly on the spot.
    StepTo(*avatar, to);
}
