#pragma once

#include "platform/stage/geometry.h"
#include "platform/stage/renderer.h"

// Draws geometry that bones move. The bones are scene objects, wherever they hang: a model's own skeleton, or an
// avatar's, onto which clothes are bound at run time. The poses in which the geometry was laid on its bones stay.
class SkinnedRenderer final : public Renderer {
    COMPONENT(SkinnedRenderer)
public:
    const std::shared_ptr<Geometry>& Shape() const { return m_geometry; }
    void SetShape(std::shared_ptr<Geometry> geometry) { m_geometry = std::move(geometry); }

    // One for each bind pose of the geometry. Empty places are allowed: what follows them stays with this object.
    const std::vector<Ref<SceneObject>>& Bones() const { return m_bones; }
    void SetBones(std::vector<Ref<SceneObject>> bones) { m_bones = std::move(bones); }
    Ref<SceneObject> RootBone() const { return m_rootBone; }
    void SetRootBone(Ref<SceneObject> bone) { m_rootBone = bone; }

    // Replaces every bone by the one of the same name at or below `skeleton`; returns how many it lacks. Those stay.
    int BindTo(SceneObject& skeleton);

    // Where the bones now take the points, in the order of the geometry's used bones.
    std::span<const Painter::BoneRows> ComputePose();

    // The middle of the box that holds its points as they are now, in the world.
    glm::vec3 Middle();

    void Collect(const View& view, std::vector<Part>& parts) override;
    void Draw(const View& view, const Part& part) override;

private:
    std::shared_ptr<Geometry> m_geometry;
    std::vector<Ref<SceneObject>> m_bones;
    Ref<SceneObject> m_rootBone;
    std::vector<Painter::BoneRows> m_pose;
};

namespace Skeleton {

// The first object at or below `root` with that name, depth first, ignoring case; null for none or an empty name.
Ref<SceneObject> FindBone(SceneObject& root, std::string_view name);

}  // namespace Skeleton
