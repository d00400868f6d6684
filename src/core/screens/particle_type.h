/*
 * Numbers the particle effects from 0 to 15 and, through ENUM, makes their names available for the
 * table lookup.
 */
#pragma once
#include "platform/scene/enums.h"

// A member's name is the key of its row in the particle table.
#define PARTICLE_TYPE_LIST(X)                                                                                    \
    X(NONE, 0)                                                                                                   \
    X(SuccessLove, 1)                                                                                            \
    X(AppearBoss, 2) X(AppearBoss_Ruzizoz, 3) X(ThorEffect_Ruzizoz, 4) X(Prison_Bomb, 5) X(Frozen_AD_Ice, 6)     \
        X(Frozen_Kid_Ice, 7) X(Frozen_Stick_Effect, 8) X(Frozen_Attack2_Effect, 9) X(Figure_illumination, 10)    \
            X(Figure_magic_ring, 11) X(poolparty_Trail, 12) X(poolparty_effect_Splash, 13) X(Transformation, 14) \
                X(Transformation_Kid, 15)
// A member's exact spelling counts, mixed case included: poolparty_Trail and
// poolparty_effect_Splash must match their rows, so a rename has to change the table too.
ENUM(PARTICLE_TYPE, PARTICLE_TYPE_LIST)
