#pragma once
#include "core/widgets/custom_wrap.h"
#include "lobby/events/quest_tap.h"

// The rows of the event quests. It follows their progress while it is shown.
class EventListWrap : public CustomWrap {
    COMPONENT(EventListWrap)
public:
    void OnEnable() override;
    void OnDisable() override;
    void InitItem(SceneObject& row, int wrapIndex, int realIndex) override;

    void SetFilterComplete(bool hidesComplete) { m_isFilterComplete = hidesComplete; }
    void SetItemInfo(const QuestTap::Quests& quests);
    void UpdateList();

private:
    QuestTap::Quests m_ItemInfo;
    bool m_isFilterComplete = false;
};

// The event window's page of all quests that are no lessons.
class EventTap : public QuestTap {
    COMPONENT(EventTap)
private:
    void Refill() override;

    Ref<EventListWrap> m_ListWrap;
};
