/*
 * Runs the self-refresh pass over its own model on creation, and offers the light step, and its
 * undoing, for a single material.
 */
#include "avatar/render/materials/refresh_material.h"

#include "avatar/render/materials/material_name.h"
#include "avatar/render/materials/material_pass.h"
#include "core/rules/custom_function_stage.h"
#include "platform/render/material.h"

REFLECT(RefreshMaterial, Component)
REFLECT(RefreshMaterialData, Component)

void RefreshMaterial::OnCreate() {
    MaterialPass::ForSelfRefresh().Run(Object());
}

void RefreshMaterial::RefreshShader(Material& material) {
    // As this pass ignores the shading option, nothing but "_MatCap" is set.
    MaterialPass::ForSelfRefresh().SetUpShader(material, MaterialName(material.Name()).Tag());
}

void RefreshMaterial::UnloadShader(Material& material) {
    // The prefix takes in the "_2side" shader too.
    if (material.GetShader() && material.GetShader()->Name().starts_with("MatCap/Vertex/Textured Add"))
        material.Set("_MatCap", std::shared_ptr<Texture>());
}

void RefreshMaterialData::OnStart() {
    CustomFunction::RefreshShader(Object());
}
