/*
 * Films through a real camera from the place of a virtual one. Enabled virtual cameras stand in a
 * shared list in the order they were enabled. In its late frame the brain takes its set source or
 * picks one from that list, moves it after its targets and copies its place, turn and field of
 * view. Shake goes only into the copy, so it doesn't build up in the virtual camera.
 */
#include "platform/stage/virtual_camera.h"

#include "platform/render/camera.h"
#include "platform/scene/scene_object.h"
#include "platform/scene/time.h"

REFLECT(VirtualCamera, Component, FIELDS(m_follow, m_lookAt, m_fieldOfView, m_shake, m_priority))
REFLECT(CameraBrain, Component, FIELDS(m_source))

static std::vector<VirtualCamera*> s_virtualCameras;

void VirtualCamera::OnEnable() {
    s_virtualCameras.push_back(this);
}
void VirtualCamera::OnDisable() {
    std::erase(s_virtualCameras, this);
}

void VirtualCamera::SetFollow(Ref<SceneObject> target) {
    m_follow = target;
    m_hasOffset = false;
    if (target) Update();
}

void VirtualCamera::Update() {
    if (m_follow) {
        // Measured once and then kept. SetFollow clears the flag and updates at once, so a new
        // target's offset counts from that moment.
        if (!m_hasOffset) m_offset = Object().Position() - m_follow->Position();
        m_hasOffset = true;
        Object().SetPosition(m_follow->Position() + m_offset);
    }
    if (m_lookAt) Object().LookAt(m_lookAt->Position());
}

// Smooth, and without a beat that the eye could catch.
static float Tremble(float time, float phase) {
    return (std::sin(time * 6.28f + phase) + std::sin(time * 10.17f + phase * 2.3f) + std::sin(time * 2.61f + phase)) /
           3;
}

void CameraBrain::OnLateFrame() {
    Ref<Camera> camera = Object().Get<Camera>();
    VirtualCamera* source = m_source.Get();
    if (!source)
        for (VirtualCamera* candidate : s_virtualCameras)
            if (!source || candidate->Priority() >= source->Priority()) source = candidate;
    // A set source that is inactive isn't replaced by one from the list: the camera stays where it
    // is.
    if (!camera || !source || !source->IsActive()) return;

    source->Update();
    glm::vec3 position = source->Object().Position();
    glm::quat rotation = source->Object().Rotation();
    if (const ShakeProfile& shake = source->Shake(); !shake.IsNone()) {
        // Wrapped while still a double, as a float of a long running time would lose the fractions
        // that the sines need.
        float time = float(std::fmod(Time::SinceStart() * double(shake.frequency), 3600.0));
        position += rotation * glm::vec3(Tremble(time, 0), Tremble(time, 1), Tremble(time, 2)) * shake.distance;
        rotation =
            rotation * FromEuler(glm::vec3(Tremble(time, 3), Tremble(time, 4), Tremble(time, 5)) * shake.degrees);
    }
    Object().SetPosition(position);
    Object().SetRotation(rotation);
    camera->SetFieldOfView(source->FieldOfView());
}
