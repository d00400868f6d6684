/*
 * Runs a lesson from the loading of its window to its closing, with the matching quest attached,
 * and tells whether the classic lesson should be offered.
 */
#include "lobby/tutorial/lessons.h"

#include "core/screens/ui_type.h"
#include "core/texts/text_enum.h"
#include "core/waiting/busy.h"
#include "core/waiting/waits.h"
#include "lobby/tutorial/tutorial_manager.h"
#include "social/quests/quest_manager.h"

// None for the sound delay, which is never counted.
static QuestManager::Quest QuestOfLesson(eTutorialMode mode) {
    if (mode == eTutorialMode::SYNC) return nullptr;
    bool isBubble = mode == eTutorialMode::BUBBLE;
    return QuestManager::Inst()->GetQuest(isBubble ? QuestID::BUBBLE_LESSON : QuestID::CLASSIC_LESSON);
}

Routine TakeLesson(eTutorialMode mode, Callback<void()> onReady) {
    Busy busy = Busy::Spinner();
    Ref<TutorialManager> lesson = co_await LoadScreen<TutorialManager>(UITYPE::TUTORIAL_UI);
    if (!lesson) co_return;
    lesson->SetTutorialMode(mode, QuestOfLesson(mode));
    // A window that has closed makes the reference empty, so closing it during the setup ends this
    // wait too. onReady is then skipped and the last wait is over at once.
    co_await Until([lesson] { return !lesson || lesson->IsCompleteTutorialSetting; });
    // The spinner must go before onReady, not at the routine's end, which comes only when the
    // window closes.
    busy.End();
    if (lesson) onReady();
    co_await Until([lesson] { return !lesson; });
}

bool IsClassicLessonDue() {
    return QuestManager::Inst()->ClearBubbleModeThisTime && QuestManager::Inst()->IsOpen(QuestID::CLASSIC_LESSON);
}

Awaitable<bool> AskForClassicLesson() {
    return AskYesOrNo(TextEnum::Tutorial_ContinueClassicMode);
}
