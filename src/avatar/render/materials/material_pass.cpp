/*
 * Walks over the materials of a model, reads from each name which texture or skin is needed, and
 * then sets the shader and the light picture. Run joins the two halves: CompleteByName may swap
 * the shader and returns a tag, and SetUpShader judges the shader that is there afterwards. The
 * named passes differ only in the flags that they set; what they don't mention keeps the default
 * of the struct. SetSkinBlend stands apart and changes one value on materials that already have a
 * skin shader.
 */
#include "avatar/render/materials/material_pass.h"

#include "app/scene_manager.h"
#include "avatar/model/player_info.h"
#include "avatar/render/body/shown_in.h"
#include "avatar/render/face/face_texture.h"
#include "avatar/render/materials/material_name.h"
#include "avatar/render/materials/shared_textures.h"
#include "core/rules/custom_function_stage.h"
#include "platform/device/culture.h"
#include "platform/stage/renderer.h"

namespace {

constexpr const char* SKIN_SHADER = "Custom/BlendingTexture_MatCap";
constexpr const char* TWO_SIDED_SKIN_SHADER = "Custom/BlendingTwoSideTexture_MatCap";
constexpr const char* PLAIN_SHADER = "Unlit/Texture2side";

bool BlendsSkin(std::string_view shader) {
    return shader == SKIN_SHADER || shader == TWO_SIDED_SKIN_SHADER;
}

bool AddsLight(std::string_view shader) {
    return shader == "MatCap/Vertex/Textured Add" || shader == "MatCap/Vertex/Textured Add_2side";
}

// Players may turn shading off for the dances; skin and what is see-through keep theirs.
bool MustBePlain(std::string_view shader) {
    Ref<PlayerInfo> player = PlayerInfo::Inst();
    if (!player || player->m_OnShader || !SceneManager::IsIngame()) return false;
    return shader != "Unlit/Transparent Color 2 side" && shader != SKIN_SHADER;
}

void UseShader(Material& material, const char* name) {
    // A shader that can't be found leaves the material with the one it has.
    if (std::shared_ptr<Shader> shader = Shader::Find(name)) material.SetShader(shader);
}

void ShowBareSkin(Material& material, const MaterialName& name, float blend) {
    // The first two letters of the lower-case name choose the picture, and "_skin01" after the
    // same path gives the second one. A name with "nude" passes false as the last argument, others
    // pass true.
    std::string path = CustomFunction::SkinTexturePath(name.Text().substr(0, 2), !name.Contains("nude"));
    UseShader(material, SKIN_SHADER);
    material.Set("_Blend", blend);
    material.SetMainTexture(CustomFunction::LoadTexture(path));
    material.Set("_SubTex", CustomFunction::LoadTexture(path + "_skin01"));
}

void ShowFaceSkin(Material& material, Ref<FaceTexture> drawings, float blend) {
    UseShader(material, SKIN_SHADER);
    if (!drawings) return;
    if (drawings->HaveSubText()) drawings->RefreshSubTexture();
    // Without a second texture the blend is 0, whatever tone was asked for.
    material.Set("_Blend", drawings->HaveSubText() ? blend : 0.f);
}

}  // namespace

MaterialPass MaterialPass::ForItem(float skinBlend, bool isFace) {
    return {.loadsSharedTextures = true,
            .knowsItems = true,
            .isFace = isFace,
            .light = Light::BySharedTag,
            .skinBlend = skinBlend};
}

MaterialPass MaterialPass::ForEffect() {
    return {.loadsSharedTextures = true, .light = Light::BySharedTag};
}

MaterialPass MaterialPass::ShadersOnly() {
    return {.changesOwnCopies = false};
}

MaterialPass MaterialPass::ForSelfRefresh() {
    return {.obeysShadingOption = false, .light = Light::ByLastField};
}

void MaterialPass::Run(SceneObject& model) const {
    for (Ref<Renderer> renderer : model.GetAllInChildren<Renderer>(true))
        for (const auto& material : changesOwnCopies ? renderer->Materials() : renderer->SharedMaterials())
            if (material) SetUpShader(*material, CompleteByName(model, material));
}

// Gives the tag that chooses its light.
std::string MaterialPass::CompleteByName(SceneObject& model, const std::shared_ptr<Material>& material) const {
    MaterialName name(material->Name());
    if (light == Light::ByLastField) return name.Tag();
    if (loadsSharedTextures && name.Contains("sht")) {
        // Tag and missing number are evened out: "sht_coat_2_w" asks for "sht_coat_2", and
        // "sht_coat" for "sht_coat_1". A dye that is already there stays.
        std::string texture = fmt::format("{}_{}", name.Join({1, 2}), name.Number());
        model.GetOrAdd<SharedTextures>().LoadUnlessDyed(material, texture);
        return name.Tag();
    }
    // An empty tag later means the plain light picture.
    if (!knowsItems) return {};
    // For "shm" only the tag is read; no texture is loaded here.
    if (name.Contains("shm")) return name.Tag();
    if (name.Contains("nude") || name.Contains("foot"))
        ShowBareSkin(*material, name, skinBlend);
    else if (isFace)
        ShowFaceSkin(*material, model.Get<FaceTexture>(), skinBlend);
    return {};
}

void MaterialPass::SetUpShader(Material& material, std::string_view tag) const {
    if (!material.GetShader()) return;
    const std::string& shader = material.GetShader()->Name();
    // Comes before the light, because a material made plain gets no "_MatCap".
    if (obeysShadingOption && MustBePlain(shader)) return UseShader(material, PLAIN_SHADER);
    // Skin shaders take a light picture only under BySharedTag; the adding ones take it under each
    // kind of light.
    if (!AddsLight(shader) && !(light == Light::BySharedTag && BlendsSkin(shader))) return;
    const char* picture = tag == "w" ? "MatCap week" : tag == "m" ? "MatCap_Metal" : "MatCap";
    material.Set("_MatCap", CustomFunction::LoadTexture(picture));
}

void MaterialPass::SetSkinBlend(SceneObject& model, float blend) {
    for (Ref<Renderer> renderer : ShownIn<Renderer>(model))
        for (const std::shared_ptr<Material>& material : renderer->Materials())
            if (material && material->GetShader() && BlendsSkin(material->GetShader()->Name()))
                material->Set("_Blend", blend);
}
