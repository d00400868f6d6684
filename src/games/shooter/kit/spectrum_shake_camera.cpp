/*
 * Pushes the camera object to an offset within 0.2 seconds and lets it slide back to zero in
 * another 0.2.
 */
#include "games/shooter/kit/spectrum_shake_camera.h"
#include "games/shooter/kit/frames.h"

#include "core/rules/custom_function_math.h"
#include "platform/scene/scene_object.h"
#include "platform/scene/time.h"

REFLECT(Spectrum_ShakeCamera, Component, FIELDS(targetCamera))

void Spectrum_ShakeCamera::Play(int shakeType) {
    constexpr glm::vec3 VECTORS[] = {{0, 5, 0}, {5, 0, 0}, {-2.5f, 2.5f, 0}};
    // Any other type is ignored, and a running shake goes on.
    if (shakeType < 1 || shakeType > 3) return;
    coPlay.Stop();
    coPlay = Shake(VECTORS[shakeType - 1]);
}

Routine Spectrum_ShakeCamera::Shake(glm::vec3 vector) {
    constexpr float DURATION = 0.2;
    double start = Time::RealSinceStart();
    co_await NextFrame();
    for (; Since(start) < DURATION; co_await NextFrame())
        targetCamera->SetLocalPosition(vector * CustomFunction::GetLoseIncreaseAccel(Since(start) / DURATION, 2));
    targetCamera->SetLocalPosition(vector);
    co_await NextFrame();
    // Moved on by the exact duration, so a late frame is not added: 0.23 seconds after the first
    // start, the way back is at 0.03 / 0.2, and 85% of the offset is left.
    for (start += double(DURATION); Since(start) < DURATION; co_await NextFrame())
        targetCamera->SetLocalPosition(vector * (1 - Since(start) / DURATION));
    targetCamera->SetLocalPosition({0, 0, 0});
}
