#pragma once
#include "net/request/event_component.h"

// Adds to the progress of a quest, which the server keeps.
class NetComponent_QuestCount : public EventComponent_SuccessOrFailure {
public:
    void Count(int id, int slotID, int count);

private:
    void OnComponent() override;

    int m_SlotID = 0;
    int m_ID = 0;
    int m_Count = 0;
};

// Takes the reward of a finished quest.
class NetComponent_QuestComplete : public EventComponent_SuccessOrFailure {
public:
    void CompleteQuest(int id, int slotID);

private:
    void OnComponent() override;

    int m_ID = 0;
    int m_SlotID = 0;
};
