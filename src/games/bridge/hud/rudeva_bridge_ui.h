#pragma once
#include "games/bridge/traffic/traffic_plan.h"
#include "games/common/quiz_ui_base.h"

class QuizRightAnswerPanel;
class RudevaBridge_CharacterView;
class RudevaBridge_HallofFame;
class RudevaBridge_Question;
class RudevaBridge_TransportManager;
class Widget;

// The screen over the bridge: it asks, lets the traffic pass, takes the answer on a keypad, and shows the right one.
class RudevaBridgeUI : public QuizUIBase {
    COMPONENT(RudevaBridgeUI)
public:
    void OnCreate() override;
    void Initialize(Ref<RudevaBridge_TransportManager> traffic);

    void Intro();
    void RoundStart(int index, RudevaBridge_QuestionType questionType, const QuestionInfo& info, int answer, int gold);
    void RoundResultInit();
    void RoundResult(const std::string& answer);
    void ShowWaiting();    // the client is out of step
    void OnClickAnswer();  // opens the keypad

    Ref<RudevaBridge_CharacterView> CharacterView() const { return characterView; }
    Ref<RudevaBridge_HallofFame> HallofFame() const { return halloffame; }

private:
    void HideWaiting();
    void RoundEnd();
    void RightAnswer(const std::string& strRightAnswer);
    Routine ShowIntro();
    Routine AskThenStart();
    Routine AwaitAnswer();
    Routine ShowAnswer(std::string answer);

    Ref<RudevaBridge_CharacterView> characterView;
    Ref<RudevaBridge_Question> question;
    Ref<QuizRightAnswerPanel> rightAnswer;
    Ref<RudevaBridge_HallofFame> halloffame;
    Ref<Widget> intro;
    Ref<SceneObject> goWaiting, goNonTouch;

    Ref<RudevaBridge_TransportManager> m_traffic;
    bool isRightAnswer = false;  // an answer was chosen
    std::string myRightAnswer, currentAnswer;
    Routine m_sequence;
};
