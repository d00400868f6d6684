#pragma once

#include "platform/scene/component.h"

class Camera;

// How a camera trembles: up to so far and by so many degrees, so many times a second. An amount of zero is no shake.
struct ShakeProfile {
    float distance = 0, degrees = 0, frequency = 1;
    bool IsNone() const { return distance == 0 && degrees == 0; }
};
RECORD(ShakeProfile, distance, degrees, frequency)

// A place to film from, without a camera of its own: a CameraBrain takes a real one there.
class VirtualCamera : public Component {
    COMPONENT(VirtualCamera)
public:
    // From now on it moves along with the target, keeping the distance that it has from it now. None: it stays.
    void SetFollow(Ref<SceneObject> target);
    Ref<SceneObject> Follow() const { return m_follow; }
    // Turns to it every frame. None: it keeps its direction.
    void SetLookAt(Ref<SceneObject> target) { m_lookAt = target; }
    Ref<SceneObject> LookAt() const { return m_lookAt; }
    float FieldOfView() const { return m_fieldOfView; }
    void SetFieldOfView(float degrees) { m_fieldOfView = degrees; }
    const ShakeProfile& Shake() const { return m_shake; }
    void SetShake(const ShakeProfile& shake) { m_shake = shake; }
    int Priority() const { return m_priority; }
    void SetPriority(int priority) { m_priority = priority; }

    void OnEnable() override;
    void OnDisable() override;

private:
    friend class CameraBrain;
    void Update();

    Ref<SceneObject> m_follow, m_lookAt;
    glm::vec3 m_offset{0};
    bool m_hasOffset = false;
    float m_fieldOfView = 60;
    ShakeProfile m_shake;
    int m_priority = 0;
};

// Drives the camera on its object from the active virtual camera of the highest priority; among equals from the one
// that became active last. Switched off, it leaves the camera where it is.
class CameraBrain : public Component {
    COMPONENT(CameraBrain)
public:
    // None: it chooses by priority.
    void SetSource(Ref<VirtualCamera> source) { m_source = source; }
    void OnLateFrame() override;

private:
    Ref<VirtualCamera> m_source;
};
