#pragma once
#include "app/scene_ctrl.h"

class CharCtrl;
class IQTowerManager;

// Leads from the quiz server's lobby into the tower.
class IQTowerConnectButton : public Component {
    COMPONENT(IQTowerConnectButton)
public:
    void OnClickIQTower();
};

// Builds a visit to the tower: its stage, the player, the screens, and those who keep the player company.
class Quiz_IQTowerSceneCtrl : public SceneCtrl {
    COMPONENT(Quiz_IQTowerSceneCtrl)
protected:
    Routine SceneProgress() override;

private:
    Routine LoadStage();
    Routine CreateCharacter();

    Ref<IQTowerManager> iqtowerMgr;
};
