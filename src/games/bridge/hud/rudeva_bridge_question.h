#pragma once
#include "games/bridge/traffic/traffic_plan.h"
#include "platform/scene/scene_object.h"

class Label;
class RudevaBridgeUI;
class Sprite;
class Tween;

// The panel that slides in with the question, takes the answer, and tells the right one. Its dial runs down meanwhile.
class RudevaBridge_Question : public Component {
    COMPONENT(RudevaBridge_Question)
public:
    void OnCreate() override;

    void SettingQuestion(int index, RudevaBridge_QuestionType questionType, const QuestionInfo& info, int gold);
    void ShowQuestion(float time);
    void ShowInput(float time);
    void ShowResult(float time, const std::string& strAnswer);
    void SetAnswer(const std::string& strAnswer);
    void Hide();
    void ImmediatelyHide();  // with all that it is doing
    void StopCount();
    float SlideTime() const;
    bool isEndCount() const { return !m_process.IsRunning(); }

private:
    void LookLikeBonus();
    void ShowParts(bool hasTitle, bool hasBox, bool hasMark);
    void HideAtOnce();
    Routine SlideIn(float time, bool isForAnswer);
    Routine Count(float time);
    void SetDial(float share);

    Ref<RudevaBridgeUI> ingameQuizUI;
    Ref<Tween> tweenQuizGroup;
    Ref<Label> lbNo, lbAnswer, lbGold;
    Ref<Sprite> spBack, spColor, spAnswerBox, spQuestion, spDummy1, spDummy2, spAnswerTitle;
    Ref<Sprite> spCount_Back, spChallengeIcon;
    Ref<SceneObject> goQuestionType_Object, goQuestionType_Color, tfCount;
    std::vector<Ref<Sprite>> goObjs;  // by kind
    Ref<SceneObject> m_pencil;        // asks for a touch

    Routine m_process;  // until the dial has run down
};
