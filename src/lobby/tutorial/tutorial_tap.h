#pragma once
#include "lobby/events/quest_tap.h"

class CustomWrap;

// The event window's page of the lessons, any of which can be taken again.
class TutorialTap : public QuestTap {
    COMPONENT(TutorialTap)
public:
    void OnCreate() override;

    void Play(int questID);

private:
    void Refill() override;
    void InitTutorialInfo(SceneObject& row, int realIndex);
    void QuestSuccess(int id, int slot);
    Routine TakeBubbleLesson();

    Ref<CustomWrap> m_wrapContent;
    Quests m_viewingInfoList;
};
