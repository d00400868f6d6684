#pragma once
#include "lobby/events/quest_row.h"

class Button;
class ProgressBar;

// An event quest with its progress. Its button takes the reward, or opens the popup that the quest asks for.
class EventSlot : public QuestRow {
    COMPONENT(EventSlot)
public:
    void SetInfo(std::shared_ptr<QuestInfo> quest);
    void ClickButton();

private:
    bool IsFull() const;
    void ShowProgress();
    void ShowButton();

    Ref<Label> CountLabel;
    Ref<ProgressBar> Gauge;
    Ref<Button> m_button;
};
