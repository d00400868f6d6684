#pragma once
#include "platform/scene/scene_object.h"

// Keeps one avatar's soles from sinking into the floor, whatever its shoes and its dance.
class Footing {
public:
    Footing() = default;
    Footing(SceneObject& avatar, float shoesHeight, float startY);
    // Of the avatar in this slot. It has no body until the avatar has its shoes on.
    static Footing Of(int slot, SceneObject& avatar);

    bool HasBody() const { return m_body && m_spine && m_leftFoot && m_rightFoot; }
    void Correct() const;  // after the animators have run
    void Release() const;  // the body goes where its avatar goes

    glm::vec3 Body() const { return m_body->Position(); }
    glm::vec3 Spine() const { return m_spine->Position(); }
    glm::vec3 FootStep() const;  // between the feet, just above the floor

private:
    Ref<SceneObject> m_body, m_spine, m_leftFoot, m_rightFoot;
    float m_shoesHeight = 0, m_startY = 0;
};
