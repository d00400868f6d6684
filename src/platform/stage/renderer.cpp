/*
 * Holds the materials an object is drawn with and turns its visible parts into entries for the
 * frame's list. Entries start out shared; OwnMaterial replaces one by a copy on first request and
 * marks it in m_isOwn, so later requests return the same copy. Setting materials clears those
 * marks, and the next request copies again.
 */
#include "platform/stage/renderer.h"

#include "platform/scene/scene_object.h"

REFLECT(Renderer, Component, FIELDS(m_materials, m_sortingOrder, m_lightMapIndex, m_lightMapPlace))

void Renderer::OnEnable() {
    Show();
}
void Renderer::OnDisable() {
    Hide();
}

void Renderer::AddPart(const View& view, std::vector<Part>& parts, size_t index, const glm::vec3& center) const {
    const Material* material = view.Sees(Object().Layer()) ? MaterialOf(index) : nullptr;
    if (!material) return;
    // The distance runs along the view direction, so objects side by side at one depth get equal
    // values.
    parts.push_back({.sortingOrder = m_sortingOrder,
                     .renderQueue = material->RenderQueue(),
                     .distance = glm::dot(center - view.position, view.forward),
                     .index = int(index)});
}

void Renderer::SetSharedMaterials(MaterialList materials) {
    m_materials = std::move(materials);
    m_isOwn.clear();
}

const Renderer::MaterialList& Renderer::Materials() {
    for (size_t i = 0; i < m_materials.size(); ++i) OwnMaterial(i);
    return m_materials;
}

std::shared_ptr<Material> Renderer::OwnMaterial(size_t index) {
    if (index >= m_materials.size() || !m_materials[index]) return nullptr;
    m_isOwn.resize(m_materials.size());
    if (!m_isOwn[index]) m_materials[index] = m_materials[index]->Copy();
    m_isOwn[index] = true;
    return m_materials[index];
}

void Renderer::SetMaterial(std::shared_ptr<Material> material, size_t index) {
    if (index >= m_materials.size()) m_materials.resize(index + 1);
    m_materials[index] = std::move(material);
    // A flag past the end of m_isOwn counts as false, since OwnMaterial's resize fills with false.
    if (index < m_isOwn.size()) m_isOwn[index] = false;
}

void Renderer::SetLightMap(int index, const glm::vec4& scaleOffset) {
    m_lightMapIndex = index;
    m_lightMapPlace = scaleOffset;
}

const Material* Renderer::MaterialOf(size_t part) const {
    // Without this check, size() - 1 would wrap around. With two materials, part 5 gets index 1.
    if (m_materials.empty()) return nullptr;
    return m_materials[std::min(part, m_materials.size() - 1)].get();
}
