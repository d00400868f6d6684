#pragma once
#include "platform/scene/component.h"

class QuizUIBase;
class Sprite;

// Leads into the first question: a plate fades in, and five seconds run down on it.
class QuizSurvival_Countdown : public Component {
    COMPONENT(QuizSurvival_Countdown)
public:
    void OnCreate() override { Show(false); }
    void StartCountdown(Ref<QuizUIBase> screen);  // tells the manager after nine seconds
    void Stop();

private:
    void Show(bool isShown);
    void Sample(double second);
    Routine Count(Ref<QuizUIBase> screen);

    Ref<Sprite> m_Base, m_Over, m_Count;
    Routine m_running;
};
