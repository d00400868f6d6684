/*
 * Builds a flat ribbon through the points anew on every draw, since its sides depend on where the
 * camera is. Collect offers a single part for the whole line, and Draw turns the points into
 * vertex pairs, joins them into triangles and hands the mesh to the painter.
 */
#include "platform/stage/line_renderer.h"

#include "platform/render/camera.h"
#include "platform/scene/scene_object.h"
#include "platform/stage/stage_vertex.h"

REFLECT(LineRenderer, Renderer, FIELDS(m_points, m_isInWorld, m_startWidth, m_endWidth, m_startColor, m_endColor))

LineRenderer::LineRenderer() = default;
LineRenderer::~LineRenderer() = default;

void LineRenderer::SetPoint(size_t index, const glm::vec3& point) {
    // Skipped points become zero: setting index 4 when there are two points leaves 2 and 3 at the
    // origin.
    if (index >= m_points.size()) m_points.resize(index + 1);
    m_points[index] = point;
}

void LineRenderer::SetWidth(float start, float end) {
    m_startWidth = start;
    m_endWidth = end;
}

void LineRenderer::SetColors(const Color& start, const Color& end) {
    m_startColor = start;
    m_endColor = end;
}

void LineRenderer::Collect(const View& view, std::vector<Part>& parts) {
    // This also keeps Draw from dividing by zero, as it divides by the point count less one.
    if (m_points.size() < 2) return;
    glm::vec3 middle = m_points[m_points.size() / 2];
    AddPart(view, parts, 0, m_isInWorld ? middle : Object().ToWorld(middle));
}

void LineRenderer::Draw(const View& view, const Part&) {
    if (!m_mesh || !m_mesh->IsAlive()) m_mesh = std::make_unique<Mesh>(StageVertex::Fields(), int(sizeof(StageVertex)));
    std::vector<glm::vec3> points = m_points;
    if (!m_isInWorld)
        for (glm::vec3& point : points) point = Object().ToWorld(point);
    std::vector<StageVertex> vertices;
    std::vector<uint32_t> corners;
    glm::vec3 side = view.camera->Object().Right();
    for (size_t i = 0; i < points.size(); ++i) {
        glm::vec3 along = points[std::min(i + 1, points.size() - 1)] - points[i > 0 ? i - 1 : 0];
        glm::vec3 across = glm::cross(along, view.camera->IsOrthographic() ? view.forward : points[i] - view.position);
        // Where the line runs straight at the camera or neighbours coincide, the cross product has
        // no usable direction, so the last side is kept.
        if (glm::dot(across, across) > 1e-12f) side = glm::normalize(across);
        float t = float(i) / float(points.size() - 1);
        float half = (m_startWidth + (m_endWidth - m_startWidth) * t) / 2;
        uint32_t color = PackColor(Mix(m_startColor, m_endColor, t));
        for (float edge : {0.f, 1.f})
            vertices.push_back({.position = points[i] + side * half * (edge * 2 - 1), .color = color, .uv = {t, edge}});
        if (i == 0) continue;
        // For i = 1, b is 0, and vertices 0 to 3 make the triangles 0, 1, 3 and 0, 3, 2.
        uint32_t b = uint32_t(i - 1) * 2;
        corners.insert(corners.end(), {b, b + 1, b + 3, b, b + 3, b + 2});
    }
    m_mesh->SetVertices(vertices.data(), vertices.size(), true);
    m_mesh->SetIndices(corners);
    Painter::Draw(*m_mesh, *MaterialOf(0), view);
}
