/*
 * Sends quest progress and reward claims to the server, and raises the matching event once it
 * agrees. Both use the same packet types and differ in the kind, 1 or 2. Count or CompleteQuest
 * must set the numbers before the component runs.
 */
#include "requests/net_component_quest.h"

#include "events/event_hub.h"
#include "social/quests/quest_manager.h"
#include "social/social_records.h"

static constexpr Exchange COUNT_QUEST{PacketType::CS_REQ_QUEST, PacketType::SC_ANS_QUEST, 1};
static constexpr Exchange COMPLETE_QUEST{PacketType::CS_REQ_QUEST, PacketType::SC_ANS_QUEST, 2};

// Frees the temporary slot after a failed count, but only while the quest's own slot is still -1.
// A quest that has a slot by then keeps everything.
static void GiveBackSlot(int id, int slot) {
    Ref<QuestManager> quests = QuestManager::Inst();
    QuestManager::Quest quest = quests ? quests->GetQuest(id) : nullptr;
    if (quest && quest->Slot == -1) quests->DeleteTempSlot(slot);
}

void NetComponent_QuestCount::Count(int id, int slotID, int count) {
    m_ID = id;
    m_SlotID = slotID;
    m_Count = count;
}

void NetComponent_QuestCount::OnComponent() {
    // The numbers are copied, so a later Count can't change what this answer reports.
    auto counted = [id = m_ID, slot = m_SlotID, count = m_Count] { EventHub::AddQuestCount(id, slot, count); };
    Report(Ask(COUNT_QUEST, int32_t(m_SlotID), int32_t(m_ID), int32_t(m_Count))
               .Quiet()
               .OnSuccess(this, counted)
               .OnFailure(this, [id = m_ID, slot = m_SlotID] { GiveBackSlot(id, slot); }));
}

void NetComponent_QuestComplete::CompleteQuest(int id, int slotID) {
    m_ID = id;
    m_SlotID = slotID;
}

void NetComponent_QuestComplete::OnComponent() {
    auto completed = [id = m_ID, slot = m_SlotID] { EventHub::CompleteQuestSuccess(id, slot); };
    Report(Ask(COMPLETE_QUEST, int32_t(m_SlotID)).Costs().OnSuccess(this, completed));
}
