#pragma once

#include "platform/render/material.h"
#include "platform/scene/component.h"
#include "platform/stage/painter.h"

// What draws an object: its materials, and whether it is drawn at all (its enabled flag).
class Renderer : public Component, public Drawable {
    COMPONENT(Renderer)
public:
    using MaterialList = std::vector<std::shared_ptr<Material>>;

    // As every copy of the model has them: a change shows everywhere. Entries may be empty.
    const MaterialList& SharedMaterials() const { return m_materials; }
    void SetSharedMaterials(MaterialList materials);

    // This renderer's own: copies are made when they are first asked for.
    const MaterialList& Materials();
    std::shared_ptr<Material> OwnMaterial(size_t index = 0);                 // none when there is no such material
    void SetMaterial(std::shared_ptr<Material> material, size_t index = 0);  // shared with whoever else has it

    // Before the render queue: as panels of the interface have one.
    void SetSortingOrder(int order) { m_sortingOrder = order; }
    void SetLightMap(int index, const glm::vec4& scaleOffset);

    void OnEnable() override;
    void OnDisable() override;

protected:
    // Adds a part when the camera draws this object's layer and there is a material for the part.
    void AddPart(const View& view, std::vector<Part>& parts, size_t index, const glm::vec3& center) const;
    Painter::LightMapPlace LightMap() const { return {m_lightMapIndex, m_lightMapPlace}; }
    // The last material serves all parts beyond it.
    const Material* MaterialOf(size_t part) const;

private:
    MaterialList m_materials;
    std::vector<bool> m_isOwn;
    int m_sortingOrder = 0;
    int m_lightMapIndex = -1;
    glm::vec4 m_lightMapPlace{1, 1, 0, 0};
};
