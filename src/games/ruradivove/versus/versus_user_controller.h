#pragma once
#include "games/ruradivove/kit/particle_pool_controller.h"
#include "games/ruradivove/lane/lane_scene_controller.h"

class VersusHealthBarUI;
enum class Lane : uint8_t;

// The player's runner in a duel. Each note throws a shot, which hears later whom it has hit.
class VersusUserController : public LaneUserController {
    COMPONENT(VersusUserController)
public:
    using Landed = ParticlePoolController::Landed;

    void OnStart() override;
    void DamagedSound() override;
    void AnimateHpBar(float rate) override;

    // ---- Shots, by the number under which the server knows the note: its index + 1
    void PlayKeynoteParticle(uint16_t number, Lane lane);
    void ChargeKeynoteParticle();  // a long note is held
    void MissKeynoteParticle(size_t index, Lane lane, int count);
    // 1: the opponent is hurt, 0: the player is, 2: nobody. Nobody has heard of other numbers.
    void ResumeKeynoteParticle(uint16_t number, uint8_t result, Landed callback, int damage, bool isDead);

private:
    std::vector<Ref<ParticlePoolController>> PoolsOf(Lane lane) const;

    Ref<ParticlePoolController> LeftParticle, RightParticle;
    Ref<VersusHealthBarUI> HpUICon;
    struct Shot {
        Lane lane;
        bool isMiss;
    };
    std::map<uint16_t, Shot> m_shots;
};
