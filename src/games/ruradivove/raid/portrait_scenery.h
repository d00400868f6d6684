#pragma once
#include "platform/scene/component.h"

// Flies down a corridor without an end: a segment that lies a length behind goes to the front.
class PortraitSceneCamera : public Component {
    COMPONENT(PortraitSceneCamera)
public:
    void OnCreate() override;
    void OnFrame() override;

private:
    Ref<SceneObject> CamTransform;
    std::vector<Ref<SceneObject>> SceneTransforms;
    float UnitPerSecond = 10;
    float SceneDistance = 50;  // a segment's length

    float camDefaultPosition = 0;  // along the corridor, like all places here
    double startedTime = 0;        // real seconds
};

// An effect that stands as it was made, however what carries it turns.
class PortraitParticleRotation : public Component {
    COMPONENT(PortraitParticleRotation)
public:
    void OnFrame() override;

private:
    bool IsFixedRotate = false;  // it turns along
};

// An effect that follows something beside it.
class PortraitParticleTargeting : public Component {
    COMPONENT(PortraitParticleTargeting)
public:
    void OnFrame() override;

private:
    Ref<SceneObject> Target;
};
