#pragma once
#include "modes/fallen/fallen_dancer.h"

// Freezes to ice when the queen's magic hits it. The queen is one too.
class CharCtrl_FrozenWorld : public FallenDancer {
    COMPONENT(CharCtrl_FrozenWorld)
public:
    void Fall() override;
    void QueenFreeze();  // she casts, but not again while she is at it

private:
    Routine IFreeze();
    Routine IQueenFreeze();

    double m_queenAttackTime = -1e9;  // when she cast last
    Routine m_queenFreezeCoroutine;
};
