#pragma once
#include "platform/device/chance.h"

// Curves, shuffles and small geometry.
namespace CustomFunction {

// From a value towards another, quickly at first; the more so, the higher accel.
float GetAcceleratorIncreaseValue(float value, float defaultValue, float minusValue, int accel);
float GetAcceleratorDecreaseValue(float value, float defaultValue, float minusValue, int accel);
inline float GetDeacceleratorIncreaseValue(float value, float defaultValue, float minusValue, int accel) {
    return GetAcceleratorIncreaseValue(value, defaultValue, minusValue, accel);
}
inline float GetDeacceleratorDecreaseValue(float value, float defaultValue, float minusValue, int accel) {
    return GetAcceleratorDecreaseValue(value, defaultValue, minusValue, accel);
}
float GetAddIncreaseAccel(float value, int weight);   // slowly at first
float GetLoseIncreaseAccel(float value, int weight);  // quickly at first
float ProgressiveValue(float value, int power);       // the same two, steeper
float RedicalValue(float value, int power);

// Turned clockwise about the origin, by degrees, and laid flat.
glm::vec3 GetSpiralPosition(glm::vec3 position, float addAngle);
float LookAtAngles_Y(float x, float y, float z);  // the yaw of a direction

// In place. With a generator that other players have too, everybody gets the same order.
template <class List>
void ShuffleArray(List& list, SubtractiveRandom* systemRandom = nullptr) {
    for (int n = int(std::size(list)); n > 1; --n) {
        int k = systemRandom ? systemRandom->Next(0, n) : Chance::Int(0, n);
        std::swap(list[size_t(k)], list[size_t(n - 1)]);
    }
}
template <class List>
void ShuffleList(List& list, SubtractiveRandom* systemRandom = nullptr) {
    ShuffleArray(list, systemRandom);
}
std::vector<int> GetShuffleIndex(int count, SubtractiveRandom* systemRandom = nullptr);

}  // namespace CustomFunction
