/*
 * Loads one particle effect, places it, plays it and then destroys the object that carries it.
 * OnFrame waits for both heights and goes through Load to ShowBetween; CreateParticle goes through
 * Load to ShowOnBone. Load strikes the control off ParticleManager's list first, and turns to
 * DeleteParticle when nothing can be had. On a bone, the effect waits until its shared textures
 * have settled.
 */
#include "avatar/render/effects/particle_ctrl.h"

#include "app/app_records.h"
#include "avatar/render/materials/shared_textures.h"
#include "core/rules/custom_function_stage.h"
#include "core/rules/custom_function_ui.h"
#include "core/widgets/particle_manager.h"
#include "platform/device/culture.h"
#include "platform/scene/scene.h"
#include "platform/stage/particle_system.h"

// ShowBetween gives DeleteParticle to CallLater as a string, so a new name is needed in both
// places.
REFLECT(ParticleCtrl, Component, METHODS(DeleteParticle))
REFLECT(ParticleSharedTextureLoader, Component, FIELDS(Materials, TextureNames))

ParticleCtrl& ParticleCtrl::Create(PARTICLE_TYPE type) {
    ParticleCtrl& control = Scene::Create("ParticleCtrl").Add<ParticleCtrl>();
    control.Particle = type;
    control.ParticleID = ParticleManager::ParticleID();
    ParticleManager::ParticleList[control.ParticleID] = control;
    return control;
}

void ParticleCtrl::OnDestroy() {
    ParticleManager::ParticleList.erase(ParticleID);
    // An effect on a bone isn't below this object, so it must be cleared here to go with it.
    m_effect.Clear();
}

void ParticleCtrl::DeleteParticle() {
    Scene::Destroy(Object());
}

void ParticleCtrl::Load(AssetUse::Address address, Callback<void()> arrived) {
    ParticleManager::ParticleList.erase(ParticleID);
    if (!address) return DeleteParticle();
    m_effect.Load({address, AssetUse::Source::Plain}, arrived, {this, &ParticleCtrl::DeleteParticle});
}

// Gives how long it lasts.
float ParticleCtrl::Play() {
    // The systems run side by side, so the longest counts: duration 2, delay up to 0.5 and
    // lifetime up to 1.5 give 4. With no system it is 0.
    float longest = 0;
    for (Ref<ParticleSystem> system : m_effect.Object()->GetAllInChildren<ParticleSystem>()) {
        system->Play();
        const ParticleMain& main = system->main;
        longest = std::max(longest, main.duration + main.startDelay.Peak() + main.startLifetime.Peak());
    }
    return longest;
}

void ParticleCtrl::CalculateHeight() {
    m_position = {0, (SenderHeight + ReceiverHeight) / 2, -2};
}

void ParticleCtrl::OnFrame() {
    if (SenderHeight == 0 || ReceiverHeight == 0) return;
    // The position is taken before the heights are zeroed; zeroing them keeps the next frames from
    // loading again.
    CalculateHeight();
    SenderHeight = ReceiverHeight = 0;
    Load(ParticleManager::Inst()->GetParticleInfo(Particle), {this, &ParticleCtrl::ShowBetween});
}

void ParticleCtrl::ShowBetween() {
    SceneObject& effect = *m_effect.Wear().object;
    CustomFunction::RefreshShader(effect);
    effect.SetLocalPosition(m_position);
    CallLater("DeleteParticle", Play());
}

void ParticleCtrl::CreateParticle(Ref<SceneObject> form) {
    isCreated = false;
    std::shared_ptr<ParticleData> data = ParticleManager::Inst()->GetParticleData(Particle);
    // Without data the null address makes Load delete the control, and the callback that reads
    // data isn't reached.
    Load(data ? data->abInfo : nullptr, {this, [this, form, data] { ShowOnBone(form, data->addBip); }});
}

Routine ParticleCtrl::ShowOnBone(Ref<SceneObject> form, std::string boneName) {
    Ref<SceneObject> effect = m_effect.Wear().object;
    if (!form) co_return DeleteParticle();
    CustomFunction::RefreshShader(*effect);
    Ref<SceneObject> bone = CustomFunction::FindChildByName(boneName, *form);
    effect->SetParent(bone ? bone : form);
    effect->SetLocalPosition(glm::vec3(0));

    // isLoaded stays false until the loader's OnStart has run, so an inactive one isn't waited
    // for.
    Ref<ParticleSharedTextureLoader> textures = effect->GetInChildren<ParticleSharedTextureLoader>();
    while (textures && textures->IsActive() && !textures->isLoaded()) co_await NextFrame();
    isCreated = true;
    if (effect) co_await RealSeconds(Play());
    DeleteParticle();
}

void ParticleSharedTextureLoader::OnStart() {
    // Set before the size check, so that lists of unequal length don't keep ShowOnBone waiting.
    m_hasAsked = true;
    if (Materials.size() != TextureNames.size()) return;
    for (size_t i = 0; i < Materials.size() && Materials[i]; ++i)
        Object().GetOrAdd<SharedTextures>().Load(Materials[i], Culture::ToLower(TextureNames[i]));
}

bool ParticleSharedTextureLoader::isLoaded() const {
    Ref<SharedTextures> textures = Object().Get<SharedTextures>();
    return m_hasAsked && !(textures && textures->IsLoading());
}
