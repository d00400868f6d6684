/*
 * Keeps a loaded model as a template that Create copies into the scene, and finds models and their
 * meshes by name. A model already registered under its name is returned without reading its file
 * again.
 */
#include "platform/stage/model.h"

#include "platform/device/files.h"
#include "platform/scene/scene.h"
#include "platform/stage/animation_clip.h"
#include "platform/stage/geometry.h"

Model::Model(std::string name) : m_name(std::move(name)), m_template(&Scene::CreateTemplate(m_name)) {}
Model::~Model() {
    Scene::DeleteTemplate(*m_template);
}

SceneObject& Model::Create(Ref<SceneObject> parent) const {
    return Scene::Copy(*m_template, parent);
}

std::shared_ptr<AnimationClip> Model::GetClip(std::string_view name) const {
    // An empty name matches at once and so gives the first clip.
    for (const std::shared_ptr<AnimationClip>& clip : m_clips)
        if (name.empty() || clip->Name() == name) return clip;
    return nullptr;
}

template <>
std::shared_ptr<Model> LoadAsset<Model>(const std::string& name) {
    if (std::shared_ptr<Model> model = NamedAssets<Model>::Find(name)) return model;
    std::optional<std::vector<uint8_t>> bytes = Files::ReadBytes(Files::BuiltinFolder() + "/" + name + ".glb");
    if (!bytes) throw Error(fmt::format("there is no model \"{}\"", name));
    std::shared_ptr<Model> model = Model::Load(*bytes, name);
    // Reached only if loading did not throw, so a failed load registers nothing here.
    NamedAssets<Model>::Add(name, model);
    return model;
}

template <>
std::shared_ptr<Geometry> LoadAsset<Geometry>(const std::string& name) {
    if (std::shared_ptr<Geometry> shape = NamedAssets<Geometry>::Find(name)) return shape;
    // The name "car:wheel" gives model "car" and mesh "wheel"; without a colon the whole name is
    // the model's, and its first mesh is taken.
    size_t colon = name.rfind(':');
    std::shared_ptr<Model> model = LoadAsset<Model>(name.substr(0, colon));
    for (const std::shared_ptr<Geometry>& shape : model->Shapes())
        if (colon == name.npos || shape->Name() == std::string_view(name).substr(colon + 1)) return shape;
    throw Error(fmt::format("there is no mesh \"{}\"", name));
}
