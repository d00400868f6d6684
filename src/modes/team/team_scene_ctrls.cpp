// What the scenes of the team modes build stands in the modes' rows.
#include "play/scenes/ingame_bubble_scene_ctrl.h"
#include "play/scenes/ingame_classic_scene_ctrl.h"

// Declares a component without code of its own, which behaves just as its base does, and registers
// it under its own name. The macro ends in REFLECT, so its uses stand without a semicolon.
#define TEAM_SCENE(Name, Base)   \
    class Name : public Base {   \
        COMPONENT(Name)          \
    };                           \
    REFLECT(Name, Base)

// A base has to stand above its heirs: the two TSNPC scenes build on the TS ones, the others
// directly on the plain InGame controllers.
TEAM_SCENE(InGame_TS_ClassicSceneCtrl, InGame_ClassicSceneCtrl)
TEAM_SCENE(InGame_TS_BubbleSceneCtrl, InGame_BubbleSceneCtrl)
TEAM_SCENE(InGame_TSNPC_ClassicSceneCtrl, InGame_TS_ClassicSceneCtrl)
TEAM_SCENE(InGame_TSNPC_BubbleSceneCtrl, InGame_TS_BubbleSceneCtrl)
TEAM_SCENE(InGame_TeanJellyCat_ClassicSceneCtrl, InGame_ClassicSceneCtrl)
TEAM_SCENE(InGame_TeamJellyCat_BubbleSceneCtrl, InGame_BubbleSceneCtrl)
TEAM_SCENE(InGame_SMTB_ClassicSceneCtrl, InGame_ClassicSceneCtrl)
TEAM_SCENE(InGame_SMTB_BubbleSceneCtrl, InGame_BubbleSceneCtrl)
TEAM_SCENE(InGame_Bomb_ClassicSceneCtrl, InGame_ClassicSceneCtrl)
TEAM_SCENE(InGame_Bomb_BubbleSceneCtrl, InGame_BubbleSceneCtrl)
TEAM_SCENE(InGame_DanceFighter_ClassicSceneCtrl, InGame_ClassicSceneCtrl)
TEAM_SCENE(InGame_DanceFighter_BubbleSceneCtrl, InGame_BubbleSceneCtrl)
