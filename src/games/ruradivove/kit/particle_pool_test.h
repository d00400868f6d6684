#pragma once
#include "platform/scene/component.h"

class Animator;
class ParticlePoolController;

// Two figures to try shots on: they stand, and jerk when one lands.
class ParticlePoolTest : public Component {
    COMPONENT(ParticlePoolTest)
public:
    void OnStart() override;
    void DamagedUser(int damage);
    void DamagedEnumy(int damage);

    Ref<Animator> UserAnim, EnumyAnim;
    Ref<ParticlePoolController> Left, Right;
};
