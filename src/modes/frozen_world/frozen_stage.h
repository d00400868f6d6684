#pragma once
#include "core/screens/particle_type.h"
#include "modes/fallen/fallen_stage.h"

class AssetUse;
class ParticleSystem;

// The queen of the frozen world and her magic.
class FrozenStage : public FallenStage {
    COMPONENT(FrozenStage)
public:
    FrozenStage();
    ~FrozenStage() override;

    int Villain() const override;
    void Prepare(CharCtrl_Ingame& dancer) const override;
    Routine LoadExtras() override;
    void OnLoaded() override;

protected:
    void OnFall() override;
    void LightDefeat() const override;

private:
    void LoadEffect(AssetUse& use, PARTICLE_TYPE type, void (FrozenStage::*takeIn)(Ref<SceneObject> effect));
    void LoadedAuraParticle(Ref<SceneObject> effect);   // it shines around her staff
    void LoadedMagicParticle(Ref<SceneObject> effect);  // for when she casts

    std::unique_ptr<AssetUse> m_aura, m_magic;
    std::vector<Ref<ParticleSystem>> m_magicEffect;
};
