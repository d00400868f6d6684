#pragma once
#include "modes/meeting_types.h"
#include "platform/scene/scene_object.h"

class ParticleSystem;
enum class MISSION_JUDGE : int;

// Hearts rise over the player and the partner when both dance the couples' first mission without a flaw.
class MeetingMode_HeartEffect : public Component {
    COMPONENT(MeetingMode_HeartEffect)
public:
    void OnCreate() override;

    void SetMissionCount(uint32_t mission) { ActiveMission = mission; }
    void StandAt(MeetingGenderType stand);
    void Hide();
    bool IsPlaying() const;

private:
    void RecvScore(uint32_t mission, uint32_t score, int slot, MISSION_JUDGE judge, int feverCount, uint32_t combo);

    Ref<ParticleSystem> Particle;
    uint32_t ActiveMission = 0;       // the one that is being danced
    std::optional<uint32_t> Mission;  // the last that one of the two has danced so well
};
