/*
 * Late in the frame, projects the target's position with its offset through a camera and places
 * the object at that point in its parent's space, or hides its children while the point is out of
 * view.
 */
#include "platform/ui/follow_target.h"

#include "platform/render/camera.h"
#include "platform/ui/ui_tools.h"

REFLECT(FollowTarget, Component, FIELDS(m_target, m_camera, m_offset, m_hidesOutOfView))

void FollowTarget::OnLateFrame() {
    SceneObject* target = m_target.Get();
    Camera* camera = m_camera ? m_camera.Get() : target ? Camera::ForLayer(target->Layer()) : nullptr;
    if (!target || !camera) return;
    glm::vec3 point = target->Position() + m_offset, seen = camera->WorldToViewport(point);
    bool isInView = seen.z > 0 && seen.x >= 0 && seen.x <= 1 && seen.y >= 0 && seen.y <= 1;
    // Equal flags mean that the children are out of step: in view yet hidden, or out of view yet
    // shown. So they are switched only when that changes.
    if (m_hidesOutOfView && isInView == m_isHidden) {
        m_isHidden = !isInView;
        for (size_t i = 0; i < Object().ChildCount(); ++i) Object().Child(i).SetActive(isInView);
    }
    if (isInView || !m_hidesOutOfView)
        Object().SetLocalPosition({UiTools::FromScreen(camera->WorldToScreen(point), *Object().Parent()), 0});
}
