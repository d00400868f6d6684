#pragma once
#include "games/quiz/question/question_sheet.h"

class DigitCountdown;
class QuizUIBase;
enum class TextEnum : int;

// A question from its preview to its answer, with the two counts that lead through it.
class QuizSurvival_QuestionPanel : public QuestionSheet {
    COMPONENT(QuizSurvival_QuestionPanel)
public:
    void OnCreate() override;

    // ---- The preview: what the next question is about
    void SetQuizData(const QUIZDATA& question, int number);
    void StartTimer(int count, const QUIZDATA& question, int number);  // and the manager goes on at its end

    // ---- The question
    void SettingQuestion(const std::shared_ptr<QUIZDATA>& question);
    void StartTimer();  // the time to answer
    bool isEndCount() const { return m_isEndCount; }
    void RightanswerQuestion(const std::string& answer, int choice) { Say(), PrintAnswer(answer, choice); }

    // ---- What stands there meanwhile
    void StartStatistics() { Say(), PrintMessage(""); }
    void EndStatistics();
    void SetPause();  // the player has been away

private:
    void Say();  // ends the running dots
    void SayWithDots(TextEnum text);
    Routine Co_Grade(std::string text);
    void ShowPreview(const QUIZDATA& question, int number);
    void Count(int seconds, const char* prefix, void (QuizSurvival_QuestionPanel::*ended)());
    void StopCount();
    void EndCount_Quiz();
    void EndCount();

    Ref<QuizUIBase> ingameQuizUI;
    Ref<DigitCountdown> m_countdown;
    Ref<SceneObject> spQuestionCount;
    Ref<SceneObject> m_Loading;
    Ref<SceneObject> m_previewGround;  // behind white letters
    bool m_isEndCount = true;          // nobody can answer now
    Routine m_GradeCoroutine;
};
