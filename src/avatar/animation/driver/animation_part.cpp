/*
 * Gives the parts of an avatar's animation their way to each other and to the avatar, and one
 * common stop for whatever is moving it.
 */
#include "avatar/animation/driver/animation_part.h"

#include "avatar/animation/char_ani.h"
#include "avatar/animation/driver/basic_motions.h"
#include "avatar/animation/driver/rare_show.h"
#include "avatar/animation/emotes/emote_player.h"
#include "avatar/animation/emotes/emote_requests.h"
#include "avatar/animation/emotes/vip_emotes.h"
#include "avatar/model/char_info.h"
#include "avatar/render/char_rnd.h"

REFLECT(AnimationPart, Component)

CharAni& AnimationPart::Ani() const {
    return *Object().Get<CharAni>();
}

CharInfo& AnimationPart::Info() const {
    return *Object().GetInParents<CharInfo>(true);
}

CharRnd& AnimationPart::Rnd() const {
    return *Info().GetCharRnd();
}

bool AnimationPart::IsRiding() const {
    return Ani().m_order == AnimationOrder::Acc_Ride;
}

// Callers start their own motion after this, not before, because Halt cancels pending timers and
// lifts the walk's block on idles.
void AnimationPart::Interrupt() const {
    Part<EmoteRequests>().StopRoutines();
    Part<EmotePlayer>().Abort();
    Part<VipEmotes>().Pause();
    Part<RareShow>().Abort();
    Part<BasicMotions>().Halt();
}
