#pragma once
#include "server/world/game_world.h"

namespace Local {

// Looks are texts that only clients read.
struct SavedLooks {
    static constexpr const char* NAME = "savedLooks";
    uint32_t level = 1;  // five slots, and five more for each level
    std::map<uint32_t, std::string> bySlot;
    KEPT(level, bySlot)
};

struct CollectionBook {
    static constexpr const char* NAME = "collectionBook";
    std::map<uint32_t, std::map<uint32_t, std::string>> looks;  // by collection and slot; a slot with one is filled
    KEPT(looks)

    std::vector<uint32_t> Bonuses(const GameWorld& world) const;  // of the full ones together, as a brooch has them
};

}  // namespace Local
