/*
 * Sets an object's place and turn at start, each only if its flag is on, measured from an object
 * that is given directly or looked up by name, first within the avatar.
 */
#include "avatar/render/body/reposition_parent_bone.h"

#include "avatar/render/char_rnd.h"
#include "core/rules/custom_function_ui.h"
#include "platform/scene/scene_object.h"

REFLECT(RepositionParentBone, Component,
        FIELDS(m_PosionParent, m_FindPosionObjectName, m_IsPosion, m_positon, m_RotationParent,
               m_FindRotationObjectName, m_IsRotation, m_Rotation))

Ref<SceneObject> RepositionParentBone::Reference(Ref<SceneObject> given, const std::string& name) const {
    if (name.empty()) return given;
    // Other avatars may stand under the same topmost object.
    if (Ref<CharRnd> avatar = Object().GetInParents<CharRnd>())
        if (Ref<SceneObject> own = CustomFunction::FindChildByName(name, avatar->Object())) return own;
    return CustomFunction::FindChildByName(name, Object().Root());
}

void RepositionParentBone::OnStart() {
    if (m_IsPosion) {
        Ref<SceneObject> from = Reference(m_PosionParent, m_FindPosionObjectName);
        // Without a reference the same values count from the object's own parent instead.
        from ? Object().SetPosition(from->ToWorld(m_positon)) : Object().SetLocalPosition(m_positon);
    }
    if (m_IsRotation) {
        Ref<SceneObject> from = Reference(m_RotationParent, m_FindRotationObjectName);
        // The reference's rotation stands on the left, so m_Rotation turns about the reference's
        // axes and not the world's.
        from ? Object().SetRotation(from->Rotation() * FromEuler(m_Rotation)) : Object().SetLocalEuler(m_Rotation);
    }
}
