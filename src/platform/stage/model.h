#pragma once

#include "platform/render/named_assets.h"
#include "platform/scene/entity.h"

class AnimationClip;
class Geometry;
class Material;
class SceneObject;
class Texture;

// A model as an asset: a tree of objects with meshes, skins and materials that is only ever copied, and its clips.
class Model {
public:
    // From the bytes of a glTF file, text or binary, with everything inside it. Throws an error that names the model
    // when it is damaged. A material names its shader, its render queue and further properties among its extras:
    //   "extras": {"shader": "Custom/BlendingTexture_MatCap", "queue": 2100, "_Blend": 0.5}
    // Without a window a model has no textures and shaders.
    static std::shared_ptr<Model> Load(std::span<const uint8_t> bytes, const std::string& name);
    ~Model();

    const std::string& Name() const { return m_name; }
    SceneObject& Template() const { return *m_template; }
    // A copy in the scene, named like the model.
    SceneObject& Create(Ref<SceneObject> parent = nullptr) const;

    const std::vector<std::shared_ptr<AnimationClip>>& Clips() const { return m_clips; }
    std::shared_ptr<AnimationClip> GetClip(std::string_view name) const;  // an empty name: the first one
    const std::vector<std::shared_ptr<Material>>& Materials() const { return m_materials; }
    const std::vector<std::shared_ptr<Geometry>>& Shapes() const { return m_shapes; }

private:
    friend class GltfReader;
    explicit Model(std::string name);

    std::string m_name;
    SceneObject* m_template;
    std::vector<std::shared_ptr<AnimationClip>> m_clips;
    std::vector<std::shared_ptr<Material>> m_materials;
    std::vector<std::shared_ptr<Geometry>> m_shapes;
};

ASSET(Model)

// A template names a mesh as the model's, with the node's name after it: "props/chair:Seat".
ASSET(Geometry)
