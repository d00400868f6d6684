/*
 * Writes a quest's texts, state and reward into a row, or hides the row through its alpha while
 * the object stays active.
 */
#include "lobby/events/quest_row.h"

#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "platform/ui/label.h"
#include "social/quests/reward_icon.h"
#include "social/social_records.h"

REFLECT(QuestRow, Component, FIELDS(m_reward, m_Widget, CompleteSprite, Title, Desc, State))

void QuestRow::Hide() {
    m_Widget->SetAlpha(0);
}

void QuestRow::Show(std::shared_ptr<QuestInfo> quest, const RewardItem& reward) {
    // The parameter is empty after the move, so what follows reads m_info.
    m_info = std::move(quest);
    // Brings back a row that Hide made invisible.
    m_Widget->SetAlpha(1);
    Title->SetText(m_info->Title);
    Desc->SetText(m_info->Desc);
    State->SetText(
        TextManager::GetText(m_info->IsComplete ? TextEnum::Tutorial_Complete : TextEnum::Tutorial_Progress));
    CompleteSprite->SetAlpha(m_info->IsComplete);
    m_reward->Show(reward);
}
