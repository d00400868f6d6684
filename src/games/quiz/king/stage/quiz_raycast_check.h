#pragma once
#include "platform/scene/component.h"

class Camera;
class EmotionUI;

// A tap on an avatar at a quiz desk opens the emotes towards that player.
class QuizRaycastCheck : public Component {
    COMPONENT(QuizRaycastCheck)
public:
    void OnStart() override;
    void OnDestroy() override;

    void SetCamera(Ref<Camera> camera) { targetCamera = camera; }
    void SetCheckState(bool isOn);  // off also closes the emotes

private:
    void HandlePress(SceneObject* touched, bool isPressed);

    Ref<Camera> targetCamera;
    Ref<EmotionUI> emotionUI;
    bool isCheckState = false;
};
