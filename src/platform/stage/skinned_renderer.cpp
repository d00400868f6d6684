/*
 * Moves a geometry's points by scene objects that serve as bones, and hands the result to the
 * painter. ComputePose fills m_pose with one matrix of three rows for each used bone; Collect
 * calls it before listing parts, and Draw passes that stored pose on. Middle refreshes the same
 * m_pose and applies it to the points on the CPU. BindTo exchanges the bones for their namesakes
 * in another hierarchy.
 */
#include "platform/stage/skinned_renderer.h"

#include "platform/scene/scene_object.h"

REFLECT(SkinnedRenderer, Renderer, FIELDS(m_geometry, m_bones, m_rootBone))

Ref<SceneObject> Skeleton::FindBone(SceneObject& root, std::string_view name) {
    if (name.empty()) return nullptr;
    // Folds ASCII letters only: 'A' is 65, plus 32 gives 97, 'a'. Other bytes must match exactly.
    auto lower = [](char c) { return c >= 'A' && c <= 'Z' ? char(c + 32) : c; };
    if (std::ranges::equal(root.Name(), name, {}, lower, lower)) return &root;
    for (size_t i = 0; i < root.ChildCount(); ++i)
        if (Ref<SceneObject> bone = FindBone(root.Child(i), name)) return bone;
    return nullptr;
}

int SkinnedRenderer::BindTo(SceneObject& skeleton) {
    int missing = 0;
    for (Ref<SceneObject>& bone : m_bones) {
        if (!bone) continue;
        Ref<SceneObject> match = Skeleton::FindBone(skeleton, bone->Name());
        // Empty places were skipped above and don't count as missing; a bone listed twice counts
        // twice.
        match ? void(bone = match) : void(++missing);
    }
    // It may be none of those that move points.
    if (m_rootBone)
        if (Ref<SceneObject> match = Skeleton::FindBone(skeleton, m_rootBone->Name())) m_rootBone = match;
    return missing;
}

// The rows of world * bind, four numbers at a time: this runs for every bone of every mesh in every frame.
static void MoveByBone(const float* world, const float* bind, float* result) {
    using Four = float __attribute__((vector_size(16), aligned(4), may_alias));
    // The type's aligned(4) lets a matrix start at any float, and may_alias permits reading floats
    // through it.
    auto at = [](const float* from) { return *reinterpret_cast<const Four*>(from); };
    Four bind0 = at(bind), bind1 = at(bind + 4), bind2 = at(bind + 8);
    for (int row = 0; row < 3; ++row) {
        // World is stored by columns, bind by rows. Row 1 takes world[1], [5] and [9] as factors
        // for the bind rows, and world[13], the translation, goes into the fourth number.
        Four sum =
            bind0 * world[row] + bind1 * world[4 + row] + bind2 * world[8 + row] + Four{0, 0, 0, world[12 + row]};
        *reinterpret_cast<Four*>(result + row * 4) = sum;
    }
}

std::span<const Painter::BoneRows> SkinnedRenderer::ComputePose() {
    const std::vector<uint16_t>& used = m_geometry->UsedBones();
    const std::vector<Geometry::BindPose>& binds = m_geometry->BindPoses();
    // At least one entry, so geometry without bones still moves with this object.
    m_pose.resize(std::max<size_t>(used.size(), 1));
    if (used.empty()) m_pose[0] = Painter::ToRows(Object().WorldMatrix());
    for (size_t i = 0; i < used.size(); ++i) {
        size_t place = used[i];
        SceneObject* bone = place < m_bones.size() ? m_bones[place].Get() : nullptr;
        if (bone)
            MoveByBone(&bone->WorldMatrix()[0].x, &binds[place][0].x, &m_pose[i][0].x);
        else
            m_pose[i] = Painter::ToRows(Object().WorldMatrix());
    }
    return m_pose;
}

glm::vec3 SkinnedRenderer::Middle() {
    if (!m_geometry || m_geometry->Positions().empty()) return Object().Position();
    std::span<const Painter::BoneRows> pose = ComputePose();
    // Influences name bones by bind pose, while the pose is packed by used bones: if bones 4 and 7
    // are used, places[7] is 1. The extra entry keeps index 0 valid without bind poses.
    std::vector<size_t> places(m_geometry->BindPoses().size() + 1);  // of each bone in the pose
    for (size_t i = 0; i < m_geometry->UsedBones().size(); ++i) places[m_geometry->UsedBones()[i]] = i;
    const std::vector<Geometry::Influence>& influences = m_geometry->Influences();
    // The box starts inside out, so the first point sets both corners.
    glm::vec3 low(std::numeric_limits<float>::max()), high = -low;
    for (size_t i = 0; i < m_geometry->Positions().size(); ++i) {
        glm::vec4 point(m_geometry->Positions()[i], 1);
        Geometry::Influence influence = influences.empty() ? Geometry::Influence() : influences[i];
        glm::vec3 moved(0);
        for (int bone = 0; bone < 4; ++bone) {
            if (influence.weights[bone] == 0) continue;
            const Painter::BoneRows& rows = pose[places[influence.bones[size_t(bone)]]];
            moved += influence.weights[bone] *
                     glm::vec3(glm::dot(rows[0], point), glm::dot(rows[1], point), glm::dot(rows[2], point));
        }
        low = glm::min(low, moved), high = glm::max(high, moved);
    }
    return (low + high) / 2.f;
}

void SkinnedRenderer::Collect(const View& view, std::vector<Part>& parts) {
    if (!m_geometry || !view.Sees(Object().Layer())) return;
    ComputePose();
    glm::vec3 center = m_rootBone ? m_rootBone->Position() : Object().Position();
    for (size_t i = 0; i < m_geometry->Parts().size(); ++i) AddPart(view, parts, i, center);
}

void SkinnedRenderer::Draw(const View& view, const Part& part) {
    // AddPart listed only parts that have a material, so the pointer holds unless the materials
    // change after Collect.
    Painter::Draw(*m_geometry, size_t(part.index), *MaterialOf(size_t(part.index)), view, m_pose, LightMap());
}
