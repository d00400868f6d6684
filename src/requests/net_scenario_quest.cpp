/*
 * Queues what is to be counted for quests and sends it in a routine that waits for each answer
 * before it sends the next. AddCount also raises the quest's TempCount, so RecvInvite can reckon
 * with counts still on their way, and SendCounts lowers it once they are counted. OnCreate must
 * have made the two requests before anything is sent.
 */
#include "requests/net_scenario_quest.h"

#include "data/tables/binary_data_reader.h"
#include "requests/net_component_quest.h"
#include "social/quests/quest_manager.h"
#include "social/social_records.h"

REFLECT(NetScenario_Quest, Component)

static QuestInfo* FindQuest(int id) {
    return BinaryDataReader::dicQuestInfo.get(id).get();
}

void NetScenario_Quest::OnCreate() {
    m_Count = MakeRequest<NetComponent_QuestCount>();
    m_Complete = MakeRequest<NetComponent_QuestComplete>();
}

void NetScenario_Quest::OnDestroy() {
    m_Count.reset();
    m_Complete.reset();
}

void NetScenario_Quest::CompleteQuest(int id, int slotID) {
    m_Complete->CompleteQuest(id, slotID);
    m_Complete->OnEvent();
}

void NetScenario_Quest::AddCount(int questID, int count) {
    m_Queue.emplace_back(questID, count);
    if (QuestInfo* quest = FindQuest(questID)) quest->TempCount += count;
}

void NetScenario_Quest::SendTutorialCount(int questID) {
    // This must be set before the routine runs, as it compares each sent id with it to raise the
    // completion flag.
    m_questID = questID;
    m_tutorialComplete = false;
    AddCount(questID, 1);
    // A routine already running takes the new entry from the queue itself; a second one would use
    // the same request at the same time.
    if (!m_isSending) SendCounts();
}

void NetScenario_Quest::RecvInvite(int count) {
    if (count == 0) return;
    for (int id : QuestID::INVITATIONS) {
        QuestInfo* quest = FindQuest(id);
        if (!quest) continue;
        if (quest->Slot == -1) quest->Slot = QuestManager::Inst()->AllocationSlotNum();
        // With a maximum of 10, 6 counted and 1 on its way, five friends fill 3 places and 2 go on
        // to the next quest. The clamp gives 0 for an overfull quest.
        int taken = std::clamp(quest->MaxCount - quest->NowCount - quest->TempCount, 0, count);
        for (int i = 0; i < taken; ++i) AddCount(id, 1);
        count -= taken;
        if (count == 0) break;
    }
    if (!m_isSending) SendCounts();
}

Routine NetScenario_Quest::SendCounts() {
    m_isSending = true;
    while (!m_Queue.empty()) {
        auto [id, count] = m_Queue.front();
        m_Queue.pop_front();
        const QuestInfo* quest = FindQuest(id);
        if (!quest) continue;
        m_Count->Count(id, quest->Slot, count);
        bool isCounted = co_await m_Count->WaitComplete();
        // The quest is looked up again because the table may have changed during the wait.
        if (QuestInfo* sent = FindQuest(id); sent && isCounted) sent->TempCount -= count;
        if (id != m_questID) continue;
        if (QuestManager::Inst()) co_await QuestManager::Inst()->UpdateQuest();
        m_tutorialComplete = true;
    }
    m_isCheck = false;
    m_isSending = false;
}
