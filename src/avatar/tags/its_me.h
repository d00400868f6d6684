#pragma once
#include "platform/scene/component.h"

// The marker that bobs over the local player's name.
class ItsMe : public Component {
    COMPONENT(ItsMe)
public:
    void OnStart() override;
    void OnFrame() override;

private:
    float m_Low = 45, m_High = 65;
    float m_Speed = 0.8f;  // seconds from one to the other
    float m_Time = 0;
    bool m_isUp = true;
};
