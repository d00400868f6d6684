#pragma once
#include "play/scenes/ingame_scene_ctrl.h"

// Builds a game of the Classic style, or any other whose loop loads all that it needs by itself, and starts by itself.
class InGame_ClassicSceneCtrl : public InGameSceneCtrl {
    COMPONENT(InGame_ClassicSceneCtrl)
protected:
    Routine BuildGame() override;
};
