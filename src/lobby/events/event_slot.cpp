/*
 * Fills an event quest's row with its count, gauge and button, and acts on a tap. SetInfo must
 * come first: it stores the quest through Show, and the other methods read it from m_info. The
 * quest's type and count then decide both the look of the button and what ClickButton does.
 */
#include "lobby/events/event_slot.h"

#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "platform/ui/button.h"
#include "platform/ui/label.h"
#include "platform/ui/progress_bar.h"
#include "social/quests/quest_manager.h"
#include "social/quests/reward_icon.h"
#include "social/social_records.h"

REFLECT(EventSlot, QuestRow, FIELDS(CountLabel, Gauge, m_button), METHODS(ClickButton))

void EventSlot::SetInfo(std::shared_ptr<QuestInfo> quest) {
    Show(quest, RewardItem::OfQuest(*quest));
    // With its input done, it is claimed like any other.
    if (quest->Type == QUEST_TYPE::INPUT && !quest->IsComplete && IsFull()) quest->Type = QUEST_TYPE::DEFAULT;
    ShowProgress();
    ShowButton();
}

bool EventSlot::IsFull() const {
    return m_info->NowCount >= m_info->MaxCount;
}

void EventSlot::ShowProgress() {
    constexpr float LEAST_SEEN = 0.002f;
    int now = m_info->NowCount, most = m_info->MaxCount;
    CountLabel->SetText(fmt::format("{} / {}", std::min(now, most), most));
    // The division is reached only with NowCount below MaxCount. 1 of 1000 gives 0.001, which is
    // raised to 0.002 so that a quest just begun differs from an untouched one.
    Gauge->Set(now == 0 ? 0 : IsFull() ? 1 : std::max(float(now) / float(most), LEAST_SEEN));
}

void EventSlot::ShowButton() {
    bool isInput = m_info->Type == QUEST_TYPE::INPUT;
    // Other types leave the button's sprites and state untouched.
    if (!isInput && m_info->Type != QUEST_TYPE::DEFAULT) return;
    std::string sprite = isInput ? "event_slot_btn_input" : "event_slot_btn_receive";
    m_button->SetNormalSprite(sprite);
    m_button->SetPressedSprite(sprite + "_click");
    m_button->SetDisabledSprite(sprite + "_disable");
    m_button->SetInteractive(!m_info->IsComplete && (isInput || IsFull()), true);
}

void EventSlot::ClickButton() {
    if (m_info->Type == QUEST_TYPE::DEFAULT && IsFull())
        QuestManager::Inst()->CompleteQuest(m_info->ID, m_info->Slot);
    else if (m_info->Type == QUEST_TYPE::INPUT && QuestManager::IsInvitation(*m_info))
        UIManager::Inst()->PopupUI(UITYPE::POPUP_INVITE);
}
