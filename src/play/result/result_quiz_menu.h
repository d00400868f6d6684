#pragma once
#include "platform/scene/component.h"

class Label;
class ProgressBar;
class Sprite;
struct QuizResultData;
struct ResultSlot;

// The left half of the result of quizzes, board and party games: the questions, and what the game counts.
class Result_QuizMenu : public Component {
    COMPONENT(Result_QuizMenu)
public:
    // Without a row for a spectator.
    void SetInfo(const ResultSlot* info, QuizResultData quizResult);

private:
    void ShowStatistics(QuizResultData& result);
    void ShowStakes(const ResultSlot* info, const QuizResultData& result);

    Ref<SceneObject> m_goSustatisticsState, m_goRudevaBridgeState, m_goDiceOfFateState;
    std::vector<Ref<Sprite>> m_spResultStates;
    std::vector<Ref<Label>> m_rightAnswers, m_speeds;  // by kind of question
    Ref<Label> m_lbRudevaBridge_MaxLevel, m_lbRudevaBridge_RoundLevel;
    Ref<Label> m_lbDiceOfFate_Prize, m_lbDiceOfFate_Admission, m_lbDiceOfFate_Total;
    Ref<Sprite> m_spDiceOfFate_Icon;
    Ref<ProgressBar> m_MaigicProgressBar;
};
