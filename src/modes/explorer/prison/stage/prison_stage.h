#pragma once
#include "modes/boss/boss_loader.h"

class CharCtrl_Ingame;

// What the prison needs beside its players: the jailer, his bomb and its explosion. The managers of both styles have
// one.
class PrisonStage : public Component {
    COMPONENT(PrisonStage)
public:
    PrisonStage();
    ~PrisonStage() override;
    void OnCreate() override;

    void Prepare(CharCtrl_Ingame& dancer);
    Routine Load();

private:
    Routine LoadBomb();
    void PlaceExplosion(glm::vec3 place);
    void Explode();

    std::unique_ptr<AssetUse> m_bomb, m_explosionUse;
    Ref<SceneObject> m_explosion;
};
