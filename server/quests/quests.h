#pragma once
#include "server/world/game_world.h"

namespace Local {

struct OwnedQuest {
    uint32_t id = 0;
    uint32_t count = 0;
    bool isComplete = false;
    KEPT(id, count, isComplete)
};

struct Quests {
    static constexpr const char* NAME = "quests";
    static constexpr uint32_t NO_SLOT = uint32_t(-1);

    std::map<uint32_t, OwnedQuest> bySlot;
    KEPT(bySlot)

    // A quest that has no entry gets one, in the slot that the client proposes if that is free.
    uint32_t SlotOf(uint32_t id, uint32_t proposed = NO_SLOT);
    OwnedQuest& Of(uint32_t id) { return bySlot[SlotOf(id)]; }
};

// One more for the quests that the server counts by itself: those whose cell Counts names this deed.
void CountForQuests(GameWorld& world, GameAccount& account, std::string_view deed);

}  // namespace Local
