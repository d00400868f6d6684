/*
 * Shows three names at a time in two groups of labels that swap places. Each SetRank writes the
 * names into the group that is out of sight, moves it in from below and the other out at the top,
 * then flips m_isFirst for the next call.
 */
#include "games/quiz_survival/hud/quiz_survival_rank.h"

#include "platform/ui/label.h"
#include "platform/ui/tweens.h"

REFLECT(QuizSurvival_Rank, Component, FIELDS(m_Rank, m_Tween, m_EffectTween), METHODS(EffectOff, Invoke_EffectOff))

void QuizSurvival_Rank::OnCreate() {
    for (Ref<Label> name : m_Rank) name->SetText("");
}

// Only y is replaced, so each label keeps its own x and z.
static void MoveUp(TweenPosition& tween, float from, float to) {
    glm::vec3 start = tween.From(), end = tween.To();
    start.y = from;
    end.y = to;
    tween.SetFrom(start);
    tween.SetTo(end);
    tween.PlayForward();
    tween.ResetToBeginning();
}

void QuizSurvival_Rank::SetRank(const std::array<std::string, 3>& names) {
    constexpr float WAY = 35;
    bool isAnybody = std::ranges::any_of(names, [](const std::string& name) { return !name.empty(); });
    if (isAnybody) {
        m_EffectTween->Object().SetActive(true);
        m_EffectTween->PlayForward();
        m_EffectTween->ResetToBeginning();
    }
    // Both lists need six entries: the first call writes to 3 to 5 and sends 0 to 2 away, the
    // second does the reverse. Three empty names still swap the groups, but without the effect.
    size_t next = m_isFirst ? names.size() : 0, last = m_isFirst ? 0 : names.size();
    for (size_t i = 0; i < names.size(); ++i) {
        m_Rank.at(next + i)->SetText(names[i]);
        MoveUp(*m_Tween.at(next + i), -WAY, 0);
        MoveUp(*m_Tween.at(last + i), 0, WAY);
    }
    m_isFirst = !m_isFirst;
}

void QuizSurvival_Rank::Invoke_EffectOff() {
    m_EffectTween->Object().SetActive(false);
}
