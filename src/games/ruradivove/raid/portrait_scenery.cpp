/*
 * Moves the raid's surroundings frame by frame: the camera flies along z while corridor segments
 * are moved ahead of it, and two small components steer the turn and the place of effects.
 */
#include "games/ruradivove/raid/portrait_scenery.h"

#include "platform/scene/scene_object.h"
#include "platform/scene/time.h"

REFLECT(PortraitSceneCamera, Component, FIELDS(CamTransform, SceneTransforms, UnitPerSecond, SceneDistance))
REFLECT(PortraitParticleRotation, Component, FIELDS(IsFixedRotate))
REFLECT(PortraitParticleTargeting, Component, FIELDS(Target))

void PortraitSceneCamera::OnCreate() {
    camDefaultPosition = CamTransform->LocalPosition().z;
    startedTime = Time::RealSinceStart();
}

void PortraitSceneCamera::OnFrame() {
    glm::vec3 place = CamTransform->LocalPosition();
    // Reckoned from the start time and not added up per frame, so uneven frames cause no drift.
    place.z = camDefaultPosition + UnitPerSecond * float(Time::RealSinceStart() - startedTime);
    CamTransform->SetLocalPosition(place);
    float corridor = SceneDistance * float(SceneTransforms.size());
    for (const Ref<SceneObject>& segment : SceneTransforms) {
        glm::vec3 start = segment->LocalPosition();
        // The device may have slept for many lengths.
        float jumps = std::ceil((place.z - start.z - SceneDistance) / corridor);
        if (jumps > 0) segment->SetLocalPosition(start + glm::vec3(0, 0, jumps * corridor));
    }
}

void PortraitParticleRotation::OnFrame() {
    if (!IsFixedRotate) Object().SetRotation({1, 0, 0, 0});
}

void PortraitParticleTargeting::OnFrame() {
    // A local place is copied, so this fits only if both hang under the same parent.
    Object().SetLocalPosition(Target->LocalPosition());
}
