/*
 * Stands two figures in "Idle" at the start and plays "Damage" on layer 2 of the one that is hit,
 * whatever the amount of damage.
 */
#include "games/ruradivove/kit/particle_pool_test.h"

#include "games/ruradivove/kit/particle_pool_controller.h"
#include "platform/stage/animator.h"

REFLECT(ParticlePoolTest, Component, FIELDS(UserAnim, EnumyAnim, Left, Right), METHODS(DamagedUser, DamagedEnumy))

void ParticlePoolTest::OnStart() {
    for (const Ref<Animator>& figure : {UserAnim, EnumyAnim}) figure->Play("Idle");
}

void ParticlePoolTest::DamagedUser(int) {
    UserAnim->Play("Damage", 2);
}
void ParticlePoolTest::DamagedEnumy(int) {
    EnumyAnim->Play("Damage", 2);
}
