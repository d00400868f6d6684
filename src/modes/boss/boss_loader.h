#pragma once
#include "core/screens/particle_type.h"
#include "platform/scene/scene_object.h"

class AssetUse;
class BossFigure;
class ParticleSystem;

// Brings a boss while a game loads. The cast adds one to its own object, with which all of it goes:
//
//     Routine CharManager_DefeatMonster_Classic::LoadExtras() {
//         auto& loader = Object().Add<BossLoader>();
//         co_await loader.Load(7, {PARTICLE_TYPE::AppearBoss});
//         ... loader.Find<DefeatMonster_BossManager>()
class BossLoader : public Component {
    COMPONENT(BossLoader)
public:
    BossLoader();
    ~BossLoader() override;

    // The boss wears the set of that special character. It is played without an effect that can't be had; without the
    // boss itself the player is told, and the game given up.
    Routine Load(int character, std::vector<PARTICLE_TYPE> effects);
    template <class Boss = BossFigure>
    Ref<Boss> Find() const {
        return Object().GetInChildren<Boss>(true);
    }

private:
    void LoadFigure(int character);
    void LoadEffect(PARTICLE_TYPE type, size_t index);
    AssetUse& NewUse();

    std::vector<std::unique_ptr<AssetUse>> m_uses;
    std::vector<Ref<ParticleSystem>> m_effects;
};
