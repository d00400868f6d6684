/*
 * Offers each part of a geometry for drawing once its layer and bounding sphere pass the view,
 * then draws a part with the material of the same index.
 */
#include "platform/stage/mesh_renderer.h"

#include "platform/scene/scene_object.h"

REFLECT(MeshRenderer, Renderer, FIELDS(m_geometry))

void MeshRenderer::Collect(const View& view, std::vector<Part>& parts) {
    if (!m_geometry || !view.Sees(Object().Layer())) return;
    glm::vec3 center = Object().ToWorld(m_geometry->Center());
    const glm::mat4& place = Object().WorldMatrix();
    // The largest axis scale keeps the sphere big enough: radius 2 scaled by (1, 3, 2) becomes 6.
    float scale = std::max({glm::length(place[0]), glm::length(place[1]), glm::length(place[2])});
    if (!Painter::IsInPicture(view, center, m_geometry->Radius() * scale)) return;
    for (size_t i = 0; i < m_geometry->Parts().size(); ++i) AddPart(view, parts, i, center);
}

void MeshRenderer::Draw(const View& view, const Part& part) {
    Painter::BoneRows place = Painter::ToRows(Object().WorldMatrix());
    Painter::Draw(*m_geometry, size_t(part.index), *MaterialOf(size_t(part.index)), view, {&place, 1}, LightMap());
}
