#pragma once
#include "platform/scene/component.h"

class Button;
class Label;
class SubtractiveRandom;
class Tween;
enum class EQuizCategory : int;
enum class EQuizType : int;
struct QUIZDATA;

// Which of its group's buttons this one is.
class QuizButtonData : public Component {
    COMPONENT(QuizButtonData)
public:
    int intData = 0;
};

// Takes the player's answer to a question of any kind: O or X, one of four, or a word of twelve keys. Whole numbers go
// out as "_12", as the servers know them. It doesn't count answers: its owner hides it after the first.
class QuizRightAnswerPanel : public Component {
    COMPONENT(QuizRightAnswerPanel)
public:
    void OnCreate() override;
    Callback<void(std::string answer)> delegateRightAnswer;

    // The generator is the one that all players share: everybody sees the same order.
    void SettingRightAnswer(const QUIZDATA& question, SubtractiveRandom& random);
    void SettingRightAnswer_RudevaBridge(const std::string& answer, int limitLenght, SubtractiveRandom& random);

    void Show(bool isImmediately);
    void Hide();
    void ImmediatelyHide();  // isShow stays as it is
    bool isShow() const { return m_isShow; }

    void TimeOverRightAnswer();  // what has been typed, or nothing
    // From 1: the own choice, or, of who hasn't answered, the one after the right one. -1 for an answer that isn't
    // there.
    int GetObjectiveIndex(const std::string& strAnswer, const std::string& strMyAnswer) const;

    void OnClick_OX(Ref<QuizButtonData> button);
    void OnClick_Objective(Ref<QuizButtonData> button);
    void OnClick_Subjective(Ref<QuizButtonData> button);
    void OnClick_Subjective_BackSpece();
    void OnClick_Subjective_Accept();

private:
    using Click = void (QuizRightAnswerPanel::*)(Ref<QuizButtonData>);
    std::vector<Ref<Label>> BuildGrid(Ref<SceneObject> grid, int count, const char* label, Click onClick);
    bool ShowGroup(Ref<SceneObject> group);
    void ShowKeys(std::u32string letters, SubtractiveRandom& random);
    void ClearTyped();
    void Deliver(const std::string& answer);

    Ref<SceneObject> goOX, goObjective, goSubjective;
    Ref<SceneObject> goObjectiveList, goSubjectiveList;
    Ref<Tween> tweenRightAnswer;
    Ref<Label> lbSubjectiveTextField;

    std::vector<Ref<Label>> listObjectives, listSubjectives;
    std::vector<Ref<Button>> stackSubjectiveClicks;
    EQuizType currentQuizType{};
    bool m_isShow = false;
    bool isQuizNumCheck = true;      // typed numbers get their mark
    int subjectiveLimitLeangth = 0;  // 0: as many as there are keys
};
