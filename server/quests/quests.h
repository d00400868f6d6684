#pragma once
#include "server/world/kept.h"

namespace Local {

struct OwnedQuest {
    uint32_t id = 0;
    uint32_t count = 0;
    bool isComplete = false;
    KEPT(id, count, isComplete)
};

struct Quests {
    static constexpr const char* NAME = "quests";

    std::map<uint32_t, OwnedQuest> bySlot;
    KEPT(bySlot)
};

}  // namespace Local
