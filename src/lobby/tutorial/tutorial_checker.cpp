/*
 * Takes a new player through the Bubble and Classic lessons in turn behind a black cover, then
 * turns the juke box on and destroys its own object, and the cover with it.
 */
#include "lobby/tutorial/tutorial_checker.h"

#include "core/screens/ui_manager.h"
#include "core/sound/juke_box.h"
#include "core/sound/sound_manager.h"
#include "lobby/tutorial/lessons.h"
#include "platform/scene/scene.h"
#include "platform/template/templates.h"
#include "social/quests/quest_manager.h"

REFLECT(TutorialChecker, Component)

void TutorialChecker::OnCreate() {
    m_Inst = this;
    m_Black = Templates::Create("Prefab/Black", &UIManager::Inst()->UIRoot());
}

void TutorialChecker::OnDestroy() {
    if (m_Black) Scene::Destroy(m_Black);
}

Routine TutorialChecker::CheckStart() {
    Callback<void()> uncover{this, &TutorialChecker::DisableBlack};
    if (QuestManager::Inst()->IsOpen(QuestID::BUBBLE_LESSON)) co_await TakeLesson(eTutorialMode::BUBBLE, uncover);
    if (IsClassicLessonDue()) {
        // TutorialManager puts the cover back when a lesson ends, and it would hide the question.
        DisableBlack();
        if (co_await AskForClassicLesson()) co_await TakeLesson(eTutorialMode::CLASSIC, uncover);
    }
    SoundManager::JukeBox()->TurnOn();
    Scene::Destroy(Object());
}
