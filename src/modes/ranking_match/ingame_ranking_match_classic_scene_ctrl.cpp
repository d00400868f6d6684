#include "play/scenes/ingame_classic_scene_ctrl.h"

// What it builds stands in the mode's row.
class InGame_RankingMatchClassicSceneCtrl : public InGame_ClassicSceneCtrl {
    COMPONENT(InGame_RankingMatchClassicSceneCtrl)
};

REFLECT(InGame_RankingMatchClassicSceneCtrl, InGame_ClassicSceneCtrl)
