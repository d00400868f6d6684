/*
 * Finds the position and direction at a distance along a path, either a ring through the object's
 * children or an open way through given points. Refresh and SetPoints rebuild the points and their
 * running distances, which At then searches. Moved children count only after another Refresh.
 */
#include "platform/physics/waypoint_path.h"

#include "platform/scene/scene_object.h"

REFLECT(WaypointPath, Component, FIELDS(m_isSmooth), METHODS(Refresh))

void WaypointPath::Add(const glm::vec3& point) {
    // A point on top of the last one would leave no direction between them.
    if (!m_points.empty() && point == m_points.back()) return;
    if (!m_points.empty()) m_length += glm::distance(m_points.back(), point);
    m_points.push_back(point);
    m_distances.push_back(m_length);
}

void WaypointPath::Refresh() {
    m_isRing = true;
    m_points.clear();
    m_distances.clear();
    m_length = 0;
    for (Ref<SceneObject> child : Object().Children()) Add(child->Position());
    // The closing stretch counts for the length but has no entry of its own: points (0, 0), (3, 0)
    // and (3, 4) give distances 0, 3 and 7 and a length of 12.
    if (!m_points.empty()) m_length += glm::distance(m_points.back(), m_points.front());
}

void WaypointPath::SetPoints(const std::vector<glm::vec3>& points) {
    m_isRing = false;
    m_points.clear();
    m_distances.clear();
    m_length = 0;
    for (const glm::vec3& point : points) Add(point);
}

// A ring wraps around, so -1 is the last point. An open way mirrors the neighbour of its end and
// needs two points for that.
glm::vec3 WaypointPath::PointAt(int index) const {
    int count = int(m_points.size());
    if (m_isRing) return m_points[size_t((index + count) % count)];
    if (index < 0) return 2.0f * m_points[0] - m_points[1];
    if (index >= count) return 2.0f * m_points[size_t(count - 1)] - m_points[size_t(count - 2)];
    return m_points[size_t(index)];
}

WaypointPath::RoutePoint WaypointPath::At(float distance) const {
    if (m_length <= 0) return {m_points.empty() ? Object().Position() : m_points.front(), {0, 1, 0}};
    if (m_isRing) {
        // The remainder keeps its sign: on a ring of 12, -1 becomes 11.
        distance = std::fmod(distance, m_length);
        if (distance < 0) distance += m_length;
    } else {
        distance = std::clamp(distance, 0.0f, m_length);
    }
    size_t count = m_points.size();
    // The last point not beyond the distance: with 0, 3 and 7, a distance of 5 gives point 1 and t
    // 0.5.
    auto from = size_t(std::ranges::upper_bound(m_distances, distance) - m_distances.begin()) - 1;
    // At the very end of an open way this stays on the last stretch, with t at 1.
    if (!m_isRing) from = std::min(from, count - 2);
    float end = from + 1 < count ? m_distances[from + 1] : m_length;
    float span = end - m_distances[from], t = span > 0 ? (distance - m_distances[from]) / span : 0;
    int index = int(from);
    glm::vec3 a = m_points[from], b = PointAt(index + 1);
    RoutePoint point{glm::mix(a, b, t), b - a};
    if (m_isSmooth && count > 2) {
        // The curve leaves each point in the direction from the one before to the one after.
        glm::vec3 before = PointAt(index - 1), after = PointAt(index + 2);
        glm::vec3 c1 = (b - before) * 0.5f, c2 = before - 2.5f * a + 2.0f * b - 0.5f * after;
        glm::vec3 c3 = 1.5f * (a - b) + 0.5f * (after - before);
        point = {a + t * (c1 + t * (c2 + t * c3)), c1 + t * (2.0f * c2 + t * 3.0f * c3)};
    }
    float length = glm::length(point.direction);
    point.direction = length > 0 ? point.direction / length : glm::normalize(b - a);
    return point;
}
