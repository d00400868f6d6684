#pragma once
#include "app/scene_ctrl.h"

// Stands in for the controllers of scenes that aren't built yet: says so, and leads back.
class UnbuiltSceneCtrl : public SceneCtrl {
    COMPONENT(UnbuiltSceneCtrl)
public:
    void Leave();

protected:
    Routine SceneProgress() override;
};
