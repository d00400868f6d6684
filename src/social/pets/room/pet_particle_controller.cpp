/*
 * Starts the effects of the clip that the pet's controller announces through AniMethod, each when
 * the clip's time reaches its PlayTime, and stops them all when the clip is over or another
 * begins.
 */
#include "social/pets/room/pet_particle_controller.h"

#include "platform/scene/scene_object.h"
#include "platform/scene/time.h"
#include "social/pets/room/pet_animation_controller.h"

REFLECT(PetParticleController, Component, FIELDS(m_aniParticle))

void PetParticleController::OnStart() {
    Stop();
    if (Ref<PetAnimationController> pet = Object().Get<PetAnimationController>())
        pet->AniMethod.Add(this, &PetParticleController::Play);
}

void PetParticleController::Play(std::string aniName, float aniMaxTime) {
    Stop();
    m_playAniName = std::move(aniName);
    m_PlayAniMaxTime = aniMaxTime;
}

void PetParticleController::Stop() {
    for (PetParticleData& effect : m_aniParticle)
        if (effect.particle) effect.particle->Stop();
    m_playAniName.clear();
    m_playTime = m_PlayAniMaxTime = 0;
}

void PetParticleController::OnFrame() {
    if (m_playAniName.empty()) return;
    float before = std::exchange(m_playTime, m_playTime + Time::Delta());
    for (PetParticleData& effect : m_aniParticle) {
        // The span includes its start but not its end, so an effect at 0.5 starts once between
        // 0.49 and 0.51, and one at 0 starts in the first frame.
        bool isDue = effect.AniName == m_playAniName && before <= effect.PlayTime && effect.PlayTime < m_playTime;
        if (!isDue || !effect.particle) continue;
        effect.particle->Stop();
        effect.particle->Clear();
        effect.particle->Play();
    }
    if (m_playTime > m_PlayAniMaxTime) Stop();
}
