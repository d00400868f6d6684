#pragma once
#include "platform/scene/scene_object.h"

enum class FIGURE : int;

// Keeps a camera in front of one dancer, as near as that body asks for.
class CloseUp {
public:
    void Begin(SceneObject& camera, Ref<SceneObject> dancer, FIGURE figure);
    void Follow() const;  // late in every frame
    void End() { m_camera = nullptr; }

private:
    Ref<SceneObject> m_camera, m_dancer;
    glm::vec3 m_offset{0};
};
