/*
 * Draws each mission's moles from fixed sets of four, which are shuffled and chosen by how far the
 * song has come.
 */
#include "modes/mole/mole_list.h"

#include "platform/device/chance.h"

namespace {

using enum MoleType;
using MoleSet = std::vector<MoleType>;

const MoleSet PLAIN{Normal, Normal, Normal, Normal}, ONE_MASK{Mask, Normal, Normal, Normal},
    ONE_HELMET{Normal, Normal, Hat, Normal}, BOTH{Mask, Normal, Hat, Normal};

// Takes a copy, because it empties the set. A set of four uses four draws, even PLAIN, and
// changing that would shift all later draws from the sequence.
void AddShuffled(MoleSet set, std::vector<MoleType>& moles, ChanceSequence& chance) {
    while (!set.empty()) {
        auto drawn = set.begin() + chance.Int(0, int(set.size()));
        moles.push_back(*drawn);
        set.erase(drawn);
    }
}

}  // namespace

size_t TapsOwed(MoleType mole) {
    return mole == Hat ? 2 : 1;
}

// Sets with a mask and without one take turns, also within a doubled mission.
std::vector<MoleType> MoleDraw::NextMission(bool isDoubled, ChanceSequence& chance) {
    std::vector<MoleType> moles;
    size_t mission = m_mission++;
    for (int set = 0; set < (isDoubled ? 2 : 1); ++set) {
        // With 100 missions m_third is 33: missions 0 to 32 are plain, 33 to 65 are the middle,
        // and 66 to 99 the last part. m_hasMask isn't flipped before the middle, so the first set
        // there has no mask.
        if (mission < m_third) {
            AddShuffled(PLAIN, moles, chance);
            continue;
        }
        bool isMiddle = mission < 2 * m_third;
        if (std::exchange(m_hasMask, !m_hasMask))
            AddShuffled(isMiddle ? ONE_MASK : BOTH, moles, chance);
        else
            AddShuffled(isMiddle ? PLAIN : ONE_HELMET, moles, chance);
    }
    return moles;
}
