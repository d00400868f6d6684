#pragma once
#include "server/world/game_world.h"

namespace Local {

struct OwnedBook {
    static constexpr uint8_t OPEN = 1, COMPLETE = 3, EXPIRED = 4;

    uint32_t id = 0;
    uint64_t uid = 0;
    bool isEquipped = false;
    uint8_t state = OPEN;
    std::map<uint32_t, uint32_t> counts;  // by quest
    std::vector<uint32_t> rewarded;       // quests of a map whose own reward is taken
    std::string until;                    // empty: it has no time limit
    KEPT(id, uid, isEquipped, state, counts, rewarded, until)

    bool IsRewarded(uint32_t quest) const { return std::ranges::count(rewarded, quest) > 0; }
};

struct QuestBooks {
    static constexpr const char* NAME = "questBooks";

    std::vector<OwnedBook> books;
    KEPT(books)

    // Its time begins now.
    OwnedBook& Add(const GameWorld& world, uint32_t id, uint64_t uid);
    void EndTimes(const GameWorld& world);
};

void AnnounceBook(GameWorld& world, GameAccount& account, const OwnedBook& book);  // unasked

// So much more for those quests of the equipped book whose cell Counts names this deed.
void CountForBook(GameWorld& world, GameAccount& account, std::string_view deed, uint32_t times = 1);

}  // namespace Local
