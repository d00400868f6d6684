/*
 * Moves a value smoothly towards a target, one step a call, while the caller keeps the velocity
 * between calls.
 */
#include "platform/scene/motion.h"

float SmoothDamp(float from, float to, float& velocity, float smoothTime, float maxSpeed, float delta) {
    constexpr float SHORTEST = 0.0001f;
    smoothTime = std::max(smoothTime, SHORTEST);
    float omega = 2 / smoothTime, x = omega * delta;
    float decay = 1 / (1 + x + 0.48f * x * x + 0.235f * x * x * x);  // about e to the power of -x
    float change = std::clamp(from - to, -maxSpeed * smoothTime, maxSpeed * smoothTime);
    float pull = (velocity + omega * change) * delta;
    velocity = (velocity - omega * pull) * decay;
    // From 0 to 10 at rest, with smoothTime 1, maxSpeed 100 and delta 0.1: decay is about 0.819,
    // change -10 and pull -2, so the result is about 0.17 and the velocity about 3.3.
    float result = from - change + (change + pull) * decay;
    // On the way up to 10, a result of 10.2 gives true == true, which is past.
    bool isPast = (to > from) == (result > to);
    if (!isPast) return result;
    velocity = 0;
    return to;
}
