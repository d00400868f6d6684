#pragma once

#include "platform/scene/component.h"

// A closed path through the object's children, in their order, and back to the first.
class WaypointPath : public Component {
    COMPONENT(WaypointPath)
public:
    struct RoutePoint {
        glm::vec3 position{0};
        glm::vec3 direction{0};  // of travel, one unit long
    };

    void Refresh();  // after the children have moved
    float Length() const { return m_length; }
    // Distances are measured along straight lines from child to child, and go round and round.
    RoutePoint At(float distance) const;

protected:
    void OnCreate() override { Refresh(); }

private:
    bool m_isSmooth = true;  // rounds the corners; it meets every child all the same

    std::vector<glm::vec3> m_points;
    std::vector<float> m_distances;  // of each point from the first
    float m_length = 0;
};
