#pragma once
#include "platform/scene/scene_object.h"

class Material;

// Dims and brightens a stage.
class StageTint {
public:
    static constexpr float BRIGHT = 1, DARK = 0.2f;

    StageTint() = default;
    explicit StageTint(Ref<SceneObject> stage);

    bool HasStage() const { return m_stage != nullptr; }
    void SetBrightness(float brightness) const;  // of every material that has a colour; its alpha stays
    int MaxRenderQueue() const;                  // 0 without a stage

private:
    Ref<SceneObject> m_stage;
    std::vector<std::shared_ptr<Material>> m_materials;
};
