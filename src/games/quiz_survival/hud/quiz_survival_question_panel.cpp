/*
 * Takes the question sheet through preview, answering time and the waiting texts between them.
 * Most states begin with Say, which clears what the last one left, and then set their own text,
 * colour and loading sign. Both counts share one countdown: the preview's ends in EndCount, which
 * tells the manager, and the answer's ends in EndCount_Quiz, which closes the answers and shows a
 * waiting text. m_isEndCount is false just while an answer may be given.
 */
#include "games/quiz_survival/hud/quiz_survival_question_panel.h"

#include "core/rules/custom_function_texts.h"
#include "core/texts/text_manager.h"
#include "games/common/quiz_ui_base.h"
#include "games/game_records.h"
#include "games/quiz/question/digit_countdown.h"
#include "games/quiz_survival/match/ingame_manager_quiz_survival.h"
#include "games/quiz_survival/survival_texts.h"
#include "platform/render/texture.h"
#include "platform/ui/label.h"

REFLECT(QuizSurvival_QuestionPanel, QuestionSheet,
        FIELDS(ingameQuizUI, m_countdown, spQuestionCount, m_Loading, m_previewGround))

static constexpr int TIME_TO_ANSWER = 10;

void QuizSurvival_QuestionPanel::OnCreate() {
    ClearHead();
    Say();
    PrintMessage("");
    spQuestionCount->SetActive(false);
}

// ---- Texts

void QuizSurvival_QuestionPanel::Say() {
    // Dots left running would overwrite the next message within half a second.
    m_GradeCoroutine.Stop();
    m_previewGround->SetActive(false);
    lbQuestion->SetColor(Color(0, 0, 0, 1));
}

void QuizSurvival_QuestionPanel::SayWithDots(TextEnum text) {
    Say();
    m_Loading->SetActive(true);
    m_GradeCoroutine = Co_Grade(TextManager::GetText(text));
}

// It runs until Say stops it, with one, two and three dots in turn. The text is taken by value,
// because the routine outlives the call that passed it.
Routine QuizSurvival_QuestionPanel::Co_Grade(std::string text) {
    constexpr double STEP = 0.5;
    for (int dots = 0;; dots = (dots + 1) % 3) {
        PrintMessage(text + std::string(size_t(dots) + 1, '.'));
        co_await Seconds(STEP);
    }
}

void QuizSurvival_QuestionPanel::EndStatistics() {
    SayWithDots(QuizEvent_SurviveWait);
}

// ---- The preview

void QuizSurvival_QuestionPanel::ShowPreview(const QUIZDATA& question, int number) {
    // Say has to come first: it hides the ground and turns the letters black, which would undo the
    // white on the ground set below.
    Say();
    m_Loading->SetActive(false);
    m_previewGround->SetActive(true);
    lbQuestion->SetColor(Color(1, 1, 1, 1));
    PrintHead(question, "No. " + std::to_string(number));
    PrintMessage(TextManager::GetText(QuizEvent_Panel4, CustomFunction::GetQuizCategoryName(question.category)));
}

// The preview without a count. A count still running from before is stopped, so it can't end in
// the middle of this question.
void QuizSurvival_QuestionPanel::SetQuizData(const QUIZDATA& question, int number) {
    StopCount();
    ShowPreview(question, number);
}

void QuizSurvival_QuestionPanel::StartTimer(int count, const QUIZDATA& question, int number) {
    ShowPreview(question, number);
    m_isEndCount = true;
    Count(count, "chance_roulette_count", &QuizSurvival_QuestionPanel::EndCount);
}

void QuizSurvival_QuestionPanel::EndCount() {
    spQuestionCount->SetActive(false);
    // The countdown may end when the manager is already gone.
    if (auto manager = IngameManager_QuizSurvival::Inst()) manager->EndTimer();
}

// ---- The question. One whose picture can't be had is asked all the same.

void QuizSurvival_QuestionPanel::SettingQuestion(const std::shared_ptr<QUIZDATA>& question) {
    Say();
    m_Loading->SetActive(false);
    // Without a question the message stands in for it, and the picture is not looked up.
    if (!question) return PrintMessage("Error!!");
    PrintQuestion(question->Question, IngameManager_QuizSurvival::Inst()->PictureOf(*question));
}

void QuizSurvival_QuestionPanel::StartTimer() {
    // This opens the answers; EndCount_Quiz, StopCount or the next preview with a count closes
    // them.
    m_isEndCount = false;
    ingameQuizUI->PlaySound("QZ_Timer", false, true, true);
    Count(TIME_TO_ANSWER, "popup_question_count", &QuizSurvival_QuestionPanel::EndCount_Quiz);
}

void QuizSurvival_QuestionPanel::EndCount_Quiz() {
    m_isEndCount = true;
    spQuestionCount->SetActive(false);
    ingameQuizUI->StopSound(true);
    SayWithDots(QuizEvent_Panel3);
    ingameQuizUI->PlaySound("QZ_Choose");
}

// ---- The counts. There is one at a time, and none for who has been away: the next preview takes them along again.

void QuizSurvival_QuestionPanel::Count(int seconds, const char* prefix, void (QuizSurvival_QuestionPanel::*ended)()) {
    // The prefix is set before the start, so that the first digit already comes from the right set
    // of sprites. The pointer to a member lets one countdown end in either of the two methods.
    spQuestionCount->SetActive(true);
    m_countdown->SetPrefix(prefix);
    m_countdown->Start(seconds, {this, ended});
}

void QuizSurvival_QuestionPanel::StopCount() {
    m_countdown->Stop();
    spQuestionCount->SetActive(false);
    m_isEndCount = true;
}

void QuizSurvival_QuestionPanel::SetPause() {
    StopCount();
    // The timer's sound is otherwise stopped in EndCount_Quiz, which a stopped count doesn't bring
    // about.
    ingameQuizUI->StopSound(true);
    Say();
    m_Loading->SetActive(true);
    PrintMessage(TextManager::GetText(QuizEvent_Panel5));
}
