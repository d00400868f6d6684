#pragma once
#include "lobby/events/quest_row.h"

// A lesson in the event window.
class TutorialSlot : public QuestRow {
    COMPONENT(TutorialSlot)
public:
    void Init(std::shared_ptr<QuestInfo> quest);
    void Play();

private:
    Ref<SceneObject> m_sign;  // in place of a present
};
