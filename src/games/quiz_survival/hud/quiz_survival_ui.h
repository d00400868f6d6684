#pragma once
#include "games/common/quiz_ui_base.h"

class IngameManager_QuizSurvival;
class Label;
class QuizRightAnswerPanel;
class QuizRightanswer;
class QuizSurvival_Countdown;
class QuizSurvival_Coupon;
class QuizSurvival_EtcPanel;
class QuizSurvival_QuestionPanel;
class QuizSurvival_Rank;
class QuizSurvival_Reward;
class QuizSurvival_Statistics;
class QuizSurvival_UI;
class Sprite;
struct QUIZDATA;
struct QuizEventInfo;
struct QuizStatistics;
struct QuizTurnResult;
struct UiTouch;

#define QUIZSURVIVAL_PANELSTATE_LIST(X) X(None, 0) X(Waiting, 1) X(Ready, 2) X(Quiz, 3) X(Result, 4)

class QuizSurvival_LuckyNumButton : public Component {
    COMPONENT(QuizSurvival_LuckyNumButton)
public:
    void OnStart() override;
    void OnClick();
    void UnSelect();
    int Number() const { return m_Num; }

private:
    Ref<QuizSurvival_UI> m_UI;
    int m_Num = 0;
};

// The survival quiz as the player sees it. The manager tells it what happens, and it tells the manager what the player
// answers.
class QuizSurvival_UI : public QuizUIBase {
    COMPONENT(QuizSurvival_UI)
public:
    ENUM_IN_CLASS(PanelState, QUIZSURVIVAL_PANELSTATE_LIST)

    void OnStart() override;
    void OnFrame() override;

    // ---- The course of the quiz
    void Ready();
    void ChoiceEnd();  // sends the lucky number, if there is one
    void SetLuckyNum(uint32_t number);
    void Countdown(const QUIZDATA& question, int number);
    void Timer(int count, const QUIZDATA& question, int number);
    void SettingQuizInfo(uint32_t id);
    void SkipQuestion(uint32_t id);  // one that the player has missed: others have drawn its choices
    // Both of a question's outcomes are passed over when another one stands there.
    void StatisticsResult(uint32_t id, const QuizStatistics& statistics);
    void RightanswerQuestion(uint32_t id, std::string answer, bool isSuccess);
    void SetCouponGauge(uint32_t gauge);
    void TurnResult(const QuizTurnResult& result);
    bool StatisticsShow() const;
    void SetFinalResult(uint32_t prize, uint32_t survivors, std::span<const bool> results);
    void SetPause();

    // ---- The player
    void ChoiceNum(QuizSurvival_LuckyNumButton& button);
    void RightAnswer(const std::string& answer);
    void QuitButton();
    void OnPress(bool isPressed);  // on what is free for turning the avatar

private:
    void ChangeState(PanelState state);
    void EnterQuiz();
    void QuizEventInfo(const std::shared_ptr<::QuizEventInfo>& info);
    Routine QuizStartProcess();
    void RewardPanel();
    std::array<std::string, 4> Shares(const QuizStatistics& statistics) const;
    std::array<std::string, 4> MostFrequent(const QuizStatistics& statistics) const;

    Ref<QuizSurvival_Reward> m_Reward;
    Ref<QuizSurvival_Coupon> m_Coupon;
    Ref<QuizSurvival_Rank> m_Rank;
    Ref<QuizRightanswer> m_RightAnswer;
    Ref<QuizRightAnswerPanel> quizRightAnswerPanel;
    Ref<QuizSurvival_Statistics> m_Statistics;
    Ref<QuizSurvival_EtcPanel> EtcPanel;
    Ref<QuizSurvival_QuestionPanel> quizQuestionPanel;
    Ref<QuizSurvival_Countdown> m_Countdown;
    Ref<Label> m_LuckyNum, m_LuckyPopupNotice;
    Ref<SceneObject> m_LuckyPopup;

    PanelState m_NowState{};
    std::shared_ptr<QUIZDATA> currentQuizData;
    std::string m_NowRightAnswer;
    bool isRightAnswer = true;  // an answer has been sent, or none is wanted
    Routine m_question;
    Ref<QuizSurvival_LuckyNumButton> m_NowSelect;
    uint32_t m_TempPrize = 0, m_TempSurvivor = 0;

    bool m_isTouch = false;
    glm::vec2 m_Touch{0};  // in pixels
    float m_touchDist = 0;
    std::shared_ptr<UiTouch> m_first, m_second;  // the fingers of a pinch
};
