#pragma once
#include "games/common/quiz_ui_base.h"

class Atlas;
class Button;
class InGameManager_Quiz;
class QuizChancePanel;
class QuizMapPanel;
class QuizQuestionPanel;
class QuizRanking;
class QuizRightAnswerPanel;
struct QUIZDATA;

#define QUIZSTATE_LIST(X) \
    X(None, 0) X(MiniMap, 1) X(Question, 2) X(RightAnswer, 3) X(Chance, 4) X(RankingView, 5) X(Ending, 6)

// The screen of Quiz King and Team Quiz. It leads through one phase after another: the map, a chance, the question, its
// answer, the standings, the ending. Each can be gone on with after the device was away: then it is told how long ago
// the phase began, and leaves out what has passed.
class IngameQuizUI : public QuizUIBase {
    COMPONENT(IngameQuizUI)
public:
    ENUM_IN_CLASS(QuizState, QUIZSTATE_LIST)

    void OnCreate() override;
    void OnFrame() override;
    void SetGame(Ref<InGameManager_Quiz> game) { m_game = game; }

    // ---- The next question. Every client draws for it from the shared generator, also one that is out of step.
    void SettingQuizInfo(uint32_t quizID, uint32_t chanceID = 0, uint32_t chanceUID = 0);
    void StartQuiz();
    bool HasQuestion() const { return isSettingQuizInfo; }

    // ---- Phases
    void StartMiniMap(float time);
    void QuizResult(const std::string& answer, bool isChance, float time);
    void EndingUI();
    void StopProcess();
    void ShowSynchronization();
    void ApplicationPause(float durationTime);
    QuizState currentState() const { return m_state; }

    // ---- What the server says
    void SetQuizResult(const std::string& answer, bool isSuccess, bool isChance);
    void DropQuestion() { isSettingQuizInfo = false; }  // its result has come
    void ChanceState(uint32_t uid);
    void SetPrizeMoney(int order);
    void StartChanceSpin();
    void CheckUserCount();

    // ---- The player
    void RightAnswer(std::string rightAnswer);
    void OnClickChance();
    void OnClickRoulette();

    std::shared_ptr<Atlas> uiAtlas;
    Ref<SceneObject> goChatwindow;
    std::shared_ptr<QUIZDATA> currentQuizData;  // none for a card without a question
    Ref<QuizQuestionPanel> quizQuestionPanel;
    Ref<QuizRightAnswerPanel> quizRightAnswerPanel;
    Ref<QuizChancePanel> quizChancePanel;

private:
    void Go(QuizState state, float time = 0);  // with the next frame
    bool Enter(QuizState state, float time);   // false when it goes on
    Routine Phase(QuizState state, float time);
    Routine LoadPicture();
    void SettingQuizInfoComplete();
    Routine QuizMiniMapProcess(float time);
    Routine RankingViewTime(float time);
    Routine QuizStartProcess(float time);
    Routine QuizResultProcess(float time);
    Routine QuizChanceProcess(float time);
    Routine EndingProcess();
    void ShowStandings(bool isShown);
    void ShowRightAnswerPanel(bool isImmediately);
    void HideRightAnswerPanel();
    void ShowChat(bool isShown);
    bool IsOwnChance() const;
    void RemoveUser(uint32_t) { CheckUserCount(); }

    Ref<SceneObject> goNonTouch, goEnding, tfEndingPosition_Start;
    Ref<Button> btChance;
    Ref<QuizMapPanel> quizMapPanel;
    Ref<QuizRanking> quizRanking;
    std::vector<Ref<SceneObject>> tfEndingLable, tfEndingPosition_End;

    Ref<InGameManager_Quiz> m_game;
    bool isRightAnswer = false;  // the player has answered
    bool isClickChance = false;
    bool isMyChanceActive = true;      // the player's one chance is left
    bool isButtonChanceState = false;  // somebody has taken the next one
    uint32_t currentChnaceID = 0, currentChnaceUID = 0;
    bool isQuizChanceState = false;
    bool isSettingQuizInfo = false;    // the next question is ready
    bool isRanking = false;            // the standings are behind
    bool m_areStandingsShown = false;  // for which the desks, the camera and the chat make room
    bool isStartSpin = false;
    bool m_isSpinDue = false;  // it was asked for before the wheel was there
    bool isObserverRightAnswer = false;
    std::string observerAnswer;
    std::string m_answer;  // the right one, of the question that is over

    struct NextPhase {
        QuizState state;
        float time;
    };
    std::optional<NextPhase> m_next;
    QuizState m_state = QuizState::None;
    float processTimer = 0;  // seconds since the phase began
    Routine m_phase, m_loading;
};
