#pragma once

#include "platform/render/camera.h"
#include "platform/scene/scene_object.h"

// Keeps an interface object over something in the scene, such as a name over a figure's head.
class FollowTarget : public Component {
    COMPONENT(FollowTarget)
public:
    void SetTarget(Ref<SceneObject> target) { m_target = target; }
    void SetCamera(Ref<Camera> camera) { m_camera = camera; }  // none: the one that draws the target
    void SetOffset(glm::vec3 offset) { m_offset = offset; }    // in the scene

    void OnLateFrame() override;

private:
    Ref<SceneObject> m_target;
    Ref<Camera> m_camera;
    glm::vec3 m_offset{0};
    bool m_hidesOutOfView = true;  // the children, while the camera doesn't see the target
    bool m_isHidden = false;
};
