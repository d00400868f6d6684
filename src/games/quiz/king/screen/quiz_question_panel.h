#pragma once
#include "games/quiz/question/question_sheet.h"

class DigitCountdown;
class QuizUIBase;
class Tween;

// The question of Quiz King: it slides in, counts ten seconds down beside the prize or the chance's card, and shows the
// right answer in the end. Between questions it may ask the player to wait.
class QuizQuestionPanel : public QuestionSheet {
    COMPONENT(QuizQuestionPanel)
public:
    void OnCreate() override;

    static constexpr int OF_A_CHANCE = -1;
    void SettingQuestion(std::shared_ptr<QUIZDATA> question, int number);  // for the next showing
    // `time` is how long ago it was asked: then it stands there at once, and the rest is counted.
    void ShowQuiz(uint32_t chanceID, float time);
    void RightanswerQuestion(const std::string& answer, int objectiveAnswerIndex);
    void PrintSynchronization();
    void SetPrizeMoney(int order, int prizeMoney);

    void HideQuiz();
    void ImmediatelyHide();
    void StopCount() { EndCount(); }
    bool isEndCount() const { return m_isEndCount; }

private:
    Routine SlideIn(std::string chanceIcon);
    void PrintOwnQuestion();
    void Count(float seconds);
    void EndCount();
    void StandAtEnd(bool isShown);

    std::string strQuizCount = "popup_question_count", strPrizMoney = "popup_prize";
    Ref<QuizUIBase> ingameQuizUI;
    Ref<SceneObject> tfPrizeMoney, tfChanceState;
    Ref<Tween> tweenQuizGroup;
    Ref<Label> lbPrizeMoney;
    Ref<Sprite> spPrize, spChanceIcon;
    Ref<DigitCountdown> m_countdown;

    std::shared_ptr<QUIZDATA> currentData;
    int currentQuizCount = 0;
    bool m_isEndCount = true;
    Routine m_showing;
};
