#pragma once
#include "platform/scene/component.h"

// Stands on a skeleton and knows its own bones by name, whatever else has been hung on them since.
class SkeletonBones : public Component {
    COMPONENT(SkeletonBones)
public:
    static SkeletonBones& Of(SceneObject& body);         // at first use the skeleton must be bare
    Ref<SceneObject> Find(std::string_view name) const;  // whatever its letter case

private:
    void Note(SceneObject& bone);

    std::unordered_map<std::string, Ref<SceneObject>> m_bones;
};

// Stands on a model. What the model has hung on a skeleton ends with it.
class NewBoneContainer : public Component {
    COMPONENT(NewBoneContainer)
public:
    void OnDestroy() override { DestroyBones(); }

    void Add(Ref<SceneObject> bone);
    void DestroyBones();

private:
    std::vector<Ref<SceneObject>> m_meshBoneList;
};

// Every model brings a copy of the skeleton that it was made on. Binding makes it move with an avatar's instead.
namespace BoneBinding {

struct Options {
    bool keepsOwnBones = false;  // only the bones that the skeleton lacks go over to it
    bool isFirstMeshOnly = false;
    bool movesPlainMeshes = false;  // meshes without bones go over too, each to the bone that it hung on
    std::optional<float> scale;     // of the bones that go over
};

// Meshes use the skeleton's bones of the same names. A bone that the skeleton lacks goes over to the namesake of its
// parent, and keeps its place there. True when a mesh's root bone is one of those.
bool Bind(SceneObject& model, SceneObject& body, const Options& options = {});

// What remains to be done for most models: their meshes stand at the root bone, their own skeleton goes.
void GatherChildren(SceneObject& model, const SceneObject& rootBone, float scale = 1);
void DropOwnSkeleton(SceneObject& model);

// Right on the parent, not turned and not scaled.
void PlaceOn(SceneObject& object, SceneObject& parent);

inline constexpr std::string_view ROOT_BONE = "Bip01";
// In place of a bone's name: the object hangs on the avatar as it is.
bool MeansNoBone(std::string_view bone);

}  // namespace BoneBinding
