#include "platform/ui/touch_box.h"

REFLECT(TouchBox, Component, FIELDS(m_center, m_size))

bool TouchBox::Meets(glm::vec3 origin, glm::vec3 direction) const {
    // In the box's own space the line is cut with the box's middle plane and sides.
    const SceneObject& object = Object();
    glm::vec3 from = object.ToLocal(origin) - m_center, along = object.ToLocal(origin + direction) - m_center - from;
    glm::vec3 half = glm::abs(m_size) * 0.5f;
    float enter = std::numeric_limits<float>::lowest(), leave = std::numeric_limits<float>::max();
    for (int axis = 0; axis < 3; ++axis) {
        if (std::abs(along[axis]) < 1e-12f) {
            if (std::abs(from[axis]) > half[axis]) return false;
            continue;
        }
        float a = (-half[axis] - from[axis]) / along[axis], b = (half[axis] - from[axis]) / along[axis];
        enter = std::max(enter, std::min(a, b));
        leave = std::min(leave, std::max(a, b));
    }
    return enter <= leave;
}
