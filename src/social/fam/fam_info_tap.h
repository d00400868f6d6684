#pragma once
#include "platform/ui/button.h"

class Label;
class ProgressBar;

// The first tab of a fam's window: the fam's facts, and what the player can do about belonging to it.
class FamInfoTap : public Component {
    COMPONENT(FamInfoTap)
public:
    void OnCreate() override;
    void UpdateFamInfo();

private:
    void ShowPoints();
    void UpdateButton();

    Ref<Label> FamName, FamMaster, MemberCount, Day, Point;
    Ref<ProgressBar> m_PointGauge;
    Ref<SceneObject> m_JoinButton, m_JoinCancelButton, m_LeaveButton, m_BreakUpButton, m_OptionButton;
};
