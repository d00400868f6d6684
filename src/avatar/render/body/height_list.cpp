#include "avatar/render/body/height_list.h"

void HeightList::Add(const std::string& objectName, float height) {
    // The bucket of the team games is on every head all the time, and mostly hidden.
    if (objectName != "Bucket" && objectName != "Bucket(Clone)") m_heights[objectName] = height;
}

float HeightList::OfItems() const {
    float highest = 0;
    for (const auto& [name, height] : m_heights) highest = std::max(highest, height);
    return highest;
}
