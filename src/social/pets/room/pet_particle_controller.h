#pragma once
#include "platform/stage/particle_system.h"

// An effect that belongs to a moment of one of the pet's clips.
struct PetParticleData {
    std::string AniName;
    float PlayTime = 0;  // seconds from the clip's start
    Ref<ParticleSystem> particle;
};
RECORD(PetParticleData, AniName, PlayTime, particle)

// Stands beside the pet's controller, and starts the effects of the clip that is played.
class PetParticleController : public Component {
    COMPONENT(PetParticleController)
public:
    void OnStart() override;
    void OnFrame() override;

    void Play(std::string aniName, float aniMaxTime);
    void Stop();

    std::vector<PetParticleData> m_aniParticle;

private:
    std::string m_playAniName;
    float m_playTime = 0, m_PlayAniMaxTime = 0;
};
