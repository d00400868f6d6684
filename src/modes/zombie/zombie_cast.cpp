/*
 * Puts a zombie among the dancers and turns caught players into zombies too. ZombieStage supplies
 * the villain, the grave stones and the light of defeat, while ZombieCast lays one choice of
 * layout over either style's cast. The cast templates take stage and dancer as type arguments, so
 * both styles share them.
 */
#include "modes/boss/grave_stone.h"
#include "modes/fallen/fallen_cast.h"
#include "modes/zombie/char_ctrl_zombie.h"
#include "platform/device/chance.h"
#include "platform/scene/log.h"
#include "play/stage/light/spotlight_manager.h"

REFLECT(CharCtrl_Zombie, FallenDancer)

void CharCtrl_Zombie::Fall() {
    constexpr float TAG_TO_CAMERA = 180;
    ChangeZombie(TAG_TO_CAMERA);
}

// One of six zombies joins the dancers.
class ZombieStage : public FallenStage {
    COMPONENT(ZombieStage)
public:
    // Drawn anew at each call, so two calls may disagree.
    int Villain() const override { return Chance::Int(1, 7); }
    void Prepare(CharCtrl_Ingame& dancer) const override { PrepareGraveStone(dancer); }

protected:
    void LightDefeat() const override {
        if (Ref<SpotlightManager> light = SpotlightManager::Inst())
            light->TurnOnSpotlight(SpotlightManager::ColorEnum::GREEN);
    }
};
REFLECT(ZombieStage, FallenStage)

template <class Cast>
class ZombieCast : public Cast {
protected:
    void ChooseLayout() override {
        constexpr int MOST = 6;
        this->DummyCount = int(this->m_User.size());
        // 1 to 6 dancers are expected; 0 or 7 is logged, and the layout is used all the same.
        if (this->DummyCount < 1 || this->DummyCount > MOST)
            Log::Error("{}.Init(), m_User.Length : {}", this->Name(), this->DummyCount);
        this->UseLayout("Dummy/M_S_Dummy_Zombie");
    }
};

class CharManager_Zombie_Classic : public ZombieCast<FallenCast<CharManager_Classic, ZombieStage, CharCtrl_Zombie>> {
    COMPONENT(CharManager_Zombie_Classic)
};
REFLECT(CharManager_Zombie_Classic, CharManager_Classic)

class CharManager_Zombie_Bubble : public ZombieCast<FallenBubbleCast<ZombieStage, CharCtrl_Zombie>> {
    COMPONENT(CharManager_Zombie_Bubble)
};
REFLECT(CharManager_Zombie_Bubble, CharManager_Bubble)
