/*
 * Grows flat arrows over time. Input fixes the place, direction and length and draws the arrow at
 * its shortest; OnFrame then lengthens it until the full way is covered. The base class knows only
 * lengths, and the two kinds draw themselves in Shape, one from three lines and one from a mesh.
 */
#include "modes/meeting/hud/arrow_line.h"

#include "platform/render/material.h"
#include "platform/scene/time.h"
#include "platform/stage/line_renderer.h"
#include "platform/stage/mesh_renderer.h"

REFLECT(GrowingArrow, Component, FIELDS(m_Speed))
REFLECT(ArrowLineRenderer, GrowingArrow, FIELDS(m_Tail, m_Body, m_Head, Tail, Head))
REFLECT(ArrowLine, GrowingArrow, FIELDS(Size, ArrowSize, Height))

void GrowingArrow::Input(glm::vec3 Start, glm::vec3 End) {
    // Drops the height, so that length and direction are measured along the ground.
    glm::vec3 way = (End - Start) * glm::vec3(1, 0, 1);
    // The part that does not grow is taken off, or the tip would overshoot. For points 3 apart, an
    // ArrowLineRenderer with its default sizes grows by 3 - 0.31 = 2.69.
    m_Length = glm::length(way) - FixedLength();
    Object().SetPosition(Start + m_MovePos);
    // Turns the arrow's z axis onto the way: a way along x gives atan2(1, 0), which is 90 degrees.
    Object().SetLocalEuler({0, glm::degrees(std::atan2(way.x, way.z)), 0});
    m_time = 0;
    m_isDrawing = true;
    Shape(0);
}

void GrowingArrow::OnFrame() {
    if (!m_isDrawing) return;
    m_time += Time::Delta() * m_Speed;
    // The frame that passes 1 still draws, clamped to the full length, and is the last to do so.
    m_isDrawing = m_time <= 1;
    Shape(m_Length * std::min(m_time, 1.f));
}

void ArrowLineRenderer::Shape(float grown) {
    // With the default sizes and 1 grown, the tail runs from 0 to 0.1, the body to 1.1 and the
    // head to 1.31.
    float neck = grown + Tail;
    m_Tail->SetPoints({{0, 0, 0}, {0, 0, Tail}});
    m_Body->SetPoints({{0, 0, Tail}, {0, 0, neck}});
    m_Head->SetPoints({{0, 0, neck}, {0, 0, neck + Head}});
}

void ArrowLine::OnCreate() {
    mesh = std::make_shared<Geometry>("arrow");
    mesh->SetChangedOften(true);
    Object().Get<MeshRenderer>()->SetShape(mesh);
}

void ArrowLine::Setting(const Color& color, glm::vec3 moveVector) {
    // Read only by Input, so a new offset shows with the next arrow.
    m_MovePos = moveVector;
    Object().Get<MeshRenderer>()->OwnMaterial()->Set("_Color", color);
}

void ArrowLine::Shape(float grown) {
    // Points 0 to 3 are the shaft, 4 to 6 the head. Only the far ones move: at 2 grown, the tip is
    // at 2.25 with the default size.
    mesh->SetPositions({{-Size, Height, 0},
                        {Size, Height, 0},
                        {Size, Height, grown},
                        {-Size, Height, grown},
                        {-ArrowSize, Height, grown},
                        {ArrowSize, Height, grown},
                        {0, Height, grown + ArrowSize}});
    // Each triangle comes a second time in reverse order, which makes it face the other way.
    mesh->SetTriangles({0, 1, 2, 2, 3, 0, 2, 1, 0, 0, 3, 2, 4, 5, 6, 6, 5, 4});
}
