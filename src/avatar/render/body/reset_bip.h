#pragma once
#include "platform/scene/component.h"

// Stands on a skeleton. It brings the name tag and the balloon, and keeps motions from carrying the body off its avatar.
class ResetBIP : public Component {
    COMPONENT(ResetBIP)
public:
    void OnCreate() override;
    void OnStart() override { m_isFixed = true; }
    void OnFrame() override;

    void SetFixedPosition(bool isFixed) { m_isFixed = isFixed; }

private:
    bool m_isFixed = false;
    bool m_hasMadeTag = false;  // the copy of a skeleton makes no second one
};
