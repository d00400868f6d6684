/*
 * Fades a plate in for one second, samples a countdown for eight more, then hides it all and calls
 * the manager's EndTimer. StartCountdown keeps the routine in m_running, so that Stop or a new
 * start can end it early; a run that is stopped does not reach EndTimer. Sample works out the
 * picture from the elapsed time alone, so a slow frame skips ahead and no delay adds up.
 */
#include "games/quiz_survival/hud/quiz_survival_countdown.h"

#include "games/common/quiz_ui_base.h"
#include "games/quiz_survival/match/ingame_manager_quiz_survival.h"
#include "platform/scene/time.h"
#include "platform/ui/sprite.h"

REFLECT(QuizSurvival_Countdown, Component, FIELDS(m_Base, m_Over, m_Count))

namespace {
constexpr float PLATE = 0.8f, FILLING = 0.2f;  // how opaque they are
constexpr int SECONDS = 5;
constexpr double FADE = 1, DIGITS_SHOWN = 7.118, ALL = 8;
}  // namespace

void QuizSurvival_Countdown::Show(bool isShown) {
    for (Ref<Sprite> part : {m_Base, m_Over, m_Count}) part->Object().SetActive(isShown);
}

void QuizSurvival_Countdown::StartCountdown(Ref<QuizUIBase> screen) {
    m_running.Stop();
    m_running = Count(screen);
}

void QuizSurvival_Countdown::Stop() {
    m_running.Stop();
    Show(false);
}

// It goes by real time, like the server that opens the question.
Routine QuizSurvival_Countdown::Count(Ref<QuizUIBase> screen) {
    double start = Time::RealSinceStart();
    Show(true);
    m_Count->SetSpriteName("");
    for (double t = 0; t < FADE; t = Time::RealSinceStart() - start) {
        m_Base->SetAlpha(float(t) * PLATE);
        m_Over->SetAlpha(float(t) * FILLING);
        co_await NextFrame();
    }
    screen->PlaySound("QZ_Countdown1");
    // FADE is taken off the same start, so a long last frame of the fade does not lengthen the
    // nine seconds.
    for (double t = 0; t <= ALL; t = Time::RealSinceStart() - start - FADE) {
        Sample(t);
        co_await NextFrame();
    }
    Show(false);
    if (auto manager = IngameManager_QuizSurvival::Inst()) manager->EndTimer();
}

// At t = 2.25 passed is 2: the digit is intro_3, the filling 0.75 and the plate's opacity 0.4. It
// begins at 0.8, just where the fade ended. From t = 5 on passed stays 5, which holds intro_0
// without the plate until DIGITS_SHOWN.
void QuizSurvival_Countdown::Sample(double t) {
    int passed = std::min(int(t), SECONDS);
    bool isCounting = passed < SECONDS;
    m_Base->SetAlpha(float(SECONDS - 1 - passed) * FILLING);
    m_Over->SetAlpha(FILLING);
    m_Over->SetFillAmount(float(1 - t + passed));
    m_Count->SetSpriteName("intro_" + std::to_string(SECONDS - passed));
    if (!isCounting) m_Count->MakePixelPerfect();
    m_Base->Object().SetActive(isCounting);
    m_Over->Object().SetActive(isCounting);
    m_Count->Object().SetActive(t <= DIGITS_SHOWN);
}
