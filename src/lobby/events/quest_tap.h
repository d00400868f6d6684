#pragma once
#include "platform/scene/component.h"

class Button;
struct QuestInfo;

// A page of the event window: a list of quests, with a button that shows all of them or only the open ones.
class QuestTap : public Component {
    COMPONENT(QuestTap)
public:
    using Quests = std::vector<std::shared_ptr<QuestInfo>>;
    static constexpr int ROWS_WITHOUT_SCROLLING = 2;

    // The open ones by their number, then the complete ones.
    static Quests SortList(Quests quests, bool withComplete);

    void OnEnable() override;
    void ViewTypeChange();

protected:
    virtual void Refill() = 0;  // from the quest manager

    bool m_isViewAll = true;

private:
    void ShowView();

    Ref<Button> m_Button;
};
