/*
 * Fills the window with a lesson's reward and gives the lesson's routine something to wait on.
 */
#include "lobby/tutorial/tutorial_item_popup.h"

#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "platform/ui/label.h"
#include "social/quests/reward_icon.h"

REFLECT(TutorialItemPopup, Component, FIELDS(m_reward, CommentLabel), METHODS(Commit))

void TutorialItemPopup::SetItemInfo(const QuestInfo& quest) {
    m_reward->Show(RewardItem::OfLesson(quest));
    CommentLabel->SetText(TextManager::GetText(TextEnum::Tutorial_ItemPopup_Msg));
}

Wait TutorialItemPopup::Present() {
    Object().SetActive(true);
    // Nothing resets the flag, so a second Present would be over at once.
    return Until([this] { return m_isCommitted; });
}
