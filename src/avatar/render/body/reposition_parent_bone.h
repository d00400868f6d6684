#pragma once
#include "platform/scene/component.h"

// Gives its object, once, a place or a turn that is measured from some other object of the avatar.
class RepositionParentBone : public Component {
    COMPONENT(RepositionParentBone)
public:
    void OnStart() override;

private:
    Ref<SceneObject> Reference(Ref<SceneObject> given, const std::string& name) const;

    Ref<SceneObject> m_PosionParent;
    std::string m_FindPosionObjectName;  // goes before the object itself
    bool m_IsPosion = false;
    glm::vec3 m_positon{0};
    Ref<SceneObject> m_RotationParent;
    std::string m_FindRotationObjectName;
    bool m_IsRotation = false;
    glm::vec3 m_Rotation{0};
};
