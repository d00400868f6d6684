#pragma once
#include "platform/scene/scene_object.h"

// The bone that tags and balloons follow; none on a body without one.
inline Ref<SceneObject> HeadOf(const SceneObject& body) {
    return body.FindChild("Bip01/Bip01 Pelvis/Bip01 Spine/Bip01 Spine1/Bip01 Neck/Bip01 Head");
}

// Keeps a sign at the head, turned to the camera. Either may be none.
inline void FloatOverHead(SceneObject& sign, Ref<SceneObject> head, glm::vec3 offset, Ref<SceneObject> camera) {
    if (camera) sign.SetRotation(camera->Rotation());
    if (head) sign.SetPosition(head->Position() + offset);
}
