/*
 * Lists the lessons as rows of a wrapping scroll list and starts the one that is chosen. Refill
 * sorts the quests and reloads the list, whose handler fills each row through InitTutorialInfo. A
 * completed tutorial quest refills it.
 */
#include "lobby/tutorial/tutorial_tap.h"

#include "app/scene_manager.h"
#include "app/server.h"
#include "core/screens/ui_manager.h"
#include "core/texts/text_enum.h"
#include "core/widgets/custom_wrap.h"
#include "events/event_hub.h"
#include "lobby/tutorial/lessons.h"
#include "lobby/tutorial/tutorial_slot.h"
#include "social/quests/quest_manager.h"
#include "social/social_records.h"

REFLECT(TutorialTap, QuestTap, FIELDS(m_wrapContent))

void TutorialTap::OnCreate() {
    m_wrapContent->ItemHandlers().Add(this, [this](SceneObject& row, int, int index) { InitTutorialInfo(row, index); });
    EventHub::OnCompleteQuestSuccess.Add(this, &TutorialTap::QuestSuccess);
}

// ---- The list

void TutorialTap::Refill() {
    m_viewingInfoList = SortList(QuestManager::Inst()->GetTutorialList(), m_isViewAll);
    int count = int(m_viewingInfoList.size());
    // A short list still gets ROWS_WITHOUT_SCROLLING rows; InitTutorialInfo hides those without a
    // quest.
    m_wrapContent->SetRange(-std::max(count, ROWS_WITHOUT_SCROLLING), 0);
    m_wrapContent->SetScrollable(count > ROWS_WITHOUT_SCROLLING);
    m_wrapContent->ReLoad();
}

void TutorialTap::InitTutorialInfo(SceneObject& row, int realIndex) {
    // Rows count downwards, so row -3 shows entry 3. A positive row would turn into a huge index
    // and be hidden too.
    auto index = size_t(-realIndex);
    row.SetName(std::to_string(-realIndex));
    Ref<TutorialSlot> slot = row.Get<TutorialSlot>();
    index < m_viewingInfoList.size() ? slot->Init(m_viewingInfoList[index]) : slot->Hide();
}

// The quest manager has heard it before.
void TutorialTap::QuestSuccess(int id, int) {
    QuestManager::Quest quest = QuestManager::Inst()->GetQuest(id);
    if (quest && quest->Type == QUEST_TYPE::TUTORIAL) Refill();
}

// ---- The lessons

void TutorialTap::Play(int questID) {
    // The sound delay can be set on any server, but the waiting room below refuses it like the
    // others.
    if (questID != QuestID::SOUND_DELAY && Server::Inst()->currentServer() == ServerType::Quiz)
        return UIManager::Inst()->Popup_Message(TextEnum::Error_CannotUseInOrivel);
    if (SceneManager::NowScene() == SCENE::WAITINGROOM)
        return UIManager::Inst()->Popup_Message(TextEnum::Tutorial_CantOpen_InWaitingRoom);
    if (questID == QuestID::SOUND_DELAY) TakeLesson(eTutorialMode::SYNC);
    if (questID == QuestID::BUBBLE_LESSON) TakeBubbleLesson();
    if (questID == QuestID::CLASSIC_LESSON) TakeLesson(eTutorialMode::CLASSIC);
}

Routine TutorialTap::TakeBubbleLesson() {
    co_await TakeLesson(eTutorialMode::BUBBLE);
    // The Classic lesson is offered only if it is due, and begins only if the player agrees.
    if (IsClassicLessonDue() && co_await AskForClassicLesson()) co_await TakeLesson(eTutorialMode::CLASSIC);
}
