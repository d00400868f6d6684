/*
 * Draws a line as a single quad and aims it downwards from a dropper. In each late frame SuikaLine
 * casts a ray from its object, hands the end to LineWidget::Set and moves the mark there; the
 * widget marks itself changed only when a point differs.
 */
#include "games/party/suika/whale/line_widget.h"

#include "platform/physics/physics2d.h"
#include "platform/render/texture.h"

REFLECT(LineWidget, Widget, FIELDS(m_startPoint, m_endPoint, m_lineWidth))
REFLECT(SuikaLine, Component, FIELDS(m_line, m_spotPoint))

void LineWidget::Set(glm::vec2 startPoint, glm::vec2 endPoint) {
    if (m_startPoint == startPoint && m_endPoint == endPoint) return;
    m_startPoint = startPoint;
    m_endPoint = endPoint;
    MarkChanged();
}

Rect LineWidget::LocalRect() const {
    // The end may lie below or left of the start: (0, 0) and (0, -50) give a corner at (0, -50)
    // and a height of 50.
    glm::vec2 low = glm::min(m_startPoint, m_endPoint), high = glm::max(m_startPoint, m_endPoint);
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

void LineWidget::OnFill(QuadList& quads) {
    constexpr float NOWHERE = 1e-5f;
    glm::vec2 way = m_endPoint - m_startPoint;
    float length = glm::length(way);
    way = length <= NOWHERE ? glm::vec2(0) : way / length;
    // Half the width to either side: straight down at width 2, the side is (1, 0).
    glm::vec2 side = glm::vec2(-way.y, way.x) * m_lineWidth / 2.0f;
    uint32_t color = PackColor(GetColor());
    quads.corners.push_back({m_startPoint - side, {0, 0}, color});
    quads.corners.push_back({m_startPoint + side, {1, 0}, color});
    quads.corners.push_back({m_endPoint + side, {1, 1}, color});
    quads.corners.push_back({m_endPoint - side, {0, 1}, color});
}

std::shared_ptr<Texture> LineWidget::MainTexture() const {
    return Texture::White();
}

void SuikaLine::OnLateFrame() {
    std::optional<RayHit2D> hit = Physics2D::RayCast(glm::vec2(Object().Position()), {0, -1});
    // Without a hit, line and mark stay where they were.
    if (!hit) return;
    glm::vec2 end(m_line->Object().ToLocal({hit->point, Object().Position().z}));
    m_line->Set({0, 0}, end);
    m_spotPoint->SetPosition({hit->point, 0});
}
