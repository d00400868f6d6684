#include "platform/bundle/asset_types.h"

#include <nlohmann/json.hpp>

#include "platform/audio/audio_clip.h"
#include "platform/scene/log.h"
#include "platform/scene/scene.h"
#include "platform/template/template_reader.h"
#include "platform/ui/atlas.h"

namespace {

using AssetBytes = std::vector<uint8_t>;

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
    std::string text(bytes.begin(), bytes.end());
    nlohmann::json root = nlohmann::json::parse(text, nullptr, false, true);
    auto picture = root.is_object() ? root.find("texture") : root.end();
    if (picture == root.end() || !picture->is_string()) throw Error(fmt::format("atlas \"{}\" names no texture", name));
    return Atlas::Parse(text, LoadAsset<Texture>(picture->get<std::string>()), name);
}

std::shared_ptr<void> LoadTree(const std::string& name, AssetBytes bytes) {
    TemplateReader reader(name);
    SceneObject* tree = reader.Read({reinterpret_cast<const char*>(bytes.data()), bytes.size()});
    if (!tree) throw Error(fmt::format("the template {} can't be used:{}", name, reader.Faults()));
    if (std::string gaps = reader.Gaps(); !gaps.empty()) Log::Error("The template {} has gaps:{}", name, gaps);
    return std::shared_ptr<SceneObject>(tree, [](SceneObject* object) { Scene::DeleteTemplate(*object); });
}

const AssetType ASSET_TYPES[] = {
    {"text", AssetKey<TextAsset>(), LoadText},      {"picture", AssetKey<Texture>(), LoadPicture},
    {"atlas", AssetKey<Atlas>(), LoadAtlas},        {"sound", AssetKey<AudioClip>(), LoadSound},
    {"template", AssetKey<SceneObject>(), LoadTree},
};

}  // namespace

const AssetType* AssetType::Find(std::string_view name) {
    auto found = std::ranges::find_if(ASSET_TYPES, [&](const AssetType& type) { return name == type.name; });
    return found == std::end(ASSET_TYPES) ? nullptr : &*found;
}
