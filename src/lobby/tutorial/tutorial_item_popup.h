#pragma once
#include "platform/scene/component.h"

class Label;
class RewardIcon;
struct QuestInfo;

// Shows what a lesson has earned.
class TutorialItemPopup : public Component {
    COMPONENT(TutorialItemPopup)
public:
    void SetItemInfo(const QuestInfo& quest);  // early, so that the icon is there in time
    Wait Present();                            // over when the player has taken it
    void Commit() { m_isCommitted = true; }

private:
    Ref<RewardIcon> m_reward;
    Ref<Label> CommentLabel;
    bool m_isCommitted = false;
};
