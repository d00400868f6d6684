/*
 * Collects the materials of a stage's mesh and skinned renderers when it is built, then writes one
 * grey into those that have a colour; renderers of other kinds are left alone.
 */
#include "play/stage/light/stage_tint.h"

#include "platform/stage/mesh_renderer.h"
#include "platform/stage/skinned_renderer.h"

StageTint::StageTint(Ref<SceneObject> stage) : m_stage(stage) {
    if (!stage) return;
    for (Ref<Renderer> renderer : stage->GetAllInChildren<Renderer>()) {
        if (!renderer.As<MeshRenderer>() && !renderer.As<SkinnedRenderer>()) continue;
        for (const std::shared_ptr<Material>& material : renderer->Materials())
            if (material) m_materials.push_back(material);
    }
}

void StageTint::SetBrightness(float brightness) const {
    // The grey replaces the material's own colour and is not multiplied with it.
    for (const std::shared_ptr<Material>& material : m_materials)
        if (material->Has("_Color"))
            material->Set("_Color", Color{brightness, brightness, brightness, material->GetColor("_Color").a});
}

int StageTint::MaxRenderQueue() const {
    if (!HasStage()) return 0;
    // A stage without materials gives the lowest int, not 0.
    int highest = std::numeric_limits<int>::min();
    for (const std::shared_ptr<Material>& material : m_materials) highest = std::max(highest, material->RenderQueue());
    return highest;
}
