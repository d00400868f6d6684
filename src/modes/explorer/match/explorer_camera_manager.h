#pragma once
#include "platform/scene/scene_object.h"

class BossCamera;

// The cameras of a fight: one that films it, and one for the moment of triumph. A lost fight ends in grey.
class Explorer_CameraManager : public Component {
    COMPONENT(Explorer_CameraManager)
public:
    void OnCreate() override;
    void OnDestroy() override;

    void Intro();
    void IngamePosition();
    void Shake();
    void Win();
    void Lose();

private:
    Ref<BossCamera> m_monsterCamera;
    Ref<SceneObject> m_monsterWinCameraObj;
};
