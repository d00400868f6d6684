/*
 * Binds a model's meshes to an avatar's skeleton by bone name, ignoring case. Bones that the
 * skeleton knows are swapped for its own; others move under the skeleton's namesake of their
 * parent. What leaves the model this way is listed in its NewBoneContainer, so that DestroyBones
 * can still find and remove it. Bind returns whether a mesh kept a root bone that went over.
 */
#include "avatar/render/body/bone_binding.h"

#include "avatar/render/body/shown_in.h"
#include "avatar/render/loading/model_slot.h"
#include "platform/device/culture.h"
#include "platform/scene/scene_object.h"
#include "platform/stage/animator.h"
#include "platform/stage/mesh_renderer.h"
#include "platform/stage/skinned_renderer.h"

REFLECT(SkeletonBones, Component)
REFLECT(NewBoneContainer, Component)

SkeletonBones& SkeletonBones::Of(SceneObject& body) {
    SkeletonBones& bones = body.GetOrAdd<SkeletonBones>();
    // Noted only while the index is empty, so bones hung on later do not enter it.
    if (bones.m_bones.empty()) bones.Note(body);
    return bones;
}

void SkeletonBones::Note(SceneObject& bone) {
    // Parents are noted before their children, and emplace keeps the first bone of a name.
    m_bones.emplace(Culture::ToLower(bone.Name()), bone);
    for (Ref<SceneObject> child : bone.Children()) Note(*child);
}

Ref<SceneObject> SkeletonBones::Find(std::string_view name) const {
    auto found = m_bones.find(Culture::ToLower(name));
    return found == m_bones.end() ? nullptr : found->second;
}

void NewBoneContainer::Add(Ref<SceneObject> bone) {
    if (std::ranges::find(m_meshBoneList, bone) == m_meshBoneList.end()) m_meshBoneList.push_back(bone);
}

void NewBoneContainer::DestroyBones() {
    // The list is emptied before the bones are discarded, so a second call finds nothing to do.
    for (Ref<SceneObject> bone : std::exchange(m_meshBoneList, {})) Discard(bone);
}

namespace {

class Binder {
public:
    Binder(SceneObject& model, SceneObject& body, const BoneBinding::Options& options)
        : m_model(model), m_skeleton(SkeletonBones::Of(body)), m_options(options) {}

    void Bind(SkinnedRenderer& mesh) {
        std::vector<Ref<SceneObject>> bones = mesh.Bones();
        // Works on a copy and replaces entries in place, because skin weights refer to bones by
        // index; null entries keep their place for the same reason. With keepsOwnBones the copy is
        // not written back, but unknown bones have still been handed over.
        for (Ref<SceneObject>& bone : bones) {
            if (!bone) continue;
            if (Ref<SceneObject> namesake = m_skeleton.Find(bone->Name()))
                bone = namesake;
            else
                HandOver(*bone);
        }
        if (!m_options.keepsOwnBones) mesh.SetBones(std::move(bones));
        Ref<SceneObject> root = mesh.RootBone();
        if (!root) return;
        if (Ref<SceneObject> namesake = m_skeleton.Find(root->Name()))
            mesh.SetRootBone(namesake);
        else
            m_hasHungRoot |= HasGoneOver(*root);
    }

    // Say "Tail1" hangs on "Bip01 Pelvis" and "Tail2" on "Tail1", and the skeleton has neither
    // tail. "Tail1" moves to the skeleton's pelvis; "Tail2" finds no namesake of its parent and
    // simply travels along. A scale, if given, is set on it as well, since its ancestor has gone
    // over.
    void HandOver(SceneObject& object) {
        if (&object == &m_model || !object.Parent()) return;
        if (Ref<SceneObject> parent = m_skeleton.Find(object.Parent()->Name())) Move(object, *parent);
        if (m_options.scale && HasGoneOver(object)) object.SetLocalScale(glm::vec3(*m_options.scale));
    }

    bool HasHungRoot() const { return m_hasHungRoot; }

private:
    void Move(SceneObject& object, SceneObject& parent) {
        // Must be asked before SetParent, after which the object is no longer below the model. One
        // that an earlier mesh already moved is not listed again.
        if (object.IsChildOf(m_model)) {
            m_model.GetOrAdd<NewBoneContainer>().Add(object);
            // The model's own motions go on moving it.
            for (Ref<Animator> animator : m_model.GetAllInChildren<Animator>(true)) animator->KeepHoldOf(object);
        }
        object.SetParent(&parent, false);
        object.SetLayerDeep(parent.Layer());
        m_moved.emplace_back(object);
    }

    bool HasGoneOver(const SceneObject& object) const {
        return std::ranges::any_of(m_moved, [&](Ref<SceneObject> moved) { return object.IsChildOf(*moved); });
    }

    SceneObject& m_model;
    const SkeletonBones& m_skeleton;
    const BoneBinding::Options& m_options;
    std::vector<Ref<SceneObject>> m_moved;
    bool m_hasHungRoot = false;
};

}  // namespace

namespace BoneBinding {

bool Bind(SceneObject& model, SceneObject& body, const Options& options) {
    Binder binder(model, body, options);
    // Gathered before plain meshes are handed over, since that can take objects out of the model,
    // where this search would no longer reach them.
    std::vector<Ref<SkinnedRenderer>> meshes = ShownIn<SkinnedRenderer>(model);
    if (options.movesPlainMeshes)
        for (Ref<MeshRenderer> mesh : ShownIn<MeshRenderer>(model)) binder.HandOver(mesh->Object());
    for (Ref<SkinnedRenderer> mesh : meshes) {
        binder.Bind(*mesh);
        if (options.isFirstMeshOnly) break;
    }
    return binder.HasHungRoot();
}

void GatherChildren(SceneObject& model, const SceneObject& rootBone, float scale) {
    for (Ref<SceneObject> child : model.Children()) {
        // Sets the world position, so children gather at the root bone wherever the model itself
        // stands.
        child->SetPosition(rootBone.Position());
        child->SetLocalScale(glm::vec3(scale));
    }
}

void DropOwnSkeleton(SceneObject& model) {
    Discard(model.FindChild(ROOT_BONE));
}

void PlaceOn(SceneObject& object, SceneObject& parent) {
    object.SetParent(&parent, false);
    object.SetLocalPlace(glm::vec3(0), glm::quat(1, 0, 0, 0), glm::vec3(1));
}

bool MeansNoBone(std::string_view bone) {
    return Culture::EqualsIgnoreCase(bone, "empty");
}

}  // namespace BoneBinding
