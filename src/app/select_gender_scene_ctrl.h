#pragma once
#include "app/scene_ctrl.h"

// Where a new account makes its character.
class SelectGenderSceneCtrl : public SceneCtrl {
    COMPONENT(SelectGenderSceneCtrl)
protected:
    Routine SceneProgress() override;
};
