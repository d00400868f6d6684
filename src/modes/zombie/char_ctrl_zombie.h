#pragma once
#include "modes/fallen/fallen_dancer.h"

// Whom the zombies catch stands still as one of them for the rest of the song.
class CharCtrl_Zombie : public FallenDancer {
    COMPONENT(CharCtrl_Zombie)
public:
    void Fall() override;
};
