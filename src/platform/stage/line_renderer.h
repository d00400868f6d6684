#pragma once

#include "platform/stage/renderer.h"

class Mesh;

// A ribbon through points that always turns its flat side to the camera.
class LineRenderer final : public Renderer {
    COMPONENT(LineRenderer)
public:
    LineRenderer();
    ~LineRenderer() override;

    void SetPoints(std::vector<glm::vec3> points) { m_points = std::move(points); }
    void SetPoint(size_t index, const glm::vec3& point);
    const std::vector<glm::vec3>& Points() const { return m_points; }
    void SetWidth(float start, float end);
    void SetColors(const Color& start, const Color& end);

    void Collect(const View& view, std::vector<Part>& parts) override;
    void Draw(const View& view, const Part& part) override;

private:
    std::vector<glm::vec3> m_points;
    bool m_isInWorld = true;  // otherwise the points are the object's own
    float m_startWidth = 1, m_endWidth = 1;
    Color m_startColor, m_endColor;
    std::unique_ptr<Mesh> m_mesh;
};
