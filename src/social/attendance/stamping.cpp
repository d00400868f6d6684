/*
 * Animates a stamp by shrinking it in timed steps onto its card.
 */
#include "social/attendance/stamping.h"

#include "core/sound/sound_effect.h"
#include "core/sound/sound_manager.h"

Routine PressStamp(Ref<SceneObject> stamp) {
    constexpr int STEPS = 12;
    constexpr float RAISED = 1.5f, STEP = 0.04f;
    stamp->SetActive(true);
    for (int step = 1; step <= STEPS; ++step) {
        // The scale runs from 1.46 down to 1.02; the rest to 1 follows after the loop.
        stamp->SetLocalScale(glm::vec3(RAISED - STEP * float(step)));
        if (step == STEPS) SoundManager::Inst()->PlaySE(eSoundEffect::SE_Attendance);
        co_await Seconds(0.01);
    }
    stamp->SetLocalScale(glm::vec3(1));
    co_await Seconds(0.1);
}
