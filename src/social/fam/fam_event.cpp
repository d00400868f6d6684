/*
 * Reads a fam's contest and its prizes from a packet, and writes the prizes back in the same
 * layout: rank by rank, the male prize before the female one, each as type, index and days.
 * Reading also corrects the state of a contest whose time has run out.
 */
#include "social/fam/fam_event.h"

#include "core/time/time_manager.h"
#include "net/link/packet.h"

FamEvent_RewardInfo FamEvent_RewardInfo::Read(Packet& packet) {
    FamEvent_RewardInfo rewards;
    for (FamEvent_SlotInfo& rank : rewards.rankInfo)
        for (FamEvent_ProductInfo* prize : {&rank.maleInfo, &rank.femaleInfo})
            *prize = {eItemType(packet.ReadAsByte()), packet.ReadAsUInt32(), DAY(packet.ReadAsByte())};
    return rewards;
}

void FamEvent_RewardInfo::DataToWrite(Packet& packet) const {
    for (const FamEvent_SlotInfo& rank : rankInfo) {
        for (const FamEvent_ProductInfo& prize : {rank.maleInfo, rank.femaleInfo}) {
            packet.Write(uint8_t(prize.itemType));
            packet.Write(prize.itemIndex);
            packet.Write(uint8_t(prize.itemDay));
        }
    }
}

FamEventInfoData FamEventInfoData::Read(Packet& packet) {
    // Braced initialisers are evaluated from left to right, so their order here is the order of
    // the reads and must follow the packet.
    FamEventInfoData event{.eventType = FAM_EVENT_TYPE(packet.ReadAsUInt32()),
                           .eventTitle = packet.ReadAsString(60),
                           .eventState = FAM_EVENT_STATE(packet.ReadAsByte()),
                           .eventStartDate = TimeManager::ConvertDateTime(packet.ReadAsString(60)),
                           .eventEndDate = TimeManager::ConvertDateTime(packet.ReadAsString(60)),
                           .rewardInfo = FamEvent_RewardInfo::Read(packet)};
    // The server may still call a contest running after its end. CALCULATE then lets the master
    // settle it.
    if (event.eventState == FAM_EVENT_STATE::IN_PROGRESS && event.eventEndDate < TimeManager::GetDateTime())
        event.eventState = FAM_EVENT_STATE::CALCULATE;
    return event;
}
