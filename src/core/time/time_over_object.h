#pragma once
#include "platform/scene/component.h"

// Switches its object off, or destroys it, some time after each activation.
class TimeOverObject : public Component {
    COMPONENT(TimeOverObject)
public:
#define TIME_OVER_LIST(X) X(Disable, 0) X(Destroy, 1)
    ENUM_IN_CLASS(Type, TIME_OVER_LIST)
#undef TIME_OVER_LIST

    void OnEnable() override { m_Time = 0; }
    void OnFrame() override;

private:
    float time = 0;
    bool isRealTime = false;
    Type m_type = Type::Disable;
    float m_Time = 0;
};
