#pragma once
#include "platform/scene/component.h"

class Label;
class Tween;
class TweenPosition;

// The three fastest of a question. New names come up from below while the old ones leave upwards.
class QuizSurvival_Rank : public Component {
    COMPONENT(QuizSurvival_Rank)
public:
    void OnCreate() override;
    void SetRank(const std::array<std::string, 3>& names);
    void EffectOff() { CallLater("Invoke_EffectOff", 0.3f); }

private:
    void Invoke_EffectOff();

    std::vector<Ref<Label>> m_Rank;  // two groups of three, which take turns
    std::vector<Ref<TweenPosition>> m_Tween;
    Ref<Tween> m_EffectTween;
    bool m_isFirst = true;  // the second group is next
};
