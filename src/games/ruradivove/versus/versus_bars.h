#pragma once
#include "games/ruradivove/ingame/health_bar_ui.h"

class Widget;

// How much of a side's fever has gathered, or is left. Its bar slides out of a window.
class VersusFeverBarUI : public Component {
    COMPONENT(VersusFeverBarUI)
public:
    void OnInitialize();
    // From 0 to 100. With seconds it is a fever that runs out by then.
    void SetFeverGauge(uint8_t feverGauge, float decreaseDuration = 0, Callback<void()> endFunction = {});
    int Gauge() const { return m_gauge; }

private:
    Routine Animate(float seconds, Callback<void()> endFunction);
    void Place(float x);

    glm::vec3 BarPosition{-100, 0, 0};  // of an empty one; a full one lies in the middle
    Ref<SceneObject> FeverBar;
    int m_gauge = 0;
    Routine m_animation;
};

// A side's health, with the fever of the other one beside it.
class VersusHealthBarUI : public HealthBarBaseUI {
    COMPONENT(VersusHealthBarUI)
public:
    void OnInitialize();                                        // fills it
    void HealthBarAnimate(bool increase, float rate) override;  // rises by the rate, or falls to it

    bool Initialized = false;  // it has filled
    Ref<VersusFeverBarUI> OtherSideFeverBar;

private:
    Routine Rise(float by, float seconds);
    void Place(Ref<SceneObject> bar, float rate);

    glm::vec3 BarPosition{-100, 0, 0};  // of an empty one
    Ref<SceneObject> HealthBarBackground, HealthBarForeground;
    float m_shown = 0, m_trail = 0;
    Routine m_animation;
};
