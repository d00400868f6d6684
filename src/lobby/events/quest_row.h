#pragma once
#include "platform/scene/component.h"

class Label;
class RewardIcon;
class Widget;
struct QuestInfo;
struct RewardItem;

// What the rows of both pages of the event window show of a quest. The part is lobby/events/row.
class QuestRow : public Component {
    COMPONENT(QuestRow)
public:
    void Hide();

protected:
    void Show(std::shared_ptr<QuestInfo> quest, const RewardItem& reward);

    std::shared_ptr<QuestInfo> m_info;
    Ref<RewardIcon> m_reward;

private:
    Ref<Widget> m_Widget, CompleteSprite;
    Ref<Label> Title, Desc, State;
};
