/*
 * Sets up the queen and her effects for the fallen-dancer stage. Prepare gives each dancer of a
 * known figure its ice beforehand; LoadExtras fetches the aura, which goes to the queen's hand,
 * and the magic, which is held still. OnFall then makes her cast and plays the magic.
 */
#include "modes/frozen_world/frozen_stage.h"

#include "assets/asset_use.h"
#include "avatar/model/char_info.h"
#include "avatar/render/char_rnd.h"
#include "core/rules/custom_function_stage.h"
#include "core/widgets/particle_manager.h"
#include "modes/frozen_world/char_ctrl_frozen_world.h"
#include "platform/stage/particle_system.h"
#include "play/stage/light/spotlight_manager.h"

REFLECT(FrozenStage, FallenStage)

FrozenStage::FrozenStage() : m_aura(std::make_unique<AssetUse>()), m_magic(std::make_unique<AssetUse>()) {}
FrozenStage::~FrozenStage() = default;

int FrozenStage::Villain() const {
    constexpr int QUEEN = 12;
    return QUEEN;
}

void FrozenStage::Prepare(CharCtrl_Ingame& dancer) const {
    using enum FIGURE;
    FIGURE figure = dancer.m_Figure;
    bool isKid = figure == M3 || figure == F3;
    // M3 and F3 get the ice for kids, and M1, F2, M4 and F4 that for adults. A dancer of another
    // figure gets none.
    if (!isKid && figure != M1 && figure != F2 && figure != M4 && figure != F4) return;
    auto ice =
        ParticleManager::Inst()->GetParticleInfo(isKid ? PARTICLE_TYPE::Frozen_Kid_Ice : PARTICLE_TYPE::Frozen_AD_Ice);
    if (ice) dancer.m_Info->GetCharRnd()->SetTransformObj(ice, false);
}

// ---- The queen

Routine FrozenStage::LoadExtras() {
    LoadEffect(*m_aura, PARTICLE_TYPE::Frozen_Stick_Effect, &FrozenStage::LoadedAuraParticle);
    LoadEffect(*m_magic, PARTICLE_TYPE::Frozen_Attack2_Effect, &FrozenStage::LoadedMagicParticle);
    // Both loads are started before this wait, so they run side by side.
    co_await Until([this] { return !m_aura->IsPending() && !m_magic->IsPending(); });
}

void FrozenStage::LoadEffect(AssetUse& use, PARTICLE_TYPE type, void (FrozenStage::*takeIn)(Ref<SceneObject>)) {
    auto take = [this, takeIn](Ref<SceneObject> effect) {
        // The check for a failed load and the shader refresh are done here for both effects, so
        // the takers can count on an effect that isn't null.
        if (!effect) return;
        CustomFunction::RefreshShader(*effect);
        (this->*takeIn)(effect);
    };
    if (auto address = ParticleManager::Inst()->GetParticleInfo(type))
        use.LoadModel(address, AssetUse::Source::Plain, {this, take});
}

void FrozenStage::LoadedAuraParticle(Ref<SceneObject> effect) {
    Ref<FallenDancer> queen = VillainsDancer();
    // The bone is looked up by name in the queen's skeleton, so her dancer must be there already.
    // Without her or the bone, the aura hangs on the stage object.
    Ref<SceneObject> hand = queen ? queen->Object().FindDeep("Bip01 R Hand") : nullptr;
    effect->SetParent(hand ? hand : Ref<SceneObject>(Object()), false);
}

void FrozenStage::LoadedMagicParticle(Ref<SceneObject> effect) {
    effect->SetParent(&Object());
    m_magicEffect = effect->GetAllInChildren<ParticleSystem>(true);
    for (const Ref<ParticleSystem>& particles : m_magicEffect) {
        // Stop ends the emission, and Clear removes what has already been emitted.
        particles->Stop();  // until she casts
        particles->Clear();
    }
}

void FrozenStage::OnLoaded() {
    LetVillainPose("Idle");
}

void FrozenStage::OnFall() {
    if (auto queen = VillainsDancer().As<CharCtrl_FrozenWorld>()) queen->QueenFreeze();
    // Unlike the queen's pose, the magic plays at every fall, even within the 1.5 seconds in which
    // QueenFreeze ignores calls. If it was never loaded, the list is empty.
    for (const Ref<ParticleSystem>& particles : m_magicEffect) particles->Play(false);
}

void FrozenStage::LightDefeat() const {
    if (Ref<SpotlightManager> light = SpotlightManager::Inst())
        light->TurnOnSpotlight(SpotlightManager::ColorEnum::BLUE);
}
