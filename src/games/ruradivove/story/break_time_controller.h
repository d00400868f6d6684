#pragma once
#include "platform/scene/component.h"

class IngameSceneController;
class PictureWidget;
class UiArea;

// A break: the banner slides in, shrinks into its corner, and a clock there counts down to the next enemy.
class BreakTimeController : public Component {
    COMPONENT(BreakTimeController)
public:
    void OnCreate() override;
    void PlayOnBreakTime(float duration);
    void PlayOffBreakTime();
    void Hide();  // at once

private:
    Routine Open(float duration);
    Routine CountDown(float seconds);
    void PlaceHalves(float fromMiddle);
    void ShowClock(bool isShown);

    Ref<IngameSceneController> IngameCon;
    Ref<UiArea> BreakTimeGroup;
    Ref<PictureWidget> BreakTimeImageLeft, BreakTimeImageRight;
    Ref<PictureWidget> IconImage, IconTimeImage, IconBackgroundImage;
    glm::vec3 m_breakTimeTargetPosition{0}, m_breakTimeTargetScale{1};  // in its corner
    Routine m_panel, m_timeImageCoroutine;
};
