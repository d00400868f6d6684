#pragma once
#include "core/time/time_manager.h"
#include "data/catalogue/item_types.h"

#define EVENTROOMSTATE_LIST(X) X(Maintenance, 0) X(Ready, 1) X(Enter, 2) X(Playing, 3) X(End, 4)
ENUM(EventRoomState, EVENTROOMSTATE_LIST)

// The quiz that all players of all servers take at once, as last announced.
struct QuizEventInfo {
    EventRoomState State = EventRoomState::Maintenance;
    DateTime EventTime;
    uint32_t NowUser = 0;
    eItemType RewardType = eItemType::None;
    uint32_t TotalReward = 0;
    uint32_t Prize = 0;

    int Day() const { return TimeManager::CalculationTime(EventTime).Days(); }  // since then
    int Minutes() const { return -TimeManager::CalculationTime(EventTime).Minutes(); }  // until then, without the hours
};
