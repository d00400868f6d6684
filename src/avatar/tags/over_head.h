#pragma once
#include "platform/scene/scene_object.h"

class Camera;
class Widget;

// The bone that tags and balloons follow; none on a body without one.
inline Ref<SceneObject> HeadOf(const SceneObject& body) {
    return body.FindChild("Bip01/Bip01 Pelvis/Bip01 Spine/Bip01 Spine1/Bip01 Neck/Bip01 Head");
}

// Keeps a sign at the head, turned to the camera. Either may be none.
inline void FloatOverHead(SceneObject& sign, Ref<SceneObject> head, glm::vec3 offset, Ref<SceneObject> camera) {
    if (camera) sign.SetRotation(camera->Rotation());
    if (head) sign.SetPosition(head->Position() + offset);
}

// A close shot would blow up what floats over the dancers. So it shrinks there, and is drawn no larger than on the
// usual stage.
class SizeOverHead {
public:
    void Fit(SceneObject& sign, const Camera& viewer);

private:
    std::optional<glm::vec3> m_full;
    float m_part = 1;
};

// A sign over the stage that keeps off boards and within the screen, as the names over the heads do.
class SignOverHead {
public:
    void Follow(SceneObject& sign, Ref<SceneObject> head, glm::vec3 offset, Ref<SceneObject> camera,
                std::initializer_list<const Widget*> shown);
    // From where it stands now.
    void StepAside(SceneObject& sign, const Camera& viewer, std::initializer_list<const Widget*> shown);
    void Hide() { m_isShown = false; }  // the next one is at its place at once

private:
    SizeOverHead m_size;
    glm::vec2 m_way{0};  // as seen at a distance of 1
    bool m_isShown = false;
};
