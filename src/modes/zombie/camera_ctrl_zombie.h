#pragma once
#include "play/stage/cameras/camera_ctrl_bubble.h"
#include "play/stage/cameras/camera_ctrl_classic.h"

// The directors of both styles, which end on a shot of the player alone.
class CameraCtrl_Zombie_Classic : public CameraCtrl_Classic {
    COMPONENT(CameraCtrl_Zombie_Classic)
public:
    void ResultCamera() override { TakeResultShot(); }
};

class CameraCtrl_Zombie_Bubble : public CameraCtrl_Bubble {
    COMPONENT(CameraCtrl_Zombie_Bubble)
public:
    void OnStart() override;
    void ResultCamera() override { TakeResultShot(); }
};
