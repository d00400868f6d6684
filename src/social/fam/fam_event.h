#pragma once
#include "data/catalogue/item_types.h"
#include "platform/device/date_time.h"

class Packet;

#define FAM_EVENT_TYPE_LIST(X) X(NONE, 0) X(CONTRIBUTION, 1)
ENUM(FAM_EVENT_TYPE, FAM_EVENT_TYPE_LIST)

// WAITING: the master may open one. CALCULATE: it is over, and the master has to settle it.
#define FAM_EVENT_STATE_LIST(X) X(NONE, 0) X(WAITING, 1) X(IN_PROGRESS, 2) X(CALCULATE, 3)
ENUM(FAM_EVENT_STATE, FAM_EVENT_STATE_LIST)

struct FamEvent_ProductInfo {
    eItemType itemType = eItemType::None;  // comes back from the server as 255
    uint32_t itemIndex = 0;                // the item, or an amount of money
    DAY itemDay = DAY::NONE;
};

struct FamEvent_SlotInfo {
    FamEvent_ProductInfo maleInfo, femaleInfo;
};

struct FamEvent_RewardInfo {
    std::array<FamEvent_SlotInfo, 4> rankInfo;  // from rank 1

    static FamEvent_RewardInfo Read(Packet& packet);
    void DataToWrite(Packet& packet) const;
};

// As a field of a request.
inline void WriteField(Packet& packet, const FamEvent_RewardInfo& prizes) {
    prizes.DataToWrite(packet);
}

// A contest among a fam's members.
struct FamEventInfoData {
    FAM_EVENT_TYPE eventType{};
    std::string eventTitle;
    FAM_EVENT_STATE eventState{};
    DateTime eventStartDate, eventEndDate;
    FamEvent_RewardInfo rewardInfo;

    static FamEventInfoData Read(Packet& packet);
};
