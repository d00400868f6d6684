#pragma once
#include "server/world/kept.h"

namespace Local {

struct OwnedBook {
    static constexpr uint8_t OPEN = 1, COMPLETE = 3;

    uint32_t id = 0;
    uint64_t uid = 0;
    bool isEquipped = false;
    uint8_t state = OPEN;
    std::map<uint32_t, uint32_t> counts;  // by quest
    KEPT(id, uid, isEquipped, state, counts)
};

struct QuestBooks {
    static constexpr const char* NAME = "questBooks";

    std::vector<OwnedBook> books;
    KEPT(books)
};

}  // namespace Local
