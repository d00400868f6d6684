#pragma once
#include "platform/scene/component.h"

class Label;
class PictureWidget;
class UserController;

// A bar that shows how much health somebody has left.
class HealthBarBaseUI : public Component {
    COMPONENT(HealthBarBaseUI)
public:
    virtual void HealthBarAnimate(bool increase, float rate) {}  // 0 to 1; and whether it rose
};

// The runner's: a second bar behind the first one shows for a moment what a hit has cost.
class HealthBarUI : public HealthBarBaseUI {
    COMPONENT(HealthBarUI)
public:
    void Initialize();
    void HealthBarAnimate(bool increase, float rate) override;

private:
    void ShowNumbers();

    Ref<PictureWidget> HpProgressBarFront, HpProgressBarBack;
    Ref<Label> HpText;
    Ref<UserController> UserCon;
    Routine hpProgressBarCoroutine;
};
