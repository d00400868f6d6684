/*
 * Evaluates keyed curves and converts rotations between angles, quaternions and a direction to
 * look along. ToEuler reads its angles from the matrix entries that FromEuler's order of turns
 * yields, so the two must change together. The functions share no state.
 */
#include "platform/scene/shapes.h"

Curve Curve::Linear(float fromTime, float fromValue, float toTime, float toValue) {
    float slope = toTime == fromTime ? 0 : (toValue - fromValue) / (toTime - fromTime);
    // Two keys at one time get a flat slope instead of a division by zero.
    return {{{fromTime, fromValue, slope, slope}, {toTime, toValue, slope, slope}}};
}

float Curve::At(float time) const {
    if (keys.empty()) return 0;
    if (time <= keys.front().time) return keys.front().value;
    if (time >= keys.back().time) return keys.back().value;
    // The search relies on keys in rising order of time.
    size_t next = 1;
    while (keys[next].time < time) ++next;
    const Key &a = keys[next - 1], &b = keys[next];
    float span = b.time - a.time;
    // An infinite slope marks a step: the value holds until the next key.
    if (span <= 0 || !std::isfinite(a.outSlope) || !std::isfinite(b.inSlope)) return a.value;
    float t = (time - a.time) / span, t2 = t * t, t3 = t2 * t;
    // A cubic Hermite blend; slopes are per unit of time, so span scales them to t. Linear(0, 0,
    // 2, 10) has slope 5, and At(1) gives 1.25 + 5 - 1.25 = 5.
    return (2 * t3 - 3 * t2 + 1) * a.value + (t3 - 2 * t2 + t) * span * a.outSlope + (3 * t2 - 2 * t3) * b.value +
           (t3 - t2) * span * b.inSlope;
}

glm::quat FromEuler(glm::vec3 degrees) {
    glm::vec3 half = glm::radians(degrees) * 0.5f;
    glm::quat x(std::cos(half.x), std::sin(half.x), 0, 0);
    glm::quat y(std::cos(half.y), 0, std::sin(half.y), 0);
    glm::quat z(std::cos(half.z), 0, 0, std::sin(half.z));
    return y * x * z;
}

glm::vec3 ToEuler(const glm::quat& rotation) {
    glm::mat3 m = glm::mat3_cast(glm::normalize(rotation));  // m[column][row]
    glm::vec3 angles;
    float sinX = -m[2][1];
    // With x at 90 degrees up or down, y and z turn about the same line, so z becomes 0 and y
    // takes both: (90, 30, 10) comes back as (90, 20, 0).
    if (std::abs(sinX) > 0.99999f) {
        angles = {std::copysign(glm::half_pi<float>(), sinX), std::atan2(-m[0][2], m[0][0]), 0};
    } else {
        angles = {std::asin(sinX), std::atan2(m[2][0], m[2][2]), std::atan2(m[0][1], m[1][1])};
    }
    angles = glm::degrees(angles);
    for (int i = 0; i < 3; ++i) {
        if (angles[i] < 0) angles[i] += 360;
        // A tiny negative angle plus 360 can round to 360 itself, which belongs to 0.
        if (angles[i] >= 360) angles[i] -= 360;
    }
    return angles;
}

glm::quat LookRotation(glm::vec3 forward, glm::vec3 up) {
    float length = glm::length(forward);
    if (length < 1e-6f) return glm::quat(1, 0, 0, 0);
    glm::vec3 z = forward / length;
    glm::vec3 x = glm::cross(up, z);
    // When up is parallel to forward the cross product vanishes, so an axis well away from forward
    // replaces it.
    if (glm::dot(x, x) < 1e-10f) x = glm::cross(std::abs(z.y) > 0.9f ? glm::vec3(0, 0, 1) : glm::vec3(0, 1, 0), z);
    x = glm::normalize(x);
    return glm::normalize(glm::quat_cast(glm::mat3(x, glm::cross(z, x), z)));
}
