#pragma once
#include "net/request/event_component.h"
#include "platform/scene/component.h"

class NetComponent_QuestComplete;
class NetComponent_QuestCount;

// Sends what the player has done for quests, one count at a time, and asks for the rewards. It stands beside the quest
// manager.
class NetScenario_Quest : public Component {
    COMPONENT(NetScenario_Quest)
public:
    void OnCreate() override;
    void OnDestroy() override;

    void CompleteQuest(int id, int slotID);
    void InviteSuccess(int id, int slotID) { CompleteQuest(id, slotID); }
    void SendTutorialCount(int questID);
    bool IsTutorialCountSendComplete() const { return m_tutorialComplete; }
    // Spreads the friends who came over the quests for them. Those for whom no quest has room count for nothing.
    void RecvInvite(int count);

    bool m_isCheck = false;  // set by who wants to know when all counts are out

private:
    void AddCount(int questID, int count);
    Routine SendCounts();

    Request<NetComponent_QuestCount> m_Count;
    Request<NetComponent_QuestComplete> m_Complete;
    std::deque<std::pair<int, int>> m_Queue;  // quests and what to add
    bool m_isSending = false;
    int m_questID = -1;  // the tutorial's
    bool m_tutorialComplete = false;
};
