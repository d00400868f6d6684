#pragma once
#include "platform/scene/component.h"
#include "platform/scene/enums.h"
#include "platform/stage/particle_system.h"

class CharRnd;

// Plays those particles of an item that belong to the avatar's present motion, and stops the others.
class ParticleAnimationController : public Component {
    COMPONENT(ParticleAnimationController)
public:
    using Particles = std::vector<Ref<ParticleSystem>>;

    void OnDestroy() override;

    virtual void Initialize(Ref<CharRnd> rnd);
    // It is told of each motion in both ways, in this order.
    virtual void PlayParticle(const std::string& name) { PlayOnly(name, false); }
    virtual void PlayParticle(const std::string& name, int emotionID) {}

    Particles Stand1ParticleList, Stand2ParticleList, Stand3ParticleList;
    Particles WalkParticleList, WalkBeginParticleList, WalkEndParticleList, SpecialParticleList;

protected:
    void PlayOnly(std::string_view name, bool clearsOthers);

    Ref<CharRnd> m_rnd;
    std::vector<std::pair<std::string_view, const Particles*>> m_list;  // by the motion's name in lower case
};

// clang-format off
#define PARTICE_ANI_CON_TYPE_LIST(X) \
    X(None, 0) X(stand1, 1) X(stand2, 2) X(stand3, 3) X(walk, 4) X(walkbegin, 5) X(walkend, 6) X(special, 7)
// clang-format on
ENUM(ParticeAniConType, PARTICE_ANI_CON_TYPE_LIST)

struct ParticleAniConData {
    ParticeAniConType type = ParticeAniConType::None;
    Ref<ParticleSystem> particle;
    bool IsFixStop = false;  // not on a ride
    bool IsInGameStop = false;
};
RECORD(ParticleAniConData, type, particle, IsFixStop, IsInGameStop)

// For particles that don't fit everywhere.
class ParticleAnimationController_AddStop : public ParticleAnimationController {
    COMPONENT(ParticleAnimationController_AddStop)
public:
    using ParticleAnimationController::PlayParticle;
    void Initialize(Ref<CharRnd> rnd) override;
    void PlayParticle(const std::string& name) override;
    bool IsVipRoom() const;

    std::vector<ParticleAniConData> m_listData;

private:
    bool MayPlay(const ParticleAniConData& entry) const;
};

// For items with particles for some emotes.
class ParticleAnimationController_Emotion : public ParticleAnimationController {
    COMPONENT(ParticleAnimationController_Emotion)
public:
    void Initialize(Ref<CharRnd> rnd) override;
    void PlayParticle(const std::string& name) override;
    void PlayParticle(const std::string& name, int emotionID) override;

    Particles EmotionParticleList;
    std::vector<int> emotionList;                // empty: all
    Ref<ParticleSystem> emotionDefaultParticle;  // for the others
};
