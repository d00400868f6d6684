#pragma once
#include "play/stage/cameras/camera_ctrl_base.h"
#include "play/stage/cameras/close_up.h"

// Flies around the queen until the first mission, and then holds still, but for the player's fever.
class CameraCtrl_FrozenWorld : public CameraCtrl_Base {
    COMPONENT(CameraCtrl_FrozenWorld)
public:
    void OnCreate() override;
    void OnLateFrame() override { m_closeUp.Follow(); }

    void SetCamSpeed(float) override {}
    void StartCamera() override;
    void FeverCamera(int slot, bool isFeverTime, Ref<SceneObject> tr) override;
    void ResultCamera() override { TakeResultShot(); }

protected:
    std::vector<Ref<Camera>> Cameras() const override { return {IntroCamera, FixedCam}; }

private:
    struct Shot {
        glm::vec3 position;
        glm::quat rotation;
        float fieldOfView;
    };

    Ref<Camera> IntroCamera;
    CloseUp m_closeUp;
    std::optional<Shot> m_beforeFever;
};
