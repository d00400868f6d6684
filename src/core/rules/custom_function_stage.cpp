/*
 * Gives loaded models their shared pictures and changes their brightness. RefreshShader walks an
 * object's renderers, reads from the material names which picture is meant, and gets it through
 * LoadTexture, whose cache lasts as long as the program. The dimming part gathers mesh renderers
 * and writes a grey into their materials, at once for the stage or over time for a single object.
 */
#include "core/rules/custom_function_stage.h"

#include "avatar/model/player_info.h"
#include "core/stage/stage_loader.h"
#include "platform/device/culture.h"
#include "platform/scene/log.h"
#include "platform/scene/scene.h"
#include "platform/scene/time.h"
#include "platform/stage/mesh_renderer.h"
#include "platform/stage/skinned_renderer.h"
#include "play/stage/light/spotlight_manager.h"

namespace CustomFunction {

std::shared_ptr<Texture> LoadTexture(const std::string& path) {
    static std::unordered_map<std::string, std::shared_ptr<Texture>> loaded;
    // A failed load stays in the map as null, so later calls return that without another try or
    // warning; a texture that is no longer alive is loaded again.
    auto [entry, isNew] = loaded.try_emplace(path);
    bool isGone = entry->second && !entry->second->IsAlive();  // with the window that it was made for
    if (!isNew && !isGone) return entry->second;
    try {
        entry->second = LoadAsset<Texture>(path);
    } catch (const std::runtime_error& error) {
        Log::Warning("{}", error.what());
        entry->second = nullptr;
    }
    return entry->second;
}

// "f2_tunic_0012_a" takes the picture 12 of its kind.
static void ShareTexture(Material& material, const std::string& name) {
    std::vector<std::string> pieces = Text::Split(material.Name(), '_'), lower = Text::Split(name, '_');
    if (pieces.size() < 2) return;
    // A closing "a" or "n" is skipped, which is why two pieces are needed above. A number that is
    // unreadable or below 1 becomes 1; the sample name leads to SharedTexture/f2_tunic_12.
    std::string last = lower.back();
    if (last == "a" || last == "n") last = lower[lower.size() - 2];
    int number = std::max(1, Culture::ParseInt(last).value_or(0));
    if (auto picture = LoadTexture(fmt::format("SharedTexture/{}_{}_{}", pieces[0], pieces[1], number)))
        material.SetMainTexture(picture);
}

std::string SkinTexturePath(std::string_view figure, bool isFoot) {
    struct Skin {
        std::string_view figure, nude, foot;
    };
    static constexpr Skin SKINS[] = {
        {"m1", "PT_Nude_male_0001", "MFoot_1"},   {"f2", "PT_nude_female2_0001", "F2Foot_1"},
        {"m3", "PT_Nude_male3_0001", "M3Foot_1"}, {"f3", "PT_nude_female3_0001", "F3Foot_1"},
        {"m4", "M4Nude_1", "M4Foot_1"},           {"f4", "F4_Nude_1", "F4Foot_1"}};
    const Skin* skin = std::ranges::find(SKINS, figure, &Skin::figure);
    // A code that isn't listed gets the first row, m1.
    if (skin == std::end(SKINS)) skin = SKINS;
    return fmt::format("SharedTexture/{}", isFoot ? skin->foot : skin->nude);
}

static void ShowSkin(Material& material, std::string_view figure) {
    std::string picture = SkinTexturePath(figure, false);
    if (auto shader = Shader::Find("Custom/BlendingTexture_MatCap")) material.SetShader(shader);
    material.SetMainTexture(LoadTexture(picture));
    material.Set("_SubTex", LoadTexture(picture + "_skin01"));
}

void RefreshShader(SceneObject& object) {
    for (Ref<Renderer> renderer : object.GetAllInChildren<Renderer>(true)) {
        // Shared materials are changed in place, so whatever else uses them changes too.
        for (const std::shared_ptr<Material>& material : renderer->SharedMaterials()) {
            if (!material) continue;
            std::string name = Culture::ToLower(material->Name());
            // "sht" is tested first, so a name with both marks isn't treated as skin. The body
            // type's code is the first two letters, in lower case as SKINS has them.
            if (name.find("sht") != name.npos)
                ShareTexture(*material, name);
            else if (name.find("nude") != name.npos)
                ShowSkin(*material, std::string_view(name).substr(0, 2));
            if (material->GetShader() && material->GetShader()->Name().starts_with("MatCap/Vertex/Textured Add"))
                material->Set("_MatCap", LoadTexture("MatCap"));
        }
    }
}

std::string MatrialNameFilter(std::string_view name) {
    std::string plain(name);
    // Spaces go first and the marks after: "Skin (Instance)" becomes "Skin(Instance)" and then
    // "Skin".
    for (const char* mark : {" ", "(Instance)", "(instance)"}) plain = Text::Replace(plain, mark, "");
    return plain;
}

static std::vector<Ref<Renderer>> Meshes(SceneObject& object, bool withInactive) {
    std::vector<Ref<Renderer>> meshes;
    for (Ref<Renderer> renderer : object.GetAllInChildren<Renderer>(withInactive))
        if (renderer.As<MeshRenderer>() || renderer.As<SkinnedRenderer>()) meshes.push_back(renderer);
    return meshes;
}

// Writes the grey outright instead of scaling the old colour, so repeated calls don't add up;
// alpha stays as it was. Materials without _Color are passed over.
static void SetBrightness(Renderer& renderer, float brightness) {
    auto material = renderer.OwnMaterial();
    if (material && material->Has("_Color"))
        material->Set("_Color", Color{brightness, brightness, brightness, material->GetColor("_Color").a});
}

void DarkChangeStage(bool isDark) {
    // Goes off for both values of isDark, and before the checks that may end the call.
    if (Ref<SpotlightManager> spotlight = SpotlightManager::Inst()) spotlight->OffSpotlightImmediate_WhileShowTime();
    Ref<PlayerInfo> player = PlayerInfo::Inst();
    if (!player || !player->m_OnCamera || !player->m_OnBackground) return;
    SceneObject* stage = StageLoader::Inst()->m_Obj.Get();
    if (!stage) return;
    for (Ref<Renderer> renderer : Meshes(*stage, false)) SetBrightness(*renderer, isDark ? 0.2f : 1);
}

// Works on the meshes found at the start, inactive ones too; a renderer that vanishes during the
// fade is skipped. With isDark the brightness goes from 1 to 0.5, else from 0.5 to 1, so halfway
// it is 0.75 both ways.
Routine IDarkObject(Ref<SceneObject> object, bool isDark, float duration) {
    std::vector<Ref<Renderer>> meshes;
    for (Ref<Renderer> renderer : Meshes(*object, true)) meshes.emplace_back(renderer);
    if (meshes.empty()) co_return;
    auto show = [&](float part) {
        for (const Ref<Renderer>& renderer : meshes)
            if (renderer) SetBrightness(*renderer, isDark ? 1 - 0.5f * part : 0.5f + 0.5f * part);
    };
    double start = Time::RealSinceStart();
    for (float elapsed = 0; elapsed < duration; elapsed = float(Time::RealSinceStart() - start)) {
        co_await NextFrame();
        show(elapsed / duration);
    }
    // The loop stops short of the full duration, and doesn't run at all for a duration of 0; this
    // sets the exact end.
    show(1);
}

}  // namespace CustomFunction
