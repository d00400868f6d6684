/*
 * Builds a flat card of two triangles and a material with the picture, and hands both to the
 * object's renderer. This happens once, on creation, so later changes to the fields don't show.
 */
#include "games/ruradivove/kit/picture_card.h"

#include "platform/scene/scene_object.h"
#include "platform/stage/mesh_renderer.h"

REFLECT(PictureCard, Component, FIELDS(m_picture, m_size, m_offset, m_color, m_shader, m_queue))

static std::shared_ptr<Geometry> MakeCard(glm::vec2 size, glm::vec2 offset) {
    auto card = std::make_shared<Geometry>("Card");
    std::vector<glm::vec3> corners;
    std::vector<glm::vec2> uvs;
    for (glm::vec2 corner : {glm::vec2(0, 0), {0, 1}, {1, 1}, {1, 0}}) {
        // Centred on the offset: a size of 2 by 1 without offset reaches from (-1, -0.5) to (1,
        // 0.5).
        corners.push_back({(corner - 0.5f) * size + offset, 0});
        uvs.push_back(corner);
    }
    card->SetPositions(std::move(corners));
    card->SetUvs(std::move(uvs));
    card->SetNormals(std::vector<glm::vec3>(4, {0, 0, -1}));
    // Both triangles share the diagonal from corner 0 to 2, and rely on the order of the corners
    // above.
    card->SetTriangles({0, 1, 2, 0, 2, 3});
    return card;
}

void PictureCard::OnCreate() {
    auto material = std::make_shared<Material>(Shader::Find(m_shader), Name());
    material->SetMainTexture(m_picture);
    material->Set("_Color", m_color);
    material->SetRenderQueue(m_queue);
    MeshRenderer& renderer = Object().GetOrAdd<MeshRenderer>();
    renderer.SetShape(MakeCard(m_size, m_offset));
    renderer.SetSharedMaterials({std::move(material)});
}
