#pragma once
#include "data/tables/ordered_map.h"

struct QuestBookInfo;
struct QuestBookQuest;

// A quest book that the player owns, with the progress of its quests by their numbers.
struct QuestBook {
    static constexpr uint8_t Complete = 3, Expired = 4;  // states; 1 and 2 are in progress

    bool isEquip = false;
    uint8_t state = 0;
    uint8_t achivementRate = 0;  // percent of its quests
    int questCount = 0;
    uint64_t idNumber = 0;
    int64_t timeValue = std::numeric_limits<int64_t>::max();  // ticks of the time limit
    std::string timeAttackLimit;
    const OrderedMap<uint32_t, std::shared_ptr<QuestBookQuest>>* questList = nullptr;  // none for a book without quests
    OrderedMap<uint32_t, uint32_t> questCountingList;
    OrderedMap<uint32_t, bool> questCompleteList;
    OrderedMap<uint32_t, bool> questRewardReciveList;
    QuestBookInfo* info = nullptr;  // none when the catalogue lacks the book

    // Of a map: whose reward is the next to take. The treasure, at the last point, waits for all quests.
    const QuestBookQuest* NextReward() const;
};
