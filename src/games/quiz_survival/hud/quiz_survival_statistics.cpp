/*
 * Slides a group of bars in from the right one by one, holds them, and slides them out to the
 * left. Both StatisticsResult methods go through Show, which stops an earlier run, fills the
 * labels and starts Co_Move. Bars and labels share their index, and m_To holds the resting places
 * from which each movement is worked out. Only a run that reaches its end tells the question
 * panel.
 */
#include "games/quiz_survival/hud/quiz_survival_statistics.h"

#include "games/quiz_survival/hud/quiz_survival_question_panel.h"
#include "platform/ui/label.h"
#include "platform/ui/tweens.h"

REFLECT(QuizSurvival_Statistics, Component, FIELDS(m_AnswerTween, m_Label, m_question))

static constexpr glm::vec3 BESIDE_THE_SCREEN{1210, 0, 0};

// The template lays the bars out where they rest.
void QuizSurvival_Statistics::OnCreate() {
    // The resting places must be read before Reset, which moves the bars away from them.
    for (Ref<TweenPosition> bar : m_AnswerTween) m_To.push_back(bar->Object().LocalPosition());
    for (size_t i = 0; i < m_To.size(); ++i) Reset(i);
}

// On a wide device it would still look out from there.
void QuizSurvival_Statistics::Reset(size_t i) {
    TweenPosition& bar = *m_AnswerTween[i];
    bar.SetFrom(m_To[i] + BESIDE_THE_SCREEN);
    bar.SetTo(m_To[i]);
    bar.Play(true);
    bar.ResetToBeginning();
    bar.Object().SetActive(false);
}

void QuizSurvival_Statistics::Stop() {
    // A run that has ended has already reset its bars, so only an interrupted one needs it. This
    // must be asked before Co is stopped.
    if (Co.IsRunning())
        for (size_t i = 0; i < m_To.size(); ++i) Reset(i);
    Co.Stop();
    m_isShown = false;
}

// Two bars of a second each and four of half a second both make ten seconds in all: two in, six of
// pause, two out.
void QuizSurvival_Statistics::StatisticsResult(int o, int x) {
    Show(0, {fmt::format("{}%", o), fmt::format("{}%", x)}, 1);
}

void QuizSurvival_Statistics::StatisticsResult(const std::array<std::string, 4>& lines) {
    Show(2, {lines.begin(), lines.end()}, 0.5f);
}

void QuizSurvival_Statistics::Show(size_t first, const std::vector<std::string>& lines, float moveSeconds) {
    Stop();
    for (size_t i = 0; i < lines.size(); ++i) m_Label.at(first + i)->SetText(lines[i]);
    Co = Co_Move(first, first + lines.size(), moveSeconds);
}

Routine QuizSurvival_Statistics::Co_Move(size_t first, size_t end, float moveSeconds) {
    constexpr double PAUSE = 6;
    m_isShown = true;
    // Waiting for the length of the movement lets the next bar start only when this one has
    // arrived.
    for (size_t i = first; i < end; ++i) {
        m_AnswerTween[i]->Object().SetActive(true);
        m_AnswerTween[i]->SetDuration(moveSeconds);
        m_AnswerTween[i]->PlayForward();
        co_await Seconds(moveSeconds);
    }
    co_await Seconds(PAUSE);
    for (size_t i = first; i < end; ++i) {
        TweenPosition& bar = *m_AnswerTween[i];
        // The way out starts at rest and ends as far to the left as the bar came from the right.
        // Reset then hides it and puts it back on the right for the next time.
        bar.SetFrom(m_To[i]);
        bar.SetTo(m_To[i] - BESIDE_THE_SCREEN);
        bar.ResetToBeginning();
        bar.PlayForward();
        co_await Seconds(moveSeconds);
        Reset(i);
        m_Label[i]->SetText("");
    }
    m_question->EndStatistics();
    m_isShown = false;
}
