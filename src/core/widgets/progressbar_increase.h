#pragma once
#include "platform/scene/component.h"

class AudioSource;
class Label;
class ProgressBar;

// Shows how experience fills a level and the next ones: each tap adds some.
class ProgressbarIncrease : public Component {
    COMPONENT(ProgressbarIncrease)
public:
    void OnCreate() override;
    void OnClick();

private:
    Routine Fill();
    void Add(int experience);
    void Show();
    int Span() const;  // of the present level

    int AddExp = 100;
    Ref<AudioSource> Audio;
    Ref<ProgressBar> m_ExpProgressBar;
    Ref<Label> m_ExpLabel, m_LevelLabel;
    int m_Level = 1;
    int m_Exp = 0;      // in all
    int m_inLevel = 0;  // since the level began
};
