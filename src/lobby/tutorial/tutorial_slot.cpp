/*
 * Fills a row of the lesson list from its quest and hands Play on to the TutorialTap above it.
 */
#include "lobby/tutorial/tutorial_slot.h"

#include "lobby/tutorial/tutorial_tap.h"
#include "platform/scene/scene_object.h"
#include "social/quests/reward_icon.h"
#include "social/social_records.h"

REFLECT(TutorialSlot, QuestRow, FIELDS(m_sign), METHODS(Play))

void TutorialSlot::Init(std::shared_ptr<QuestInfo> quest) {
    RewardItem reward = RewardItem::OfLesson(*quest);
    Show(quest, reward);
    // A seq of 0 brings up the sign.
    m_sign->SetActive(reward.seq == 0);
    m_reward->ShowAmount(!quest->IsComplete);
}

void TutorialSlot::Play() {
    Object().GetInParents<TutorialTap>()->Play(m_info->ID);
}
