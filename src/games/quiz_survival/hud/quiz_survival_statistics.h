#pragma once
#include "platform/scene/component.h"

class Label;
class QuizSurvival_QuestionPanel;
class TweenPosition;

// How everybody has answered, in bars that slide in one after another, stay, and slide out.
class QuizSurvival_Statistics : public Component {
    COMPONENT(QuizSurvival_Statistics)
public:
    void OnCreate() override;
    void StatisticsResult(int o, int x);  // percentages
    void StatisticsResult(const std::array<std::string, 4>& lines);
    void Stop();
    bool m_isShow() const { return m_isShown; }

private:
    void Show(size_t first, const std::vector<std::string>& lines, float moveSeconds);
    void Reset(size_t bar);
    Routine Co_Move(size_t first, size_t end, float moveSeconds);

    std::vector<Ref<TweenPosition>> m_AnswerTween;  // O, X, and four more
    std::vector<Ref<Label>> m_Label;
    std::vector<glm::vec3> m_To;  // where the bars rest
    Ref<QuizSurvival_QuestionPanel> m_question;
    bool m_isShown = false;
    Routine Co;
};
