/*
 * Shows one quiz question and runs its countdown. SettingQuestion stores the question and its
 * number, and ShowQuiz prints what is stored, so it has to come second. A new question slides in
 * by a routine and then counts; one asked some time ago stands there at once with the time that is
 * left. The timer, the answer and the waiting message all end in EndCount, which stops routine,
 * digits and sound and sets the flag that isEndCount reports.
 */
#include "games/quiz/king/screen/quiz_question_panel.h"

#include "core/screens/error_popup.h"
#include "core/tables/table_manager.h"
#include "games/common/quiz_ui_base.h"
#include "games/game_records.h"
#include "games/quiz/king/ingame_manager_quiz.h"
#include "games/quiz/question/digit_countdown.h"
#include "games/quiz/question/quiz_images.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "platform/ui/tween.h"

REFLECT(QuizQuestionPanel, QuestionSheet,
        FIELDS(ingameQuizUI, tfPrizeMoney, tfChanceState, tweenQuizGroup, lbPrizeMoney, spPrize, spChanceIcon,
               m_countdown))

static constexpr float SECONDS_TO_ANSWER = 10;

void QuizQuestionPanel::OnCreate() {
    m_countdown->SetPrefix(strQuizCount);
    tfPrizeMoney->SetActive(false);
    tfChanceState->SetActive(false);
}

void QuizQuestionPanel::SettingQuestion(std::shared_ptr<QUIZDATA> question, int number) {
    currentData = question;
    currentQuizCount = number;
}

void QuizQuestionPanel::PrintOwnQuestion() {
    if (!currentData) return PrintMessage("Error!!");
    // A number below 1, such as OF_A_CHANCE, gets the heading of a chance; 3 gives "No. 3".
    PrintHead(*currentData, currentQuizCount < 1 ? "찬스" : "No. " + std::to_string(currentQuizCount));
    PrintQuestion(currentData->Question, InGameManager_Quiz::instance()->images->Of(currentData->ID));
}

// ---- A question

void QuizQuestionPanel::ShowQuiz(uint32_t chanceID, float time) {
    std::shared_ptr<QUIZ_CHANCE_DATA> card = TableManager::m_QuizChanceTable.get(int(chanceID));
    // An unknown card returns before anything is stopped, so the panel stays as it was. 0 means no
    // card and passes.
    if (chanceID != 0 && !card) return ErrorPopup::Popup(fmt::format("ShowQuiz QuizChanceTable Not ID : {}", chanceID));
    m_showing.Stop();
    m_countdown->Stop();
    ImmediatelyHide();
    tfPrizeMoney->SetActive(false);  // who comes back in mid-question doesn't see it again
    PrintOwnQuestion();
    m_isEndCount = false;
    if (time == 0) {
        m_showing = SlideIn(card ? card->IconName : "");
        return;
    }
    constexpr float PAUSE_BEFORE = 0.5f;
    StandAtEnd(true);
    // What is left of slide, pause and answering time. With a slide of 0.4 s and a `time` of 3
    // that is 0.4 + 10 + 0.5 - 3 = 7.9 s; at 11 nothing is left and the count ends at once.
    float left = tweenQuizGroup->Duration() + SECONDS_TO_ANSWER + PAUSE_BEFORE - time;
    left > 0 ? Count(left) : EndCount();
}

Routine QuizQuestionPanel::SlideIn(std::string chanceIcon) {
    m_countdown->Show(int(SECONDS_TO_ANSWER));
    tweenQuizGroup->PlayForward();
    co_await Until([this] { return !tweenQuizGroup->IsEnabled(); });
    // Without a card the icon's name comes in empty, and the prize is shown instead.
    bool isChance = !chanceIcon.empty();
    (isChance ? tfChanceState : tfPrizeMoney)->SetActive(true);
    if (isChance) {
        spChanceIcon->SetSpriteName(chanceIcon);
        spChanceIcon->MakePixelPerfect();
        ingameQuizUI->PlaySound("QZ_Timer", false, true, true);
    }
    Count(SECONDS_TO_ANSWER);
}

void QuizQuestionPanel::Count(float seconds) {
    m_countdown->Start(seconds, {this, &QuizQuestionPanel::EndCount});
}

void QuizQuestionPanel::EndCount() {
    // A slide still under way would otherwise start the count afterwards.
    m_showing.Stop();
    m_countdown->Stop();
    ingameQuizUI->StopSound(true);
    tfPrizeMoney->SetActive(false);
    m_isEndCount = true;
}

void QuizQuestionPanel::SetPrizeMoney(int order, int prizeMoney) {
    // `order` counts from 0 and the sprites from 1: 0 gives "popup_prize1".
    spPrize->SetSpriteName(strPrizMoney + std::to_string(order + 1));
    lbPrizeMoney->SetText(std::to_string(prizeMoney));
}

void QuizQuestionPanel::RightanswerQuestion(const std::string& answer, int objectiveAnswerIndex) {
    EndCount();
    m_countdown->Clear();
    PrintAnswer(answer, objectiveAnswerIndex);
    // The answer may come in mid-slide, so the panel is put at its end position.
    StandAtEnd(true);
}

void QuizQuestionPanel::PrintSynchronization() {
    EndCount();
    ClearHead();
    m_countdown->Clear();
    PrintMessage("다음 문제를 기다리는 중입니다.\n잠시만 기다려주세요.");
    StandAtEnd(true);
}

// ---- In and out

void QuizQuestionPanel::StandAtEnd(bool isShown) {
    tweenQuizGroup->Play(isShown);
    tweenQuizGroup->Finish();
}

void QuizQuestionPanel::HideQuiz() {
    tfChanceState->SetActive(false);
    tweenQuizGroup->PlayReverse();
}

void QuizQuestionPanel::ImmediatelyHide() {
    tfChanceState->SetActive(false);
    StandAtEnd(false);
}
