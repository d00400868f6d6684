/*
 * Holds the view switch of a quest page: enabling the page or tapping its button redraws the
 * button and has the derived class refill the list.
 */
#include "lobby/events/quest_tap.h"

#include "app/resources_file_define.h"
#include "platform/ui/button.h"
#include "social/quests/quest_manager.h"
#include "social/social_records.h"

REFLECT(QuestTap, Component, FIELDS(m_Button), METHODS(ViewTypeChange))

QuestTap::Quests QuestTap::SortList(Quests quests, bool withComplete) {
    if (!withComplete) std::erase_if(quests, [](const auto& quest) { return quest->IsComplete; });
    // false sorts before true: open 7, complete 5 and open 3 become 3, 7, 5. Equal keys keep their
    // order.
    std::ranges::stable_sort(quests, {}, [](const auto& quest) { return std::pair(quest->IsComplete, quest->ID); });
    return quests;
}

void QuestTap::OnEnable() {
    ShowView();
}

void QuestTap::ViewTypeChange() {
    m_isViewAll = !m_isViewAll;
    ShowView();
}

// The button names the view that it leads to.
void QuestTap::ShowView() {
    using Sprites = ResourcesFileDefine::EventUI;
    m_Button->SetNormalSprite(m_isViewAll ? Sprites::ProgressButton : Sprites::ShowAllButton);
    m_Button->SetPressedSprite(m_isViewAll ? Sprites::ProgressButton_Click : Sprites::ShowAllButton_Click);
    // Without a quest manager the button is still drawn but the list isn't refilled.
    if (QuestManager::Inst()) Refill();
}
