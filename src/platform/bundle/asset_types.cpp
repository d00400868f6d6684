/*
 * Turns the bytes of a bundled asset into an object, with one loader for each type name that a
 * bundle can hold. AssetType::Find picks the table row by that name; Bundle runs its loader and
 * keeps the result as an untyped pointer beside the row's key. Atlases and materials ask LoadAsset
 * for their textures while they load, so loads can nest.
 */
#include "platform/bundle/asset_types.h"

#include <nlohmann/json.hpp>

#include "platform/audio/audio_clip.h"
#include "platform/render/material.h"
#include "platform/render/window.h"
#include "platform/scene/log.h"
#include "platform/scene/scene.h"
#include "platform/stage/animator_controller.h"
#include "platform/stage/model.h"
#include "platform/template/template_reader.h"
#include "platform/ui/atlas.h"

namespace {

using AssetBytes = std::vector<uint8_t>;

std::string_view TextOf(const AssetBytes& bytes) {
    return {reinterpret_cast<const char*>(bytes.data()), bytes.size()};
}

std::shared_ptr<void> LoadText(const std::string& name, AssetBytes bytes) {
    return std::make_shared<TextAsset>(name, std::move(bytes));
}

std::shared_ptr<void> LoadPicture(const std::string& name, AssetBytes bytes) {
    return Texture::FromPicture(bytes, name);
}

std::shared_ptr<void> LoadSound(const std::string& name, AssetBytes bytes) {
    return std::make_shared<AudioClip>(name, std::move(bytes));
}

std::shared_ptr<void> LoadAtlas(const std::string& name, AssetBytes bytes) {
    std::string text(TextOf(bytes));
    // The last two arguments turn exceptions off and allow comments. Broken text gives a value
    // that is no object, and so ends in the error below.
    nlohmann::json root = nlohmann::json::parse(text, nullptr, false, true);
    auto picture = root.is_object() ? root.find("texture") : root.end();
    if (picture == root.end() || !picture->is_string()) throw Error(fmt::format("atlas \"{}\" names no texture", name));
    return Atlas::Parse(text, LoadAsset<Texture>(picture->get<std::string>()), name);
}

std::shared_ptr<void> LoadTree(const std::string& name, AssetBytes bytes) {
    TemplateReader reader(name);
    SceneObject* tree = reader.Read(TextOf(bytes));
    if (!tree) throw Error(fmt::format("the template {} can't be used:{}", name, reader.Faults()));
    if (std::string gaps = reader.Gaps(); !gaps.empty()) Log::Error("The template {} has gaps:{}", name, gaps);
    // The last owner to let go gives the tree to DeleteTemplate instead of a plain delete.
    return std::shared_ptr<SceneObject>(tree, [](SceneObject* object) { Scene::DeleteTemplate(*object); });
}

std::shared_ptr<void> LoadModel(const std::string& name, AssetBytes bytes) {
    return Model::Load(bytes, name);
}

// Written as text, or the first motion of a binary model.
std::shared_ptr<void> LoadClip(const std::string& name, AssetBytes bytes) {
    // A binary glTF file starts with these four bytes; anything else is read as JSON text.
    if (!TextOf(bytes).starts_with("glTF")) return AnimationClip::FromJson(TextOf(bytes), name);
    std::shared_ptr<AnimationClip> clip = Model::Load(bytes, name)->GetClip("");
    if (!clip) throw Error(fmt::format("the model {} has no motion", name));
    clip->SetName(name);
    return clip;
}

std::shared_ptr<void> LoadController(const std::string& name, AssetBytes bytes) {
    // A shared_ptr<void> can't take a pointer to const, so const is cast off here. The table's key
    // is that of the const class, so askers get it back as const.
    return std::const_pointer_cast<AnimatorController>(AnimatorController::FromJson(TextOf(bytes), name));
}

// {"shader": "Unlit/Texture", "queue": 3000, "_MainTex": "smoke", "_Color": [1, 1, 1, 0.5], "_Blend": 0.5}
std::shared_ptr<void> LoadMaterial(const std::string& name, AssetBytes bytes) {
    nlohmann::json root = nlohmann::json::parse(TextOf(bytes), nullptr, false, true);
    if (!root.is_object() || !root.contains("shader") || !root["shader"].is_string())
        throw Error(fmt::format("material \"{}\" names no shader", name));
    // Without a window nothing is drawn.
    std::shared_ptr<Shader> shader = Window::Current() ? Shader::Find(root["shader"]) : nullptr;
    auto material = std::make_shared<Material>(std::move(shader), name);
    for (const auto& [key, value] : root.items()) {
        if (key == "queue" && value.is_number()) material->SetRenderQueue(value);
        // This also passes over "shader", which was dealt with above.
        if (!key.starts_with('_')) continue;
        if (value.is_string()) {
            material->Set(key, LoadAsset<Texture>(value));
        } else if (value.is_number()) {
            material->Set(key, value.get<float>());
        } else if (value.is_array()) {
            // Missing or non-numeric parts stay 0 and those after the fourth are ignored: [1, 0.5]
            // gives (1, 0.5, 0, 0).
            glm::vec4 numbers(0);
            for (size_t i = 0; i < std::min<size_t>(value.size(), 4); ++i)
                if (value[i].is_number()) numbers[int(i)] = value[i];
            material->Set(key, numbers);
        }
    }
    return material;
}

// Each key must belong to the very class whose pointer the loader returns. LoadedAsset::As and
// Bundle::Load cast the untyped pointer back on the strength of the key alone.
const AssetType ASSET_TYPES[] = {
    {"text", AssetKey<TextAsset>(), LoadText},
    {"picture", AssetKey<Texture>(), LoadPicture},
    {"atlas", AssetKey<Atlas>(), LoadAtlas},
    {"sound", AssetKey<AudioClip>(), LoadSound},
    {"template", AssetKey<SceneObject>(), LoadTree},
    {"model", AssetKey<Model>(), LoadModel},
    {"clip", AssetKey<AnimationClip>(), LoadClip},
    {"controller", AssetKey<const AnimatorController>(), LoadController},
    {"material", AssetKey<Material>(), LoadMaterial},
};

}  // namespace

// Case counts here, unlike in asset names. The result points into the static table, so bundle
// entries can keep it. An unknown name gives null, and Bundle then lists the asset but can't load
// it.
const AssetType* AssetType::Find(std::string_view name) {
    auto found = std::ranges::find_if(ASSET_TYPES, [&](const AssetType& type) { return name == type.name; });
    return found == std::end(ASSET_TYPES) ? nullptr : &*found;
}
