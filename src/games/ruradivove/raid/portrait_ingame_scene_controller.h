#pragma once
#include "games/ruradivove/lane/lane_scene_controller.h"

class BossController;
class PortraitUIController;

// The raid, with the phone upright: the runner strikes a boss until the song ends. Who falls begins anew. The server
// hears nothing of it.
class PortraitIngameSceneController : public LaneSceneController {
    COMPONENT(PortraitIngameSceneController)
public:
    void OnCreate() override;
    void OnDestroy() override;

    void Initialize(bool initUI) override;
    void InitCombo() override;
    void ShowResult(bool isSuccess) override;
    Ref<SceneObject> AimTarget() override;

    Ref<PortraitUIController> UICon;
    Ref<BossController> Boss;

protected:
    UITYPE Screen() const override;
    Routine Enter() override;
    bool IsHudReady() const override;
};
