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
    // An open way through these points in place of the children's ring: distances beyond its ends are those of the ends.
    void SetPoints(const std::vector<glm::vec3>& points);
    float Length() const { return m_length; }
    // Distances are measured along straight lines from child to child, and go round and round.
    RoutePoint At(float distance) const;

protected:
    void OnCreate() override { Refresh(); }

private:
    bool m_isSmooth = true;  // rounds the corners; it meets every child all the same

    void Add(const glm::vec3& point);
    glm::vec3 PointAt(int index) const;  // beyond the ends of an open way it goes straight on

    bool m_isRing = true;
    std::vector<glm::vec3> m_points;
    std::vector<float> m_distances;  // of each point from the first
    float m_length = 0;
};
