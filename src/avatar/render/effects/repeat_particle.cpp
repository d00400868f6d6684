/*
 * Starts a particle effect and replays it by a timer that Repeat sets anew after each round, until
 * the count runs out.
 */
#include "avatar/render/effects/repeat_particle.h"

#include "platform/scene/scene_object.h"
#include "platform/stage/particle_system.h"

REFLECT(RepeatParticle, Component, FIELDS(MainParticle, RepeatTime, Looping, Counting), METHODS(PlayParticle, Repeat))

void RepeatParticle::PlayParticle() {
    if (!MainParticle) return;
    if (!MainParticle->main.playsOnAwake) MainParticle->Play();
    CallLater("Repeat", RepeatTime);
}

void RepeatParticle::Repeat() {
    if (!MainParticle) return;
    if (MainParticle->main.playsOnAwake) {
        // An effect that plays on awake is started again by switching its object off and on.
        MainParticle->Object().SetActive(false);
        MainParticle->Object().SetActive(true);
    } else {
        MainParticle->Play();
    }
    if (!Looping) {
        // Counting 2 gives three repeats: it drops to 1, then to 0, and the third sets no timer.
        if (Counting < 1) return;
        --Counting;
    }
    CallLater("Repeat", RepeatTime);
}
