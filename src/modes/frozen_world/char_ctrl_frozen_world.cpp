/*
 * Plays the two sides of the queen's magic: a dancer is hit and turns to ice, and the queen casts.
 * Both wait the same 1.5 seconds, so if they start together, her sound comes as the ice does.
 */
#include "modes/frozen_world/char_ctrl_frozen_world.h"

#include "avatar/model/char_info.h"
#include "avatar/model/player_info.h"
#include "core/sound/sound_effect.h"
#include "core/sound/sound_manager.h"
#include "platform/scene/time.h"
#include "play/cast/game_cast.h"

REFLECT(CharCtrl_FrozenWorld, FallenDancer)

static constexpr double SECONDS_OF_MAGIC = 1.5;

void CharCtrl_FrozenWorld::Fall() {
    m_isZombie = true;
    if (IsOwnSlot(m_Slot)) PlayerInfo::Inst()->IsDied = true;
    ChangeAnimationController(true, true);
    OnAnimation("Hit", false, "Frozen_Hit", false);
    IFreeze();
}

Routine CharCtrl_FrozenWorld::IFreeze() {
    co_await Seconds(SECONDS_OF_MAGIC);
    OnAnimation("Fail", false, "Frozen_Fail", true);
    m_Info->ChangeTransformObj(true, false);
}

void CharCtrl_FrozenWorld::QueenFreeze() {
    double now = Time::RealSinceStart();
    // After a cast at 10.0 seconds, calls before 11.5 are ignored. The first one passes because
    // the field starts far in the past.
    if (now - m_queenAttackTime < SECONDS_OF_MAGIC) return;
    m_queenAttackTime = now;
    Pose("Attack1");
    m_queenFreezeCoroutine.Stop();
    m_queenFreezeCoroutine = IQueenFreeze();
}

Routine CharCtrl_FrozenWorld::IQueenFreeze() {
    co_await Seconds(SECONDS_OF_MAGIC);
    SoundManager::Inst()->PlaySE(eSoundEffect::Frozen_Ice);
}
