/*
 * Computes easing curves, turns points about the origin and makes shuffled index lists. The curves
 * rest on two helpers for powers, and run from start to goal as the progress goes from 0 to 1.
 */
#include "core/rules/custom_function_math.h"

#include <numeric>

namespace CustomFunction {

// Gives value to the power of 2^times: 0.5 with times 2 becomes 0.25, then 0.0625.
static float Squared(float value, int times) {
    for (; times > 0; --times) value *= value;
    return value;
}

// The power is times + 1, so 0 gives value back.
static float Raised(float value, int times) {
    float result = value;
    for (; times > 0; --times) result *= value;
    return result;
}

float GetAcceleratorIncreaseValue(float value, float defaultValue, float minusValue, int accel) {
    return defaultValue + minusValue * (1 - Squared(1 - value, accel));
}

float GetAcceleratorDecreaseValue(float value, float defaultValue, float minusValue, int accel) {
    return defaultValue - minusValue * (1 - Squared(1 - value, accel));
}

float GetAddIncreaseAccel(float value, int weight) {
    return Raised(value, weight);
}

float GetLoseIncreaseAccel(float value, int weight) {
    return weight < 1 ? value : 2 * value - Raised(value, weight);
}

float ProgressiveValue(float value, int power) {
    return Squared(value, power);
}

float RedicalValue(float value, int power) {
    return power < 1 ? value : 2 * value - Squared(value, power);
}

glm::vec3 GetSpiralPosition(glm::vec3 position, float addAngle) {
    // With x before y the angle counts from the y axis towards x, so adding turns clockwise: (0,
    // 1, 0) by 90 becomes (1, 0, 0).
    float angle = std::atan2(position.x, position.y) + glm::radians(addAngle);
    return glm::length(position) * glm::vec3(std::sin(angle), std::cos(angle), 0);
}

float LookAtAngles_Y(float x, float y, float z) {
    return x * x + y * y + z * z < 1e-10f ? 180 : glm::degrees(std::atan2(x, z));
}

std::vector<int> GetShuffleIndex(int count, SubtractiveRandom* systemRandom) {
    std::vector<int> numbers(size_t(std::max(count, 0)));
    std::iota(numbers.begin(), numbers.end(), 0);
    ShuffleArray(numbers, systemRandom);
    return numbers;
}

}  // namespace CustomFunction
