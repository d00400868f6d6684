#pragma once
#include "platform/scene/entity.h"

class CharCtrl_Ingame;

// The sets that stand for the dead, for women and for men.
struct GraveStones {
    int ofWomen, ofMen;
};
constexpr GraveStones PLAIN_STONES{771, 772}, ELECTRIC_STONES{20003, 20004};

// Loads what the dancer is to turn into. A body that has none stays as it is.
void PrepareGraveStone(CharCtrl_Ingame& dancer, GraveStones stones = PLAIN_STONES);
