/*
 * Brings a dancer back from a fall and plays the animations of a victory or a pose.
 */
#include "modes/fallen/fallen_dancer.h"

#include "avatar/model/char_info.h"
#include "platform/stage/animator.h"

REFLECT(FallenDancer, CharCtrl_Ingame)

// Also when the fall is not over yet.
void FallenDancer::Recover() {
    if (!std::exchange(m_isZombie, false)) return;
    // What the fall still has running is stopped first, or it could go on changing the dancer
    // after the recovery.
    StopRoutines();
    CancelCalls();
    m_Info->ChangeTransformObj(false, true);
}

void FallenDancer::Win() {
    Mover().SetEnabled(true);
    ChangeAnimationController(true, true);
    OnAnimation("Win", false, "", false);
}

void FallenDancer::Pose(const std::string& state) {
    constexpr float BLEND = 0.2f;
    if (!IsGeneric) ChangeAnimationController(true, true);
    Mover().CrossFade(state, BLEND, 0);
}
