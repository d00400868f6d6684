#pragma once
#include "modes/mole/mole_types.h"

class ChanceSequence;

size_t TapsOwed(MoleType mole);  // 2 for a helmet

// Draws the moles of each mission, in the order of their beats. Masks come in the second third of a song and helmets in
// the last one. All players of a room must draw alike.
class MoleDraw {
public:
    explicit MoleDraw(size_t missions) : m_third(missions / 3) {}
    std::vector<MoleType> NextMission(bool isDoubled, ChanceSequence& chance);

private:
    size_t m_third;
    size_t m_mission = 0;
    bool m_hasMask = false;
};
