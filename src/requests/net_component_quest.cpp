#include "requests/net_component_quest.h"

#include "events/event_hub.h"

// Both requests travel in the same messages.
static constexpr uint8_t COUNT = 1, COMPLETE = 2;

NetComponent_QuestCount::NetComponent_QuestCount() {
    m_PacketListner.AddPacketProc(PacketType::SC_ANS_QUEST, this, &NetComponent_QuestCount::RecvCount);
}

void NetComponent_QuestCount::Count(int id, int slotID, int count) {
    m_ID = id;
    m_SlotID = slotID;
    m_Count = count;
}

void NetComponent_QuestCount::OnComponent() {
    Packet packet(PacketType::CS_REQ_QUEST, true);
    packet.Write(COUNT);
    packet.Write(int32_t(m_SlotID));
    packet.Write(int32_t(m_ID));
    packet.Write(int32_t(m_Count));
    packet.Send();
}

void NetComponent_QuestCount::RecvCount(Packet& packet) {
    if (packet.ReadAsByte() != COUNT) return;
    if (packet.ReadAsByte() == 1) {
        EventHub::AddQuestCount(m_ID, m_SlotID, m_Count);
        Success();
    } else {  // whatever it is: the counts behind it wait for an outcome
        Failure();
        // pending: QuestManager.DeleteTempSlot (m_SlotID, when the quest has no slot of its own)
    }
}

NetComponent_QuestComplete::NetComponent_QuestComplete() {
    m_PacketListner.AddPacketProc(PacketType::SC_ANS_QUEST, this, &NetComponent_QuestComplete::RecvComplete);
}

void NetComponent_QuestComplete::CompleteQuest(int id, int slotID) {
    m_ID = id;
    m_SlotID = slotID;
}

void NetComponent_QuestComplete::OnComponent() {
    Packet packet(PacketType::CS_REQ_QUEST, true);
    packet.Write(COMPLETE);
    packet.Write(int32_t(m_SlotID));
    packet.Send();
}

void NetComponent_QuestComplete::RecvComplete(Packet& packet) {
    if (packet.ReadAsByte() != COMPLETE) return;
    if (packet.ReadAsByte() == 1) {
        EventHub::CompleteQuestSuccess(m_ID, m_SlotID);
        Success();
    } else {
        Failure();
    }
}
